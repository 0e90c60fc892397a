/*
 * Calls buildMenus with granted menus and arrangements, and checks the tabs, the panel, the
 * favourites, the access tables and what a tap opens. The build helper fills in the input that a
 * case does not care about, and arrange writes groups in a short notation. The names and panel
 * helpers turn the results back into such text, so that whole menus can be compared as strings.
 */
import { describe, expect, it } from 'vitest';
import { buildMenus, type MenuInput } from './buildMenus';
import type { HierarchyMenuItem, MenuAccessRecord, MenuItem } from './types';

/**
 * The four texts differ, so a caption reveals which field it came from.
 */
const record = (MenuCode: string, more?: Partial<MenuAccessRecord>): MenuAccessRecord => ({
  MenuCode,
  DescriptionL: 'ชื่อ',
  DescriptionI: 'Name',
  AbbreviateL: 'ย่อ',
  AbbreviateI: 'Short',
  ...more,
});

/** "*ESS0000H01: ELV0000003 EME0000001" is a favourite group with two members. */
const arrange = (...nodes: string[]): HierarchyMenuItem[] =>
  nodes.map((node, index) => {
    // A node without a colon has no members, and its SubMenu becomes null. Sequence is the
    // position in the call, so a test that reverses the result shows whether the code sorts.
    const [top, members] = node.split(': ');
    return {
      MenuCode: top!.replace('*', ''),
      Favorite: node.startsWith('*'),
      Sequence: index,
      SubMenu: members?.split(' ').map((MenuCode, Sequence) => ({ MenuCode, Sequence })) ?? null,
    };
  });

/**
 * Splitting an empty string gives one empty piece; without the filter, no access would become a
 * record with an empty code. The input is spread last and may replace any default, access
 * included.
 */
const build = (access: string, input?: Partial<MenuInput>) =>
  buildMenus({
    access: access
      .split(' ')
      .filter(Boolean)
      .map(code => record(code)),
    hierarchy: null,
    isLocal: false,
    publishVersion: '3.0.1',
    // Texts come back as their keys, so the app's own captions can be checked without a language.
    text: key => key,
    // Marks the address, which shows whether an entry went through the sign-in.
    integrationAddress: url => `signed in to ${url}`,
    ...input,
  });

/** The app's own entries have no code and go by their caption. */
const name = (item: MenuItem) => item.menuCode || item.abbreviate;
const names = (items: readonly MenuItem[] | null) => items?.map(name).join(' ');
/**
 * Writes a group in the notation that arrange reads, and an entry without children as its bare
 * name.
 */
const panel = (menus: ReturnType<typeof buildMenus>) =>
  menus.lstMoreMenuLevel.map(node => (node.child.length ? `${name(node)}: ${names(node.child)}` : name(node)));

/**
 * Closes every expected panel below. Preference and About have no code and so appear by caption.
 */
const settings = 'Settings: Preference About';

