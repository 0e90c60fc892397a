import { computed } from 'vue';
import { addressField, linePairs, type AddressKind, type AddressPart } from '@/controls/address/address';
import { shownDay } from '@/controls/dates/dateValue';
import { helpSearchDefaults, resolveCodes } from '@/controls/lookup/helpSearch';
import { plainCodes } from '@/controls/lookup/records';
import { fnEndAjax } from '@/core/office/backOffice';
import { reportFault } from '@/core/office/loads';
import { acGetDesc, codeOf, isLookupValue } from '@/core/values/lookupValues';
import { textOf } from '@/core/values/replies';
import { isEmpty } from '@/core/values/values';
import { fieldSettings, type FieldDescriptor, type OpenRecord } from '@/requests/fields/descriptor';
import { meaningOf, type FieldKind } from '@/requests/fields/meaning';
import type { Profile } from '../viewer/profile';

/** How the profile may write a choice: as code, as name, or as name without the code that some lists put before it. */
function namesOf(choice: unknown): string[] {
  const [code, name] = [codeOf(choice), textOf(acGetDesc(choice))];
  return [code, name, (name.startsWith(code) && name.slice(code.length)) || name];
}

/** How the employee's profile may write a value. One that only its control can write out cannot be compared. */
const written: Partial<Record<FieldKind, (value: unknown) => string[]>> = {
  text: value => [textOf(value)],
  masked: value => [textOf(value)],
  date: value => [shownDay(value)],
  // A plain code has no name yet.
  lookup: value => (textOf(value) && !isLookupValue(value) ? [] : namesOf(value)),
};

/** The profile writes everything as text. */
const essence = (text: unknown) => String(meaningOf('text', text));

const scripts = [/[\u0E00-\u0E7F]/, /[\u1000-\u109F]/];
const scriptOf = (text: string) => scripts.findIndex(script => script.test(text));

/** What a bank's name says beyond that it is one. */
const bankWords = (name: string): string[] =>
  name
    .toLowerCase()
    .replace(/\b(bank|public|company|limited|co|ltd|plc|pcl|of|the)\b|ธนาคาร|จำกัด|มหาชน/g, ' ')
    .match(/[\p{L}\p{M}]+/gu) ?? [];

/** Whether two names are surely those of two banks: one is often written short, in capitals or in the other language. */
function areTwoBanks(one: string, other: string): boolean {
  const [words, others] = [bankWords(one), bankWords(other)];
  if (!words.length || !others.length || scriptOf(one) !== scriptOf(other)) return false;
  if (scriptOf(one) < 0) return !words.some(word => others.includes(word));
  // These scripts set no blanks between words.
  const [text, otherText] = [words.join(''), others.join('')];
  return !text.includes(otherText) && !otherText.includes(text);
}

/**
 * Compares a request, which has only new values, with the employee's profile. Gives nothing where the approver may not
 * see that.
 */
export function compareWith(profile: Profile, record: OpenRecord) {
  const accounts = profile.list('Payment');
  const isSameNumber = ({ PY30_AccountCode }: OpenRecord) =>
    essence(PY30_AccountCode) === essence(record.PY30_AccountCode);
  /** By its name alone: the code can be a number, or stand in letters beside a Thai name. */
  const isSameBank = ({ PY20_BankDesc }: OpenRecord) =>
    !isEmpty(record.PY20_BankCode) && !areTwoBanks(namesOf(record.PY20_BankCode).at(-1)!, textOf(PY20_BankDesc));
  const account = computed(() => accounts.find(isSameNumber) ?? accounts.find(isSameBank) ?? accounts[0]);
  const today = computed((): OpenRecord => ({
    ...profile.list('Information')[0],
    ...((account.value || profile.isVisible('PaymentMethod')) && {
      PY20_BankCode: account.value?.PY20_BankDesc,
      PY30_AccountCode: account.value?.PY30_AccountCode,
    }),
  }));

  if (!Object.keys(today.value).length) return undefined;

  /** Whether the profile says what stands today in a field. */
  const knows = ({ name }: FieldDescriptor) => name in today.value && today.value[name] !== '#HIDDEN';

  return {
    knows,

    /** The value that a field is to replace, if it is another one; empty where there was none. */
    formerOf(field: FieldDescriptor): string | undefined {
      const { name, kind } = field;
      const now = written[kind]?.(record[name]) ?? [];
      if (!now.length || !knows(field)) return undefined;
      const former = kind === 'date' ? shownDay(today.value[name]) : textOf(today.value[name]);
      const isSame =
        now.some(text => essence(text) === essence(former)) ||
        (name === 'PY20_BankCode' && !!account.value && isSameBank(account.value));
      return isSame ? undefined : former;
    },

    /** The profile writes an address as one text, in one of its languages, mostly with the post code. */
    isOtherAddress(kind: AddressKind, title: string): boolean {
      const row = profile
        .list('Addr')
        .find(({ HR04_AddressTypeDesc }) => essence(HR04_AddressTypeDesc) === essence(title));
      if (!row) return false;
      const former = essence(row.HR04_AddressDetail);
      const partOf = (part: AddressPart) => essence(record[addressField(kind, part)]);
      const languages = linePairs.map(lines => lines.map(partOf).filter(Boolean)).filter(lines => lines.length);
      const isMoved = /\D\d{5}(\D|$)/.test(former) && !former.includes(partOf('ZipCode'));
      return isMoved || (languages.length > 0 && !languages.some(lines => lines.every(line => former.includes(line))));
    },
  };
}

async function nameChoice(field: FieldDescriptor, record: OpenRecord, signal: AbortSignal): Promise<void> {
  const codes = plainCodes(record[field.name]);
  if (!codes) return;
  const search = { ...helpSearchDefaults, ...fieldSettings(field, record) };
  const records = await resolveCodes(search, codes, signal).catch(failure => reportFault(failure, signal));
  if (records?.length) record[field.name] = JSON.stringify(records);
}

/**
 * A lookup is compared by its name, which its control looks up once it is drawn. For tabs that are not open yet, the
 * names are looked up here, after all that the screen itself asks for.
 */
export async function nameChoices(fields: FieldDescriptor[], record: OpenRecord, signal: AbortSignal): Promise<void> {
  await fnEndAjax();
  await Promise.all(fields.map(field => nameChoice(field, record, signal)));
}
