/*
 * Checks the shared credential form through its three controllers: password, PIN and forced
 * password. Each test connects an office, opens a form with `visit`, fills `form.model` and runs
 * `btnCommand`, then compares the open dialogs, the fields and what the office has stored or
 * received. Dialogs pile up in `openDialogs`, so a test closes them between steps wherever it
 * expects exactly one.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { AppRoot } from '@/AppRoot';
import { openDialogs } from '@/core/screens/dialogs';
import { current, goto } from '@/core/screens/navigation';
import { closePopups } from '@/core/screens/popups';
import { connectOffice } from '../../../../tests/unit/office';
import { visit } from '../../../../tests/unit/screens';
import { CtrlChangePassword } from './CtrlChangePassword';
import { CtrlChangePin } from './CtrlChangePin';
import { CtrlForceChangePassword } from './CtrlForceChangePassword';
import type { CredentialForm } from './useCredentialForm';

const passwords = 'PSECUR/Handler/PasswordHandler.ashx';
const pins = 'PSECUR/Handler/PINHandler.ashx';

/**
 * One array for each open dialog: the level and then the lines of a message, or just the kind of
 * any other dialog.
 */
const said = () =>
  openDialogs.map(({ content }) => (content.kind === 'message' ? [content.level, ...content.lines] : [content.kind]));

beforeEach(() => void closePopups());

describe('a change', () => {
  test.each([
    {
      what: 'of the password',
      controller: CtrlChangePassword,
      path: passwords,
      names: ['Old password', 'New password', 'Confirm password'],
      old: 'lantern',
      good: 'sunrise77',
      member: 'password',
    },
    {
      what: 'of the PIN',
      controller: CtrlChangePin,
      path: pins,
      names: ['Old PIN', 'New PIN', 'Confirm PIN'],
      old: '123456',
      good: '250614',
      member: 'pin',
    },
  ] as const)(
    '$what asks for every field, keeps what was refused, and empties what was taken',
    async ({ controller, path, names, old, good, member }) => {
      const office = await connectOffice({ signedInAs: 'employee' });
      const user = office.company.user('employee')!;
      // The cast lets one call fit both controllers, as the one for the PIN takes optional params.
      const form = visit(controller as () => CredentialForm);
      // Fills one field per round. The form names the first empty field, so each round must
      // complain about the next name. Only the old secret is wrong, which leaves the office a
      // single reason to refuse.
      for (const [index, name] of names.entries()) {
        await form.btnCommand();
        expect(said()).toEqual([['E', `Please insert ${name}`]]);
        closePopups();
        form.model[form.asked[index]!] = index ? good : 'wrong';
      }
      // Filtered by mode because the PIN rules are fetched from the same path as the change.
      expect(office.sent(path).filter(call => call.field('mode').startsWith('Change'))).toHaveLength(0);

      await form.btnCommand();
      expect(said()).toEqual([['E', expect.stringMatching(/^The old \w+ is not right/)]]);
      // A refusal leaves the fields alone, so just the old secret has to be typed again.
      expect(Object.values(form.model)).toEqual(['wrong', good, good]);
      closePopups();

      form.model[form.asked[0]!] = old;
      await form.btnCommand();
      expect(said()).toEqual([['S', expect.stringMatching(/is changed/)]]);
      expect(Object.values(form.model)).toEqual(['', '', '']);
      expect(user[member]).toBe(good);
    },
  );

  test('that the back office explains in detail can be looked up later', async () => {
    const office = await connectOffice({ signedInAs: 'employee' });
    const form = visit(CtrlChangePassword);
    const send = async (reply: object) => {
      office.answer(passwords, () => reply);
      // Every field needs some value, or the command would stop before sending; a success also
      // empties them.
      for (const name of form.asked) form.model[name] = 'x';
      await form.btnCommand();
    };
    const MessageDetails = [{ Type: 'E', Description: 'Used before.' }];
    await send({ Success: false, MessageDetails, UniqueID: '7' });
    expect(form.rootModel.errorData).toEqual([
      { ErrorListID: '7', ErrorListMessage: null, HasMessage: true, MessageListType: MessageDetails },
    ]);
    // The reply has details but no text of its own, so the dialog shows a level without lines.
    expect(said()).toEqual([['E']]);
    await send({ Success: true });
    // The details of the refusal are dropped as the next command starts, not left beside a
    // success.
    expect(form.rootModel.errorData).toEqual([]);
  });

  test('without a line is said and loses nothing, and the rules are asked for again', async () => {
    const office = await connectOffice({ signedInAs: 'employee' });
    // Set before the form opens, so that its own first fetch of the rules fails too. That failure
    // is silent: a single dialog is expected below.
    office.switches.noNetwork = true;
    const form = visit(CtrlChangePassword);
    for (const name of form.asked) form.model[name] = 'sunrise77';
    await form.btnCommand();
    await vi.waitFor(() => expect(said()).toEqual([['E', expect.stringContaining('try the new one first')]]));
    expect(Object.values(form.model)).toEqual(['sunrise77', 'sunrise77', 'sunrise77']);
    closePopups();
    office.switches.noNetwork = false;
    // The list of rules is still empty, which makes this call fetch them; the bullet is added by
    // the form.
    await form.showPolicyMsg();
    expect(said()).toEqual([['I', '• At least 8 characters', expect.anything(), expect.anything()]]);
  });
});