describe('what users see', () => {
  // The manager's shortcuts arrive reversed and keep that order: EME0000001, EHRM000092,
  // ESS0000H19, with HRM0000072 dropped because it is not granted. The administrator's single list
  // is reversed too, but is sorted back by Sequence. UNKNOWN001 is granted and arranged there, yet
  // appears nowhere.
  const people = {
    'an employee whose back office arranges nothing': {
      menus: build('ESS0000H13 ELV0000003 EME0000001 EPY0000001'),
      tabs: 'Home ESS0000H13 ESS0000H19 ESS0000H01',
      panel: ['ESS0000H01: ELV0000003 EME0000001', 'ESS0000H06: EPY0000001', settings],
      favourites: 'ESS0000H13 ESS0000H19 ESS0000H01 ESS0000H06',
    },
    'a manager with shortcuts': {
      menus: build('ESS0000H13 EHRM000092 ETM0000129 MP00000021 EME0000001', {
        hierarchy: {
          MoreMenu: arrange(
            'ESS0000H13',
            'ESS0000H19: ME00000004 ME00000005',
            'ESS0000H02: ETM0000129 EME0000005',
            'EHRM000092',
            'MP00000021',
          ),
          MyMenu: arrange('*MP00000021', 'EHRM000092', '*HRM0000072', '*EME0000001'),
          ShortcutMenu: arrange('ESS0000H19', 'EHRM000092', 'HRM0000072', 'EME0000001').reverse(),
        },
      }),
      tabs: 'Home EME0000001 EHRM000092 ESS0000H19',
      panel: ['ESS0000H13', 'ETM0000129', 'EHRM000092', 'MP00000021', settings],
      favourites: 'MP00000021 EME0000001',
    },
    'an administrator with one list for everything': {
      menus: build('CM00000117 HRM0000072 LV00000009 TMA0000013 TMA0000014 ESS0000H27 UNKNOWN001', {
        hierarchy: arrange(
          '*ESS0000H27: TMA0000013 UNKNOWN001 TMA0000014',
          'LV00000009',
          '*UNKNOWN001',
          '*HRM0000072',
        ).reverse(),
      }),
      tabs: 'Home ESS0000H27 LV00000009 HRM0000072',
      panel: ['ESS0000H27: TMA0000013 TMA0000014', 'LV00000009', 'HRM0000072', 'Settings: CM00000117 Preference About'],
      favourites: 'ESS0000H27 HRM0000072',
    },
  };

  // Whatever is left in seen after taking out menus is the expectation, so a case must state its
  // tabs, panel and favourites.
  it.each(Object.entries(people))('%s', (_, { menus, ...seen }) => {
    expect({ tabs: names(menus.lstTabMenu), panel: panel(menus), favourites: names(menus.lstMyMenu) }).toEqual(seen);
  });
});

describe('the calendars and the notification hub', () => {
  // Everything in play is granted, so an entry absent from the panel is absent because of the tabs
  // or the hub's rules, not for lack of access.
  const all = 'ESS0000H13 ETMH000001 EHRM000092 ESS0000H19 ESS0000H25 ELV0000003';
  const MoreMenu = arrange('ESS0000H13', 'ETMH000001', 'EHRM000092', 'ESS0000H19: ME00000004 ME00000005');

  it.each([
    { title: 'no shortcuts', hierarchy: MoreMenu, listed: ['EHRM000092', 'ESS0000H19'] },
    {
      title: 'an empty shortcut list',
      hierarchy: { MoreMenu, ShortcutMenu: [] },
      listed: ['EHRM000092', 'ESS0000H19'],
    },
    {
      title: 'the hub as shortcut',
      hierarchy: { MoreMenu, ShortcutMenu: arrange('ESS0000H19') },
      listed: ['ESS0000H13', 'ETMH000001', 'EHRM000092'],
    },
    {
      title: 'other shortcuts',
      hierarchy: { MoreMenu, ShortcutMenu: arrange('EHRM000092') },
      listed: ['ESS0000H13', 'ETMH000001', 'EHRM000092', 'ESS0000H19'],
    },
    {
      title: 'a group below a tab',
      hierarchy: arrange('EHRM000092', 'ESS0000H19: ME00000004 ELV0000003'),
      listed: ['EHRM000092', 'ESS0000H19: ELV0000003'],
    },
    {
      title: 'a group below a shortcut',
      hierarchy: {
        MoreMenu: arrange('EHRM000092', 'ESS0000H19: ME00000004 ELV0000003'),
        ShortcutMenu: arrange('ESS0000H19'),
      },
      listed: ['EHRM000092', 'ESS0000H19: ELV0000003'],
    },
    {
      title: 'a calendar within a group',
      hierarchy: arrange('ESS0000H25: ELV0000003 ESS0000H13'),
      listed: ['ESS0000H25: ELV0000003 ESS0000H13'],
    },
  ])('stand in the panel exactly when they have no tab: $title', ({ hierarchy, listed }) => {
    // With the hub as sole shortcut, both calendars lose their tabs and return to the panel, while
    // the hub leaves it. An empty shortcut list must act like none at all. A hub with an ordinary
    // member such as ELV0000003 stays in the panel even as a tab, listing that member but not
    // ME00000004.
    expect(panel(build(all, { hierarchy }))).toEqual([...listed, settings]);
  });
});

