/*
 * Opens page screens over a mocked window and checks the address they ask for, what a page's
 * messages may do, and how the screen around it changes. No page is loaded: the tests play the
 * window's part through the callbacks in `lastOpening`, or hand a message and its origin straight
 * to `receive`. The inbox is the current state before each test, so finding it afterwards means
 * that a message moved nothing. A screen lives in an effect scope, and stopping that scope ends
 * the screen.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { effectScope, nextTick } from 'vue';
import { AppRoot } from '@/AppRoot';
import { openDialogs, showSystemMessage } from '@/core/screens/dialogs';
import { current, goto } from '@/core/screens/navigation';
import { getSecurityDetailPath, onMenuHierarchy } from '@/core/session/session';
import { openWindow, type AppWindow, type WindowOptions } from '@/device/windows';
import { storeMenuHierarchy } from '@/shell/menus';
import type { usePageScreen } from '@/shell/pageWindow/pageScreen';
import { pageTabs } from '@/shell/tabs';
import { connectOffice, officeAddress } from '../../../tests/unit/office';
import { stateShown } from '../../../tests/unit/screens';
import { CtrlOnboarding } from '../Onboarding/CtrlOnboarding';
import { CtrlPageViewer, type PageViewerParams } from './CtrlPageViewer';

// Only `openWindow` is replaced; the module's other exports stay real.
vi.mock('@/device/windows', async original => ({ ...(await original<object>()), openWindow: vi.fn() }));
onMenuHierarchy(storeMenuHierarchy);

/**
 * One object serves all tests, so its recorded calls are cleared after each. `satisfies` makes the
 * type check fail when `AppWindow` gains a method that is lacking here.
 */
const window = {
  run: vi.fn(async () => undefined),
  post: vi.fn(async () => undefined),
  ask: vi.fn(),
  show: vi.fn(async () => undefined),
  close: vi.fn(async () => undefined),
} satisfies AppWindow;
/**
 * The cast hides that there may have been no opening; then this is undefined, and a test that
 * expects none needs `?.`.
 */
const lastOpening = () => vi.mocked(openWindow).mock.lastCall as [string, Required<WindowOptions>];
let scope = effectScope();

beforeEach(async () => {
  // The reset also drops the resolved value, so it is set again for every test.
  vi.mocked(openWindow).mockReset().mockResolvedValue(window);
  await connectOffice({ signedInAs: 'employee' });
  await getSecurityDetailPath(false);
  // Going home first gives the inbox a state before it, the one that leaving a page leads back to.
  await goto('goTabMenu.goHome');
  await goto('goTabMenu.inbox');
  scope = effectScope();
});
afterEach(() => {
  scope.stop();
  vi.clearAllMocks();
});

/**
 * The screen is made inside the scope so that its watchers end with it. `open` gets a detached
 * element as the place for the window.
 */
async function show(make: () => ReturnType<typeof usePageScreen>) {
  const page = scope.run(make)!;
  await page.open(document.createElement('main'));
  return page;
}
const showPage = (params: PageViewerParams = { url: '~/Web/Page.aspx', title: 'Blog' }) =>
  show(() => CtrlPageViewer(params));

/**
 * Read on each call, since signing in again brings another session.
 */
const session = () => `fssid=${AppRoot.fssid}`;

// `~/` stands for the office's address, and `IsMobile` goes into the query before the fragment:
// `?menu=1#top` becomes `?menu=1&IsMobile=1#top`. A host that merely begins like the office's is
// kept as the foreign address it is. A script address and an empty one open no window and leave
// the screen failed.
test.each([
  ['~/Web/Page.aspx?menu=1#top', () => `${officeAddress}Web/Page.aspx?menu=1&IsMobile=1#top`],
  ['https://else.where/news', () => 'https://else.where/news?IsMobile=1'],
  ['https://office.test.else.where/office/', () => 'https://office.test.else.where/office/?IsMobile=1'],
  ['javascript:alert(1)', () => undefined],
  ['', () => undefined],
])('opens the page at %s', async (url, address) => {
  const { state } = await showPage({ url });
  expect(lastOpening()?.[0]).toBe(address());
  expect(state.value).toBe(address() ? 'loading' : 'failed');
});

