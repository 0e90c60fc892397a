/*
 * Opens the menu of movement kinds against the sandbox office and checks how it groups, searches,
 * opens and remembers them. `openMenu` can be called more than once in a test, which is how the
 * tests tell a remembered list from one that is asked for again. The number of calls that reached
 * the handler is the measure for that.
 */
import { envelope } from '@sandbox/replies';
import { expect, onTestFinished, test, vi } from 'vitest';
import { nextTick } from 'vue';
import { AppRoot } from '@/AppRoot';
import { current } from '@/core/screens/navigation';
import { connectOffice } from '../../../../tests/unit/office';
import { readMessages, visit } from '../../../../tests/unit/screens';
import { CtrlEmployeeMovement } from './CtrlEmployeeMovement';

const handler = 'HRM/Handler/MovementHandler.ashx';

async function openMenu() {
  const menu = visit(CtrlEmployeeMovement);
  // Waits for the end of loading whatever it is, so a refused load can be looked at too.
  await vi.waitFor(() => expect(menu.load.state.value).not.toBe('loading'));
  // Gives one text for each group, such as 'TRF,ASG', and reads the groups afresh at every call.
  const groups = () => menu.groups.value.map(({ Types }) => Types.map(kind => kind.MovementType).join());
  return { menu, groups };
}

test('groups the kinds where their category first occurs, and searches their titles after a pause', async () => {
  await connectOffice({ signedInAs: 'manager' });
  const { menu, groups } = await openMenu();
  expect(groups()).toEqual(['TRF,ASG', 'SAL,REV', 'JND,TRM,SUS']);

  vi.useFakeTimers();
  // Restores the real clock even when an expectation fails.
  onTestFinished(() => void vi.useRealTimers());
  const search = async (text: string, wait: number) => {
    menu.searchText.value = text;
    await vi.advanceTimersByTimeAsync(wait);
    return groups();
  };
  menu.isSearchOpen.value = true;
  expect(await search(' change OF ', 900)).toHaveLength(3);
  // The text is the same as before, so the pause is not started again: 900 and 100 make up the
  // full 1000 ms. Grouping comes after filtering, so with TRF gone the category of ASG first
  // occurs last.
  expect(await search(' change OF ', 100)).toEqual(['SAL', 'JND', 'ASG']);
  expect(await search('pay', 1000)).toEqual([]);
  // With the search open, going back only closes it. The text it filtered by is cleared by a
  // watcher, hence the tick.
  menu.back();
  await nextTick();
  expect(groups()).toHaveLength(3);
});

test('opens the screen that a kind names, and nothing for a kind without one', async () => {
  await connectOffice({ signedInAs: 'manager' });
  const { menu } = await openMenu();
  // The last kind names no screen, so nothing opens.
  await menu.open(menu.kinds.value!.at(-1)!);
  expect(current.value).toBeNull();
  await menu.open(menu.kinds.value![1]!);
  expect(current.value?.params.params).toEqual({
    MovementType: 'SAL',
    ESSMenuCode: 'EHRM000089',
    MenuDescription: 'Employee movement',
    SubMenuDescription: 'Change of salary',
  });
});

test('says that there is nothing yet, and asks again the next time', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  office.answer(handler, () => envelope(null));
  const { menu, groups } = await openMenu();
  expect([menu.load.state.value, groups()]).toEqual(['ready', []]);
  await openMenu();
  // An empty list is a valid answer but is not remembered, so each of the two visits asks.
  expect(office.sent(handler)).toHaveLength(2);
});

test('keeps a list for its role and language, and never a refusal', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  office.answer(handler, () => envelope(null, { type: 'E', text: 'Not now.' }));
  const { menu } = await openMenu();
  expect([menu.load.state.value, readMessages()]).toEqual(['failed', ['Not now.']]);

  office.answer(handler, () =>
    envelope([
      { Category: '2', MovementType: 'B' },
      { Category: '1', MovementType: 'A' },
    ]),
  );
  await menu.load.reload();
  // The refusal and the reload make two calls, and this second visit adds none. Category 2 stays
  // ahead of category 1, as the order is that of occurrence and not of number.
  expect((await openMenu()).groups()).toEqual(['B', 'A']);
  expect(office.sent(handler)).toHaveLength(2);
  // Another role means another key, under which nothing is remembered yet.
  AppRoot.SecurityDetail!.RoleID = 'ADM';
  await vi.waitFor(() => expect(menu.kinds.value).toBeDefined());
  expect(office.sent(handler).length).toBeGreaterThan(2);
});
