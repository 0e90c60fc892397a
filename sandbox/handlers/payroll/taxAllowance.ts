/*
 * Runs the yearly declaration of tax allowances: it builds the form, files what was sent as a TAX
 * request, withdraws a waiting one and exports a declaration with its receipts. The request store
 * holds the state; each request records both what was declared before and what is declared now.
 * The form, the submission and the export first look up the request of an employee and year and
 * then turn it into that pair. Amounts, ID cards and files are all held by deduction code.
 */
import { zipSync } from 'fflate';
import { maySee } from '../../access';
import { amountOf } from '../../body';
import { thisYear, today } from '../../company/days';
import { isTaken, requestStore, statusCode, type CompanyRequest, type Words } from '../../company/requests';
import { pdf } from '../../drawings';
import { byMode, type Call, type Handlers } from '../../handler';
import {
  classifications,
  firstDeclaration,
  maritalStatuses,
  taxGroups,
  type Declared,
  type TaxItem,
  type TaxRecord,
} from '../../payroll/taxGroups';
import { profileOf } from '../../profile/records';
import { messageList, refusalText } from '../../replies';
import { handOut, storedFiles } from '../common/files';

const ownAllowance = 60_000;

/**
 * Takes the first match in the order that `requestsOf` gives, so "latest" rests on that order.
 * Requests that `isTaken` turns down are passed over, and the result is undefined when nothing was
 * declared for the year.
 */
const latestOf = (call: Call, employeeId: string, year: number) =>
  requestStore(call.office)
    .requestsOf(employeeId, 'TAX')
    .find(request => request.record.year === year && isTaken(request));

/** What is declared for a year, and what that would replace: by the waiting request, else by the last one approved. */
function standing(
  call: Call,
  employeeId: string,
  request: CompanyRequest | undefined,
  asItWasSent = request?.status === 'P',
) {
  // The profile matters only while there is no request: it supplies the marital status of the
  // first declaration, with S when the field is empty.
  const [own] = profileOf(call.office, employeeId).information;
  const first = { ...firstDeclaration, marital: String(own!.HR01_MaritalStatus || 'S') };
  const { before, now } = (request?.record as TaxRecord) ?? { before: first, now: first };
  // A waiting request is compared with what it would replace; an approved one is already in force,
  // so both sides are its new state. If an amount goes from 1 to 2, the pair is 1 and 2 while
  // waiting, and 2 and 2 after approval.
  return { before: asItWasSent ? before : now, now };
}

function itemOf(call: Call, { code, name, type, rate, needsReceipt }: TaxItem, before: Declared, now: Declared) {
  const Description = call.say(...name);
  // Reads the same value from both declarations, so that the form can show a change. Null stands
  // for a code that was not declared, as undefined would vanish from the JSON.
  const both = (read: (declared: Declared) => unknown) => ({
    ControlValue: read(now) ?? null,
    ControlValuePrev: read(before) ?? null,
  });
  const children = ({ cards }: Declared) =>
    (cards[code] ?? []).map((CardNumber, at) => ({ Sequence: at + 1, CardNumber }));
  const ControlType = { NI: 'NUMBER', CI: 'CHECKBOX', DEC: 'DECIMAL' }[type];
  // A checkbox item has room for one card and shows the first, while a number item lists all its
  // cards as children.
  const card = { ControlType: 'IDENTITYCARD', TypeCode: 'CI', Description, ...both(({ cards }) => cards[code]?.[0]) };
  const receipt = { ControlType: 'ATTACHFILE', isMandatory: true, ...both(({ files }) => files[code]) };
  // Spreading false adds nothing, so the child lists exist for number items alone. `declaredIn`
  // goes by the presence of `ChildList` when it reads the cards back.
  return {
    EmployeeDeductCode: code,
    TypeCode: type,
    Description,
    RateBaseValue: rate,
    ...(type === 'NI' && { ChildList: children(now), ChildPrev: children(before), ChildSystem: [] }),
    ControlList: [
      { ControlType, TypeCode: type, Description, ...both(({ values }) => values[code]) },
      ...(type === 'CI' ? [card] : []),
      ...(needsReceipt ? [receipt] : []),
    ],
  };
}

const generalCodes = (call: Call, names: Record<string, Words>) =>
  Object.entries(names).map(([CM04_GeneralCode, name], index) => ({
    CM04_GeneralCode,
    CM04_LineNo: index + 1,
    CM04_DescriptionI: call.say(...name),
    CM04_DescriptionL: name[1],
  }));

