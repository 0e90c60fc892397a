/*
 * Checks which buttons and fields a request leaves open, given its status, the user's rights and
 * the work on its day. The helpers start from a user with full rights on an idle day, and each
 * case changes only what it is about. Buttons are compared as one string, so their order counts
 * too.
 */
import { describe, expect, test } from 'vitest';
import type { AbsenceKind } from './kind';
import { isControlLocked, offers, requestButtons, type Standing } from './standing';

const kind = { saveRight: 'SAVE' } as AbsenceKind;
const right = {
  SUB: true,
  SAVE: true,
  APY1: true,
  APY2: true,
  CNL: true,
  APY2DescRQC: 'Cancel',
  APY2DescRCQC: 'Keep',
  CNLDescRQC: 'Ask to cancel',
};
/**
 * A status given as an empty string makes the request a new one.
 */
const standing = (more: Partial<Standing>): Standing => ({
  isExisting: more.status !== '',
  status: '',
  isEditor: true,
  allowApply: true,
  right,
  processingStatus: '',
  cantRequest: false,
  isApproval: false,
  ...more,
});
/**
 * Both forms of `APY2` share a command, so their text tells them apart.
 */
const buttons = (more: Partial<Standing>, hasUnit = true) =>
  requestButtons(kind, standing(more), hasUnit)
    .map(({ command, text }) => (command === 'APY2' ? text : command))
    .join(' ');

describe('the buttons', () => {
  test.each([
    // status, as it is, queued, being worked out, failed
    ['', 'SUB', '', '', 'SUB'],
    ['P', 'Cancel SAVE', 'Cancel', '', 'Cancel SAVE SUB'],
    ['QC', 'Keep SAVE', 'Keep', '', 'Keep SAVE SUB'],
    ['A', 'CNL SAVE', '', '', 'CNL SAVE SUB'],
    ['QR', 'CNL SAVE', '', '', 'CNL SAVE SUB'],
    ['R', '', '', '', 'SUB'],
  ])('of a request in status "%s" follow the work on its day', (status, ...expected) => {
    // While the day is queued, a waiting request can still be taken back, but saving is locked;
    // once the work runs, that goes too. A failure brings Submit back, even for "R".
    expect(['', 'W', 'P', 'F'].map(processingStatus => buttons({ status, processingStatus }))).toEqual(expected);
  });

  test.each([
    ['without rights there are none', { status: 'P', right: {} }, ''],
    ['a day without a shift takes no request', { status: '', cantRequest: true }, ''],
    ["somebody else's request can only be asked to be cancelled", { status: 'A', isEditor: false }, 'CNL'],
    ['a closed request has none', { status: 'A', allowApply: false }, ''],
    [
      'who decides has nothing else to do, rights or not',
      { status: 'P', isApproval: true, right: {}, processingStatus: 'F' },
      'REJ APR',
    ],
  ])('%s', (_, more, expected) => {
    expect(buttons(more)).toBe(expected);
  });

  test('Submit waits for something to submit', () => {
    // The button stays in place and is merely disabled.
    expect([true, false].map(hasUnit => requestButtons(kind, standing({ status: '' }), hasUnit)[0]?.disabled)).toEqual([
      false,
      true,
    ]);
  });
});

test.each([
  // the one right that the user has, statuses in which fields open, statuses in which the attachment opens
  ['SUB', [''], ['']],
  ['SAVE', [], ['P', 'QC', 'A', 'QR']],
  ['APY1', ['P', 'QC'], []],
  ['APY2', ['P', 'QC'], []],
  ['CNL', ['A', 'QR'], []],
])('the right %s opens the form only where there is something to do', (name, fields, attachment) => {
  // Grants one right at a time, so a status counts as open through that right alone.
  const openIn = (isLocked: (standing: Standing) => boolean, processingStatus = '') =>
    ['', 'P', 'QC', 'A', 'QR', 'R', 'C'].filter(
      status => !isLocked(standing({ status, processingStatus, right: { [name]: true } })),
    );
  const sendsNothing = (now: Standing) => !offers(kind, now, 'SAVE', 'SUB');
  expect(openIn(isControlLocked)).toEqual(fields);
  expect(openIn(sendsNothing).filter(status => status !== 'C')).toEqual(attachment);
  // Work on the day closes everything, whichever right is held.
  expect([openIn(isControlLocked, 'W'), openIn(sendsNothing, 'P')]).toEqual([[], []]);
});

test('what the first of several approvers has agreed to can no longer be changed', () => {
  // The rights are complete here, so "FA" and "QF" are locked by their status.
  expect(['P', 'FA', 'QF'].map(status => isControlLocked(standing({ status })))).toEqual([false, true, true]);
});
