/*
 * Checks the sandbox by the replies to its requests: signing in, roles, form parsing, shared
 * paths, menus, help codes, wording, page origins and shift exchange. Except for the origin test,
 * which hands its request straight to a new sandbox, a test connects an office first and then
 * posts through `ask`. A session carries over from one request to the next, so the order of calls
 * matters. Some tests also reach into `office` to set a passcode, withhold a menu or install a
 * handler.
 */
import { connectOffice } from '../tests/unit/office';
import { describe, expect, test } from 'vitest';
import { byMode, joinModes } from './handler';
import { requestStore } from './company/requests';
import { nextWorkDay } from './company/workSchedule';
import { renderedFiles } from './handlers/common/files';
import { createSandbox } from './index';

/**
 * A reply outside the 2xx range comes back as its bare status number, so that a test can compare
 * it with 401 or 500; any other reply must be JSON.
 */
async function ask(path: string, fields: Record<string, unknown> = {}, as: 'form' | 'json' = 'form') {
  const body = as === 'json' ? JSON.stringify(fields) : new URLSearchParams(fields as Record<string, string>);
  const reply = await fetch(`http://office.test/office/${path}`, { method: 'POST', body });
  return reply.ok ? reply.json() : reply.status;
}

/**
 * Unwraps the `data` in which session handlers answer; a refusal has it too, with cmd 'err'.
 */
const signIn = async (user: string, pass = 'lantern') =>
  (await ask('K5/welcome.aspx', { cmd: 'Login', user, pass, mode: 'MB' })).data;
const whoAmI = async () => (await ask('k5/SYSHANDLER/mmhandler.ashx', { cmd: 'GetSecurityDetail', mode: 'MB' })).data;

describe('the road into the office', () => {
  test('a password opens a session that holds until sign-out, and strangers are refused', async () => {
    await connectOffice();
    expect(await ask('K5/SysHandler/MobileMenuHierarchy.ashx')).toBe(401);
    expect(await signIn('manager', 'wrong')).toMatchObject({ mb: true, cmd: 'err' });
    expect(await signIn('Manager')).toMatchObject({ cmd: 'nav', mfa_is_2factor: false });
    expect(await whoAmI()).toMatchObject({ IsAuthenticated: true, UserID: 'manager', RoleID: 'MGR' });
    expect((await ask('K5/SysHandler/MobileMenuHierarchy.ashx')).MoreMenu).not.toHaveLength(0);
    await ask('K5/syshandler/MMhandler.ashx', { cmd: 'MBLogout' });
    expect(await whoAmI()).toMatchObject({ cmd: 'err' });
  });

  test('a one-time code, questions and a policy stand between the password and the session', async () => {
    const office = await connectOffice();
    // The password alone already brings 'nav', so the `mfa_` fields must tell that a code is still
    // due. The session is not signed in before that gate is passed.
    expect(await signIn('code')).toMatchObject({ cmd: 'nav', mfa_is_2factor: true, mfa_is_registered_2factor: true });
    expect(await whoAmI()).toMatchObject({ cmd: 'err' });
    const verify = (OTPCode: string) =>
      ask('Handler/MultiFactor.ashx', { Method: 'verify', Parameters: { UserID: 'code', OTPCode } }, 'json');
    expect(await verify('wrong')).toMatchObject({ Result: { IsSuccess: false } });
    // The code is the first six characters of the first message, and the wrong try before it has
    // not used it up.
    expect(await verify(office.messages[0]!.text.slice(0, 6))).toMatchObject({ Result: { IsSuccess: true } });
    expect(await whoAmI()).toMatchObject({ IsAuthenticated: true });

    expect(await signIn('questions')).toMatchObject({ cmd: 'nav', mfa_is_2factor: true, mfa_type: 'Q&A' });
    const questions = 'PSECUR/Quorlan/Handler/RandomQuestion.ashx';
    const { Data } = await ask(questions, { mode: 'get' }, 'json');
    const answer = (Answer: string) =>
      ask(
        questions,
        { mode: 'submit', data: Data.map((each: { QuestionCode: string }) => ({ QCode: each.QuestionCode, Answer })) },
        'json',
      );
    expect(await answer('hill')).toMatchObject({ Code: 1 });
    expect(await answer('Bay')).toMatchObject({ Code: 2 });
    expect(await whoAmI()).toMatchObject({ IsAuthenticated: true });

    await signIn('policy');
    // Unlike the code gate, this one lets the security record through, with `IsAuthenticated`
    // false.
    expect(await whoAmI()).toMatchObject({ IsAuthenticated: false, AcceptablePolicy: 'Y' });
    expect(await ask('PSECUR/AcceptablePolicy.aspx?Mode=MB&setAcceptPolicy=false')).toEqual({ isSuccess: true });
    expect(await whoAmI()).toMatchObject({ IsAuthenticated: true });
  });

  test('a forced change takes a good password only, and asks to sign in with it', async () => {
    await connectOffice();
    expect(await signIn('newpassword')).toMatchObject({ cmd: 'fcp' });
    const change = (NewPassword: string, ConfirmPassword = NewPassword) =>
      ask('PSECUR/Handler/PasswordHandler.ashx?mode=ForceChangePwd', { NewPassword, ConfirmPassword }, 'json');
    // The first pair differs, the second has only six characters, the third has no digit. A
    // missing confirmation is undefined, so `change` repeats the password and the last two fail by
    // the password itself.
    const bad: [string, string?][] = [['sunrise7', 'sunrise8'], ['short1'], ['onlyletters']];
    for (const pair of bad) expect(await change(...pair)).toMatchObject({ Success: false, Messages: { Type: 'E' } });
    expect(await change('sunrise77')).toMatchObject({ Success: true });
    expect(await whoAmI()).toMatchObject({ cmd: 'err' });
    expect(await signIn('newpassword', 'sunrise77')).toMatchObject({ cmd: 'nav' });
  });

  test('five wrong passwords lock the account, five wrong passcodes only the passcode', async () => {
    const office = await connectOffice();
    for (let attempt = 0; attempt < 5; attempt++) await signIn('employee', 'wrong');
    expect(await signIn('employee')).toMatchObject({ cmd: 'lock' });
    office.company.user('manager')!.passcode = '123456';
    const byPasscode = async (pcd: string) =>
      (await ask('K5/welcome.aspx', { cmd: 'LoginWithPasscode', user: 'manager', pcd })).data;
    expect(await byPasscode('123456')).toMatchObject({ cmd: 'nav' });
    // Four wrong tries leave the passcode usable and the fifth disables it. From then on even the
    // right one is refused, while the password still opens a session.
    for (let attempt = 0; attempt < 4; attempt++)
      expect(await byPasscode('000000')).toMatchObject({ isDisabledPCD: false });
    expect(await byPasscode('000000')).toMatchObject({ cmd: 'err', isDisabledPCD: true });
    expect(await byPasscode('123456')).toMatchObject({ cmd: 'err', isDisabledPCD: true });
    expect(await signIn('manager')).toMatchObject({ cmd: 'nav', isDisabledPCD: false });
  });
});

