/*
 * Plays through sending birthday wishes as a manager, against a simulated office whose refusals
 * and broken lines can be switched on. The tests follow one person's wish through its states and
 * compare what was sent with what the screen says afterwards. The last one mounts a real row,
 * since it is about how the input field reports typing.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { createApp, h, nextTick } from 'vue';
import { breakLine, loseLine } from '../../../../tests/unit/line';
import { connectOffice } from '../../../../tests/unit/office';
import { readDialog, visit } from '../../../../tests/unit/screens';
import BirthdayRow from './BirthdayRow.vue';
import { CtrlMyteamBirthday } from './CtrlMyteamBirthday';

test('a wish outlasts Load more and a refusal, and goes out with its templates in order', async () => {
  const office = await connectOffice({ signedInAs: 'manager' });
  const lastBody = () => office.sent('K5/SysView/MyTeamBirthdayHandler.ashx').at(-1)!.body;
  const screen = visit(CtrlMyteamBirthday);
  await vi.waitFor(() => expect(screen.load.state.value).toBe('ready'));
  // A function, because Load more replaces the lists and an entry held from before would be out of
  // date.
  const person = () => screen.groups.value[0]!.EmployeeList[0]!;
  screen.togglePost(person());
  expect(screen.canSend(person())).toBe(false);
  // The second tap on 2 takes it back, which leaves 3 and 1 in the order of choosing. They go out
  // as 1 and 3.
  for (const id of ['3', '2', '1', '2']) screen.clickEmoji(person(), id);

  await screen.loadMore('UPCOM');
  expect(lastBody()).toMatchObject({ Group: 'UPCOM', TotalEmployeeUpcoming: 10, TotalEmployeeRecent: 5 });

  // A refusal returns the wish to open with its templates kept, so it can be submitted again
  // without choosing anew.
  office.switches.refusal = true;
  await screen.SubmitMyteamBirthday(person());
  await readDialog('Something went wrong');
  office.switches.refusal = false;
  await screen.SubmitMyteamBirthday(person());
  expect(lastBody().EmojiIDList).toEqual(['1', '3']);
  // Nothing was typed, and an empty text is left out of the body altogether.
  expect(lastBody()).not.toHaveProperty('BlessingText');
  expect(screen.wishOf(person()).state).toBe('posted');
});

// In both cases the sender gets no answer. They differ in whether the office took the wish, and
// only lists read afterwards can show that.
test.each([
  ['has arrived', loseLine, 'posted'],
  ['has not', breakLine, 'open'],
])('a wish without an answer that %s waits until the lists tell', async (_, disturb, state) => {
  await connectOffice({ signedInAs: 'manager' });
  const screen = visit(CtrlMyteamBirthday);
  await vi.waitFor(() => expect(screen.load.state.value).toBe('ready'));
  const person = () => screen.groups.value[0]!.EmployeeList[0]!;
  screen.togglePost(person());
  screen.typeWish(person(), 'Many happy returns');
  const mend = disturb('MyTeamBirthday');
  await screen.SubmitMyteamBirthday(person());
  await readDialog('may have arrived');
  // The wish looks open again but is held back, since sending it now might deliver it twice.
  expect([screen.wishOf(person()).state, screen.canSend(person())]).toEqual(['open', false]);
  mend();
  const canSend = state === 'open';
  // Once the line is mended, the reloaded lists either mark the person as posted or free the wish
  // for another try.
  await vi.waitFor(() => expect([screen.wishOf(person()).state, screen.canSend(person())]).toEqual([state, canSend]));
  expect(screen.wishOf(person()).HBDText).toBe('Many happy returns');
});

test('a wish can be sent while the keyboard still composes its word', async () => {
  await connectOffice({ signedInAs: 'manager' });
  const screen = visit(CtrlMyteamBirthday);
  await vi.waitFor(() => expect(screen.load.state.value).toBe('ready'));
  const person = screen.groups.value[0]!.EmployeeList[0]!;
  screen.togglePost(person);
  const app = createApp(() => h(BirthdayRow, { person, screen }));
  const page = document.createElement('div');
  app.mount(page);
  onTestFinished(() => app.unmount());
  const input = page.querySelector('input')!;
  // Vue's `v-model` on a text input waits for the composition to end before it passes on the
  // value. No `compositionend` follows here, so the Send button is enabled only if the row reads
  // the plain input event.
  input.dispatchEvent(new Event('compositionstart'));
  input.value = 'Cheers';
  input.dispatchEvent(new Event('input'));
  await nextTick();
  expect([...page.querySelectorAll('button')].find(button => button.textContent === 'Send')!.disabled).toBe(false);
});
