/*
 * Shapes stored probations and people into the fields of a reply, and wraps the outcome of a
 * command in an envelope. The helpers read the store's objects and change none of them. Texts pass
 * through `call.say`, so the same record can read differently from call to call.
 */
import type { Call } from '../call';
import type { Words } from '../company/requests';
import { envelope, refusalText } from '../replies';
import { daysServed, type Person, type Probation } from './store';

/**
 * A missing record gives an empty text, so a lookup that found nothing can be passed straight in.
 */
export const nameOf = (call: Call, named: { nameI: string; nameL: string } | undefined) =>
  named ? call.say(named.nameI, named.nameL) : '';

export const personFields = (call: Call, person: Person) => ({
  EmployeeID: person.id,
  EmployeeName: nameOf(call, person),
  InitialName: person.nickname,
  EmployeeImageCode: person.imageCode,
  PositionDesc: nameOf(call, person.position),
  FunctionDesc: nameOf(call, person.department),
});

/**
 * The period is named after the year of joining, not the current one: a `joinDate` in 2024 gives
 * `PROB2024`.
 */
export const keyFields = ({ person, form }: Probation) => ({
  EmployeeID: person.id,
  PM02_PAGroup: form.code,
  PM01_PAPeriod: `PROB${person.joinDate.slice(0, 4)}`,
  HR29_OUSequence: 1,
});

/** How long is left, in the colours of how urgent that is. */
export function statusFields(call: Call, probation: Probation) {
  // 119 is also the last day of each form and the distance to `probationEnd` in the store. After
  // 88 days 31 are left, still green; after 89 it turns amber. Past the end it stays at 0.
  const left = Math.max(0, 119 - daysServed(probation));
  return {
    ServiceYearDateDesc: call.say(`${left} ${left === 1 ? 'day' : 'days'} left`, `เหลือ ${left} วัน`),
    StatusFontColor: left < 31 ? '#94560a' : '#1a7a4c',
    StatusBackgroundColor: left < 31 ? '#fff3df' : '#e5f6ed',
  };
}

/**
 * Any part of the id, a name or the nickname will do, in either case. A blank search matches
 * everybody.
 */
export const matches = (person: Person, search: string) =>
  [person.id, person.nameI, person.nameL, person.nickname].some(text =>
    text.toLowerCase().includes(search.trim().toLowerCase()),
  );

/** The page that follows the last id of the request; the first one without it. */
export function pageOf<Item>(items: Item[], idOf: (item: Item) => string, size: number, lastId = '') {
  // `findIndex` gives -1 for an id that is not in the list, so an unknown one starts at 0, like
  // none at all. With 25 items and a size of 10, the id at index 9 gives start 10, and 20 < 25
  // leaves a next page.
  const start = items.findIndex(item => idOf(item) === lastId) + 1;
  const page = items.slice(start, start + size);
  return {
    page,
    paging: {
      PageSize: size,
      LastEmployeeID: page.length ? idOf(page.at(-1)!) : lastId,
      IsPrevPageEnable: start > 0,
      IsNextPageEnable: start + size < items.length,
    },
  };
}

export const done = (call: Call, ...text: Words) => envelope(null, { type: 'S', text: call.say(...text) });
/**
 * Differs from `done` only in the type, `E` for `S`; neither carries data.
 */
export const refuse = (call: Call, ...text: Words) => envelope(null, { type: 'E', text: call.say(...text) });
export const notYours = (call: Call) => refuse(call, 'This probation is not open to you.', 'คุณไม่มีสิทธิ์ในรายการนี้');

/** What every command answers while the sandbox page asks for refusals, with a detail for each employee. */
export const refusal = (call: Call, about: Probation[]) => ({
  ...envelope(null, { type: 'E', text: refusalText(call) }),
  MessageDetails: about.map(({ person }) => ({
    Type: 'E',
    Description: `${nameOf(call, person)}: ${call.say('the record is locked.', 'รายการถูกล็อก')}`,
  })),
});
