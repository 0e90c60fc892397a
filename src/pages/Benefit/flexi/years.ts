import { flagOf, listOf, textOf } from '@/core/values/replies';
import { wording } from '@/texts/wording';

export const yearLabel = () => wording({ en: 'Year', th: 'ปี', ms: 'Tahun', my: 'ခုနှစ်' });

/** The years that a statement offers, and the one to begin with: the one that is marked, else the last. */
export function yearsOf<Row extends { isDefault?: unknown }>(
  rows: Row[] | null | undefined,
  value: keyof Row,
  text: keyof Row,
) {
  const years = listOf(rows);
  return {
    choices: years.map(year => ({ value: textOf(year[value]), text: textOf(year[text]) })),
    usual: textOf((years.find(year => flagOf(year.isDefault)) ?? years.at(-1))?.[value]),
  };
}
