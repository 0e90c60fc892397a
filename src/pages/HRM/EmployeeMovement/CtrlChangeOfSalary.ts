/*
 * Builds the screen that files a new salary, currency and rate frequency, and that shows such a
 * request again once it is saved. The form holds the record being edited and the old one it is
 * compared with, and everything here works on that pair. Loading an employee or a saved request
 * fills both; rules on the new date and the frequency then ask the office for a proposed salary
 * and allowances. The summary sets the record against the old one, and `mapData` turns the record
 * into the body that a command sends. `useMovement` runs the steps, loads and commands from the
 * options it is given.
 */
import { computed } from 'vue';
import { readDay, withPlainDays } from '@/controls/dates/days';
import { toPlaces } from '@/controls/typing/numberEntry';
import { postJson } from '@/core/office/backOffice';
import { acGetDesc, codeOf, reduced } from '@/core/values/lookupValues';
import { filledWith, mapValues } from '@/core/values/records';
import { flagOf, numberOf, textOf } from '@/core/values/replies';
import { isNull } from '@/core/values/values';
import { stageOf } from '@/requests/codes';
import { resourceText } from '@/texts';
import { allowanceFields } from './shared/allowanceFields';
import {
  fixedAllowances,
  isChanged,
  useAllowances,
  type AllowanceLists,
  type LoadedWithAllowances,
} from './shared/allowances';
import { getConfig } from './shared/configuration';
import { codesOf } from './shared/defaults';
import { employment } from './shared/employment';
import { always, employeeField, field, reasonField, referenceField, type MovementField } from './shared/fields';
import { useMovementForm, type MovementVisit } from './shared/form';
import { currentRecord, handlerPath, readData, savedRecord } from './shared/wire';
import { withDisplayDays, type MovementRecord } from './shared/record';
import { compare, rowsOf, shownValue, type SummaryRow } from './shared/summary';
import { section, useMovement } from './shared/useMovement';

/**
 * Both ways of loading answer in this shape: salary records beside the allowance lists. The list
 * of records may be empty, null or absent.
 */
interface SalaryData extends AllowanceLists {
  ChangeOfSalary?: MovementRecord[] | null;
}

/**
 * The day columns that `mapData` turns into plain days and gives a display text.
 */
const dates = ['HR05_EffectiveDateFrom', 'NewEffectiveDate'];
const currentDate = field('HR05_EffectiveDateFrom', 'date', 'EffectiveDateFrom', { needsLabel: true, locked: always });
const newDate = field('NewEffectiveDate', 'date', 'NewEffectiveDate', { needsLabel: true });
const payFields = ['Salary', 'CurrencyCode', 'RateFrequency'].map(row =>
  employment(row, { clearable: false, onlyDesc: true }),
);
/**
 * The order matters: the payment step names the first missing one, so an empty salary is reported
 * before an empty currency. The same columns are blanked in the old record once the request is in
 * force.
 */
const payColumns = ['HR05_Salary', 'HR05_RateFrequency', 'CM25_CurrencyCode'];

/** Once it is approved, the employee's record holds the new pay, which must not pass for the old one. */
const isInForce = (record: MovementRecord) => ['approved', 'cancelling'].includes(stageOf(record.HR60_Status));

