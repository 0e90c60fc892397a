/*
 * Drives the preference controller against a simulated back office and the real navigation,
 * dialogs and stored settings. A choice needs two hands: the controller's call waits on an open
 * list while the test settles that list, so both run side by side. What the office was sent, what
 * AppRoot holds afterwards and which rows are left in storage are the measures of success. Dialogs
 * and AppRoot are shared by the tests, which is why popups are closed before each one and the
 * passcode cases reset their rows.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { openDialogs } from '@/core/screens/dialogs';
import { current, goto, gotoPreviousScreen } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { fnSQLExecute } from '@/core/known/settings';
import { loseAnswer } from '../../../tests/unit/line';
import { connectOffice } from '../../../tests/unit/office';
import { offeredLanguages } from '../SignIn/languages';
import { CtrlPreference } from './CtrlPreference';

const commands = 'K5/syshandler/MMShandler.ashx';

/** Taps an entry of the list that is open. */
async function pick(value: string) {
  // The list opens some time after the controller's call, so its arrival is awaited; the last
  // dialog is the one on top.
  await vi.waitFor(() => expect(openDialogs.at(-1)?.content.kind).toBe('choice'));
  openDialogs.at(-1)!.settle(value);
}

beforeEach(() => closePopups());

describe('choosing', () => {
  it.each([
    { what: 'the language', open: 'selectLanguage', other: 'th-TH', member: 'Lang', same: 'en-US' },
    { what: 'the role', open: 'selectRole', other: 'EMP', member: 'RoleID', same: 'MGR' },
  ] as const)('$what asks the back office, which may refuse', async ({ open, other, member, same }) => {
    const office = await connectOffice({ signedInAs: 'manager' });
    const preference = CtrlPreference();
    // The controller's promise settles only after the list is answered, so awaiting it before
    // picking would hang.
    const choose = (value: string) => Promise.all([preference[open](), pick(value)]);

    await choose(same);
    expect(office.sent(commands)).toHaveLength(0);

    office.switches.refusal = true;
    await choose(other);
    expect(AppRoot[member]).toBe(same);
    expect(openDialogs.at(-1)?.content).toMatchObject({ kind: 'message', level: 'E' });

    office.switches.refusal = false;
    await choose(other);
    expect(AppRoot[member]).toBe(other);

    // Lost on its way, the change may have arrived: so the choice in use is sent as well.
    const stop = loseAnswer('MMShandler');
    await choose(same);
    stop();
    // Counted after the lost request, so that one is in the baseline. AppRoot still holds the
    // other value, yet choosing it must send one more command, because the office may have
    // switched. Once that is answered, the same choice sends nothing.
    const count = office.sent(commands).length;
    await choose(other);
    expect([office.sent(commands).length, AppRoot[member]]).toEqual([count + 1, other]);
    await choose(other);
    expect(office.sent(commands)).toHaveLength(count + 1);
  });
});

test('Back from a change of role passes over what only the former one opens', async () => {
  await connectOffice({ signedInAs: 'manager' });
  // The way back is goHome, leave, teamAttendance. The last does not open for 'EMP', so one step
  // back lands on leave.
  for (const state of ['goHome', 'leave', 'teamAttendance', 'goPreference'] as const) await goto(`goTabMenu.${state}`);
  await Promise.all([CtrlPreference().selectRole(), pick('EMP')]);
  await gotoPreviousScreen();
  expect([current.value?.state.name, AppRoot.RoleID]).toEqual(['goTabMenu.leave', 'EMP']);
});

test('short language codes stand for whole ones', async () => {
  await connectOffice({ signedInAs: 'employee' });
  AppRoot.Languages = ['en', 'th', 'jp', 'ms-MY'].map(Language => ({
    Language,
    DescriptionL: '',
    DescriptionI: Language,
  }));
  expect(CtrlPreference().dataLanguage.value.map(({ value }) => value)).toEqual(['en-US', 'th-TH', 'ja-JP', 'ms-MY']);
});

test('in a script that he cannot read, everybody finds his own language, before and after the sign-in', async () => {
  await connectOffice({ signedInAs: 'employee', lang: 'th-TH' });
  // With Thai showing, the entry's text is Thai, and the note carries the language's name in its
  // own script.
  for (const languages of [CtrlPreference().dataLanguage.value, offeredLanguages()]) {
    expect(languages[0]).toEqual({ value: 'en-US', text: 'อังกฤษ', note: 'English (EN)' });
  }
});

describe('the passcode switch', () => {
  const mine = { UserID: 'employee', usePasscode: true };
  const others = { UserID: 'somchai', usePasscode: true };

  it.each([
    { title: 'leads to a new passcode', rows: {}, isOn: false, at: 'goForgotPasscode', left: {} },
    {
      title: 'turns mine off for good',
      rows: { MainUser: 'employee', Personalize: mine },
      isOn: true,
      at: 'goTabMenu.goPreference',
      left: {},
    },
    {
      title: 'turns mine off though no owner was stored',
      rows: { Personalize: mine },
      isOn: true,
      at: 'goTabMenu.goPreference',
      left: {},
    },
    {
      title: "leaves somebody else's alone",
      rows: { MainUser: 'somchai', Personalize: others },
      isOn: false,
      at: 'goTabMenu.goPreference',
      left: { MainUser: 'somchai', Personalize: others },
      says: 'PasscodeWarningAlreadyUsed',
    },
    {
      title: 'knows the owner by the stored name alone',
      rows: { MainUser: 'somchai' },
      isOn: false,
      at: 'goTabMenu.goPreference',
      left: { MainUser: 'somchai' },
      says: 'Passcode',
    },
  ])('$title', async ({ rows, isOn, at, left, says }) => {
    await connectOffice({ signedInAs: 'employee' });
    // Rows that a case does not name are set to null first, or those of the case before would show
    // through.
    await fnSQLExecute.change({ MainUser: null, Personalize: null, ...rows });
    AppRoot.Personalize = rows.Personalize ?? {};
    await goto('goTabMenu.goPreference');

    const { usePasscode, toggleUsePasscode } = CtrlPreference();
    expect(usePasscode.value).toBe(isOn);
    const done = toggleUsePasscode();
    // The warning holds the toggle until it is answered, so it must be open before the popups are
    // closed and the toggle awaited.
    if (says) await vi.waitFor(() => expect(openDialogs).toHaveLength(1));
    closePopups();
    await done;

    expect([current.value?.state.name, usePasscode.value]).toEqual([at, false]);
    const { MainUser, Personalize } = await fnSQLExecute.all();
    // Empty rows are dropped, so that a cleared setting compares equal to one that was never
    // there.
    expect({ ...(MainUser && { MainUser }), ...(Personalize && { Personalize }) }).toEqual(left);
  });
});