test('a role is switched to one that opens the screen, and only to one that the user has', async () => {
  await connectOffice({ signedInAs: 'manager' });
  const change = async (NewRoleID: string, ScreenCode = '') =>
    (await ask('K5/syshandler/MMShandler.ashx', { cmd: 'ChangeRole', NewRoleID, ScreenCode })).data;
  expect(await change('ADM')).toMatchObject({ cmd: 'err' });
  await change('EMP');
  expect(await whoAmI()).toMatchObject({ RoleID: 'EMP' });
  // 'ForceChangeRole' takes the place of a role and leaves the choice to the screen code. The
  // switch to EMP must come first: the manager starts as MGR, so otherwise the last check would
  // hold without any switch.
  await change('ForceChangeRole', 'ETM0000129');
  expect(await whoAmI()).toMatchObject({ RoleID: 'MGR' });
});

test('a form arrives as the record that it was made from, and its fields under any spelling', async () => {
  const office = await connectOffice();
  office.answer('echo', call => ({ body: call.body, reason: call.field('REASON') }));
  const form = { 'Reason': 'Dentist', 'Dates[]': '2026-01-05', 'Files[0][Name]': 'a.pdf', 'Files[0][Size]': '12' };
  // Brackets become structure: `Dates[]` is a list even with one entry, and the two `Files[0]`
  // fields form one record. Values stay texts, so the size is '12' and not 12.
  const body = { Reason: 'Dentist', Dates: ['2026-01-05'], Files: [{ Name: 'a.pdf', Size: '12' }] };
  // The form's Reason wins over the query's, which does not get into `body` either. Capitals in
  // the path do not count.
  expect(await ask('Echo?reason=other', form)).toEqual({ body, reason: 'Dentist' });
});

test('files share a path by their modes, and a mode that two of them claim says so', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  // SUB here and sub in the other handler are the same mode. Joining them does not throw; the
  // clash shows as a 500 once a request asks for that mode.
  const first = byMode({ GET: () => ['got'], SUB: () => ['one'] });
  office.answer('shared', joinModes('shared', first, byMode({ RQC: () => ['cancelled'], sub: () => ['other'] })));
  // Neither handler claims MB, so `Mode` is passed over and `MDE` decides.
  expect(await ask('shared', { Mode: 'MB', MDE: 'get' })).toEqual(['got']);
  expect(await ask('shared', { MBACT: 'RQC' })).toEqual(['cancelled']);
  expect(await ask('shared', { MMTYPE: 'SUB' })).toBe(500);

  const path = 'Handler/FileRender.ashx';
  // The result is keyed by path, hence the lookup. The bytes '[1]' are valid JSON, so `ask` can
  // read the file as [1].
  const slips = renderedFiles({ Slip: () => ({ name: 'slip.pdf', bytes: Buffer.from('[1]') }) })[path];
  office.answer(path, joinModes(path, slips, renderedFiles({ Report: () => undefined })[path]!));
  const render = (SUBTYPE: string) => ask(path, { MODE: 'DOWNLOAD', SUBTYPE });
  // A claimed subtype whose renderer returns undefined gives 404; one that neither side claims
  // gives 400.
  expect([await render('slip'), await render('Report'), await render('Other')]).toEqual([[1], 404, 400]);
});