/** A new salary, currency and rate frequency from a new date. */
export function CtrlChangeOfSalary(visit: MovementVisit) {
  const form = useMovementForm(visit);
  const { params, type, record, old, rules } = form;
  const allowances = useAllowances(form);
  const reason = reasonField(type, { onlyDesc: true });
  // `||` also passes over an empty name. A visit from the movement menu that brings only the
  // description 'Change of salary' gets that as its title.
  const subTitle = () => params.ESSSubMenuName || params.SubMenuDescription || '';
  // `movementType` is written last, so nothing in `more` can replace it.
  const path = (mode: string, more = {}) => handlerPath('ChangeOfSalaryHandler', { mode, ...more, movementType: type });

  // A type that came with the record wins; the type of the visit fills in where it is null, empty
  // or absent, as in an empty record.
  const withOwnType = (loaded: MovementRecord): MovementRecord => ({
    ...loaded,
    HR61_MovementType: loaded.HR61_MovementType || type,
  });

  /** Who has no salary yet begins with an empty record. */
  async function getData(HR01_EmployeeId: string, HR61_TransactionID: string, signal: AbortSignal) {
    // Shorthand keys, so renaming a parameter would rename a key of the request. This mode is sent
    // `HR01_EmployeeId`, while the one for saved requests is sent `HR01_EmployeeID`.
    const body = { HR01_EmployeeId, HR61_TransactionID, HR52_MovementType: type };
    const lists = (await readData<SalaryData>(path('GET'), body, signal)) ?? {};
    return { current: withOwnType(currentRecord(lists.ChangeOfSalary)), lists };
  }

  // Takes two loads, one after the other: the saved request itself, then through `getData` the
  // employee's present record, which serves as the old one. If either fails, nothing is returned.
  async function getDataByTransactionID(signal: AbortSignal): Promise<LoadedWithAllowances> {
    const [employeeId, transactionId] = [codeOf(params.HR01_EmployeeID), textOf(params.transactionID)];
    const data = await readData<SalaryData>(
      path('GetByTransactionId', { isApproval: form.isApproval }),
      {
        HR61_TransactionID: transactionId,
        HR01_EmployeeID: employeeId,
        HR52_MovementType: type,
        HR61_EffectiveDate: params.item?.EffectiveDateFrom,
      },
      signal,
    );
    const saved = withOwnType(savedRecord(data?.ChangeOfSalary));
    const { current } = await getData(employeeId, transactionId, signal);
    // The start date of the saved record is the new date of the request, so it is copied there. A
    // request from 30000 to 33000 has the old salary 30000 while it is pending and '' once it is
    // in force; spreading `false` adds nothing. The allowance lists are those of the request, not
    // of the present record.
    return {
      record: { ...saved, NewEffectiveDate: saved.HR05_EffectiveDateFrom },
      old: { ...current, ...(isInForce(saved) && filledWith(payColumns, '')) },
      lists: data ?? {},
    };
  }

  // Setting `date` to undefined keeps that key out of the body.
  const getDefaultSalary = () =>
    form.askDefaultSalary(now => ({
      ...codesOf(now, ['empid', 'ratefreq']),
      effdate: readDay(now.NewEffectiveDate),
      date: undefined,
    }));

  // Sends the start of the present pay too, and the codes of the additional allowances, for
  // instance PHONE and FUEL.
  const getFixAllowances = () =>
    allowances.getFixAllowances(now => ({
      ...codesOf(now, ['empid']),
      effdate: readDay(now.NewEffectiveDate),
      oldEffdate: readDay(now.HR05_EffectiveDateFrom),
      adAllowance: allowances.additional.value.map(row => codeOf(row.PY09_CompensationCode)),
    }));

  // A loaded record that already has a new date asks as well, while an empty date asks nothing.
  // The frequency rule below names no `by`, and a frequency that merely comes with a load asks
  // nothing.
  const ofDate = { on: ['NewEffectiveDate'], by: ['user', 'load'], filled: true, proposes: true } as const;
  rules.add(
    { ...ofDate, run: getDefaultSalary },
    { ...ofDate, run: getFixAllowances },
    { on: ['HR05_RateFrequency'], filled: true, proposes: true, run: getDefaultSalary },
  );

  function mapData() {
    // The rest pattern makes a new object, so the deletions below leave the record on screen as it
    // is. The allowance lists are taken out because they travel beside the salary record, by way
    // of `allowances.sent`.
    const { Attachments, ...fields } = record.value;
    delete fields.PackageAllowances;
    delete fields.AdditionalAllowances;
    delete fields[fixedAllowances];
    // Plain days come first and the display days are made from them, such as
    // `NewEffectiveDateDesc` with '01.02.2031'.
    const sent = withDisplayDays(withPlainDays(fields, dates), dates);
    // The salary record goes as a list of one. Null values become '' so that their keys still
    // arrive, and a picked value is reduced to its code, such as 'MERIT'.
    return {
      ChangeOfSalary: [mapValues(sent, value => (isNull(value) ? '' : reduced(value)))],
      ...allowances.sent(amount => numberOf(amount)),
      Attachments: Attachments ?? [],
    };
  }

  const changeOf = (source: MovementField, label?: string) => compare(form, source, { label, showsEmptied: true });

  // Amounts are written with two places from the records themselves, so 30000 and '30000.00' read
  // the same. A zero or missing salary shows as empty, and an old amount appears only where the
  // comparison gave an old value.
  function payRow(source: MovementField): SummaryRow {
    const row = changeOf(source);
    if (source.kind !== 'amount') return row;
    const amountIn = ({ HR05_Salary }: MovementRecord) => ({
      text: numberOf(HR05_Salary) ? toPlaces(numberOf(HR05_Salary), 2) : '',
    });
    return { ...row, old: row.old && amountIn(old.value), now: amountIn(record.value) };
  }

  // The checks are columns, whereas the section is built from fields.
  const payment = { ...section(form, 'paymentInfo', 'PaymentInfoTitle', payFields), checks: payColumns };

  const screen = useMovement<LoadedWithAllowances>(form, {
    steps: [
      {
        name: 'first',
        title: subTitle,
        fields: [employeeField(), reason, referenceField, currentDate, newDate],
        checks: ['HR01_EmployeeID', 'NewEffectiveDate'],
      },
      payment,
    ],
    blank: () => ({ HR61_MovementType: type }),
    // The configuration is loaded first and returned for the screen to use; the allowance model
    // only has to be in place before the setup counts as loaded.
    async loadSetup(signal) {
      const configuration = await getConfig(type, signal);
      await allowances.getAllowanceDataModel(signal);
      return configuration;
    },
    // The empty transaction id asks for the present record alone. The name is taken from the
    // picked employee and replaces whatever name was loaded.
    async loadEmployee(employeeId, signal) {
      const { current, lists } = await getData(employeeId, '', signal);
      current.HR01_EmployeeName = acGetDesc(form.choice.value.HR01_EmployeeID);
      return { record: current, old: current, lists };
    },
    loadSaved: getDataByTransactionID,
    waitsForSetup: true,
    // May be called with nothing loaded, in which case the allowances are given undefined.
    take: loaded => allowances.take(loaded?.lists),

    title: isSummary => (isSummary ? resourceText('Summary') : undefined),
    subTitle,
    summary() {
      // All pay rows share one `isKept`: with only the salary changed from 30000 to 33000,
      // currency and frequency stay in the summary too.
      const pay = rowsOf(form, payFields, payRow);
      // An amount means little without its currency and frequency.
      const isKept = payFields.some(source => changeOf(source).isChanged);
      // Reason and reference number belong to the request, not to the former pay, so their old
      // values are dropped. The current date is read from the old record. A kind without a payment
      // step gets no payment section.
      return {
        rows: [
          { ...changeOf(reason), old: undefined },
          { ...changeOf(referenceField, resourceText('ReferenceNo')), old: undefined },
          ...rowsOf(form, [currentDate], source => ({
            label: changeOf(source).label,
            now: shownValue(form, source, old.value),
            isKept: changeOf(source).isChanged,
          })),
          ...rowsOf(form, [newDate], source => changeOf(source)),
        ],
        sections: payment.exists!()
          ? [{ title: payment.title(), step: payment.name, rows: pay.map(row => ({ ...row, isKept })) }]
          : [],
      };
    },

    // Needs a status, which a new request does not have yet, as well as the flag that came with
    // the record.
    canCancel: () => !!record.value.HR60_Status && flagOf(record.value.HR61_AllowedCancel),
    send: command => postJson(path(command), mapData()),
  });

  // Adds the allowances to what `useMovement` returns. `changed` joins packaged and additional
  // ones and keeps only those that differ: of HOUSING from 0 to 900 and POSITION from 500 to 500,
  // the first. It is empty where the configuration hides allowances.
  return {
    ...screen,
    /** The allowances that go up, down or away with the salary. */
    allowance: {
      title: computed(() => form.labelOf('Allowance')),
      changed: computed(() =>
        form.isVisible('Allowance')
          ? [...allowances.packaged.value, ...allowances.shownAdditional.value].filter(row =>
              isChanged(row, form.isView),
            )
          : [],
      ),
      factsOf: allowanceFields(form).factsOf,
    },
  };
}
