import { nextTick, shallowRef } from 'vue';
import { showSystemMessage } from '@/core/screens/dialogs';
import { isEmpty } from '@/core/values/values';
import { hasMouse } from '@/device/mouse';
import { builtInText } from '@/texts';
import { wording } from '@/texts/wording';

/** Something that must be entered before a command is sent. */
export interface RequiredItem {
  label: string;
  value: unknown;
  /** What cannot be entered stops no command. */
  isReadonly?: boolean;
  /** The field that is marked while it is missing; by default that of its label. */
  name?: string;
  /** Says what is wrong, where "Please insert" and the label don't. */
  text?: string;
}

export const isMissing = ({ value, isReadonly }: RequiredItem) => !isReadonly && isEmpty(value);

/** The first item that is still missing. */
export const findMissing = (items: readonly RequiredItem[]) => items.find(isMissing);

export const missingText = (label: string) => `${builtInText('PleaseInsert')} ${label}`;

/** Says what a Submit waits for that needs a tick. */
export const unconfirmedText = () =>
  wording({
    en: 'Please tick the confirmation first.',
    th: 'กรุณาทำเครื่องหมายยืนยันก่อน',
    ms: 'Sila tandakan pengesahan dahulu.',
    my: 'အတည်ပြုချက်ကို ဦးစွာ အမှန်ခြစ်ပါ။',
  });

const faultOf = ({ text, label }: RequiredItem) => text ?? missingText(label);
const nameOf = ({ name, label }: RequiredItem) => name ?? label;

/** Leads to the first field that says what is wrong with it: the eye, and at a desk the keys. */
export async function showFirstFault(): Promise<void> {
  await nextTick();
  document.querySelector('.inp-error:not([inert] *)')?.scrollIntoView({ behavior: 'smooth', block: 'center' });
  // On a phone, the keyboard would rise.
  if (!hasMouse()) return;
  // The message first gives the focus back.
  await nextTick();
  const field = document.querySelector<HTMLElement>('[aria-invalid=true]:not([inert] *)');
  (field?.querySelector<HTMLElement>('[role=radio]') ?? field)?.focus({ preventScroll: true });
}

let lastKey = 0;
const keys = new WeakMap<object, number>();

/** Tells rows apart while their numbers change, without a field that would be sent along. */
export function rowKeyOf(row: object): number {
  if (!keys.has(row)) keys.set(row, ++lastKey);
  return keys.get(row)!;
}

/** The name by which the check knows a field of one row. */
export const fieldOf = (row: object, name: string) => `${name} ${rowKeyOf(row)}`;

/** The check of a form. After a refusal each field that was missing says so, until something is entered. */
export function useRequiredCheck() {
  const refused = shallowRef<() => RequiredItem[]>(() => []);

  return {
    /** Says the first of the items that are missing; false when none is. */
    refuse(items: () => RequiredItem[], title?: string): boolean {
      const missing = items().filter(isMissing);
      const names = new Set(missing.map(nameOf));
      refused.value = () => items().filter(item => names.has(nameOf(item)) && isMissing(item));
      if (!missing[0]) return false;
      void showSystemMessage('E', faultOf(missing[0]), title).then(showFirstFault);
      return true;
    },
    /** What is wrong with the field of that name. */
    errorOf(name: string): string | undefined {
      const fault = refused.value().find(item => nameOf(item) === name);
      return fault && faultOf(fault);
    },
  };
}
