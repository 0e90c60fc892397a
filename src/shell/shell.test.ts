/*
 * Signs in sample users and checks how the menu lists, the tab bar, the more menu and the fetching
 * ahead behave together. signIn() fills the lists on AppRoot, then switchTo() and goto() move the
 * screen, and the small readers below turn the outcome into captions to compare. Lists, current
 * screen and page items are state of whole modules, shared between the tests: so each test starts
 * by signing in, and the page items are emptied before it.
 */
import { beforeEach, describe, expect, it, onTestFinished, test, vi } from 'vitest';
import { effectScope } from 'vue';
import { AppRoot } from '@/AppRoot';
import { current, goto, gotoPreviousScreen } from '@/core/screens/navigation';
import { registerPopup } from '@/core/screens/popups';
import { countRequest } from '@/core/office/backOffice';
import { changeRole, getSecurityDetailPath, onMenuHierarchy } from '@/core/session/session';
import { replaceTagbr } from '@/core/values/typedText';
import { setServerTexts } from '@/texts';
import { connectOffice } from '../../tests/unit/office';
import { stateShown } from '../../tests/unit/screens';
import { storeMenuHierarchy, type MenuItem } from './menus';
import { isMoreMenuOpen } from './moreMenu';
import { usePrefetch } from './prefetch';
import { pageTabs, selectedTab, shownTabs, switchTo } from './tabs';

// Registered once, ahead of the first signIn(), so that the hierarchy a session brings reaches the
// lists that the tests read.
onMenuHierarchy(storeMenuHierarchy);

/**
 * The office has to be connected before the session asks for its details. Going home last gives
 * each test the same first screen.
 */
async function signIn(user: string) {
  const office = await connectOffice({ signedInAs: user });
  await getSecurityDetailPath(false);
  await goto('goTabMenu.goHome');
  return office;
}

/**
 * A page's item has a `title`, a menu only its `abbreviate`.
 */
const bar = () => shownTabs.value.map(tab => ('title' in tab ? tab.title : tab.abbreviate)).join(', ');
const panelMenus = () => AppRoot.lstMoreMenuLevel.flatMap(node => [node, ...node.child]);
/**
 * The caption must equal `abbreviate` as it stands, whereas isOffered() compares after
 * replaceTagbr(). One that is not found gives undefined despite the `!`, and switchTo() then
 * throws.
 */
const menu = (caption: string) => [...AppRoot.lstTabMenu, ...panelMenus()].find(item => item.abbreviate === caption)!;
const isOffered = (caption: string) => panelMenus().some(item => replaceTagbr(item.abbreviate) === caption);

beforeEach(() => void (pageTabs.value = []));

describe.each([
  { user: 'employee', tabs: 'Home, Calendar, Clock in/out, Notifications', has: 'Payslip', lacks: 'Manpower' },
  { user: 'manager', tabs: 'Home, Calendar, Team attendance, Notifications', has: 'Probation', lacks: 'Recruiting' },
  { user: 'admin', tabs: 'Home, Calendar, Notifications', has: 'Recruiting', lacks: 'Employee profiles' },
])('the menus of $user', ({ user, tabs, has, lacks }) => {
  it('are those that the role may open, and each leads to its screen', async () => {
    await signIn(user);
    expect(bar()).toBe(tabs);
    expect([isOffered(has), isOffered(lacks)]).toEqual([true, false]);
    // Groups are in the list beside their children; one without a state leads nowhere, and
    // switchTo() would return at once.
    for (const item of [...AppRoot.lstTabMenu, ...panelMenus()].filter(({ state }) => state)) {
      // Away from a form, which would ask first.
      await goto('goTabMenu.goHome');
      // Opened anew for each menu, so that the false below can only come from the switch.
      isMoreMenuOpen.value = true;
      await switchTo(item);
      // The caption is compared with itself just to name the menu when the test fails.
      expect([item.abbreviate, stateShown(), isMoreMenuOpen.value]).toEqual([item.abbreviate, item.state, false]);
    }
  });
});

it('shows the menus of another role once the user has taken it', async () => {
  await signIn('admin');
  expect(await changeRole('EMP')).toBe(true);
  expect([bar(), isOffered('Recruiting')]).toEqual(['Home, Calendar, Clock in/out, Notifications', false]);
});

