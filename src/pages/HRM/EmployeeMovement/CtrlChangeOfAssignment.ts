/*
 * Puts together the form that moves an employee to another place in the organisation, with terms
 * of employment and allowances. The record and the allowance lists come in one reply: useMovement
 * takes the record, and its take hook passes the lists on to the allowances, which keep their own
 * state. The sections serve both as steps and as parts of the summary. On sending, the record and
 * the allowances are joined again into one body. What is returned is the common screen with the
 * allowances added.
 */
import { computed } from 'vue';
import { withPlainDays } from '@/controls/dates/days';
import { postJson } from '@/core/office/backOffice';
import { codeOf } from '@/core/values/lookupValues';
import { flagOf, textOf } from '@/core/values/replies';
import { resourceText } from '@/texts';
import { assignmentFields, namesIn, oldNamesIn } from './assignment/fields';
import { blankAssignment, sentAssignment } from './assignment/record';
import { assignmentRules } from './assignment/rules';
import { isRemoved, useAllowances, type AllowanceLists, type LoadedWithAllowances } from './shared/allowances';
import { allowanceFields } from './shared/allowanceFields';
import { getConfig } from './shared/configuration';
import { describe, remarkField, type MovementField } from './shared/fields';
import { useMovementForm, type MovementVisit } from './shared/form';
import { currentRecord, handlerPath, readData, savedRecord } from './shared/wire';
import type { MovementRecord } from './shared/record';
import { compare, rowsOf, type SummaryRow } from './shared/summary';
import { kindTitle, section, useMovement } from './shared/useMovement';

interface AssignmentData extends AllowanceLists {
  ChangeOfAssignment?: MovementRecord[] | null;
}

const dates = ['HR02_EffectiveDateFrom', 'HR02_EffectiveDateTo', 'NewEffectiveDate'];

