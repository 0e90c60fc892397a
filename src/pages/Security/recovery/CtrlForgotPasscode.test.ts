/*
 * Walks through passcode recovery from the first captcha to the screen where a new passcode is
 * chosen, for a signed-out owner of the phone and for a signed-in user without a passcode. The
 * helper prepares the matching session and stored owner, then answers captchas and codes so that a
 * test supplies only what is special to it. Progress is read from the recovery's step, the current
 * screen and the calls sent.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { openDialogs } from '@/core/screens/dialogs';
import { current, goto } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { fnSQLExecute } from '@/core/known/settings';
import { readCaptcha } from '../../../../tests/unit/captcha';
import { connectOffice } from '../../../../tests/unit/office';
import { stateShown, visit } from '../../../../tests/unit/screens';
import { CtrlForgotPasscode } from './CtrlForgotPasscode';

const handler = 'K5/SysHandler/MobileForgotPassword.ashx';

beforeEach(() => closePopups());

async function open(user: string, modeNew: boolean) {
  const office = await connectOffice(modeNew ? { signedInAs: user } : {});
  // For a signed-in user the stored owner is emptied, so the user ID can come only from the
  // session.
  await fnSQLExecute.change({ MainUser: modeNew ? null : user || null });
  await goto(modeNew ? 'goTabMenu.goPreference' : 'goLogin');
  await goto('goForgotPasscode');
  const recovery = visit(() => CtrlForgotPasscode({ modeNew }));
  const { model, rootModel, captcha } = recovery;
  return {
    office,
    recovery,
    async next() {
      if (rootModel.step.endsWith('Captcha')) {
        // The picture has to be loaded first, or the text read would not belong to the captcha
        // that is sent.
        await vi.waitFor(() => expect(captcha.isLoading).toBe(false));
        captcha.text = readCaptcha(await (await fetch(captcha.picture)).text());
      }
      // The newest message begins with the six characters of the code.
      if (rootModel.step === 'code') model.code = office.messages.at(-1)!.text.slice(0, 6);
      await recovery.next();
      return rootModel.step;
    },
  };
}

test("the phone's owner shows his card and a code before he may choose anew", async () => {
  const { office, recovery, next } = await open('employee', false);
  const { model } = recovery;
  expect(await next()).toBe('identity');
  // Pressing on with nothing filled in stays at the card and gives the first of the two messages
  // below.
  expect([model.userID, await next()]).toEqual(['employee', 'identity']);
  Object.assign(model, { card: 'LB0010', birthday: '1994-06-19' });
  // The birthday is one day off: the 19th, where the office knows the 18th.
  expect(await next()).toBe('identity');
  expect(openDialogs.map(({ content }) => 'lines' in content && content.lines[0])).toEqual([
    'Please insert ID card no.',
    'This is not what we know about you.',
  ]);
  closePopups();
  model.birthday = '1994-06-18';
  expect([await next(), await next(), await next()]).toEqual(['method', 'secondCaptcha', 'code']);
  await next();
  expect(current.value).toMatchObject({
    state: { name: 'goManagePasscode' },
    params: { params: { userID: 'employee', flag: 'FG' } },
  });
  expect(office.sent(handler).map(call => call.field('type'))).toEqual(['PCD', 'PCD', 'PCD', '']);
  expect(office.sent('PSECUR/RegisPassword/RegisNewPassword_4.aspx')[0]!.field('TokenParam')).toBe(model.code);
  // The way back travels along as a function, so the next screen can return to sign-in without
  // knowing who opened it.
  await (current.value!.params.params as { pageGoto(): unknown }).pageGoto();
  expect(stateShown()).toBe('goLogin');
});

test.each([
  { user: 'admin', choice: 'R1', at: 'goManagePasscode' },
  { user: 'manager', choice: 'LINKEMAIL', at: 'goTabMenu.goPreference' },
])('$user, signed in, shows no card for a first passcode', async ({ user, choice, at }) => {
  const { recovery, next } = await open(user, true);
  expect(await next()).toBe('method');
  // The answer serves only a channel that asks a question; by link it is left unused.
  Object.assign(recovery.model, { choice, answer: 'bay' });
  await next();
  await next();
  // The link ends at a closing step, which takes one more press to leave.
  if (recovery.rootModel.step === 'done') await next();
  expect(stateShown()).toBe(at);
});

test('a phone without an owner has nothing to recover', async () => {
  const { office } = await open('', false);
  // The controller looks up the owner without being awaited, so the change of screen comes a
  // little later.
  await vi.waitFor(() => expect(stateShown()).toBe('goLogin'));
  expect(office.sent('SECUR/Authenticate.aspx')).toHaveLength(0);
});
