import { addressField, type AddressKind } from '@/controls/address/address';
import { shownDay } from '@/controls/dates/dateValue';
import { helpSearchDefaults, resolveCodes } from '@/controls/lookup/helpSearch';
import { plainCodes } from '@/controls/lookup/records';
import { reportFault } from '@/core/office/loads';
import { acGetDesc, isLookupValue } from '@/core/values/lookupValues';
import { textOf } from '@/core/values/replies';
import { fieldSettings, type FieldDescriptor, type FieldKind, type OpenRecord } from '@/requests/fields/descriptor';
import type { Profile } from '../viewer/profile';

/** How the employee's profile writes a value. One that only its control can write out cannot be compared. */
const written: Partial<Record<FieldKind, (value: unknown) => string | undefined>> = {
  text: textOf,
  masked: textOf,
  date: shownDay,
  // A plain code has no name yet.
  lookup: value => (textOf(value) && !isLookupValue(value) ? undefined : textOf(acGetDesc(value))),
};

const essence = (text: unknown) => textOf(text).replace(/[\s-]/g, '');

/** Holds a request, which has only new values, against what stands today. */
export function compareWith(profile: Profile, record: OpenRecord) {
  const account = profile.list('Payment')[0] ?? (profile.isVisible('PaymentMethod') ? {} : undefined);
  const today: OpenRecord = {
    ...profile.list('Information')[0],
    ...(account && { PY20_BankCode: account.PY20_BankDesc, PY30_AccountCode: account.PY30_AccountCode }),
  };

  return {
    /** The value that a field is to replace, if it is another one; empty where there was none. */
    formerOf({ name, kind }: FieldDescriptor): string | undefined {
      const now = written[kind]?.(record[name]);
      if (now === undefined || !(name in today) || today[name] === '#HIDDEN') return undefined;
      const former = kind === 'date' ? shownDay(today[name]) : textOf(today[name]);
      return essence(now) === essence(former) ? undefined : former;
    },

    /** The profile writes an address as one text, in one of its languages. */
    isOtherAddress(kind: AddressKind, title: string): boolean {
      const former = profile.list('Addr').find(({ HR04_AddressTypeDesc }) => HR04_AddressTypeDesc === title);
      const lines = (['AddressL1', 'AddressI1', 'AddressO1'] as const)
        .map(line => essence(record[addressField(kind, line)]))
        .filter(Boolean);
      return !!former && !lines.some(line => essence(former.HR04_AddressDetail).includes(line));
    },
  };
}

/** Lookups get their names as they are drawn. One that is compared before has to be named here. */
export async function nameChoice(field: FieldDescriptor, record: OpenRecord, signal: AbortSignal): Promise<void> {
  const codes = plainCodes(record[field.name]);
  if (!codes) return;
  const search = { ...helpSearchDefaults, ...fieldSettings(field, record) };
  const records = await resolveCodes(search, codes, signal).catch(failure => reportFault(failure, signal));
  if (records?.length) record[field.name] = JSON.stringify(records);
}