test.each([
  ['lb0039', 'on probation'],
  ['lb0018', 'asked for feedback on one'],
])('%s, who is %s, has its menu, and a menu is withheld whatever the role', async signedInAs => {
  const office = await connectOffice({ signedInAs });
  // Withheld only after the sign-in, so it has to work on a running session.
  office.company.user(signedInAs)!.withheldMenus.push('ETM0000122');
  const access = JSON.stringify((await whoAmI()).MenuAccess);
  for (const menus of [access, JSON.stringify(await ask('K5/SysHandler/MobileMenuHierarchy.ashx'))]) {
    expect(menus).toContain('HRM0000071');
    expect(menus).not.toMatch(/ETM0000122|MP00000021/);
  }
});

// The parameters decide which list a code is looked up in: MM is Burmese under HRM0005 and Myanmar
// under GGN0012, and REST is found only with its `Param2`. A code without a match gives an empty
// list, not an error status.
test.each<[fields: Record<string, string>, names: string[]]>([
  [{ HelpCode: 'CMGMC00001', Param1: 'HRM0005', Code: 'MM' }, ['Burmese']],
  [{ HelpCode: 'CMGMC00001', Param1: 'GGN0012', Code: 'MM' }, ['Myanmar']],
  [{ HelpCode: 'CMGMC00001', Code: 'URG' }, ['Urgent order']],
  [{ HelpCode: 'LVMAS00002', Param1: 'ANN', Param2: '10010', Code: 'REST' }, ['Rest']],
  [{ HelpCode: 'LVMAS00002', Param1: 'ANN', Code: 'REST' }, []],
  [{ HelpCode: 'LVEMP00002', Code: 'ANN' }, []],
])('the code of %j is named %j', async (fields, names) => {
  await connectOffice({ signedInAs: 'employee' });
  const records = await ask('HelpSearch/AutoCompleteMultipleValue.ashx', { ...fields, ShowOnlyDesc: 'true' });
  expect(records.map(({ Desc }: { Desc: string }) => Desc)).toEqual(names);
});

test("the company's wording comes whole, also what nobody asks for", async () => {
  await connectOffice();
  const texts = await ask('Handler/GetResourceKey.ashx', { ResourceKeyParam: '["JoinHere"]' });
  expect(texts.map((text: { SC31_ResourceKey: string }) => text.SC31_ResourceKey)).toEqual(
    expect.arrayContaining(['JoinHere', 'LeaveType']),
  );
});

test.each([
  ['http://localhost:5173', 200, 'http://localhost:5173'],
  ['capacitor://localhost', 200, 'capacitor://localhost'],
  ['http://office.test', 200, null],
  ['https://localhost.else.where', 403, null],
  ['null', 403, null],
])('a page of %s is answered with %i', async (Origin, status, reader) => {
  const request = new Request('http://office.test/sandbox/state', { method: 'POST', body: '{}' });
  // A page may not write it by itself.
  request.headers.set('Origin', Origin);
  const reply = await createSandbox().fetch(request);
  expect([reply.status, reply.headers.get('Access-Control-Allow-Origin')]).toEqual([status, reader]);
});

test('a shift is exchanged on no day on which either of the two has an approved leave', async () => {
  const office = await connectOffice({ signedInAs: 'employee' });
  const requests = requestStore(office);
  const [own, colleagues] = [200, 210].map(from => nextWorkDay(office.company.employee('10010')!, from));
  const exchange = (DateFrom: string, XCHSwapDate: string) => {
    const shifts = { XCHMyShift: 'D1', XCHSwapEmp: '10011', XCHSwapShift: 'D1' };
    const data = JSON.stringify({ EmployeeID: '10010', DateFrom, XCHSwapDate, ...shifts });
    return ask('K5/SysHandler/CalendarDataProvider.aspx', { m: 'EX', saction: 'SUB', data });
  };
  for (const [employeeId, day] of [['10010', own!] as const, ['10011', colleagues!] as const]) {
    const leave = { kind: 'LV', employeeId, dates: [day], title: ['Leave', ''] as const, record: { BaseType: 'D' } };
    requests.decide(requests.submit(leave), true);
  }
  expect(await exchange(own!, own!)).toMatchObject({ Summary: 'E' });
  expect(await exchange(colleagues!, colleagues!)).toMatchObject({ Summary: 'E' });
  // The crossed dates pass although there is a leave on both: `DateFrom` lies on the leave of
  // 10011 and `XCHSwapDate` on that of 10010. What counts is whose leave meets which of the two
  // dates, not the day alone.
  expect(await exchange(colleagues!, own!)).toMatchObject({ Summary: 'S' });
});
