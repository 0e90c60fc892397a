import { showSystemMessage } from '@/core/screens/dialogs';
import { isEmpty } from '@/core/values/values';
import { builtInText } from '@/texts';

/** Something that must be entered before a command is sent. */
export interface RequiredItem {
  label: string;
  value: unknown;
  /** What cannot be entered stops no command. */
  isReadonly?: boolean;
}

export const isMissing = ({ value, isReadonly }: RequiredItem) => !isReadonly && isEmpty(value);

/** The first item that is still missing. */
export const findMissing = (items: readonly RequiredItem[]) => items.find(isMissing);

export const missingText = (label: string) => `${builtInText('PleaseInsert')} ${label}`;

/** Says what is still missing; false when nothing is. */
export function refuseMissing(items: readonly RequiredItem[]): boolean {
  const missing = findMissing(items);
  if (missing) void showSystemMessage('E', missingText(missing.label));
  return !!missing;
}
