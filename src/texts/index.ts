import { shallowRef } from 'vue';
import { AppRoot, addState } from '@/AppRoot';
import type english from './tables/en-US';

/** One language the company offers, as the back office sends it. */
export interface CompanyLanguage {
  Language: string;
  DescriptionL: string;
  DescriptionI: string;
}

declare module '@/AppRoot' {
  interface AppRootState {
    /** Current culture, such as "th-TH". */
    Lang: string;
    Languages: CompanyLanguage[] | null;
    /** Culture of the company's local language: paired texts end in L for it, in I for the other. */
    LocalLanguageKey: string;
    readonly IsLocal: boolean;
    /** Years are shown in the Buddhist era. */
    readonly IsAlternateCalendar: boolean;
  }
}

addState({
  Lang: 'en-US',
  Languages: null,
  LocalLanguageKey: 'en-US',
  get IsLocal() {
    return AppRoot.Lang === AppRoot.LocalLanguageKey;
  },
  get IsAlternateCalendar() {
    return AppRoot.Lang === 'th-TH';
  },
});

/** A key that every language has a text for. */
export type TextKey = keyof typeof english;
export type TextTable = Readonly<Record<string, string>>;

const loaders = import.meta.glob<TextTable>('./tables/*.ts', { import: 'default' });
const fallbackCulture = 'en-US';
const tables = new Map<string, TextTable>();
const activeTable = shallowRef<TextTable>({});

async function loadTable(culture: string): Promise<TextTable> {
  const load = loaders[`./tables/${culture}.ts`];
  if (!load) return loadTable(fallbackCulture);
  const table = tables.get(culture) ?? (await load());
  tables.set(culture, table);
  return table;
}

/** Makes the culture's built-in texts the ones in use; a culture without a table shows the English ones. */
export async function switchTable(culture: string): Promise<void> {
  activeTable.value = await loadTable(culture);
}

/** Fetches the other languages once the first screen stands, so that a switch needs no wait. */
export const loadOtherTables = () =>
  Object.keys(loaders).map(path => loadTable(path.slice('./tables/'.length, -'.ts'.length)));

/** For a word that comes from outside, and may or may not name one of our texts. */
export const isTextKey = (word: string): word is TextKey => Object.hasOwn(activeTable.value, word);

/** The company's own wording: key, then culture, then text. */
type ServerTexts = Map<string, Map<string, string>>;

const serverTexts = shallowRef<ServerTexts>(new Map());

export function setServerTexts(texts: ServerTexts): void {
  serverTexts.value = texts;
}

/** Much of these is English: there the company's wording counts everywhere, or screens would be patchworks. */
const tablesWithGaps = ['ms-MY', 'my-MM'];

/** The built-in text of the current language. */
export function builtInText(key: TextKey): string {
  const filled = tablesWithGaps.includes(AppRoot.Lang) && serverTexts.value.get(key)?.get(AppRoot.Lang);
  return filled || (activeTable.value[key] ?? key);
}

/** The company's wording in the current language, else in English; empty where it has none. */
export function companyText(key: string): string {
  const wordings = serverTexts.value.get(key);
  return wordings?.get(AppRoot.Lang) || wordings?.get(fallbackCulture) || '';
}

/** The company's wording, else the built-in text. */
export function resourceText(key: TextKey): string {
  return companyText(key) || builtInText(key);
}

/**
 * The twin of a paired back-office text that the current language shows: `DescriptionL` or `DescriptionI`. Some companies
 * keep their names in one language, and leave the other twin empty.
 */
export function localText<Name extends string>(
  record: { [Twin in `${Name}${'L' | 'I'}`]?: unknown } | null | undefined,
  name: Name,
): string {
  const twins = record as Record<string, unknown> | null | undefined;
  const [shown, other] = AppRoot.IsLocal ? ['L', 'I'] : ['I', 'L'];
  return String(twins?.[name + shown] || twins?.[name + other] || '');
}
