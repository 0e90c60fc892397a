/*
 * Keeps the state of a transfer and hands it to useMovement as a set of callbacks. A loader
 * fetches one reply through read, which splits it: the previous values become old, the whole reply
 * becomes descriptions, and the loader adds the record to edit. The summary then sets record
 * against old, and send converts record for the handler. The settings are a ref shared with the
 * rules and the company fields, which are built before loadSetup fills it.
 */
import { computed, shallowRef, watch } from 'vue';
import { withPlainDays } from '@/controls/dates/days';
import { post } from '@/core/office/backOffice';
import { codeOf, withCodes } from '@/core/values/lookupValues';
import { filledWith } from '@/core/values/records';
import { flagOf, numberOf, textOf } from '@/core/values/replies';
import { meaningOf } from '@/requests/fields/meaning';
import { resourceText } from '@/texts';
import { wordText } from '@/texts/officeWords';
import { getConfig } from './shared/configuration';
import { employeeField, field, labelOf, reasonField, referenceField, type MovementField } from './shared/fields';
import { movementMenuCode, useMovementForm, type MovementVisit } from './shared/form';
import { currentRecord, encodedJson, handlerPath, readData, savedRecord } from './shared/wire';
import { isCancellable, picked, type MovementRecord } from './shared/record';
import { rowsOf, shownValue, type Shown, type SummaryRow } from './shared/summary';
import { kindTitle, useMovement, type LoadedMovement } from './shared/useMovement';
import { asPrevious, namesIn, newCompanyFields } from './transfer/fields';
import { hasProbation, useTransferRules } from './transfer/rules';
import { transferSettings, type SentSettings } from './transfer/settings';

interface LoadedTransfer extends LoadedMovement {
  /** The reply as it came, with the names of the new codes. */
  descriptions: MovementRecord;
}

const transferDate = field('HR61_EffectiveDateFrom', 'date', 'TransferDate', { text: 'EffectiveDate' });

/** "HR29_PrevJoinDate" is the previous "HR29_JoinDate". */
const previousValuesIn = (reply: MovementRecord): MovementRecord =>
  Object.fromEntries(
    Object.entries(reply)
      .filter(([name]) => name.includes('_Prev'))
      .map(([name, value]) => [name.replace('_Prev', '_'), value]),
  );

/** An account number in its bank's pattern; as it is where it does not fit. */
function maskedAccount(account: string, mask: string): string {
  const digits = [...account.replace(/[ -]/g, '')];
  // Splitting at the 9s gives one piece more than there are 9s: "999-99999-9" gives 10 pieces, so
  // 9 digits fit, and 123456789 becomes 123-45678-9. A letter or a wrong length leaves the account
  // as it came. The replacement below uses this array up from the front.
  const fits = digits.length === mask.split('9').length - 1 && digits.every(digit => /\d/.test(digit));
  return mask && fits ? mask.replace(/9/g, () => digits.shift()!) : account;
}

/**
 * The converted fields stand after the spread, so they win over what withCodes made of them. An
 * account held as 123-45678-9 goes out as 123456789, and the probation flag is worked out from the
 * unconverted record.
 */
function sentTransfer(record: MovementRecord): MovementRecord {
  return {
    ...withCodes(record),
    HR05_Salary: numberOf(record.HR05_Salary),
    PY30_AccountCode: textOf(record.PY30_AccountCode).replace(/\D/g, ''),
    HR38_ProbationPeriod: numberOf(record.HR38_ProbationPeriod),
    HR38_HasProbation: hasProbation(record) ? 'Y' : 'N',
  };
}

