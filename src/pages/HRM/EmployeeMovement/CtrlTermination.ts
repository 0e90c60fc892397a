/*
 * Builds the screen that ends an employment, in two steps for the dates and the reason, followed
 * by a summary. The shared form owns the record, its old values and the rules; this code adds the
 * attachments, the search for sub-reasons and the choice of what the summary compares with.
 * `getTerminate` loads a record for an employee or a transaction, `take` stores what came, and
 * `send` turns the edited record into the wire format. `useMovement` drives these callbacks, so
 * the form, the fields and the rules must exist before it is called.
 */
import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue';
import { dayAfter, readDay, withPlainDays } from '@/controls/dates/days';
import { helpSearchDefaults, searchRecords } from '@/controls/lookup/helpSearch';
import { post } from '@/core/office/backOffice';
import { whileLoading } from '@/core/screens/overlays';
import { copy } from '@/core/values/copy';
import { codeOf, withCodes } from '@/core/values/lookupValues';
import { outcomeOf } from '@/core/values/outcome';
import { mapValues } from '@/core/values/records';
import { flagOf, listOf, textOf } from '@/core/values/replies';
import { exactMeaningOf } from '@/requests/fields/meaning';
import type { RequiredItem } from '@/requests/requiredItems';
import { resourceText } from '@/texts';
import { keyedRows, fieldKeyOf, readConfiguration, type FieldConfiguration } from './shared/configuration';
import { always, employeeField, field, list, lookup, master, searchOf, type MovementField } from './shared/fields';
import { useMovementForm, type MovementVisit } from './shared/form';
import { currentRecord, encodedJson, handlerPath, readData, savedRecord } from './shared/wire';
import { isCancellable, withDisplayDays, type MovementRecord } from './shared/record';
import { compare, rowsOf, type SummaryRow } from './shared/summary';
import { kindTitle, useMovement, type LoadedMovement } from './shared/useMovement';

/** By document type; each entry holds its file in `CM57_FileCode`. */
type Attachments = Partial<Record<string, MovementRecord>>;

/**
 * Attachments travel with their record, so that a load replaces both together and the summary can
 * tell a new file from the one that came.
 */
interface LoadedTermination extends LoadedMovement {
  attachments: Attachments;
}

interface TerminationData {
  Termination?: MovementRecord[] | null;
  ATTACH?: MovementRecord[] | null;
}

/** Identification card, bank book, and one more. */
const documentTypes = ['IDN', 'BNK', 'OTH'];
/**
 * Names under which a row may carry its key. The same list serves attachments, their configuration
 * and the field configuration, so that all of them meet under one key.
 */
const rowKeys = ['DocumentType', 'HR35_DocumentType', 'ColumnName', 'FieldName'];

/** This screen knows its configuration rows by their columns. */
const byColumn = (source: MovementField): MovementField => ({ ...source, row: source.name });
const withCalendar = { settings: () => ({ look: 'tiles' }) };

const reason = lookup('HR61_MovementReason', undefined, master('HRM0014'), { text: 'MovementReason' });
const reference = field('HR61_ReferenceNo', 'area', undefined, { text: 'ReferenceNo', settings: () => ({ rows: 1 }) });
const unit = byColumn(lookup('OU01_OUCode', '', list('OU00000099'), { locked: always }));
const dateFields = [
  field('HR07_TerminateDate', 'date', '', withCalendar),
  field('HR07_ClearanceDate', 'date', '', withCalendar),
  field('HR07_LastAvailableDate', 'date'),
  field('HR07_NoticeDate', 'date'),
].map(byColumn);
/**
 * `send` converts exactly these fields, so a date added to `dateFields` is converted as well.
 */
const dates = dateFields.map(({ name }) => name);

/**
 * A function, because the sub-reason depends on the state of one open screen, while the other
 * field definitions are shared by all of them.
 */
const reasonFieldsOf = (subReason: MovementField) =>
  [
    field('HR07_Remark', 'area'),
    subReason,
    lookup('HR07_Additional1', '', master('HRM0062')),
    lookup('HR07_Additional2', '', master('HRM0063')),
    field('HR07_BlackList', 'toggle'),
    field('HR03_PersonalEmail', 'area', '', {
      settings: () => ({ rows: 1, inputmode: 'email', autocapitalize: 'off' }),
    }),
    field('HR07_CanRehire', 'toggle'),
  ].map(byColumn);

/** A saved termination has no old values to be compared with, except its unit, which nobody changes. */
const withoutOldValues = (record: MovementRecord) =>
  mapValues(record, (value, name) => (name === 'OU01_OUName' ? value : null));

