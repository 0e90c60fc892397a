/*
 * Checks which replies `statedOutcomeOf` takes as a statement and which leave it undefined; in the
 * latter case the review of a request looks at the status instead of assuming success or failure.
 */
import { describe, expect, it } from 'vitest';
import { statedOutcomeOf } from './statedOutcome';

const said = (...texts: string[]) => texts.map(Description => ({ Description }));
/**
 * The type belongs to the group, not to the single day, and decides whether the detail refuses the
 * command.
 */
const onDay = (MessageTypeText: string) => [
  { MessageTypeText, ErrorListDetail: [{ EffectiveDate: '2024-01-15', ErrorDetailMessage: 'On leave' }] },
];

describe('where only words confirm a command', () => {
  // `ErrorList` is null among empty arrays, so both forms have to count as no message.
  const silence = { Summary: '', CriticalList: [], ErrorList: null, WarningList: [], SuccessList: [], InfoList: [] };
  it.each([
    ['an empty list says nothing', silence, undefined],
    ['an empty record neither', {}, undefined],
    ['and no record at all', null, undefined],
    ['a text of its own refuses', { ...silence, ErrorListMessage: 'Closed' }, { level: 'E', lines: ['Closed'] }],
    [
      'an error on a day refuses',
      { ...silence, ErrorDetail: onDay('Error') },
      { level: 'E', details: [{ text: 'On leave' }] },
    ],
    [
      'a warning on a day does not',
      { ...silence, ErrorDetail: onDay('Warning'), ErrorListMessage: 'Look' },
      { level: 'I' },
    ],
    ['a message speaks for itself', { ...silence, SuccessList: said('s') }, { level: 'S', lines: ['s'] }],
    ['so does a summary', { ...silence, Summary: 'S' }, { level: 'S' }],
    ['and a question', { ...silence, Summary: 'CFM', ConfirmMessage: 'Sure?' }, { ask: 'Sure?' }],
    ['and a reply of another kind', { Success: true }, { level: 'S' }],
    ['also when it refuses in a record', { Messages: { Type: 'E', Description: 'No' } }, { level: 'E', lines: ['No'] }],
    ['as the session handler does', { data: { cmd: 'err', msg: 'No' } }, { level: 'E', lines: ['No'] }],
  ])('%s', (_, reply, expected) => {
    const outcome = statedOutcomeOf(reply);
    // `toMatchObject` compares only the members a row names, so a row can leave out the rest of
    // the outcome; undefined needs a check of its own.
    if (expected) expect(outcome).toMatchObject(expected);
    else expect(outcome).toBeUndefined();
  });
});
