/*
 * Checks how replies of several shapes come down to a level, lines, a question, an id and details.
 * The tables work from the inside out: first the level that the lists alone give, then the lines
 * shown for a level, and last whole replies put through `outcomeOf`. The helpers below supply
 * message items and details of single days for them.
 */
import { describe, expect, it } from 'vitest';
import { getMessageLevel, messageContent, outcomeOf, type MessageLevel } from './outcome';

/**
 * The parameter's name becomes the property's name, so said('e') gives [{ Description: 'e' }].
 */
const said = (...texts: string[]) => texts.map(Description => ({ Description }));
/**
 * The position decides what the detail counts for: `messageContent` looks into group 0 for
 * warnings and group 1 for errors. The other group keeps an empty list, which counts as no detail.
 */
const perDay = (position: 0 | 1) => {
  // Built anew on each call, because the push below changes the groups and the cases must not
  // share them.
  const groups = [
    { MessageTypeText: 'Warning', ErrorListDetail: [] as { EffectiveDate: string; ErrorDetailMessage: string }[] },
    { MessageTypeText: 'Error', ErrorListDetail: [] as { EffectiveDate: string; ErrorDetailMessage: string }[] },
  ];
  groups[position]!.ErrorListDetail.push({ EffectiveDate: '2024-01-15', ErrorDetailMessage: 'On leave' });
  return groups;
};

// The gravest list with entries wins, so an error beats a warning. Empty and null lists count as
// absent, which lets the second case fall through to S, and nothing at all is mere information.
it.each([
  [{ ErrorList: said('e'), WarningList: said('w') }, 'E'],
  [{ CriticalList: [], ErrorList: null, SuccessList: said('s') }, 'S'],
  [{}, 'I'],
])('the level of %j is %s', (list, level) => expect(getMessageLevel(list)).toBe(level));

describe('a message shows', () => {
  const list = {
    CriticalList: said('c'),
    ErrorList: said('e1', 'e2'),
    WarningList: said('w'),
    SuccessList: said('s'),
    InfoList: said('i'),
  };
  const cases: [MessageLevel, unknown, MessageLevel, string[]][] = [
    ['E', 'plain', 'E', ['plain']],
    ['W', said('a', 'b'), 'W', ['a', 'b']],
    ['C', list, 'C', ['c']],
    ['C', { CriticalList: [], ErrorListMessage: 'summary' }, 'C', ['summary']],
    ['E', list, 'E', ['e1', 'e2']],
    ['E', { ...list, ErrorDetail: perDay(1), ErrorListMessage: 'summary' }, 'E', ['summary']],
    ['E', { ...list, ErrorDetail: perDay(0), ErrorListMessage: 'summary' }, 'E', ['e1', 'e2']],
    ['W', { ...list, ErrorDetail: perDay(0), ErrorListMessage: 'summary' }, 'W', ['summary']],
    ['S', list, 'S', ['s']],
    ['I', list, 'S', ['s']],
    ['I', { InfoList: said('i') }, 'I', ['i']],
    ['E', 42, 'E', []],
    ['I', null, 'I', []],
  ];
  it.each(cases)('at level %s of %j: %s %j', (level, content, shownLevel, lines) => {
    expect(messageContent(level, content)).toEqual({ level: shownLevel, lines });
  });
});

// The members present decide how a reply is read: `Messages`, `MessageDetails` or `Success` make
// it an envelope, then `Summary` or a list's name a message list, then `Table1` a table. The rest
// is read as a session reply, which can only end as a failure.
describe('a reply becomes an outcome', () => {
  // Matching is partial, so a case checks just the members it names. In 'refusal below a warning'
  // level E finds no error lines, and the words are taken from the warning list instead. In
  // 'CMD:CFM|Sure?' the command's 7 characters and one separator are cut off, which leaves 'Sure?'
  // as the question and no lines.
  it.each([
    ['record that says no yes', { data: { IsSuccess: false } }, { level: 'E', lines: [] }],
    [
      'lists with gaps',
      { ErrorList: [null, { Description: 'No' }], ErrorDetail: [null] },
      { level: 'E', lines: ['No'] },
    ],
    ['refused session reply', { data: { cmd: 'err', msg: 'No' } }, { level: 'E', lines: ['No'] }],
    ['session reply without data', {}, { level: 'E', lines: [] }],
    ['no reply', null, { level: 'E', lines: [] }],
    ['message list', { Summary: '', ErrorList: said('e'), Uniqueid: '7' }, { level: 'E', lines: ['e'], id: '7' }],
    ['refusal in a summary', { Summary: 'E', ErrorListMessage: 'Closed' }, { level: 'E', lines: ['Closed'] }],
    ['refusal below a warning', { Summary: 'E', WarningList: said('Closed') }, { level: 'E', lines: ['Closed'] }],
    ['message list that asks', { Summary: 'CFM', ConfirmMessage: 'Sure?' }, { ask: 'Sure?' }],
    [
      'message list with details',
      { Summary: 'E', ErrorDetail: perDay(1), ErrorListMessage: 'summary' },
      { lines: ['summary'], details: [{ type: 'E', date: '2024-01-15', text: 'On leave' }] },
    ],
    [
      'envelope',
      { Success: true, Messages: { Type: 'S', Description: 'Sent' }, UniqueID: '8' },
      { level: 'S', lines: ['Sent'], id: '8' },
    ],
    ['JSON text', 'OK', { level: 'E', lines: [] }],
    ['JSON number', 1, { level: 'E', lines: [] }],
    ['envelope that succeeds without a word', { Success: true, Messages: null }, { level: 'S', lines: [] }],
    ['envelope with the type alone', { Messages: { Type: 'S', Description: 'Sent' } }, { level: 'S' }],
    ['envelope without a verdict', { Success: null }, { level: 'E' }],
    ['envelope with a text of no type', { Messages: { Description: 'No' } }, { level: 'E', lines: ['No'] }],
    ['envelope of details alone', { MessageDetails: [{ MessageType: 'E', Description: 'Far' }] }, { level: 'E' }],
    [
      'table',
      {
        Table1: [
          { MessageType: 'W', Description: 'a' },
          { MessageType: 'E', Description: 'b' },
        ],
      },
      { level: 'W', lines: ['a', 'b'] },
    ],
    ['table without a type', { Table1: [{ MessageType: null, Description: 'a' }] }, { level: 'E', lines: ['a'] }],
    ['table without entries', { Table1: null }, { level: 'E', lines: [] }],
    ['envelope that fails without a word', { Success: false, Messages: null }, { level: 'E', lines: [] }],
    [
      'envelope that asks',
      { Success: true, Messages: { Type: 'W', Description: 'CMD:CFM|Sure?' } },
      { lines: [], ask: 'Sure?' },
    ],
    [
      'envelope with details',
      {
        Messages: { Type: 'E', Description: 'No' },
        MessageDetails: [{ RefId: 5, MessageType: 'W', Description: 'Late' }],
      },
      { details: [{ type: 'W', ref: '5', text: 'Late' }] },
    ],
  ])('%s', (_name, reply, expected) => expect(outcomeOf(reply)).toMatchObject(expected));
});
