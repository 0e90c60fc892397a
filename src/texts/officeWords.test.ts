/*
 * Checks how back office words and bare keys become readable text, against the English table.
 */
import { beforeAll, expect, test } from 'vitest';
import { switchTable } from '.';
import { spareCaption, wordText } from './officeWords';

beforeAll(() => switchTable('en-US'));

// 'constructor' has to come back unchanged, though every plain object inherits a property so
// named.
test.each([
  ['DateOfBirth', 'Date of birth'],
  ['Taxi fare', 'Taxi fare'],
  ['constructor', 'constructor'],
])('the word %s reads "%s"', (word, text) => expect(wordText(word)).toBe(text));

test.each([
  ['UserID', 'User ID'],
  ['EmergencyContactName', 'Emergency contact name'],
  ['OUFilter2', 'OU filter 2'],
])('without its caption, %s reads "%s"', (key, text) => expect(spareCaption(key)).toBe(text));
