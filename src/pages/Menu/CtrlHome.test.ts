/*
 * Checks when the home screen starts its widgets: after the question for pending consents is
 * settled, be it with none, with an answer given, or with a failed call. Each test signs in to a
 * simulated back office and runs CtrlHome in an effect scope, whose end plays the part of leaving
 * the screen. The outcome is read from isStarted, the current screen and the state shared in
 * AppRoot, through which a later visit knows what an earlier one has learned.
 */
import { effectScope } from 'vue';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { current, goto } from '@/core/screens/navigation';
import { connectOffice, type OfficeOptions } from '../../../tests/unit/office';
import { CtrlHome } from './CtrlHome';

const consents = 'K5/SysView/ConsentHandler.ashx';

/**
 * open may be called repeatedly for further visits in one session, while leave stops them
 * together. The scope is also stopped when the test finishes, so that no watcher lives on into the
 * next.
 */
async function openHome(options: OfficeOptions) {
  const office = await connectOffice(options);
  await goto('goTabMenu.goHome');
  const scope = effectScope();
  onTestFinished(() => scope.stop());
  return { office, open: (params = {}) => scope.run(() => CtrlHome({ params }))!, leave: () => scope.stop() };
}

describe('behind the consents, the widgets start', () => {
  test('at once when there are none, and without asking again', async () => {
    const { office, open } = await openHome({ signedInAs: 'employee' });
    const home = open();
    expect(home.isStarted.value).toBe(false);
    await vi.waitFor(() => expect(home.isStarted.value).toBe(true));
    // Started without any waiting this time, and the single recorded call shows that the first
    // answer is reused.
    expect(open().isStarted.value).toBe(true);
    expect(office.sent(consents)).toHaveLength(1);
    await vi.waitFor(() => expect(AppRoot.isNotEncrypt).toBe(true));
  });

  test('not while some are pending: they are shown first, and home comes back with the answer', async () => {
    const { open } = await openHome({ signedInAs: 'consent' });
    const home = open();
    await vi.waitFor(() => expect(current.value?.state.name).toBe('goConsentPolicy'));
    expect(current.value?.params.params?.lstConsentPolicy).toHaveLength(2);
    expect([home.isStarted.value, AppRoot.isCheckConsented]).toEqual([false, false]);
    // Coming back with this parameter starts the widgets at once.
    expect(open({ isCheckConsented: true }).isStarted.value).toBe(true);
  });

  test('also when they could not be asked for', async () => {
    const { office, open } = await openHome({ signedInAs: 'consent' });
    office.switches.noNetwork = true;
    const home = open();
    await vi.waitFor(() => expect(home.isStarted.value).toBe(true));
  });

  test('also where home was left before the answer: consents open once the user leaves what he is at', async () => {
    const { open, leave } = await openHome({ signedInAs: 'consent' });
    open();
    await goto('goTabMenu.leave');
    leave();
    // Time enough for the answer to arrive while the user is on another screen, which it must not
    // interrupt.
    await new Promise(resolve => setTimeout(resolve, 50));
    expect([current.value?.state.name, AppRoot.isCheckConsented]).toEqual(['goTabMenu.leave', false]);
    await vi.waitFor(() => expect(AppRoot.isNotEncrypt).toBe(true));
    // Only this next change of screen lets the waiting consents open.
    await goto('goTabMenu.goAbout');
    await vi.waitFor(() => expect(current.value?.state.name).toBe('goConsentPolicy'));
    expect(current.value?.params.params?.lstConsentPolicy).toHaveLength(2);
  });

  test('but they do not outlive the session, and the next one asks anew', async () => {
    const { office, open } = await openHome({ signedInAs: 'consent' });
    open();
    await goto('goTabMenu.goAbout');
    await vi.waitFor(() => expect(office.sent(consents)).toHaveLength(1));
    // Signing out while the answer may still be under way: the login screen must stay.
    await goto('goLogin');
    await new Promise(resolve => setTimeout(resolve, 50));
    expect(current.value?.state.name).toBe('goLogin');
    const next = await openHome({ signedInAs: 'employee' });
    await vi.waitFor(() => expect(next.open().isStarted.value).toBe(true));
  });
});

test('shows the widgets of the role, and all of them until that is known', async () => {
  const { open } = await openHome({ signedInAs: 'employee' });
  const home = open();
  // No mapping has been set yet, so the widget shows.
  expect(home.isShowManpower.value).toBe(true);
  AppRoot.RoleWidgetMapping = new Map([
    ['MyTeam', { IsShow: true }],
    ['ManPower', { IsShow: false }],
  ]);
  // Announcement is absent from the mapping and is hidden just like one with IsShow false.
  expect([home.isShowMyTeam.value, home.isShowManpower.value, home.isShowAnnouncement.value]).toEqual([
    true,
    false,
    false,
  ]);
});