test('the gate makes a user change his PIN once, without asking for the old one', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  // Gives the office the old PIN at the gate, as the forced change itself will not carry it.
  await fetch(`${office.address}SECUR/Authenticate.aspx`, {
    method: 'POST',
    body: new URLSearchParams({ mode: 'submit', PWD2: '123456' }),
  });
  const form = visit(() => CtrlChangePin({ params: { isForceChange: true } }));
  await form.btnCommand();
  // The old PIN is not asked for, so the new one is the first field found empty.
  expect(said()).toEqual([['E', 'Please insert New PIN']]);
  Object.assign(form.model, { NewPin: '250614', ConfirmPin: '250614' });
  await form.btnCommand();
  const sent = office.sent(pins).at(-1)!;
  // `OldPin` still travels, as an empty text, because the whole model is sent and not just the
  // fields asked for.
  expect([sent.field('mode'), sent.body.OldPin, office.company.user('employee')!.pin]).toEqual([
    'ForceChangePIN',
    '',
    '250614',
  ]);
  expect(form.isForceChangeSuccess.value).toBe(true);
});

test('a forced new password leads to the sign-in screen, which says so', async () => {
  const office = await connectOffice();
  await fetch(`${office.address}K5/welcome.aspx`, {
    method: 'POST',
    body: new URLSearchParams({ cmd: 'Login', user: 'newpassword', pass: 'lantern' }),
  });
  // The plain request above bypasses the app, so the name that the sign-in screen receives is set
  // by hand.
  AppRoot.signedInAs = 'newpassword';
  await goto('goForceChangePassword');
  const form = visit(CtrlForceChangePassword);
  const change = async (password: string) => {
    Object.assign(form.model, { NewPassword: password, ConfirmPassword: password });
    await form.btnCommand();
  };
  // Five characters, against the eight that the rules ask for; 'sunrise77' has nine.
  await change('short');
  expect([current.value?.state.name, said()[0]?.[0]]).toEqual(['goForceChangePassword', 'E']);
  await change('sunrise77');
  expect(current.value?.state.name).toBe('goLogin');
  expect(current.value?.params.params).toEqual({ UserID: 'newpassword', showControlLogin: true });
  // Waited for, since the message is handed to the sign-in screen and appears after the move
  // there.
  await vi.waitFor(() => expect(said()).toEqual([['S', 'Your password is changed. Please sign in with it.']]));
  // Model keys keep the order of `change.fields`; the slice leaves out whatever is sent after
  // them.
  expect(Object.keys(office.sent(passwords)[0]!.body).slice(0, 2)).toEqual(['NewPassword', 'ConfirmPassword']);
});
