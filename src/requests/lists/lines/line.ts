import { convertDate } from '@/core/values/dates';
import { textOf } from '@/core/values/replies';
import type { ESSListItem } from '../row';

/** One line of what a list says about a request. */
export interface Line {
  /** What is asked for; when; a caption above others; what else there is to know; who asks, and who decides, in their own words. */
  look: 'main' | 'date' | 'heading' | 'text' | 'remark' | 'answer';
  /** Stands small before the text. */
  label?: string;
  text: string;
  /** What the text takes the place of. */
  from?: string;
}

/** The lines of one kind of request; `isOwn` in the list of one's own. Lines without a text are left out. */
export type Lines = (row: ESSListItem, isOwn: boolean) => (Line | false)[];

export const joined = (parts: unknown[], separator = ' | ') =>
  parts.filter(part => part != null && part !== '').join(separator);

export const main = (...parts: unknown[]): Line => ({ look: 'main', text: joined(parts, ' - ') });
export const text = (value: unknown, label?: string): Line => ({ look: 'text', text: textOf(value), label });
export const heading = (value: string): Line => ({ look: 'heading', text: value });

/** The back office's "no date" is of the year 1, and SQL's own the first day of 1900. */
const hasNoDate = /^\/Date\(|\b0001\b|^1900-01-01/;

/** One date in any form, or days wherever they stand in a text. What cannot be read is shown as it came. */
function datesIn(sent: string): string {
  if (hasNoDate.test(sent)) return convertDate(sent);
  const read = sent.replace(/\b\d{1,2}\/\d{1,2}\/\d{4}\b/g, day => convertDate(day) || day);
  return read === sent ? convertDate(sent) || sent : read;
}

export const date = (row: ESSListItem, field = 'DateDetail'): Line => ({
  look: 'date',
  text: datesIn(textOf(row[field])),
});
export const reason = (row: ESSListItem, field = 'ReasonDetail') => text(row[field]);

export const answer = (row: ESSListItem): Line => ({ look: 'answer', text: textOf(row.ApproverRemark) });
export const remarks = (row: ESSListItem): Line[] => [{ look: 'remark', text: textOf(row.Remark) }, answer(row)];