test('who comes back without an address finds the last page, but not that of another user', async () => {
  await showPage({ url: '~/One.aspx', title: 'A &amp; B' });
  // No address is given, so the first page comes back together with its title, in which `&amp;`
  // has become a plain ampersand.
  const { configUi } = await showPage({});
  expect([lastOpening()[0], configUi.title]).toEqual([expect.stringContaining('/One.aspx?'), 'A & B']);
  await goto('goLogin');
  // Forgets the openings so far, so that the check after the sign-out sees only what the last
  // screen does.
  vi.mocked(openWindow).mockClear();
  await showPage({});
  expect(openWindow).not.toHaveBeenCalled();
});

test('the page for new colleagues is where the back office says, and takes the session there', async () => {
  const { configUi } = await show(CtrlOnboarding);
  const address = new URL(lastOpening()[0]);
  expect([address.pathname, address.searchParams.get('SID')]).toEqual([
    '/office/Integration/Initial.aspx',
    AppRoot.fssid,
  ]);
  // The target is an address inside an address, and it is the inner one that carries the session
  // and `IsMobile`.
  expect(address.searchParams.get('RURL')).toBe(`../Web/Page.aspx?menu=HRM0000070&${session()}&IsMobile=1`);
  // Had the inner ampersands not been escaped, the session and `IsMobile` would show up here as
  // further parameters of the outer address.
  expect([...address.searchParams.keys()]).toEqual(['SID', 'RURL']);
  expect(configUi.title).toBe('First days');
});

test('a company without that page leads back, but nobody who has gone on meanwhile', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  office.answer('Handler/GetMenuURL.ashx', () => ({ Data: { URL: null } }));
  await goto('goTabMenu.onboarding');
  // Opening may reject when there is no page; what counts is the state that the user ends in.
  await show(CtrlOnboarding).catch(() => undefined);
  expect(stateShown()).toBe('goTabMenu.inbox');
  await goto('goTabMenu.onboarding');
  // Not awaited, so that the user moves on while the address is still being asked for. The late
  // answer must not pull them back to the inbox.
  const shown = show(CtrlOnboarding).catch(() => undefined);
  await goto('goTabMenu.goPreference');
  await shown;
  expect(stateShown()).toBe('goTabMenu.goPreference');
});

const request = (method: string, value?: object) => ({ mode: 'request', method, value });

// Method names count in any case of letters, as "Exit" shows. Values for a menu are passed on, but
// `stateTo` and `menuCode` from the page do not replace those of a locked menu. "constructor" and
// "toString" are names that every plain object inherits, so a careless lookup would find something
// under them. The last message lacks its `mode` and does nothing.
test.each<[string, object, string, object?]>([
  ['leave', request('Exit'), 'goTabMenu.goHome'],
  [
    'open a menu with values',
    request('RedirectMenuCode', { menuCode: 'EME0000001', args: { day: 1 } }),
    'goTabMenu.leave',
    { day: 1, title: 'Leave request' },
  ],
  [
    'open a menu',
    { type: 'openMenu', value: 'CL00000002' },
    'goTabMenu.pageViewer',
    { url: '~/Web/Page.aspx?menu=CL00000002' },
  ],
  [
    'open a locked menu, but not choose its lock',
    request('REDIRECTMENUCODE', {
      menuCode: 'EPY0000001',
      args: { stateTo: 'goTabMenu.myDocument', menuCode: 'EME0000001' },
    }),
    'goTabMenu.goLoginPassword2',
    { stateTo: 'goTabMenu.goPayslip', menuCode: 'EPY0000001' },
  ],
  ['open no menu that the user lacks', request('REDIRECTMENUCODE', { menuCode: 'RM00000007' }), 'goTabMenu.inbox'],
  ['open no menu that does not exist', { type: 'openMenu', value: 'constructor' }, 'goTabMenu.inbox'],
  ['ask for nothing unknown', request('toString'), 'goTabMenu.inbox'],
  ['ask for nothing without saying so', { method: 'EXIT' }, 'goTabMenu.inbox'],
])('a page can %s', async (_, message, state, params = {}) => {
  const { receive } = await showPage();
  await receive(message as Record<string, unknown>, 'http://office.test');
  expect(stateShown()).toBe(state);
  // An empty expectation matches any parameters, so rows without a fourth value check the state
  // alone.
  expect(current.value!.params.params ?? {}).toMatchObject(params);
});