describe('granted menus', () => {
  it('include the hub and its lists for everyone whose more menu names them', () => {
    // Nobody is granted anything here. The hub and its two lists still get access, but EME0000001
    // does not, although it stands in the same group.
    const hub = arrange('ESS0000H19: ME00000004 ME00000005 EME0000001', 'ESS0000H01: EME0000001');
    const menus = build('', { hierarchy: hub });
    expect(Object.keys(menus.hMenuAccess)).toEqual(['ESS0000H19', 'ME00000004', 'ME00000005']);
    expect(menus.hashAllMenuAccess.ME00000004).toMatchObject({
      state: 'goTabMenu.pending',
      abbreviate: 'AbbreviateNameESSApproval',
    });
    expect(names(menus.hHierarchyMenuAccess.ESS0000H19!.SubMenu!)).toBe('ME00000004 ME00000005');
    // When the arrangement does not name the hub, nothing is granted in its place.
    expect(build('', { hierarchy: arrange('EME0000001') }).hMenuAccess).toEqual({});
  });

  it("keep the user's own record of a built-in menu, and survive an empty record", () => {
    // Compared by identity below: the user's record has to be kept itself, not replaced by a
    // built-in one with the same code.
    const own = record('ME00000004', { ModeAccess: '1' });
    const menus = build('', { access: [null, own, record('EME0000001')] });
    expect(menus.hMenuAccess.ME00000004).toBe(own);
    expect(menus.hashAllMenuAccess.EME0000001?.state).toBe('goTabMenu.leave');
  });

  it('leave landing pages without the requests that start on the calendar', () => {
    const menus = build('ESS0000H01 EME0000001 ETMH000003 ELV0000003', {
      hierarchy: arrange('ESS0000H01: ELV0000003 ETMH000003 EME0000001'),
    });
    // ETMH000003 is granted and arranged, yet must be missing from the group's members.
    expect(names(menus.hHierarchyMenuAccess.ESS0000H01!.SubMenu!)).toBe('ELV0000003 EME0000001');
  });

  // The group disappears from version 3.0.2 on when TBSPCP0001 is the sole benefit owned; one
  // further benefit keeps it. The rows include a version of two parts and an empty one, which
  // counts as older.
  it.each([
    ['3.0.1', 'TBSPCP0001', true],
    ['3.0.2', 'TBSPCP0001', false],
    ['3.1', 'TBSPCP0001', false],
    ['2.10.12', 'TBSPCP0001', true],
    ['', 'TBSPCP0001', true],
    ['3.0.2', 'EHRM000097', true],
    ['3.0.2', 'TBSPCP0001 TB00000H18 EHRM000130', true],
  ])('show the benefit group of back office %s to owners of %s: %s', (publishVersion, benefits, isShown) => {
    const menus = build(`ESS0000H07 ${benefits}`, {
      publishVersion,
      hierarchy: arrange('*ESS0000H07: TBSPCP0001 EHRM000097'),
    });
    const shown = isShown ? 'ESS0000H07' : '';
    expect([names(menus.lstTabMenu), names(menus.lstMyMenu)]).toEqual([`Home ${shown}`.trim(), shown]);
    // Hiding removes the group from the tabs and favourites, but its entry in the hierarchy table
    // remains.
    expect(menus.hHierarchyMenuAccess).toHaveProperty('ESS0000H07');
  });
});