/** A move to another company of the group, with a new position, new terms and a new way of payment. */
export function CtrlTransfer(visit: MovementVisit) {
  const form = useMovementForm(visit, movementMenuCode);
  const { params, type, isView, isApproval, record, old } = form;
  const settings = shallowRef(transferSettings());
  const descriptions = shallowRef<MovementRecord>({});
  // The rules and the company fields get the ref, not its value, so they can see the settings that
  // loadSetup puts there later.
  const rules = useTransferRules(form, settings);

  const general = [reasonField(type, { onlyDesc: true }), referenceField, transferDate];
  const first = [employeeField(), ...general];
  const company = newCompanyFields(form, settings, rules);
  const namesOf = (fields: MovementField[]) => fields.map(({ name }) => name);
  const dates = namesOf([...general, ...company].filter(({ kind }) => kind === 'date'));

  // prettier-ignore
  const blank = (): MovementRecord => ({
    ...filledWith([
      'HR01_EmployeeID', 'HR01_EmployeeCode', ...namesOf(general), 'HR61_AllowedCancel', 'HR61_TransactionID',
      ...namesOf(company), 'OtherInfoTitle', 'HR60_Status', 'EmployeeImageCode',
    ], ''),
    ...filledWith(namesOf(company.filter(({ kind }) => kind === 'toggle')), false),
  });
  /** What was entered about the transfer itself holds for whoever is transferred. */
  const fresh = (former: MovementRecord) => ({
    ...blank(),
    ...picked(former, namesOf([referenceField, transferDate])),
  });

  const path = (mode: string, more = {}) => handlerPath('TransferHandler', { mode, MovementType: type, ...more });

  // recordIn chooses the record from the reply's list: currentRecord for an employee, savedRecord
  // for a saved transfer. A name such as HR05_PrevSalary lands in old as HR05_Salary, so that
  // former and new values can be compared under one name.
  async function read(address: string, body: MovementRecord, signal: AbortSignal, recordIn = currentRecord) {
    const data = await readData<{ EmployeeTransfer?: MovementRecord[] | null }>(address, body, signal);
    const reply = recordIn(data?.EmployeeTransfer);
    return { descriptions: reply, old: previousValuesIn(reply) };
  }

  // Shows a field from either record or old. values is spread last, so it wins over the
  // description picked for nameIn. A probation of 3 with the period type Months reads "3 Months";
  // without a length the text stays empty, so no unit stands alone.
  function valueIn(values: MovementRecord, source: MovementField, periodType: string, nameIn?: string): Shown {
    const value = textOf(values[source.name]);
    if (source.kind === 'masked') return { text: maskedAccount(value, settings.value.maskOf(values.PY20_BankCode)) };
    if (source.row === 'ProbationPolicy') return { text: value && `${value} ${periodType}`.trim() };
    return shownValue(form, source, { ...picked(descriptions.value, nameIn ? [nameIn] : []), ...values }, nameIn);
  }

  /** A saved transfer says only once whether a probation counts days or months: for the new one, if there is one. */
  const previousPeriodType = () => (isView && hasProbation(record.value) ? '' : textOf(old.value.HR38_PeriodTypeDesc));
  const previousRow = (source: MovementField): SummaryRow => ({
    label: labelOf(form, source),
    now: valueIn(old.value, asPrevious(source), previousPeriodType()),
  });
  const currentCompany = computed(() => rowsOf(form, company, previousRow));

  /** What differs from the current company is marked. Its own values have a section of their own. */
  function newRow(source: MovementField): SummaryRow {
    const periodType = isView ? textOf(old.value.HR38_PeriodTypeDesc) : wordText(textOf(record.value.DateType));
    return {
      label: labelOf(form, source),
      now: valueIn(record.value, source, periodType, isApproval ? namesIn[source.row!] : undefined),
      isChanged: meaningOf(source.kind, record.value[source.name]) !== meaningOf(source.kind, old.value[source.name]),
    };
  }

  /** Without a new probation, the length of the former one stands. */
  function newCompanyRows(): SummaryRow[] {
    // With a new probation all rows are compared as usual. Without one, the ProbationDate row
    // drops out and the ProbationPolicy row shows the former value, which carries no change mark.
    if (hasProbation(record.value)) return rowsOf(form, company, newRow);
    return rowsOf(
      form,
      company.filter(({ row }) => row !== 'ProbationDate'),
      source => (source.row === 'ProbationPolicy' ? previousRow(source) : newRow(source)),
    );
  }

  const screen = useMovement<LoadedTransfer>(form, {
    steps: [
      { name: 'employee', title: () => kindTitle(form), fields: first },
      { name: 'currentCompany', title: () => resourceText('CurrentCompany'), fields: [] },
      {
        name: 'newCompany',
        title: () => resourceText('NewCompany'),
        fields: company,
        checks: namesOf([...first, ...company]),
      },
    ],
    blank: fresh,
    async loadSetup(signal) {
      const [configuration, init] = await Promise.all([
        getConfig(type, signal, 'GetmovementfieldConfig'),
        readData<SentSettings>(path('INIT'), undefined, signal),
      ]);
      settings.value = transferSettings(init ?? undefined);
      return configuration;
    },
    async loadEmployee(HR01_EmployeeID, signal) {
      const loaded = await read(path('GET'), { HR01_EmployeeID }, signal);
      const { HR61_MovementReason = '', HR61_MovementSubReason = '' } = loaded.descriptions;
      // fresh reads the record after the reply has come, so it keeps the reference and date as
      // they stand by then, while company values chosen for another employee are blanked. The
      // empty defaults replace a missing reason, not one that is null.
      return { ...loaded, record: { ...fresh(record.value), HR61_MovementReason, HR61_MovementSubReason } };
    },
    async loadSaved(signal) {
      const body = {
        HR01_EmployeeID: codeOf(params.HR01_EmployeeID),
        HR61_TransactionID: textOf(params.transactionID),
      };
      const loaded = await read(path('GETBYTRANSACTIONID', { isApproval }), body, signal, savedRecord);
      // Only names known to blank are picked, so the reply's other fields stay in descriptions and
      // old and do not get into the record.
      const saved = { ...blank(), ...picked(loaded.descriptions, Object.keys(blank())) };
      return { ...loaded, record: saved, showsAll: !!saved.HR61_TransactionID };
    },
    take: loaded => void (descriptions.value = loaded?.descriptions ?? {}),

    employee: () => ({
      name: params.HR01_EmployeeName || textOf(descriptions.value.HR01_EmployeeName),
      imageCode: textOf((old.value.HR01_EmployeeCode ? descriptions : record).value.EmployeeImageCode),
    }),
    summary: () => ({
      rows: general.map(newRow),
      sections: [
        ...(form.showAllDetail.value ? [{ title: resourceText('CurrentCompany'), rows: currentCompany.value }] : []),
        { title: resourceText('NewCompany'), step: 'newCompany', rows: newCompanyRows() },
      ],
    }),

    checksBefore: ['SUB', 'RQC'],
    checkTitle: 'Result',
    canCancel: () => !!params.transactionID && isCancellable(record.value),
    // The command itself is the mode in the path. The record is converted first, then its dates,
    // and the result is encoded last.
    send: command =>
      post(path(command), {
        TransferData: encodedJson(withPlainDays(sentTransfer(record.value), dates)),
        AllowanceData: encodedJson({}),
        HR01_EmployeeID: codeOf(record.value.HR01_EmployeeID),
      }),
    commandOptions: {
      isTaken: (_, reply) => flagOf(reply.Success),
      // Flag and level are read separately: success with level S is titled Success, success with
      // another level Warning, failure with W also Warning, and other failures MBError. Whether
      // the command was taken depends on the flag alone.
      title({ level }, reply) {
        if (flagOf(reply.Success)) return resourceText(level === 'S' ? 'Success' : 'Warning');
        return resourceText(level === 'W' ? 'Warning' : 'MBError');
      },
    },
  });

  // A change of isLocked in either direction opens the details. The sync flush does so at once,
  // before the screen is drawn for the new state.
  watch(screen.isLocked, () => (form.showAllDetail.value = true), { flush: 'sync' });

  return { ...screen, currentCompany };
}
