import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { openDialogs } from '@/core/screens/dialogs';
import { current, goto } from '@/core/screens/navigation';
import { closePopups, openPopups } from '@/core/screens/popups';
import * as platform from '@/device/platform';
import * as windows from '@/device/windows';
import { connectOffice } from '../../tests/unit/office';
import { followLink, openPageWindow, type Link } from './links';
import { storeMenuHierarchy } from './menus';

// With spy, the real functions keep running and are merely wrapped, so the table uses the actual
// platform code while the phone test overrides isPhone and openWindow for itself.
vi.mock('@/device/platform', { spy: true });
vi.mock('@/device/windows', { spy: true });

const office = 'http://office.test/office/';
/** What the browser has opened beside the app. */
let tab: { location: string } | undefined;
// The object returned to the caller is the one kept in tab, so an address written to it later is
// seen as well.
vi.stubGlobal(
  'open',
  vi.fn((location: string) => (tab = { location })),
);

/**
 * Going home first keeps the screen reached by an earlier item from passing as this one's result.
 */
async function follow(item: Link) {
  tab = undefined;
  await goto('goTabMenu.goHome');
  const popup = vi.fn();
  await followLink(item, popup);
  if (popup.mock.calls.length) return 'popup';
  // The part from DATE on is cut off, so the expected file addresses can end at their file code.
  if (tab) return (tab as { location: string }).location.replace(/&DATE=.*/, '');
  // The outer params belong to the navigation; the inner ones are what the screen itself receives.
  return [current.value!.state.name, current.value!.params.params];
}

let sandbox: Awaited<ReturnType<typeof connectOffice>>;
beforeEach(async () => {
  sandbox = await connectOffice({ signedInAs: 'employee' });
  // This is the session id that the expected addresses carry as fssid=S1.
  AppRoot.fssid = 'S1';
  storeMenuHierarchy(null);
});

/**
 * The plus sign is deliberate: decoding the text as a query would make it a space, while the
 * survey screen must get U+1 as written.
 */
const survey = 'AdditionalParams=UNIFORM&ReferenceCode=U+1';
const file = 'DRAWING-x';

