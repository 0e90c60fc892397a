/*
 * Checks which message a password draws from a policy; an empty one means that it will do.
 */
import { expect, test } from 'vitest';
import { problemOf, type FilePasswordPolicy } from './policy';

const policy: FilePasswordPolicy = {
  PasswordPolicy1: '[0-9]',
  PasswordPolicy4: '^[^#]',
  PasswordMinLength: '6',
  PasswordMaxLength: 10,
  MessageDocumentPassword: 'empty',
  PasswordMinMaxLength: 'length',
  MessagePasswordFormat: 'character',
  PasswordIncorrect: 'pattern',
};

// The rows also fix the order of the checks: "sun 1" holds a blank, but its five characters miss
// the minimum of six first. Bounds and patterns that cannot be read refuse nothing.
test.each<[string, string, FilePasswordPolicy?]>([
  ['', 'empty'],
  ['sun 1', 'length'],
  ['sunrise-2024', 'length'],
  ['sun rise1', 'character'],
  ["sunrise'1", 'character'],
  ['sunrise\\1', 'character'],
  ['sunrisé1', 'character'],
  ['sunrise', 'pattern'],
  ['#sunrise1', 'pattern'],
  ['[~sun!&1]', ''],
  ['7', '', { PasswordMinLength: 0, PasswordMaxLength: 0 }],
  ['7', '', { PasswordMinLength: '', PasswordMaxLength: 'none', PasswordPolicy1: '(?<' }],
  ['', 'Please insert password.', {}],
  ['a b', 'Invalid data format.', {}],
])('"%s" as the password of a file: %s', (password, problem, rules = policy) => {
  expect(problemOf(password, rules)).toBe(problem);
});
