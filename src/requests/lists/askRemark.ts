import { flagOf, textOf } from '@/core/values/replies';
import { askAbove } from '@/controls/popup/askAbove';
import RemarkSheet from './RemarkSheet.vue';
import type { ESSListItem } from './row';

/**
 * Asks why these requests are refused, or sent back to be revised; nothing when the user thinks better of it. `typed`
 * is what an earlier try had.
 */
export function askRemark(rows: readonly ESSListItem[], typed = '', isRevise = false): Promise<string | undefined> {
  return askAbove<string>(RemarkSheet, {
    who: rows.length === 1 ? textOf(rows[0]!.HR01_EmployeeName) : '',
    count: rows.length,
    required: !isRevise && rows.some(row => flagOf(row.IsRequiredRemark)),
    typed,
    isRevise,
  });
}
