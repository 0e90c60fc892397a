/*
 * Holds the four language tables to the same rules, with English as the measure for the keys. The
 * suite runs once for each table, on its key and text pairs, and compares these with lists kept
 * here, so a new placeholder or marked-up text has to be entered there as well.
 */
import { describe, expect, it } from 'vitest';
import type { TextTable } from '@/texts';
import english from './tables/en-US';
import malay from './tables/ms-MY';
import burmese from './tables/my-MM';
import thai from './tables/th-TH';

const tables: Record<string, TextTable> = { 'en-US': english, 'th-TH': thai, 'ms-MY': malay, 'my-MM': burmese };

/** What callers fill in: a number or date for "#1", the app's name for each "#". */
const placeholders = {
  CancelAllRequest: '#1',
  ReadAll: '#1',
  DelAll: '#1',
  ApproveAllRequest: '#1',
  RejectAllRequest: '#1',
  ReviseAllRequest: '#1',
  totalRequest: '#1',
  MsgError: '#1',
  MsgThisDataWillNotBeSavedAndShowUntil: '#1',
  PermissionAllowLocation: '#',
  PermissionAllowStorage: '##',
  PermissionAllowCamera: '##',
  PermissionAllowBiometric: '##',
};

const languageNames = {
  EN: 'English (EN)',
  TH: 'ไทย (TH)',
  MS: 'Bahasa Melayu (MS)',
  MY: 'မြန်မာ (MY)',
};

describe.each(Object.entries(tables))('the texts of %s', (_culture, texts) => {
  const entries = Object.entries(texts);

  it('cover the keys of the English ones', () => {
    expect(Object.keys(texts).sort()).toEqual(Object.keys(english).sort());
    expect(entries.filter(([, text]) => !text.trim())).toEqual([]);
  });

  it('keep the placeholders that callers fill, and no others', () => {
    // Joins a text's marks in their order: two separate "#" give "##". Texts without marks give ''
    // and drop out below.
    const found = entries.map(([key, text]) => [key, (text.match(/#1?/g) ?? []).join('')]);
    expect(Object.fromEntries(found.filter(([, marks]) => marks))).toEqual(placeholders);
  });

  it('hold markup only where it is shown as markup', () => {
    const marked = entries.filter(([, text]) => /[<>]|&\w+;/.test(text));
    // The order counts too: each table has to hold these three keys in this sequence.
    expect(marked.map(([key]) => key)).toEqual(['ProcessingMessage', 'FailedToConnect', 'NoAccessInternet']);
  });

  it('say the same under both names of a text', () => {
    // A key 'MB' + name is compared only where the bare name exists too.
    const twins = entries.filter(([key]) => key.startsWith('MB') && key.slice(2) in texts);
    expect(twins).toEqual(twins.map(([key]) => [key, texts[key.slice(2)]]));
  });

  it('name each language in its own script', () => {
    expect(texts).toMatchObject(languageNames);
  });
});

it('leaves room for the file name after "Can\'t open"', () => {
  expect(english.CanNotOpenFile).toMatch(/\S $/);
});