// Both origins open the menu. The address among the arguments is followed only for the office; for
// another origin the menu's own address stays.
test.each([
  ['http://office.test', '~/Handler/Approve.ashx'],
  ['https://else.where', '~/Web/Page.aspx?menu=CL00000002'],
])('only a page of the back office tells a menu what to open: %s', async (origin, url) => {
  const { receive } = await showPage();
  const args = { url: '~/Handler/Approve.ashx' };
  await receive(request('REDIRECTMENUCODE', { menuCode: 'CL00000002', args }), origin);
  expect(current.value!.params.params).toMatchObject({ url });
});

// The two forms of a message differ: `URL` may be relative, while `DOWNLOADURL` needs the full
// address. The last row begins with the office's address but climbs out of its folder through
// `..`, and is refused like a foreign host.
test.each([
  [request('DOWNLOADURL', { url: `${officeAddress}Files/a.pdf` }), 'Files/a.pdf'],
  [{ URL: '../Files/a.pdf', fileName: 'a.pdf' }, 'Files/a.pdf'],
  [request('DOWNLOADURL', { url: '../Files/a.pdf' }), null],
  [request('DOWNLOADURL', { url: 'https://else.where/office/a.pdf' }), null],
  [{ URL: `${officeAddress}../outside.pdf` }, null],
])('only files of the back office are fetched: %j', async (message, path) => {
  const open = vi.spyOn(globalThis, 'open').mockReturnValue({} as Window);
  const { receive } = await showPage();
  await receive(message, 'http://office.test');
  // The session is added to the address only after it has been accepted, so nothing at all is
  // opened for the others.
  expect(open.mock.calls.map(([address]) => address)).toEqual(path ? [`${officeAddress}${path}?${session()}`] : []);
  open.mockRestore();
});

test.each(['https://else.where', ''])('a page of "%s" fetches nothing, and saves only with leave', async origin => {
  const open = vi.spyOn(globalThis, 'open').mockReturnValue(null);
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
  const { receive } = await showPage();
  // Both forms of a download are tried, since either could make the browser call the office with
  // the user's session.
  await receive(request('DOWNLOADURL', { url: `${officeAddress}Handler/Approve.ashx` }), origin);
  await receive({ URL: '../Handler/Approve.ashx' }, origin);
  expect(open).not.toHaveBeenCalled();
  const file = request('DOWNLOADBASE64', { fileName: 'a.pdf', base64: 'data:,AAAA' });
  // The first round agrees, the second cancels. In each, two requests arrive together but share
  // one dialog, and agreeing saves one file. The count is still one after the second round, so the
  // cancel has saved nothing.
  for (const button of [1, 0]) {
    const asked = [receive(file, origin), receive(file, origin)];
    expect(openDialogs).toHaveLength(1);
    openDialogs[0]!.settle(button);
    await Promise.all(asked);
    expect(save).toHaveBeenCalledOnce();
  }
  // After a Cancel it may insist as often as it likes, until it is opened anew.
  await receive(file, origin);
  expect(openDialogs).toEqual([]);
  // Checked before awaiting, because the message does not finish until its dialog is settled.
  // Opening the page anew has lifted the earlier refusal.
  const again = (await showPage()).receive(file, origin);
  expect(openDialogs).toHaveLength(1);
  openDialogs[0]!.settle();
  await again;
  open.mockRestore();
  save.mockRestore();
});

test('a page sets up the screen around it, and so does its address', async () => {
  const { configUi, receive } = await showPage({
    url: '~/Page.aspx?mb_isToolbar=no&mb_isBottomBar=true&mb_title=Hello',
    title: 'Page',
  });
  // The title in the address wins over the one passed in, "no" counts as false, and the status
  // bar, which is not mentioned, stays on.
  expect(configUi).toMatchObject({ title: 'Hello', isToolbar: false, isBottomBar: true, isStatusBar: true });
  // A null title means no change, so "Hello" remains while both bars follow the message.
  receive(request('CONFIGUI', { isToolbar: true, isBottomBar: false, title: null }), '');
  expect(configUi).toMatchObject({ title: 'Hello', isToolbar: true, isBottomBar: false, isStatusBar: true });
});