/** The end of an employment: its dates, its reason and up to three documents. */
export function CtrlTermination(visit: MovementVisit) {
  const form = useMovementForm(visit);
  const { params, type, isApproval, record, old, rules, isReadonly } = form;

  /** By reason, whether the company knows any sub-reason for it. */
  const hasSubReasons = reactive(new Map<string, boolean>());
  const reasonPicked = () => codeOf(record.value[reason.name]);
  // The field is spared only on a definite `false`. A reason that has not been looked up yields
  // `undefined`, and the field stays mandatory.
  const subReason = lookup('HR07_SubReason', '', list('MMSRE00001', { param2: reason.name }, { param1: type }), {
    spared: () => hasSubReasons.get(reasonPicked()) === false,
  });
  const reasonFields = reasonFieldsOf(subReason);
  const leaving = new AbortController();
  onScopeDispose(() => leaving.abort());

  // Runs before a refusal is shown, and searches only if the sub-reason is among the missing
  // fields, a reason is picked and its answer is not yet known. For a reason with an empty list,
  // `false` is stored and the field is no longer demanded, so the same attempt can go on.
  async function lookForSubReasons(missing: RequiredItem[]): Promise<void> {
    const picked = reasonPicked();
    if (!picked || hasSubReasons.has(picked) || !missing.some(({ name }) => name === subReason.name)) return;
    const search = { ...helpSearchDefaults, ...searchOf(form, subReason, record.value) };
    // A failure becomes `undefined`, which is kept apart from an empty list. Storing it as "none"
    // would spare a mandatory field because of a broken connection.
    const found = await whileLoading(searchRecords(search, '', leaving.signal).catch(() => undefined));
    // The key is the reason read before the wait, so a reason changed in the meantime does not
    // receive this answer.
    if (found) hasSubReasons.set(picked, found.length > 0);
  }

  const attachConfig = shallowRef<FieldConfiguration['configByFieldNames']>({});
  // A deep ref, unlike its neighbours, because `attach` replaces single entries instead of the
  // whole object.
  const attachments = ref<Attachments>({});
  const loaded = shallowRef<LoadedTermination>();
  const path = (Mode: string, more = {}) => handlerPath('TerminationHandler', { Mode, movementType: type, ...more });

  // Serves both ways of loading: GET goes by the employee, while GETBYTRANSACTIONID leaves him
  // empty and relies on the transaction from the parameters.
  async function getTerminate(mode: string, employeeId: string, signal: AbortSignal): Promise<LoadedTermination> {
    const body = { HR01_EmployeeID: employeeId, HR61_TransactionID: textOf(params.transactionID) };
    const data = await readData<TerminationData>(path(mode, { isApproval }), body, signal);
    const recordIn = mode === 'GET' ? currentRecord : savedRecord;
    const termination = recordIn(data?.Termination);
    // Judged by the record and not by the mode: picking an employee may also bring a termination
    // that is already saved, which then opens on its summary.
    const isSaved = !!termination.HR61_TransactionID;
    return {
      record: termination,
      old: isSaved ? withoutOldValues(termination) : termination,
      attachments: Object.fromEntries(listOf(data?.ATTACH).map(row => [fieldKeyOf(row, rowKeys), row])),
      showsAll: true,
      opensSummary: isSaved,
    };
  }

  // Both directions use this rule. Because it reacts to the user alone, the day that it sets does
  // not start the opposite rule, and loaded days keep their distance.
  const follow = (from: string, to: string, days: number) => ({
    on: [from],
    by: ['user'] as const,
    filled: true,
    // With -1, 2032-03-01 gives 2032-02-29; with 1, 2032-12-31 gives 2033-01-01.
    run: () => rules.set({ [to]: dayAfter(readDay(record.value[from]), days) }),
  });
  // The sub-reasons are searched by reason, so one picked under the former reason must not stay
  // under a new one.
  rules.add(
    follow('HR07_TerminateDate', 'HR07_LastAvailableDate', -1),
    follow('HR07_LastAvailableDate', 'HR07_TerminateDate', 1),
    { on: [reason.name], by: ['user'], run: () => rules.set({ HR07_SubReason: '' }) },
  );

  // A type without an entry and an entry without a file both give an empty text, so they compare
  // as equal.
  const fileOf = (all: Attachments | undefined, documentType: string) => textOf(all?.[documentType]?.CM57_FileCode);
  // Follows the order of `documentTypes`. A type whose row is absent or invisible is left out, and
  // a read-only form makes each document read-only.
  const documents = computed(() =>
    documentTypes.flatMap(documentType => {
      const row = attachConfig.value[documentType];
      if (!row?.IsVisible) return [];
      return {
        type: documentType,
        label: row.Description,
        required: row.IsMandatory,
        readonly: row.IsReadonly || isReadonly.value,
        file: fileOf(attachments.value, documentType),
      };
    }),
  );

  // Hands over each required document that has an entry in `attachments`, whether or not it has a
  // file; `value` tells the two apart.
  const demandedDocuments = () =>
    Object.keys(attachments.value).flatMap(documentType => {
      const found = documents.value.find(each => each.type === documentType);
      if (!found?.required) return [];
      const { type: name, label, file: value, readonly: isReadonly } = found;
      return { name, label, value, isReadonly, text: `${resourceText('PleaseUpload')} ${label}` };
    });

  /** While an approved termination is being changed, the summary compares with what was approved. */
  function comparedRecord(): MovementRecord {
    const approved = loaded.value?.record;
    // Without a transaction, or with a status other than A, the ordinary old values apply.
    if (!approved?.HR61_TransactionID || approved.HR60_Status !== 'A') return old.value;
    // Compares by the kind of the field and against the present record, so undoing the last change
    // also ends the comparison with the approved state.
    const differs = ({ kind, name }: MovementField) =>
      exactMeaningOf(kind, record.value[name]) !== exactMeaningOf(kind, approved[name]);
    return [reason, reference, ...dateFields, ...reasonFields].some(differs) ? approved : old.value;
  }

  // Switches are left out of the checks, since "No" is an answer and not a gap.
  const namesOf = (fields: MovementField[]) => fields.filter(({ kind }) => kind !== 'toggle').map(({ name }) => name);
  const employee = employeeField('HR01_EmployeeID');
  const firstFields = [employee, reason, reference, unit, ...dateFields];

  // The first step does not check the reason or the reference; they are checked with all the
  // others in `commandChecks`, before a submission or a cancellation.
  const screen = useMovement<LoadedTermination>(form, {
    steps: [
      {
        name: 'dates',
        title: () => kindTitle(form),
        fields: firstFields,
        checks: namesOf([employee, unit, ...dateFields]),
      },
      { name: 'reason', title: () => resourceText('Reason'), fields: reasonFields, checks: namesOf(reasonFields) },
    ],
    blank: () => ({}),
    // Fields ask for their rows by field name or by column, so the same rows are given under both.
    // The rows for documents go to `attachConfig`, on which `documents` depends.
    async loadSetup(signal) {
      const data = await readConfiguration('GetmovementfieldConfig', type, signal);
      attachConfig.value = keyedRows(data.MovementAttachmentConfig, ...rowKeys);
      const rows = keyedRows(data.MovementFieldConfig, ...rowKeys);
      return { configByFieldNames: rows, configByColumnNames: rows };
    },
    loadEmployee: (employeeId, signal) => getTerminate('GET', employeeId, signal),
    loadSaved: signal => getTerminate('GETBYTRANSACTIONID', '', signal),
    // The copy keeps `loaded` as it came. If both shared their entries, attaching a file would
    // change the compared one too, and no document would ever count as changed.
    take(now) {
      loaded.value = now;
      attachments.value = copy(now?.attachments ?? {});
    },

    summary() {
      // Determined once, so that all rows of one summary compare with the same record.
      const before = comparedRecord();
      const change = (source: MovementField): SummaryRow => ({
        ...compare(form, source, { old: before }),
        // Without an old value, a switch that says "No" would pass for unchanged, and be left out.
        isKept: source.kind === 'toggle' && before[source.name] === null,
      });
      // The unit is shown by its name, under the configuration row of its code.
      const unitName = () => change(field('OU01_OUName', 'text', unit.row));
      // A document without a file is kept in the short summary too, so the gap remains visible.
      const files = documents.value.map(({ type: documentType, label, file }): SummaryRow => {
        const isChanged = file !== fileOf(loaded.value?.attachments, documentType);
        return { label, now: file ? { file } : { text: '' }, isChanged, isKept: !file };
      });
      return {
        rows: [
          change(reason),
          change(reference),
          ...rowsOf(form, [unit], unitName),
          ...rowsOf(form, dateFields, change),
        ],
        sections: [
          { title: resourceText('Reason'), step: 'reason', rows: [...rowsOf(form, reasonFields, change), ...files] },
        ],
      };
    },

    checksInRecordOrder: true,
    checksBefore: ['SUB', 'RQC'],
    commandChecks: namesOf([...firstFields, ...reasonFields]),
    demands: step => (step === 'dates' ? [] : demandedDocuments()),
    beforeRefusal: lookForSubReasons,
    checkTitle: 'Validate',

    canSubmit: always,
    canCancel: () => !!record.value.HR61_TransactionID && isCancellable(record.value),
    // The codes are extracted first, then the dates made plain, and the display texts are added
    // last from those dates. The confirmation is empty on the first attempt and `true` once the
    // user has agreed to the office's question.
    send: (command, isConfirmed) =>
      post(path(command), {
        Termination: encodedJson(withDisplayDays(withPlainDays(withCodes(record.value), dates), dates)),
        ATTACH: encodedJson(attachments.value),
        confirmOption: isConfirmed ? 'true' : '',
      }),
    commandOptions: {
      // A reply that reports success gets the level S, whatever level its message has; otherwise
      // the level from `outcomeOf` stands.
      read: reply => ({ ...outcomeOf(reply), ...(flagOf(reply.Success) && { level: 'S' }) }),
      title: (_, reply) => (flagOf(reply.Success) ? resourceText('Success') : undefined),
    },
    needsStatedDecision: true,
  });

  return {
    ...screen,
    documents,
    attach(documentType: string, file: string): void {
      // Keeps the other values of the row, and creates an entry for a type that had none. An empty
      // `file` takes the document away.
      attachments.value[documentType] = { ...attachments.value[documentType], CM57_FileCode: file };
    },
  };
}