describe('a tap', () => {
  const page = { url: '~/page', title: 'Short' };
  // Each record has the same URL, so the params differ just by what the menu's code adds.
  const menus = build('', {
    access: 'EME0000001 ESS0000H26 EPY0000001 EPY0000030 HP00000001 ANG0000PMS EHRM000131 CM00000117'
      .split(' ')
      .map(code => record(code, { URL: '~/page' })),
  });

  it.each([
    ['EME0000001', 'goTabMenu.leave', { params: page }],
    ['ESS0000H26', 'goTabMenu.landingPage', { params: { screenCode: 'ESS0000H26', ...page } }],
    [
      'EPY0000001',
      'goTabMenu.goLoginPassword2',
      { params: { stateTo: 'goTabMenu.goPayslip', menuCode: 'EPY0000001', ...page } },
    ],
    [
      'EPY0000030',
      'goTabMenu.goLoginPassword2',
      {
        params: {
          stateTo: 'goTabMenu.documentViewer',
          DocumentName: 'Short',
          ReportType: 'YearEnd',
          screenCode: 'EPY0000030',
          menuCode: 'EPY0000030',
          ...page,
        },
      },
    ],
    ['HP00000001', 'goTabMenu.pageViewer', { params: page }],
    ['ANG0000PMS', '', {}],
    ['EHRM000131', '', {}],
  ])('on %s opens "%s"', (code, state, params) => {
    expect(menus.hashAllMenuAccess[code]).toMatchObject({ state, params });
    // toMatchObject tolerates extra keys, and an empty object there would match any params; this
    // second check rejects additions.
    expect(menus.hashAllMenuAccess[code]!.params).toEqual(params);
  });

  it('on a connected system signs the user in there', () => {
    // Settings is the last group of the panel, and CM00000117 stands first in it, before the app's
    // own entries.
    const entry = menus.lstMoreMenuLevel.at(-1)!.child[0];
    expect(entry).toMatchObject({
      state: 'goTabMenu.pageViewer',
      params: { params: { url: 'signed in to ~/page', title: 'Short' } },
    });
  });
});

// A null text falls back to the description in the same language, then to the other language. An
// empty AbbreviateI differs: it selects the description for both languages, even where AbbreviateL
// is filled.
it.each([
  [{ AbbreviateI: 'Short' }, true, 'ย่อ'],
  [{ AbbreviateI: '' }, true, 'ชื่อ'],
  [{ AbbreviateI: '' }, false, 'Name'],
  [{ AbbreviateL: null }, true, 'ชื่อ'],
  [{ AbbreviateI: null, DescriptionI: null }, false, 'ย่อ'],
  [{ AbbreviateL: null, DescriptionL: null }, true, 'Short'],
])('captions a menu with %o in the local language (%s): %s', (texts, isLocal, caption) => {
  const menus = build('', { access: [record('EME0000001', texts)], isLocal });
  expect(menus.hashAllMenuAccess.EME0000001!.abbreviate).toBe(caption);
});

it('reads an arrangement with gaps, an empty record for null, and numbers and flags as text', () => {
  // Compared as text, "10" would sort before "9" and put ESS0000H13 first. The null entries at
  // both levels have to be skipped.
  const hierarchy = JSON.parse(`[
    { "MenuCode": "ESS0000H13", "Sequence": "10", "Favorite": "False", "SubMenu": {} },
    null,
    { "MenuCode": "ESS0000H01", "Sequence": "9", "Favorite": "Y", "SubMenu": [null, { "MenuCode": "ELV0000003" }] }
  ]`);
  const { lstMoreMenu, lstMyMenu } = build('ESS0000H13 ESS0000H01 ELV0000003', { hierarchy });
  // The leading empty code is an entry of the app's own; group members follow their group in this
  // flat list.
  expect(lstMoreMenu.map(item => item.menuCode)).toEqual(['', 'ESS0000H01', 'ELV0000003', 'ESS0000H13']);
  // The flag "False" is a non-empty string and must still not make ESS0000H13 a favourite, while
  // "Y" counts as true.
  expect(lstMyMenu.map(item => item.menuCode)).toEqual(['ESS0000H01']);
});