/** A new place in the organisation, with its terms and allowances, from a new date. */
export function CtrlChangeOfAssignment(visit: MovementVisit) {
  const form = useMovementForm(visit);
  const { params, type, isView, isApproval, record, isVisible, labelOf } = form;
  const allowances = useAllowances(form);
  const fields = assignmentFields(form);
  form.rules.add(...assignmentRules(form, allowances));

  const path = (mode: string, more = {}) =>
    handlerPath('ChangeOfAssignmentHandler', { mode, movementType: type, ...more });

  // Reads the record and the allowance lists in one go. An empty reply counts as one without
  // lists, so recordIn must cope with a missing ChangeOfAssignment. Record and old are the same
  // here, since a new request starts out from what holds now; loadSaved puts another old in place.
  async function read(address: string, body: MovementRecord, signal: AbortSignal, recordIn = currentRecord) {
    const lists = (await readData<AssignmentData>(address, { ...body, HR52_MovementType: type }, signal)) ?? {};
    const loaded = recordIn(lists.ChangeOfAssignment);
    // The type goes out as HR52_MovementType but is kept as HR61_MovementType, and is filled in
    // only where the reply leaves it empty.
    loaded.HR61_MovementType ||= type;
    return { record: loaded, old: loaded, lists };
  }

  const loadEmployee = (HR01_EmployeeId: string, signal: AbortSignal) => read(path('GET'), { HR01_EmployeeId }, signal);

  async function loadSaved(signal: AbortSignal): Promise<LoadedWithAllowances> {
    const body = {
      HR60_TransactionID: params.transactionID,
      HR01_EmployeeID: params.HR01_EmployeeID,
      HR61_EffectiveDateFrom: params.EffectiveDateFrom,
    };
    const saved = await read(path('GETBYTRANSACTIONID', { isApproval }), body, signal, savedRecord);
    // Waits for the saved request, which names the employee. Only the old record is taken from
    // this second reply; the allowances stay those of the request.
    const { old } = await loadEmployee(codeOf(saved.record.HR01_EmployeeID || params.HR01_EmployeeID), signal);
    return { ...saved, old, showsAll: true };
  }

  function changeOf(source: MovementField): SummaryRow {
    // The name lists are keyed by the row of a field or, for a field without one, by its text.
    const key = source.row ?? source.text!;
    // Of a new request the help lists name both, with their codes: the record knows the former names only.
    const row = compare(form, source, isView ? { oldNameIn: oldNamesIn[key], nameIn: namesIn[key] } : {});
    return { ...row, isKept: source.kind === 'toggle' };
  }

  // The new date is left out only when an approved request is viewed. The employee and the end of
  // the present assignment never get a row, though both are fields of the first step.
  const isInSummary = ({ name }: MovementField) =>
    name === 'NewEffectiveDate'
      ? !(isView && record.value.HR60_Status === 'A')
      : name !== 'HR01_EmployeeID' && name !== 'HR02_EffectiveDateTo';

  const sections = [
    section(form, 'employeeInfo', 'EmployeeInfoTitle', fields.employeeInfo),
    section(form, 'workCondition', 'WorkCondition', fields.workCondition),
    section(form, 'paymentInfo', 'PaymentInfoTitle', fields.paymentInfo),
    section(form, 'otherInfo', 'OtherInfoTitle', fields.otherInfo),
  ];
  // The step has no fields of its own, as its rows live in the allowances. It therefore states for
  // itself when it exists: the group must be visible and at least one of its two lists too.
  const allowanceStep = {
    ...section(form, 'allowance', 'Allowance', []),
    exists: () => isVisible('Allowance') && (isVisible('PackageAllowance') || isVisible('AdditionalAllowance')),
  };

  // The key is the place in the full list and is taken before the removed rows are filtered out.
  // With PHONE, a removed FUEL and HOUSING the keys are 0 and 2, so an error at HOUSING does not
  // move when FUEL goes.
  const additionalRows = computed(() =>
    isVisible('AdditionalAllowance')
      ? allowances.additional.value.map((row, key) => ({ row, key })).filter(({ row }) => !isRemoved(row))
      : [],
  );
  // The name under which a row's missing compensation is demanded and its error is found again;
  // both sides must build it here.
  const compensationOf = (key: number) => `compensation ${key}`;

  const screen = useMovement<LoadedWithAllowances>(form, {
    steps: [
      {
        name: 'first',
        title: () => kindTitle(form),
        fields: fields.first,
        checks: fields.first.map(({ name }) => name).filter(name => name !== 'HR02_EffectiveDateTo'),
      },
      ...sections,
      allowanceStep,
    ],
    blank: () => ({ ...blankAssignment(), HR61_MovementType: type }),
    async loadSetup(signal) {
      const configuration = await getConfig(type, signal);
      // The setup counts as loaded only when the allowance model has arrived as well.
      await allowances.getAllowanceDataModel(signal);
      return configuration;
    },
    loadEmployee,
    loadSaved,
    waitsForSetup: true,
    take: loaded => allowances.take(loaded?.lists),

    // Allowances are not among these sections; the screen shows them through shownAdditional and
    // packageRows.
    summary: () => ({
      rows: rowsOf(form, fields.first.filter(isInSummary), changeOf),
      sections: sections
        .filter(step => step.exists!())
        .map(step => ({ title: step.title(), step: step.name, rows: rowsOf(form, step.fields, changeOf) })),
    }),

    // Each additional row that is not removed has to name its compensation, and an empty code is
    // reported under that label. A form that is read only demands nothing.
    demands: step =>
      step === allowanceStep.name && !form.isReadonly.value
        ? additionalRows.value.map(({ row, key }) => ({
            name: compensationOf(key),
            label: resourceText('Compensation'),
            value: codeOf(row.PY09_CompensationCode),
          }))
        : [],

    // A request can be withdrawn only if it exists and the record's own flag permits it; the flag
    // may come in several forms, hence flagOf.
    canCancel: () => !!record.value.HR61_TransactionID && flagOf(record.value.HR61_AllowedCancel),
    // The path takes the movement type from the record, not from the visit. The record travels as
    // a list of one, just as it is read, with its dates made plain days.
    send: command =>
      postJson(path(command, { movementType: textOf(record.value.HR61_MovementType) }), {
        ...allowances.sent(),
        Attachments: [],
        ChangeOfAssignment: [withPlainDays(sentAssignment(record.value), dates)],
      }),
  });

  // The members of the common screen come first, so that transactionId below replaces the one
  // spread in here while still reading it.
  return {
    ...screen,
    /** A new request has no steps to show, even where the employee's record names an earlier one. */
    transactionId: computed(() => (isView || record.value.HR60_Status ? screen.transactionId.value : '')),
    allowance: {
      ...allowanceFields(form),
      exists: computed(allowanceStep.exists),
      title: computed(allowanceStep.title),
      packageTitle: computed(() => labelOf('PackageAllowance')),
      packageRows: computed(() => (isVisible('PackageAllowance') ? allowances.packaged.value : [])),
      hasAdditional: computed(() => isVisible('AdditionalAllowance')),
      additionalTitle: computed(() => labelOf('AdditionalAllowance')),
      additionalRows,
      shownAdditional: computed(() => (isVisible('AdditionalAllowance') ? allowances.shownAdditional.value : [])),
      remark: describe(form, remarkField),
      // Only the compensation is checked for each row, so the other columns have no error to show.
      errorOf: (key: number, name: string) =>
        name === 'PY09_CompensationCode' ? screen.errorOf(compensationOf(key)) : undefined,
      add: allowances.add,
      remove: allowances.remove,
    },
  };
}

export type AssignmentScreen = ReturnType<typeof CtrlChangeOfAssignment>;
