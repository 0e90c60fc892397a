import type { Ref } from 'vue';
import { recordCode, recordsOf } from '@/controls/lookup/records';
import { isLookupValue } from '@/core/values/lookupValues';
import { textOf } from '@/core/values/replies';
import type { OpenRecord } from '../fields/descriptor';

/** A lookup's value counts by its codes, to which its control adds the names. */
export const enteredText = (value: unknown) =>
  isLookupValue(value) ? recordsOf(value).map(recordCode).join() : textOf(value);

/**
 * What a new request says whatever its day is: its remark, reason, copies and attachment. What the user has entered
 * there goes along to other days, past those where it cannot be entered, but not to another employee.
 */
export function useNotes(fieldsOf: (record: OpenRecord) => readonly string[], employeeId: Readonly<Ref<string>>) {
  let owner = '';
  let begun: OpenRecord = {};
  let entered: OpenRecord = {};
  const openFields = (record: OpenRecord) => (record.TransID ? [] : fieldsOf(record));
  return {
    /** To be called before the record in the form gives way to another. */
    keep(record: OpenRecord | undefined): void {
      if (!record) return;
      for (const name of openFields(record)) {
        if (enteredText(record[name]) === enteredText(begun[name])) delete entered[name];
        else entered[name] = record[name];
      }
    },

    /** What goes along to a record that the form begins with. */
    notesFor(record: OpenRecord): OpenRecord {
      if (owner !== employeeId.value) entered = {};
      [owner, begun] = [employeeId.value, record];
      const fields = openFields(record).filter(name => name in entered);
      return Object.fromEntries(fields.map(name => [name, entered[name]]));
    },
  };
}
