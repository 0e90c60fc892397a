import { AppRoot } from '@/AppRoot';
import { builtInText, isTextKey, localText, resourceText, switchTable } from '@/texts';
import { post } from '../office/backOffice';
import type { ClientDetail } from '../known/company';
import { deviceId } from '../known/deviceIdentity';
import '../known/user';
import { changeSetting } from './changeSetting';
import type { Choice } from '../screens/dialogs';
import type { SessionReply } from '../values/outcome';
import { listOf, textOf, type Present } from '../values/replies';
import { fnSQLExecute } from '../known/settings';

/** Texts and language change in one step, so that no screen shows a mixture. */
export async function showLanguage(culture: string): Promise<void> {
  await switchTable(culture);
  AppRoot.Lang = culture;
}

/** Switches the language on this phone alone, as on the registration screen, where no back office is known. */
export async function chooseLanguage(culture: string): Promise<void> {
  await showLanguage(culture);
  await fnSQLExecute.set('LanguageSelected', culture).catch(() => undefined);
}

/** The back office only wants to know which of its paired texts to use. The next sign-in waits until this has ended. */
export async function tellLanguage(culture: string, timeout = 10_000): Promise<SessionReply> {
  const fields = { cmd: 'SetLang', IsLocal: culture === AppRoot.LocalLanguageKey ? 1 : 0, UUID: await deviceId() };
  return post('K5/syshandler/MMShandler.ashx', fields, { timeout });
}

const cultures: Record<string, string> = { en: 'en-US', th: 'th-TH', jp: 'ja-JP' };

/** The culture of a language that a company offers: it may list one by its short code. */
export const cultureOf = (language: string) => cultures[language] ?? language;

/** The language in use, if the company offers it; else the one that it begins with, and English where it names none. */
export function languageFor(company: Present<ClientDetail> | null): string {
  const offered = listOf(company?.Languages).map(({ Language }) => cultureOf(textOf(Language)));
  const wanted = [AppRoot.Lang, company?.InitLanguage, company?.LocalLanguage].map(language =>
    cultureOf(textOf(language)),
  );
  return wanted.find(culture => offered.includes(culture)) ?? 'en-US';
}

/** A language's name for itself. */
function ownName(culture: string): string {
  const key = culture.slice(0, 2).toUpperCase();
  return isTextKey(key) ? builtInText(key) : '';
}

/**
 * The languages that the company offers, by its names for them, each also in its own script: who ended up in a language that
 * he cannot read finds his own by that.
 */
export const companyLanguages = (): Choice[] =>
  listOf(AppRoot.Languages).map(language => {
    const value = cultureOf(language.Language);
    const name = localText(language, 'Description');
    return { value, text: name || ownName(value) || value, note: (name && ownName(value)) || undefined };
  });

/** The back office may have taken a change whose answer was lost: only the next one puts that right. */
let isInDoubt = false;
export const isLanguageSettled = (culture: string) => culture === AppRoot.Lang && !isInDoubt;

/** Switches the language and tells the back office. False when it refuses: the user has been told, all is as before. */
export async function changeLanguage(culture: string): Promise<boolean> {
  // A choice among the preferences has as long as any other command.
  const telling = tellLanguage(culture, AppRoot.IsAuthen ? 60_000 : undefined);
  const result = await changeSetting(telling, resourceText('Failedchangelanguage'));
  if (result !== 'refused') isInDoubt = result === 'unknown';
  if (result === 'taken') await chooseLanguage(culture);
  return result === 'taken';
}
