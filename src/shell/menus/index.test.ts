/*
 * Tests the menus through the state of AppRoot, from storing the user record and the hierarchy
 * reply to the captions and addresses that come out. That state is shared by the whole module, so
 * it is reset before each test, and the order of the two assignments within a test matters: the
 * hierarchy is paired with the user present at that moment.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { AppRoot, resetUser } from '@/AppRoot';
import type { ClientDetail } from '@/core/known/company';
import type { SecurityDetail } from '@/core/known/user';
import { storeMenuHierarchy, type MenuAccessRecord } from '.';

const user = (...menus: Partial<MenuAccessRecord>[]) => ({ UserID: 'U1', MenuAccess: menus }) as SecurityDetail;
/**
 * Without short names, so the caption falls back to the description in the language in use.
 */
const leave = { MenuCode: 'EME0000001', DescriptionL: 'ขอลา', DescriptionI: 'Leave request' };
/**
 * Neither code is in the user's records below; the app has to grant both.
 */
const hub = { MenuCode: 'ESS0000H19', Sequence: 1, SubMenu: [{ MenuCode: 'ME00000004', Sequence: 1 }] };
const leaveEntry = { MenuCode: 'EME0000001', Sequence: 2 };

const captions = () => AppRoot.lstMoreMenu.map(item => item.abbreviate);

beforeEach(() => {
  resetUser();
  Object.assign(AppRoot, { Lang: 'en-US', LocalLanguageKey: 'th-TH' });
});

describe('the menus of AppRoot', () => {
  it('wait for both replies, and go with the user', () => {
    AppRoot.SecurityDetail = user(leave);
    // The user record alone gives nothing yet.
    expect([captions(), AppRoot.hMenuAccess]).toEqual([[], {}]);
    storeMenuHierarchy([hub, leaveEntry]);
    expect(captions()).toEqual(['Home', 'Notification', 'ESS Approval', 'Leave request']);
    expect(AppRoot.MenuAccess).toHaveProperty('ME00000004');
    // Compares identity: both names must read the same object, not equal copies.
    expect(AppRoot.MenuAccess).toBe(AppRoot.hMenuAccess);
    resetUser();
    // With no user to pair it with, a late reply must not bring menus back.
    storeMenuHierarchy([hub]);
    expect([captions(), AppRoot.hMenuAccess]).toEqual([[], {}]);
  });

  it('follow a change of language at once, and one of role when it has loaded', () => {
    AppRoot.SecurityDetail = user(leave);
    storeMenuHierarchy([leaveEntry]);
    // No reply is stored again here: the model is computed and follows the language by itself.
    AppRoot.Lang = 'th-TH';
    expect(captions()).toContain('ขอลา');
    AppRoot.SecurityDetail = user();
    // The new record grants nothing, yet the old pair stays in use until its own hierarchy
    // arrives.
    expect(captions()).toContain('ขอลา');
    storeMenuHierarchy([leaveEntry]);
    expect(captions()).toEqual(['Home']);
  });

  it('are arranged by the app when the hierarchy request failed', () => {
    AppRoot.SecurityDetail = user(leave);
    storeMenuHierarchy(null);
    // Leave is a group that the user has no record of; the app makes up its head in its own
    // arrangement, and the granted request stands below it.
    expect(captions()).toEqual(['Home', 'Notification', 'ESS Approval', 'My Request', 'Leave', 'Leave request']);
  });
});

// The plus sign in the session id shows the escaping: it is %2B in SID, but %252B inside RURL,
// where the page address is encoded once more as a whole. The page on another host gets no fssid
// of its own, an address that already names the sign-in page stays as it is, and null becomes
// empty text.
it.each([
  [
    '~/Manual/Start.aspx',
    '~/Integration/Initial.aspx?SID=S%2B1&RURL=..%2FManual%2FStart.aspx%3Ffssid%3DS%252B1%26IsMobile%3D1',
  ],
  [
    'https://elsewhere.test/?a=1',
    '~/Integration/Initial.aspx?SID=S%2B1&RURL=https%3A%2F%2Felsewhere.test%2F%3Fa%3D1%26IsMobile%3D1',
  ],
  ['~/Integration/Initial.aspx?RURL=x', '~/Integration/Initial.aspx?RURL=x'],
  [null, ''],
])('opens the connected system at %s through the sign-in page', (URL, address) => {
  const ClientDetail = { ClientCode: 'C' } as ClientDetail;
  Object.assign(AppRoot, { EnvironmentURL: 'https://hr.test/', ClientDetail, fssid: 'S+1' });
  AppRoot.SecurityDetail = user({ MenuCode: 'CM00000117', URL });
  storeMenuHierarchy(null);
  // The settings come last in the panel, and the connected system stands first among their
  // children, before Preference.
  expect(AppRoot.lstMoreMenuLevel.at(-1)!.child[0]!.params.params!.url).toBe(address);
});