function setup(call: Call) {
  const [employeeId, year] = [call.field('EmployeeID'), Number(call.field('Year'))];
  const asked = requestStore(call.office).find(call.field('TransactionID'));
  // An approver may open the request assigned to him even when `maySee` refuses him the employee.
  if (!maySee(call, employeeId) && asked?.approverId !== call.employee.id) return {};
  const request = asked ?? latestOf(call, employeeId, year);
  // A request opened by its ID is shown as it was sent, even after approval, so the change stays
  // visible. Otherwise undefined is passed, not false, because only undefined lets the default of
  // `asItWasSent` look at the status.
  const { before, now } = standing(call, employeeId, request, asked ? true : undefined);
  // These rows have a fixed amount and no `ControlList`, so there is nothing in them to fill in.
  const own = (EmployeeDeductCode: string, name: Words, RateBaseValue: number) => ({
    EmployeeDeductCode,
    Description: call.say(...name),
    RateBaseValue,
  });
  // An approved request goes out with status F, and without a request the status and ID are empty
  // texts. Where `Disable` is sent, it locks the form for a request opened by its ID, for a
  // waiting one and for any year but the current one.
  return {
    Model: [
      {
        GroupCode: 'SELF',
        Description: call.say('Personal allowances', 'ค่าลดหย่อนส่วนตัว'),
        DeductList: [
          own('SELF', ['Yourself', 'ผู้มีเงินได้'], ownAllowance),
          own('SPOUSE', ['Spouse without an income', 'คู่สมรสที่ไม่มีเงินได้'], 0),
          own('SSO', ['Social security', 'ประกันสังคม'], 9000),
        ],
      },
      ...taxGroups.map(({ code, classification, name, info, remark, items }) => ({
        GroupCode: code,
        Classification: classification,
        Description: call.say(...name),
        GroupInfo: call.say(...info),
        GroupRemark: remark ? call.say(...remark) : '',
        DeductList: items.map(item => itemOf(call, item, before, now)),
      })),
    ],
    MetaData: {
      TaxDeductClassification: generalCodes(call, classifications),
      MaritalStatusMaster: generalCodes(call, maritalStatuses),
      Configuration: ['CHGMARITAL', 'CHGFAMILY'].map(PY13_ParameterCode => ({
        PY13_ParameterCode,
        PY13_ParameterUse: true,
      })),
      Version: [{ Web: !call.switches.plainTaxForm }],
    },
    TotalAmount: [{ SelfDeduct: ownAllowance.toLocaleString('en-US'), SpouseDeduct: '60,000' }],
    DeductionTransaction: [
      {
        TX25_Year: year,
        HR01_MaritalStatus: now.marital,
        TX25_MaritalStatusPrev: before.marital,
        HR01_SpouseIncome: Number(now.spouseEarns),
        TX25_SpouseIncomePrev: Number(before.spouseEarns),
        TX25_IDNSpouse: now.spouseCard,
        TX25_IDNSpousePrev: before.spouseCard,
        TX25_Status: request ? statusCode(request, { P: 'P', A: 'F' }) : '',
        TX25_TransactionID: request?.id ?? '',
        // The approver's reply lacks this member: his form must be read-only without it.
        ...(asked?.approverId !== call.employee.id && {
          Disable: !!asked || request?.status === 'P' || year !== thisYear(),
        }),
      },
    ],
    DownloadFile: { isVisibleDownload: true, SSIDTax: `${employeeId}+${year}` },
    Resource: call.switches.plainTaxForm ? null : { SpouseIncome: call.say('Spouse with an income', 'คู่สมรสมีเงินได้') },
  };
}

/**
 * One element of the `ParamModel` field after parsing. `CtrlValue` is unknown because it becomes a
 * number only through `amountOf`.
 */
interface SentItem {
  EmployeeDeductCode: string;
  CtrlValue: unknown;
  ChildList?: { CardNumber: string }[];
  ControlList: { ControlType: string; ControlValue: string | null }[];
}