test("the app's own entries have the company's wording where the app has none in the language", async () => {
  await signIn('employee');
  AppRoot.Lang = 'my-MM';
  // Only Home gets a company wording, so the other tabs show that a missing one falls back to the
  // built-in text.
  setServerTexts(new Map([['Home', new Map([['my-MM', 'ပင်မ']])]]));
  onTestFinished(() => setServerTexts(new Map()));
  expect(bar()).toBe('ပင်မ, Calendar, Clock in/out, Notifications');
});

test('the tab of the screen on show adds no step to the way back, and closes what lies over the screen', async () => {
  await signIn('employee');
  for (const tab of AppRoot.lstTabMenu) {
    await switchTo(tab);
    // The same visit object must remain after the second switch; an equal copy would mean another
    // step.
    const visit = current.value;
    const close = vi.fn();
    // Registered between the two switches, so that the first cannot account for the call.
    onTestFinished(registerPopup({ kind: 'sheet', close }));
    await switchTo(tab);
    expect(current.value).toBe(visit);
    expect(close).toHaveBeenCalledOnce();
  }
});

test('the selected tab is the nearest one on the way back', async () => {
  await signIn('employee');
  const at = async (step: Promise<unknown>) => (await step, selectedTab.value?.abbreviate);
  expect(await at(switchTo(menu('Calendar')))).toBe('Calendar');
  // Leave has no tab of its own: the search goes back one step, to Calendar. Going back from Clock
  // in/out later lands on Leave again, hence Calendar once more.
  expect(await at(switchTo(menu('Leave')))).toBe('Calendar');
  expect(await at(switchTo(menu('Clock in/out')))).toBe('Clock in/out');
  expect(await at(gotoPreviousScreen())).toBe('Calendar');
  expect(await at(switchTo(menu('Home')))).toBe('Home');
});

test('tabs that share a screen are told apart by what they open in it', async () => {
  await signIn('employee');
  // Both copies keep Blog's state and differ in `url` alone. Were it not compared, the first
  // match, "~/one", would win.
  const page = (url: string) => ({ ...menu('Blog'), params: { params: { url } } }) as MenuItem;
  vi.spyOn(AppRoot, 'lstTabMenu', 'get').mockReturnValue([menu('Home'), page('~/one'), page('~/two')]);
  await switchTo(page('~/two'));
  expect(selectedTab.value).toMatchObject(page('~/two'));
  vi.restoreAllMocks();
});

test("a page's items take places in the bar, but never that of the notifications", async () => {
  await signIn('employee');
  const items = ['One', 'Two', 'Three'].map(title => ({ title, open: () => undefined }));
  pageTabs.value = items.slice(0, 1);
  expect(bar()).toBe('Home, One, Clock in/out, Notifications');
  pageTabs.value = items;
  // Of three items the last two are placed. They push out Calendar and Clock in/out, at places 0
  // and 1 after Home; Notifications stays.
  expect(bar()).toBe('Home, Two, Three, Notifications');
});

test("the user's pages are fetched ahead, tabs first, but not beside a request nor on a broken line", async () => {
  await signIn('employee');
  vi.useFakeTimers();
  const scope = effectScope();
  // Stopped while the timers are still fake, as the cleanup clears one of them.
  onTestFinished(() => (scope.stop(), void vi.useRealTimers()));
  const fetchPage = vi.fn(async (_page: string) => {});
  const asked = () => fetchPage.mock.calls.flat();
  let answer = () => {};
  // A request left open holds back fnEndAjax(), so even 10 seconds, far beyond the settling time,
  // fetch nothing.
  void countRequest(new Promise<void>(resolve => (answer = resolve)));
  scope.run(() => usePrefetch(fetchPage));
  await vi.advanceTimersByTimeAsync(10_000);
  expect(asked()).toEqual([]);

  // Home succeeds and the calendar fails, which ends this round after two calls.
  fetchPage.mockResolvedValueOnce().mockRejectedValueOnce(new TypeError('Failed to fetch'));
  answer();
  await vi.advanceTimersByTimeAsync(10_000);
  const calendar = 'Attendance/myCalendar';
  expect(asked()).toEqual(['Menu/home', calendar]);

  await goto('goTabMenu.goAbout');
  await vi.advanceTimersByTimeAsync(10_000);
  // The new screen starts another round: Home is remembered as fetched, the failed calendar is
  // asked for again.
  expect(asked().slice(2, 4)).toEqual([calendar, 'Attendance/Time/ClockINOUT/clockInOut']);
  expect(asked()).toEqual(expect.arrayContaining(['Payroll/payslip', 'Master/tabInbox']));
  expect(asked()).not.toContain('HRM/Manpower/manpowerView');
});
