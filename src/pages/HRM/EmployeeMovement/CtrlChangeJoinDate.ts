/*
 * Describes the form that corrects an employee's join date and hands it to useMovement, which runs
 * it. Two records go side by side: the request being made or shown, and the current record it is
 * compared with in the summary. Reading goes through one helper for both, and sending reduces the
 * record to a fixed set of fields. The present join date and the unit are shown but locked, so
 * that the new date is what the request is about.
 */
import { withPlainDays } from '@/controls/dates/days';
import { postJson } from '@/core/office/backOffice';
import { codeOf } from '@/core/values/lookupValues';
import { mapValues } from '@/core/values/records';
import { flagOf } from '@/core/values/replies';
import { menuTitle } from '@/requests/menuRights';
import { meaningOf } from '@/requests/fields/meaning';
import { resourceText } from '@/texts';
import { getConfig } from './shared/configuration';
import { employment } from './shared/employment';
import { always, employeeField, field, labelOf, reasonField, referenceField, remarkField } from './shared/fields';
import { useMovementForm, type MovementVisit } from './shared/form';
import { currentRecord, handlerPath, readData, savedRecord } from './shared/wire';
import { isCancellable, type MovementRecord } from './shared/record';
import { compare, rowsOf, shownValue } from './shared/summary';
import { useMovement } from './shared/useMovement';

/** All that is sent, whatever else a loaded record holds. */
const blank: MovementRecord = {
  HR61_TransactionID: null,
  HR61_MovementType: '',
  HR61_MovementReason: null,
  HR61_MovementSubReason: null,
  HR61_ReferenceNo: null,
  HR61_AllowedCancel: null,
  HR60_Status: null,
  CM01_CompanyCode: '',
  HR01_EmployeeID: '',
  OU01_OUCode: '',
  HR61_EffectiveDateFrom: '',
  HR29_JoinDate: '',
};

// prettier-ignore
const sentAsCode = [
  'HR61_MovementType', 'HR61_MovementReason', 'HR61_MovementSubReason', 'CM01_CompanyCode', 'HR01_EmployeeID', 'OU01_OUCode',
];

/**
 * Goes through the names of the blank record, not those of the loaded one, so a name such as
 * OU01_OUName, which the summary uses, is not sent. To send a further field, add it to the blank
 * record.
 */
const sentRecord = (record: MovementRecord) =>
  mapValues(blank, (none, name) => {
    if (name === 'HR61_AllowedCancel') return flagOf(record[name]);
    // A code goes as its bare code, even if the form holds it with its text. Other fields go as
    // they are, null included; the blank value is used only where the record lacks the name
    // altogether.
    return sentAsCode.includes(name) ? codeOf(record[name]) : name in record ? record[name] : none;
  });

const unit = employment('OUCode', { needsLabel: true, locked: always });
/**
 * In this movement the field of the effective date carries the present join date, which is why it
 * is locked and labelled as the old one.
 */
const oldDate = field('HR61_EffectiveDateFrom', 'date', 'OldJoinDate', { needsLabel: true, locked: always });
const newDate = field('HR29_JoinDate', 'date', 'NewJoinDate', { needsLabel: true });

/** A corrected join date. */
export function CtrlChangeJoinDate(visit: MovementVisit) {
  const form = useMovementForm(visit);
  const { params, type, isApproval, record, old } = form;
  const reason = reasonField(type);
  const subTitle = () => menuTitle(form.menuCode) || params.MenuDescription || params.ESSSubMenuName || '';

  // Reads a list from the handler and lets recordIn choose the record in it. The form's movement
  // type overrides one in the body, and also fills in a record that comes back without a type, so
  // that a later send has one.
  async function read(
    Mode: string,
    body: MovementRecord,
    signal: AbortSignal,
    recordIn = currentRecord,
  ): Promise<MovementRecord> {
    const path = handlerPath('ChangeJoinDateHandler', { Mode, isApproval, movementType: type });
    const list = await readData<MovementRecord[]>(path, { ...body, HR61_MovementType: type }, signal);
    const loaded = recordIn(list);
    return { ...loaded, HR61_MovementType: loaded.HR61_MovementType || type };
  }

  // The employee is asked for as HR01_EmployeeId, with a small "d", though the records spell it
  // HR01_EmployeeID. The parameter's name is the name that is sent, so renaming it changes the
  // request.
  const getCurrent = (HR01_EmployeeId: string, HR61_TransactionID: unknown, signal: AbortSignal) =>
    read('GET', { HR01_EmployeeId, HR61_TransactionID }, signal);
  const getSaved = (HR61_TransactionID: unknown, signal: AbortSignal) =>
    read('GETBYTRANSACTIONID', { HR61_TransactionID }, signal, savedRecord);

  return useMovement(form, {
    steps: [
      {
        name: 'first',
        title: subTitle,
        fields: [employeeField(), reason, referenceField, unit, oldDate, newDate, remarkField],
      },
    ],
    blank: () => ({ ...blank, HR61_MovementType: type }),
    loadSetup: signal => getConfig(type, signal),
    async loadEmployee(employeeId, signal) {
      const current = await getCurrent(employeeId, null, signal);
      // An employee has one open request at most, which is shown in place of a new one.
      const open = current.HR61_TransactionID;
      // The current record stays the old one in either case. For an employee with an open request
      // the summary can thus set 14.02.2022 against the requested 01.02.2022.
      return { record: open ? await getSaved(open, signal) : current, old: current };
    },
    async loadSaved(signal) {
      // The saved request has to come first, since it names the employee and the transaction with
      // which the current record is read. The parameters of the visit name the employee only where
      // the request does not.
      const saved = await getSaved(params.transactionID, signal);
      const employeeId = codeOf(saved.HR01_EmployeeID || params.HR01_EmployeeID);
      return { record: saved, old: await getCurrent(employeeId, saved.HR61_TransactionID, signal) };
    },

    title: isSummary => resourceText(isSummary ? 'Summary' : 'EmployeeMovement'),
    subTitle,
    summary() {
      // Unit and present join date cannot be edited, so neither is compared by itself: both rows
      // count as changed if the unit's name differs between the two records. For a new request the
      // two are the same, and the rows stay among the unchanged details.
      const isChanged = meaningOf('text', record.value.OU01_OUName) !== meaningOf('text', old.value.OU01_OUName);
      return {
        rows: [
          compare(form, reason),
          compare(form, referenceField, { label: resourceText('ReferenceNo') }),
          ...rowsOf(form, [unit, oldDate], source => ({
            label: labelOf(form, source),
            now: shownValue(form, source, record.value, 'OU01_OUName'),
            isChanged,
          })),
          ...rowsOf(form, [newDate], source => compare(form, source)),
        ],
        sections: [],
      };
    },

    checksInRecordOrder: true,
    checksBefore: ['SUB'],
    // There must be a request, it must not be approved (status "A"), and the record itself must
    // allow it. A new record has no transaction and so nothing to cancel.
    canCancel: () =>
      !!record.value.HR61_TransactionID && record.value.HR60_Status !== 'A' && isCancellable(record.value),
    send(Mode) {
      const movementType = codeOf(record.value.HR61_MovementType);
      // The record is cut down first, and then its two dates are made plain days, such as
      // "2018-12-03", so that no time of day travels with them.
      const sent = withPlainDays(sentRecord(record.value), [oldDate.name, newDate.name]);
      return postJson(handlerPath('ChangeJoinDateHandler', { Mode, movementType }), sent);
    },
    needsStatedDecision: true,
  });
}