// The columns are the address the window reports, whether a header is expected, and the host named
// in it. An empty report at first falls back on the host that was asked for, `first.test`.
test.each([
  ['the back office', `${officeAddress}Page.aspx`, false, ''],
  ['a stranger', 'https://else.where:8443/', true, 'else.where:8443'],
  ['a stranger in a frame', '', true, 'first.test'],
])('a page of %s asks for the whole screen', async (_, shown, hasHeader, host) => {
  const page = await showPage({ url: 'https://first.test/' });
  const [, { address, loaded, message }] = lastOpening();
  address(shown);
  loaded();
  // The page puts the toolbar away, yet for a stranger the header has to stay, so that the user
  // sees whose page it is.
  message(request('CONFIGUI', { isToolbar: false }), 'https://first.test');
  expect([page.hasHeader.value, page.host.value]).toEqual([hasHeader, host]);
  // Where a stranger's frame goes on to stays hidden.
  address('');
  // A later empty report no longer falls back: the header stays, but naming `first.test` could now
  // be wrong.
  expect([page.hasHeader.value, page.host.value]).toEqual([true, '']);
});

test('the bars that a page has put away come back when the window goes on to another site', async () => {
  const { configUi } = await showPage({ url: '~/Page.aspx?mb_isToolbar=false' });
  const [, { address, loaded }] = lastOpening();
  // Reports an address and returns the toolbar's setting; the wait lets watchers run first.
  const hasHeaderAt = async (shown: string) => {
    address(shown);
    await nextTick();
    return configUi.isToolbar;
  };
  // Signing in on the way to the page is no visit of its own.
  expect([await hasHeaderAt(`${officeAddress}SignIn.aspx`), await hasHeaderAt('https://one.test/page')]).toEqual([
    false,
    false,
  ]);
  loaded();
  // After loading, a step within `one.test` keeps the toolbar hidden. Moving to `two.test` brings
  // it back, since the wish came with the page before.
  expect([await hasHeaderAt('https://one.test/next'), await hasHeaderAt('https://two.test/')]).toEqual([false, true]);
});

test('a script of a page is offered only where the page came from', async () => {
  const { ownMenu } = await showPage();
  const [, { address, message }] = lastOpening();
  const menu = [
    { title: 'One', type: 'menu', value: 'EME0000001' },
    { title: 'Two', type: 'code', value: 'two()' },
    { title: 'Three', type: 'MENU', value: 'CL00000002' },
  ];
  // Gives the titles of the page's own menu first and those of the tabs second, as they stand once
  // the address has been taken in.
  const offered = async (shown: string) => {
    address(shown);
    await nextTick();
    return [ownMenu.value.map(({ title }) => title), pageTabs.value.map(({ title }) => title)];
  };
  message(request('CONFIGUI', { menu }), 'https://one.test');
  expect(await offered('https://one.test/page')).toEqual([['One'], ['One', 'Two', 'Three']]);
  await pageTabs.value[1]!.open();
  // The script is handed over with the origin that sent it, so the window can tell for which site
  // it is meant.
  expect(window.run).toHaveBeenCalledExactlyOnceWith('two()', 'https://one.test');
  // Away from `one.test` the entry with a script goes, while the two that only open menus stay
  // among the tabs.
  for (const elsewhere of ['https://two.test/', '']) expect(await offered(elsewhere)).toEqual([[], ['One', 'Three']]);
  // An unknown sender and an unknown address are both empty, but two empty values must not count
  // as the same site.
  message(request('CONFIGUI', { menu }), '');
  expect(await offered('')).toEqual([[], ['One', 'Three']]);
  scope.stop();
  // The tabs are shared beyond this screen, so they have to be taken back when it ends.
  expect(pageTabs.value).toEqual([]);
});

test('the window makes room for what the app has to say, and ends with the screen', async () => {
  await showPage();
  const [, { loaded, closed, message }] = lastOpening();
  loaded();
  void showSystemMessage('I', 'Hello');
  // Lets the hiding happen before the dialog is settled. Without this wait, opening and closing
  // could fall together and the window would see no change.
  await nextTick();
  openDialogs[0]!.settle();
  await nextTick();
  expect(window.show.mock.calls).toEqual([[false], [true]]);
  scope.stop();
  expect(window.close).toHaveBeenCalledOnce();
  // Signals that come after the end are ignored; otherwise a late one would take the user out of
  // the inbox.
  closed();
  await message(request('EXIT'), '');
  expect(stateShown()).toBe('goTabMenu.inbox');
});

test('who closes the window leaves the screen', async () => {
  await showPage();
  lastOpening()[1].closed();
  // Home is the state before the inbox, and the way back runs on its own after the callback, hence
  // the waiting.
  await vi.waitFor(() => expect(stateShown()).toBe('goTabMenu.goHome'));
});
