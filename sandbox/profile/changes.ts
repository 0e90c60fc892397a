import { maySee } from '../access';
import type { Call, Office } from '../call';
import { jsonDate, readDay, today } from '../company/days';
import { plainCodes } from '../company/helpList';
import { isWaiting, requestStore, type CompanyRequest, type Words } from '../company/requests';
import { refusalText } from '../replies';
import { profileOf, type Profile, type Row } from './records';

/** Personal, professional, family and additional details. */
export type ChangeType = 'PS' | 'PF' | 'FM' | 'ADD';

/** The record of an "INF" request. */
type Change = {
  Type: ChangeType;
  DataDetail: Words;
  /** Whole lists, each row with its `SDataState`. */
  lists: Partial<Profile>;
  /** What they have replaced, once the request is approved. */
  former?: Partial<Profile>;
};

const details: Record<ChangeType, Words> = {
  PS: ['Personal details', 'ข้อมูลบุคคล'],
  PF: ['Professional details', 'ข้อมูลอาชีพ'],
  FM: ['Family', 'ครอบครัว'],
  ADD: ['Additional details', 'ข้อมูลเพิ่มเติม'],
};

/** What personal details are called in a list of approvals, the weightiest first. */
const personalDetails: [columns: RegExp, Words][] = [
  [/^PY/, ['bank account', 'บัญชีธนาคาร']],
  [/^HR04_/, ['address', 'ที่อยู่']],
  [/^HR06_/, ['cards', 'บัตร']],
  [/^HR40_/, ['emergency contact', 'ผู้ติดต่อฉุกเฉิน']],
  [/^HR03_(Mobile|LineID|.*(Telephone|Email))$/, ['contact', 'การติดต่อ']],
  [/^HR0[13]_(?!NewEffectiveDate|EmployeeID)/, ['general', 'ข้อมูลทั่วไป']],
];

/** The columns that a request changes. */
function changedColumns(before: Profile, lists: Partial<Profile>): string[] {
  const isOther = (one: unknown, other: unknown) => String(one || '') !== String(other || '');
  return Object.entries(lists).flatMap(([list, rows]) =>
    rows.flatMap((row, place) => {
      if (row.SDataState === 'A' || row.SDataState === 'D') return Object.keys(row);
      const former = before[list as keyof Profile][place] ?? {};
      return Object.keys(former).filter(name => isOther(row[name], former[name]));
    }),
  );
}

function detailOf(office: Office, employeeId: string, type: ChangeType, lists: Partial<Profile>): Words {
  if (type !== 'PS') return details[type];
  const columns = changedColumns(profileOf(office, employeeId), lists);
  const kinds = columns.map(name => personalDetails.find(([of]) => of.test(name)));
  const named = personalDetails.filter(kind => kinds.includes(kind)).map(([, words]) => words);
  if (!named.length) return details.PS;
  const english = named.map(([text]) => text).join(', ');
  return [english[0]!.toUpperCase() + english.slice(1), named.map(([, text]) => text).join(', ')];
}

export const changeOf = (request: CompanyRequest) => request.record as Change;

const isDay = (name: string) => /Date(\d\d)?$|DateOfIssue$/.test(name);
const mapValues = (row: Row, map: (value: unknown, name: string) => unknown): Row =>
  Object.fromEntries(Object.entries(row).map(([name, value]) => [name, map(value, name)]));

const stored = (row: Row) =>
  mapValues(row, (value, name) => {
    if (typeof value !== 'string') return value;
    return isDay(name) ? readDay(value) : value.startsWith('[{') ? plainCodes(value) : value;
  });

/** A row as the older handlers send it. */
export const withMoments = (row: Row) =>
  mapValues(row, (value, name) => (isDay(name) && typeof value === 'string' ? jsonDate(value) : value));