describe('an item leads', () => {
  // A row holds its title, the item and what follow returns for it: a state with its params, an
  // address, or the word popup.
  test.each<[string, Link, unknown]>([
    [
      'to a page, with the session',
      { Type: 'link', Link: '~/News.aspx?id=1', Title: '[b]News[/b]' },
      ['goTabMenu.pageViewer', { title: 'News', url: `${office}News.aspx?id=1&fssid=S1` }],
    ],
    [
      'to a page, not in the session of whoever has copied its address',
      { Type: 'LINK', Link: '~/News.aspx?id=1&fssid=hers' },
      ['goTabMenu.pageViewer', { title: '', url: `${office}News.aspx?id=1&fssid=S1` }],
    ],
    [
      "to another's page, without it",
      { Type: 'LINKNEWTAB', Link: 'https://else.where/office/' },
      ['goTabMenu.pageViewer', { title: '', url: 'https://else.where/office/' }],
    ],
    [
      'to a page, without a type',
      { Link: '~/News.aspx' },
      ['goTabMenu.pageViewer', { title: '', url: `${office}News.aspx?fssid=S1` }],
    ],
    [
      'to a file, wherever its code stands',
      { Type: 'LINK', Link: `~/Handler/FileUploadService.ashx?Mode=RENDER&filecode=${file}` },
      `${office}handler/FileUploadService.ashx?Mode=DOWNLOAD&Device=MOBILE&FileCode=${file}`,
    ],
    [
      'to a file, however its link begins',
      { Type: 'LINK', Link: `Handler/FileUploadService.ashx?Mode=RENDER&FileCode=${file}` },
      `${office}handler/FileUploadService.ashx?Mode=DOWNLOAD&Device=MOBILE&FileCode=${file}`,
    ],
    [
      'to a menu',
      { Type: 'MENU', Value: 'CL00000001' },
      ['goTabMenu.pageViewer', { title: 'Activities', url: '~/Web/Page.aspx?menu=CL00000001' }],
    ],
    [
      'to a coupon',
      { Type: 'MENU', Value: 'TBSPCP0001', DynamicValue: '~/Tea.aspx' },
      ['goTabMenu.coupon', { title: 'Coupons', url: `${office}Tea.aspx`, additionalParams: undefined }],
    ],
    [
      'to all coupons, without one of its own',
      { Type: 'MENU', Value: 'TBSPCP0001' },
      ['goTabMenu.coupon', { title: 'Coupons', url: '~/TB/Coupon.aspx?campaign=COFFEE', additionalParams: undefined }],
    ],
    [
      'to the uniform survey, its code as written',
      { Type: 'MENU', Value: 'ESS0000H01', AdditionalParams: survey.replace(/\w+=/g, name => name.toLowerCase()) },
      ['goTabMenu.uniformSurvey', { surveyCode: 'U+1' }],
    ],
    ['to a menu the user lacks: it shows itself', { Type: 'MENU', Value: 'RM00000008' }, 'popup'],
    ['nowhere: it shows itself', { Type: 'POPUP', Link: '~/News.aspx' }, 'popup'],
    ['to a link that is none', { Type: 'LINK', Link: 'javascript:alert(1)' }, 'popup'],
    [
      'from the inbox to a menu, at its own page',
      { fNotification: true, Type: 'MENU', Value: 'CL00000001', DynamicValue: '' },
      ['goTabMenu.pageViewer', { fNotification: true, title: 'Activities', url: '~/Web/Page.aspx?menu=CL00000001' }],
    ],
    [
      'from the inbox to a menu, at another page',
      { fNotification: true, Type: 'MENU', Value: 'CL00000001', DynamicValue: '~/News.aspx' },
      ['goTabMenu.pageViewer', { fNotification: true, title: 'Activities', url: `${office}News.aspx` }],
    ],
    [
      'from the inbox to a menu, which runs no command in place of its page',
      { fNotification: true, Type: 'MENU', Value: 'CL00000001', DynamicValue: '~/Handler/Approve.ashx?id=1' },
      ['goTabMenu.pageViewer', { fNotification: true, title: 'Activities', url: '~/Web/Page.aspx?menu=CL00000001' }],
    ],
    [
      'from the inbox to a page, not through the door by which its writer went in',
      {
        fNotification: true,
        Type: 'MENU',
        Value: 'CL00000001',
        DynamicValue:
          '~/Integration/Initial.aspx?SID=hers&RURL=..%2FNews.aspx%3Ffssid%3Dhers&mb_browseType=INAPPBROWSER',
      },
      ['goTabMenu.pageViewer', { fNotification: true, title: 'Activities', url: `${office}News.aspx` }],
    ],
    ['to no door', { Type: 'APPINTEG', Link: '~/Integration/Initial.aspx?SID=hers&RURL=..%2FNews.aspx' }, 'popup'],
    [
      'from the inbox to a survey',
      {
        fNotification: true,
        Type: 'MENU',
        AdditionalParams: 'UNIFORM',
        ReferenceType: 'SERVEYCODE',
        ReferenceCode: 'U2',
      },
      ['goTabMenu.uniformSurvey', { fNotification: true, surveyCode: 'U2' }],
    ],
    [
      'from the inbox to a page in a window',
      { fNotification: true, Type: 'LINK', Link: '~/News.aspx' },
      `${office}News.aspx?fssid=S1`,
    ],
  ])('%s', async (_, item, expected) => {
    // toEqual treats an undefined property as absent, so inbox rows may omit the additionalParams
    // that menuTarget adds without a value.
    expect(await follow(item)).toEqual(expected);
  });

  test('without the survey menu, to the menu that it names', async () => {
    // The item still names survey U+1, but without SURVEY0001 menuTarget passes over the survey
    // and looks up ESS0000H01 instead.
    AppRoot.SecurityDetail!.MenuAccess = AppRoot.SecurityDetail!.MenuAccess!.filter(
      menu => menu?.MenuCode !== 'SURVEY0001',
    );
    // The menus set up before the test still include the survey, so they are stored again after
    // the access has changed.
    storeMenuHierarchy(null);
    expect(await follow({ Type: 'MENU', Value: 'ESS0000H01', AdditionalParams: survey })).toEqual([
      'goTabMenu.landingPageLeave',
      undefined,
    ]);
  });

  // The text False would be truthy in plain JavaScript; flagOf has to read it as a refusal, and
  // then the URL in the reply must not be used.
  test.each([false, 'False', null])('to no connected system that answers with IsSucces %j', async IsSucces => {
    sandbox.answer('Handler/LearningLink.ashx', () => ({ IsSucces, URL: 'https://else.where/' }));
    await follow({ Type: 'APPINTEG', Link: '~/Handler/LearningLink.ashx' });
    expect([tab, openDialogs.length]).toEqual([undefined, 0]);
  });

  test('to a connected system, or tells why not', async () => {
    const item = { Type: 'APPINTEG', Link: '~/Handler/LearningLink.ashx' };
    expect(await follow(item)).toBe(`${office}Web/Page.aspx?menu=ESS0000H14`);
    // The browser wants another tap once the reply has taken its time.
    vi.mocked(open).mockReturnValueOnce(null);
    // Not awaited here, because followLink stays pending until the dialog below is answered.
    const following = follow({ ...item, Title: 'Learning' });
    await vi.waitFor(() => expect(openDialogs[0]?.content).toMatchObject({ message: 'Learning' }));
    openDialogs[0]!.settle(1);
    // The null was returned for one call of open, so the attempt after the tap reaches the
    // ordinary stub and fills tab.
    expect(await following).toBe(`${office}Web/Page.aspx?menu=ESS0000H14`);
    await follow({ ...item, Link: '~/Handler/Nothing.ashx' });
    // openIntegration does not wait for the failure dialog it raises, so it may appear after
    // follow has returned.
    await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
    closePopups();
  });
});