function declaredIn(call: Call, before: Declared): Declared {
  const sent = JSON.parse(call.field('ParamTransaction'));
  // The copy must be deep: the loop below writes into `values`, `cards` and `files`, and with a
  // shallow copy it would change `before` as well, or even the shared `firstDeclaration`. Codes
  // that the form did not send keep their earlier values.
  const now = {
    ...structuredClone(before),
    marital: sent.HR01_MaritalStatus,
    spouseEarns: !!sent.HR01_SpouseIncome,
    spouseCard: sent.TX25_IDNSpouse ?? '',
  };
  for (const item of JSON.parse(call.field('ParamModel')) as SentItem[]) {
    const code = item.EmployeeDeductCode;
    const held = (type: string) => item.ControlList.find(({ ControlType }) => ControlType === type)?.ControlValue ?? '';
    now.values[code] = amountOf(item.CtrlValue);
    // A child list wins even when it is empty, so removing all children clears the cards; the
    // single card is read only when there is no list. Empty numbers are filtered out.
    now.cards[code] = (item.ChildList?.map(child => child.CardNumber) ?? [held('IDENTITYCARD')]).filter(Boolean);
    now.files[code] = held('ATTACHFILE');
    // A cleared amount or file is removed instead of stored as 0 or empty text, so `itemOf` shows
    // null for it and the export leaves it out.
    if (!now.values[code]) delete now.values[code];
    if (!now.files[code]) delete now.files[code];
  }
  return now;
}

function submit(call: Call) {
  const employeeId = call.field('EmployeeID');
  const year = Number(JSON.parse(call.field('ParamTransaction')).TX25_Year);
  const latest = latestOf(call, employeeId, year);
  if (call.switches.refusal || !maySee(call, employeeId) || year !== thisYear())
    return messageList('E', refusalText(call));
  // One declaration may wait at a time, since the next one must start from a settled state.
  if (latest?.status === 'P')
    return messageList('E', call.say('A declaration is already waiting.', 'มีรายการที่รออนุมัติอยู่แล้ว'));
  // No request is waiting at this point, so `now` is what is in force, and it becomes the `before`
  // of the new request.
  const before = standing(call, employeeId, latest).now;
  const now = declaredIn(call, before);
  // An empty spouse card is allowed; any other card must have a length of 13. This runs before the
  // request is stored, so a refused declaration leaves no trace.
  if ([now.spouseCard, ...Object.values(now.cards).flat()].some(card => card && card.length !== 13))
    return messageList('E', call.say('An ID card number has 13 digits.', 'เลขประจำตัวประชาชนต้องมี 13 หลัก'));
  requestStore(call.office).submit({
    kind: 'TAX',
    employeeId,
    filerId: call.employee.id,
    dates: [today()],
    title: ['Tax allowance', 'ลดหย่อนภาษี'],
    record: { year, before, now } satisfies TaxRecord,
  });
  return messageList('S', call.say('Your declaration has been sent.', 'ส่งรายการลดหย่อนของคุณแล้ว'));
}

function remove(call: Call) {
  const requests = requestStore(call.office);
  const request = requests.find(JSON.parse(call.field('ParamTransaction')).TX25_TransactionID);
  const isTheirs = request?.employeeId === call.field('EmployeeID') && maySee(call, request.employeeId);
  // Only a waiting request can be withdrawn, and only when it belongs to the employee named in the
  // call and the caller may see that employee.
  if (call.switches.refusal || !isTheirs || request.status !== 'P') return messageList('E', refusalText(call));
  requests.cancel(request);
  return messageList('S', call.say('Your declaration has been withdrawn.', 'ถอนรายการลดหย่อนของคุณแล้ว'));
}

/** The declaration as a page, and its receipts. */
function exportToZipFile(call: Call) {
  // Undoes the `SSIDTax` that `setup` sends: "10042+2024" gives the employee 10042 and the year
  // 2024. Without a plus there is no year, and no file is handed out.
  const [employeeId = '', year] = call.field('SSIDTax').split('+');
  if (!year || !maySee(call, employeeId)) return handOut(undefined, 'attachment');
  // Exports the newest state, so a declaration that still waits for approval is included.
  const { now } = standing(call, employeeId, latestOf(call, employeeId, Number(year)));
  const lines = Object.entries(now.values).map(([code, value]) => `${code}: ${value}`);
  // A receipt whose code is no longer among the stored files is left out, and the rest of the
  // export goes on.
  const receipts = Object.values(now.files).flatMap(code => storedFiles(call).get(code) ?? []);
  const files = [{ name: `Declaration ${year}.pdf`, bytes: pdf(`Tax allowance ${year}`, lines) }, ...receipts];
  const zip = zipSync(Object.fromEntries(files.map(({ name, bytes }) => [name, new Uint8Array(bytes)])));
  return handOut({ name: 'TaxAllowance.zip', bytes: Buffer.from(zip) }, 'attachment');
}

export default {
  'K5/SysHandler/MobileTaxAllowance.ashx': byMode({ INI: setup, SUB: submit, DEL: remove }),
  'K5/SysHandler/MobileUtility.ashx': byMode({ ExportToZipFile: exportToZipFile }),
} satisfies Handlers;