export const fileChange = (office: Office, employeeId: string, Type: ChangeType, lists: Change['lists'], by?: string) =>
  requestStore(office).submit({
    kind: 'INF',
    employeeId,
    filerId: by,
    dates: [today()],
    title: details[Type],
    record: { Type, DataDetail: detailOf(office, employeeId, Type, lists), lists } satisfies Change,
  });

export function applyChange(office: Office, request: CompanyRequest): void {
  const change = changeOf(request);
  const profile = profileOf(office, request.employeeId);
  const names = Object.keys(change.lists) as (keyof Profile)[];
  change.former = Object.fromEntries(names.map(name => [name, profile[name]]));
  for (const name of names)
    profile[name] = change.lists[name]!.filter(row => row.SDataState !== 'D').map(row => ({
      ...row,
      SDataState: '',
      changed: false,
    }));
}

export function takeBackChange(office: Office, request: CompanyRequest): void {
  Object.assign(profileOf(office, request.employeeId), changeOf(request).former);
}

const waitingChange = (call: Call, employeeId: string, type: ChangeType) =>
  requestStore(call.office)
    .requestsOf(employeeId, 'INF')
    .find(request => isWaiting(request) && changeOf(request).Type === type);

/** An employee's details as an editor shows them: with the change that waits, if one does. Nothing for strangers. */
export function openChange(call: Call, employeeId: string, type: ChangeType) {
  if (!call.company.employee(employeeId)) return undefined;
  const request = waitingChange(call, employeeId, type);
  if (!maySee(call, employeeId) && request?.approverId !== call.employee.id) return undefined;
  const lists = { ...profileOf(call.office, employeeId), ...(request && changeOf(request).lists) };
  const owned = Object.entries(lists).map(([name, rows]) => [
    name,
    rows.map(row => ({ HR01_EmployeeID: employeeId, SDataState: '', ...row })),
  ]);
  return { request, lists: Object.fromEntries(owned) as Profile };
}

export interface Answer {
  type: 'S' | 'E';
  text: string;
}

const no = (text: string): Answer => ({ type: 'E', text });

function refusal(call: Call, employeeId: string): Answer | undefined {
  if (call.switches.refusal) return no(refusalText(call));
  if (!call.company.employee(employeeId) || !maySee(call, employeeId))
    return no(call.say('You may not change this profile.', 'คุณไม่มีสิทธิ์แก้ไขข้อมูลนี้'));
  return undefined;
}

/** Whose details a command is about: every stored row names its employee. */
export const employeeIn = (lists: Partial<Profile>) =>
  String(
    Object.values(lists)
      .flat()
      .find(row => row.HR01_EmployeeID)?.HR01_EmployeeID ?? '',
  );

export function submitChange(call: Call, employeeId: string, type: ChangeType, sent: Partial<Profile>): Answer {
  const refused = refusal(call, employeeId);
  if (refused) return refused;
  if (waitingChange(call, employeeId, type))
    return no(call.say('An earlier request is still waiting for approval.', 'มีคำขอก่อนหน้ารออนุมัติอยู่'));
  const lists = Object.fromEntries(Object.entries(sent).map(([name, rows]) => [name, rows.map(stored)]));
  fileChange(call.office, employeeId, type, lists, call.employee.id);
  return { type: 'S', text: call.say('Your request has been sent for approval.', 'ส่งคำขอเพื่อรออนุมัติแล้ว') };
}

export function cancelChange(call: Call, employeeId: string, type: ChangeType): Answer {
  const refused = refusal(call, employeeId);
  if (refused) return refused;
  const request = waitingChange(call, employeeId, type);
  if (!request) return no(call.say('No request is waiting.', 'ไม่มีคำขอที่รออนุมัติ'));
  requestStore(call.office).cancel(request);
  return { type: 'S', text: call.say('Your request has been cancelled.', 'ยกเลิกคำขอแล้ว') };
}

/** The rows that a command brings under a name. */
export const rowsSent = (call: Call, name: string) =>
  Array.isArray(call.body[name]) ? (call.body[name] as Row[]) : [];
