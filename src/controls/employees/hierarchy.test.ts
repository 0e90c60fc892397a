/*
 * Runs `useHierarchy` against a test office and, for the focus, inside the mounted strip. Two
 * positions are followed throughout: `active` is the person whose data are shown, `level` the one
 * whose team is listed, and they part when somebody without a team is chosen. Selecting is
 * asynchronous, so the tests wait for it before they read either.
 */
import { connectOffice } from '../../../tests/unit/office';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { createApp, h, nextTick, ref } from 'vue';
import { openDialogs } from '@/core/screens/dialogs';
import { closePopups } from '@/core/screens/popups';
import EmployeeStrip from './EmployeeStrip.vue';
import { useHierarchy, type HierarchyOptions } from './hierarchy';

afterEach(() => closePopups());

async function teamOf(signedInAs: string, options?: HierarchyOptions) {
  const office = await connectOffice({ signedInAs });
  const strip = useHierarchy(options);
  // The first team is loaded without being asked for; `pending` is null again once it is there.
  await vi.waitFor(() => expect(strip.pending.value).toBeNull());
  // Read anew at each call, because `level` changes with the selection.
  const below = () => strip.level.value.Children;
  const person = (id: string) => below().find(node => node.EmployeeID === id)!;
  return { office, strip, below, person };
}

test('a team starts with all of it and ends with the colleagues one stands in for', async () => {
  const { strip, below } = await teamOf('manager', { withAll: true });
  const [all, ...people] = below();
  // The entry for all carries the ids of everybody after it, joined with commas.
  expect(all).toMatchObject({ isAll: true, EmployeeID: people.map(({ EmployeeID }) => EmployeeID).join(',') });
  // Only the last person may be a delegate; the expected list has one false fewer than there are
  // people.
  expect(people.map(({ IsDelegate }) => IsDelegate)).toEqual([...people.slice(1).map(() => false), true]);
  await strip.select(all!);
  expect([strip.isAllProfile.value, strip.level.value.EmployeeID]).toEqual([true, '10005']);
});

test('a list of one code has a comma, a list of one id has none', async () => {
  const { office, strip, below } = await teamOf('manager', { withAll: true });
  const item = {
    EmployeeID: '7',
    EmployeeCode: 'LB7',
    EmployeeName: 'Seven',
    EmployeeImageCode: 'P7',
    HierarchyType: 'DIR',
  };
  // Set after the first load, so this reply is the team of the person selected next.
  office.answer('K5/SysHandler/MobileEmpProfile.ashx', () => ({ EmployeeHierarchy: [item] }));
  await strip.select(below().at(-1)!);
  expect(below()[0]).toMatchObject({ EmployeeID: '7', EmployeeCode: 'LB7,', EmployeeImageCode: 'P7,' });
});

// 10010 has no team, so only the mark moves and the list stays that of 10005. 10006 has one, so
// both move, and going up takes both back.
test('whoever has a team leads down to it, and the way up comes back', async () => {
  const { strip, below, person } = await teamOf('manager');
  await strip.select(person('10010'));
  expect([strip.active.value.EmployeeID, strip.level.value.EmployeeID]).toEqual(['10010', '10005']);
  await strip.select(person('10006'));
  expect([strip.active.value.EmployeeID, strip.level.value.EmployeeID]).toEqual(['10006', '10006']);
  expect(below()).not.toHaveLength(0);
  strip.gotoParent();
  expect([strip.active.value.EmployeeID, strip.level.value.EmployeeID]).toEqual(['10005', '10005']);
});

test('the mark stays with whose data are shown when others cannot be had', async () => {
  const { office, strip, person } = await teamOf('manager');
  await strip.select(person('10010'));
  // Cut off only after 10010 has loaded, so there is a former choice to keep.
  office.switches.noNetwork = true;
  await strip.select(person('10011'));
  expect(strip.active.value.EmployeeID).toBe('10010');
  await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
});

test('the later of two taps counts', async () => {
  const { strip, person } = await teamOf('manager');
  await Promise.all([strip.select(person('10011')), strip.select(person('10010'))]);
  expect(strip.active.value.EmployeeID).toBe('10010');
  // Now 10010 is already active when tapped: that tap still has to overrule the one on 10011
  // before it.
  await Promise.all([strip.select(person('10011')), strip.select(person('10010'))]);
  expect([strip.active.value.EmployeeID, strip.pending.value]).toEqual(['10010', null]);
  // The selection that was overtaken must end without a message.
  expect(openDialogs).toHaveLength(0);
});

test('whom a key has chosen has the focus, also at the head of a team and after a search', async () => {
  const { strip } = await teamOf('manager');
  const search = ref('');
  // Only elements within the document can take the focus, so the page is attached to the body.
  const page = document.body.appendChild(document.createElement('div'));
  const app = createApp(() =>
    h(EmployeeStrip, { 'hierarchy': strip, 'search': search.value, 'onUpdate:search': text => (search.value = text) }),
  );
  app.mount(page);
  onTestFinished(() => (app.unmount(), page.remove()));
  const focused = () => document.activeElement!.className;
  // A scripted `click()` does not move the focus as a key press on a focused card would imply,
  // hence the `focus()` before it.
  const press = (id: string) => {
    const name = strip.search(id)[0]!.EmployeeName;
    const card = page.querySelector<HTMLElement>(`.employee-card[aria-label="${name}"]`)!;
    card.focus();
    card.click();
  };
  press('10006');
  await vi.waitFor(() => expect([strip.level.value.EmployeeID, focused()]).toEqual(['10006', 'employee-photo']));
  search.value = '10010';
  // The strip must be drawn with the search text before a card can be looked up in it.
  await nextTick();
  press('10010');
  // Choosing a person found by search also empties the search, which redraws the cards; the focus
  // has to survive that.
  await vi.waitFor(() => expect([search.value, focused()]).toEqual(['', 'employee-photo']));
});

test("only the user's own team is sorted by kind: below it everybody shows, as sent", async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  // Every request gets the same three kinds, numbered by place, so a different order can only come
  // from the level.
  office.answer('K5/SysHandler/MobileEmpProfile.ashx', call => ({
    EmployeeHierarchy: ['dlg', null, 'DIR'].map((HierarchyType, place) => ({
      EmployeeID: place,
      EmployeeCode: `${call.field('HR01_EmployeeID')}-${place}`,
      HierarchyType,
    })),
  }));
  const strip = useHierarchy();
  const shown = () => strip.level.value.Children.map(child => child.EmployeeID);
  // In the user's own team "DIR" comes before "dlg", and the entry without a kind is left out.
  await vi.waitFor(() => expect(shown()).toEqual(['2', '0']));
  await strip.select(strip.level.value.Children[0]!);
  expect(shown()).toEqual(['0', '1', '2']);
});
