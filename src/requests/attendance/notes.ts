import type { Ref } from 'vue';
import { codeOf, recordsOf } from '@/controls/lookup/records';
import { isLookupValue } from '@/core/values/lookupValues';
import { textOf } from '@/core/values/replies';
import type { OpenRecord } from '../fields/descriptor';

/** A lookup's value counts by its codes, to which its control adds the names. */
const enteredText = (value: unknown) => (isLookupValue(value) ? recordsOf(value).map(codeOf).join() : textOf(value));

/**
 * What a new request says whatever its day is: its remark, reason, copies and attachment. What the user has entered
 * there goes along to other days, past those that have a request of their own, but not to another employee.
 */
export function useNotes(fields: readonly string[], employeeId: Readonly<Ref<string>>) {
  let owner = '';
  let begun: OpenRecord = {};
  let entered: OpenRecord = {};
  return {
    /** To be called before the record in the form gives way to another. */
    keep(record: OpenRecord | undefined): void {
      if (!record || record.TransID) return;
      const isEntered = (name: string) => enteredText(record[name]) !== enteredText(begun[name]);
      entered = Object.fromEntries(fields.filter(isEntered).map(name => [name, record[name]]));
    },

    /** What goes along to a record that the form begins with. */
    notesFor(record: OpenRecord): OpenRecord {
      if (owner !== employeeId.value) entered = {};
      [owner, begun] = [employeeId.value, record];
      return record.TransID ? {} : entered;
    },
  };
}