test('on a phone, a page above the app gives way to the screen that is opened, and to the one below it', async () => {
  vi.mocked(platform.isPhone).mockReturnValue(true);
  // Registered at once, so isPhone is reset even when an assertion below fails.
  onTestFinished(() => void vi.mocked(platform.isPhone).mockReset());
  const open = async () => {
    // As when its user closes it in the same moment.
    const close = vi.fn<() => Promise<void>>().mockRejectedValue(new Error('WebView is not initialized'));
    vi.mocked(windows.openWindow).mockResolvedValueOnce({ close } as Partial<windows.AppWindow> as windows.AppWindow);
    await openPageWindow(`${office}News.aspx`);
    return { close, options: vi.mocked(windows.openWindow).mock.lastCall![1]! };
  };
  await goto('goTabMenu.inbox');
  // The first round goes to the screen already showing, which must close the page just as a change
  // of screen does.
  for (const state of ['goTabMenu.inbox', 'goTabMenu.goHome'] as const) {
    const { close } = await open();
    await goto(state);
    expect(openPopups).toEqual([]);
    // The popup is unregistered at once, but the window is closed in a later promise step, whose
    // rejection is swallowed.
    await vi.waitFor(() => expect(close).toHaveBeenCalledOnce());
  }
  for (const end of ['closed', 'failed'] as const) {
    const { options } = await open();
    expect(openPopups).toHaveLength(1);
    // For failed, true means that the window is gone; with false the popup would stay registered.
    // The closed callback ignores the argument.
    options[end]!(true);
    expect(openPopups).toEqual([]);
  }
});
