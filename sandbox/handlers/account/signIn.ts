/*
 * Signs users in by password, by passcode or by a token from the sandbox's identity page. All
 * three ways end in admit, which opens a new session and tells the app which gate, if any, comes
 * next. Wrong passwords and passcodes add to one count on the user. The identity page puts its
 * tokens in a map kept on the server, and withToken or the PIN check in secondPassword.ts takes
 * them out.
 */
import type { User } from '../../company';
import { byMode, withoutSignIn, type Call, type Handlers } from '../../handler';
import { inData, refused } from '../../replies';
import { passGate } from '../../sessions';

const allowedFailures = 5;

/** What the app is told once a password or passcode was right: how to go on, and with which session. */
function admit(call: Call, user: User) {
  user.failures = 0;
  // The session is exchanged here, so whatever should last, such as the code or the single sign-on
  // mark, must be written to its notes after this line.
  call.session = call.office.sessions.admit(user);
  const gate = call.session.entering!.gates[0];
  if (gate === 'code') sendCode(call, user);
  // The first gate shapes the reply. With code, mfa_type is OTP and both mfa flags are true; with
  // questions it is Q&A and the registered flag is false. A gate of newPassword changes cmd to fcp
  // and leaves the flags false.
  return inData({
    mb: true,
    cmd: gate === 'newPassword' ? 'fcp' : 'nav',
    msg: '',
    fssid: call.session.id,
    Cookie: `ASP.NET_SessionId=${call.session.id};`,
    isDisabledPCD: user.isPasscodeDisabled,
    mfa_is_2factor: gate === 'code' || gate === 'questions',
    mfa_type: gate === 'questions' ? 'Q&A' : gate === 'code' ? 'OTP' : '',
    mfa_is_registered_2factor: gate === 'code',
  });
}

function sendCode(call: Call, user: User) {
  // The remainder keeps at most six digits and the padding restores leading zeros: 3000004271
  // leaves 4271, which becomes 004271.
  const code = String(crypto.getRandomValues(new Uint32Array(1))[0]! % 1_000_000).padStart(6, '0');
  call.session.notes.code = code;
  call.sendMessage(call.company.employee(user.employeeId)!.phone, `${code} is your sign-in code.`);
}

function withPassword(call: Call) {
  const user = call.company.user(call.field('user'));
  // The lock is tested before the password, so even the right one is turned away. The fifth wrong
  // password still gets the ordinary refusal; the lock shows from the sixth try.
  if (user && user.failures >= allowedFailures) {
    return inData({
      mb: true,
      cmd: 'lock',
      msg: call.say('Your account is locked. Please ask HR.', 'บัญชีของคุณถูกล็อก กรุณาติดต่อฝ่ายบุคคล'),
    });
  }
  if (user && user.password === call.field('pass')) {
    // A right password switches passcode sign-in on again after withPasscode turned it off.
    user.isPasscodeDisabled = false;
    return admit(call, user);
  }
  // An unknown ID has no count to raise but gets the same answer as a wrong password.
  if (user) user.failures++;
  return refused(call.say('The user ID or password is not right.', 'รหัสผู้ใช้หรือรหัสผ่านไม่ถูกต้อง'));
}

function withPasscode(call: Call) {
  const user = call.company.user(call.field('user'));
  if (user?.passcode && !user.isPasscodeDisabled && user.passcode === call.field('pcd')) return admit(call, user);
  // The count is raised before it is compared, so the failure that makes five turns the passcode
  // off at once. Wrong passwords count too: three of them and two wrong passcodes are enough.
  // Tries made while it is off are not counted.
  if (user && !user.isPasscodeDisabled && ++user.failures >= allowedFailures) {
    user.isPasscodeDisabled = true;
    // Starting again from zero leaves the password usable, since withPassword would otherwise see
    // five failures and report a lock.
    user.failures = 0;
  }
  const text = user?.isPasscodeDisabled
    ? call.say('Passcode sign-in is off. Please use your password.', 'ปิดการเข้าด้วยรหัสผ่านตัวเลขแล้ว กรุณาใช้รหัสผ่าน')
    : call.say('Incorrect passcode, please try again.', 'รหัสผ่านตัวเลขไม่ถูกต้อง กรุณาลองอีกครั้ง');
  const reply = refused(text);
  // The refusal is opened up and wrapped again to add the flag by which the app learns that
  // passcodes are off.
  return inData({ ...reply.data, isDisabledPCD: user?.isPasscodeDisabled ?? false });
}

/** The identity page's token opens a session; the answer is a page that begins with the record. */
function withToken(call: Call) {
  const tokens = call.keep('identityTokens', () => new Map<string, User>());
  const user = tokens.get(call.field('ReSession'));
  // A token works once, so the same one cannot later open payslips as well.
  tokens.delete(call.field('ReSession'));
  if (!user) return '<!DOCTYPE html><title>Sign in</title>';
  const { data } = admit(call, user);
  // This must follow admit, which has just replaced the session.
  call.session.notes.singleSignOn = true;
  return `${JSON.stringify({ fssid: call.session.id, mfa_type: 'mfa_type' in data ? data.mfa_type : '' })}<!DOCTYPE html><title>Signed in</title>`;
}

export default {
  'K5/welcome.aspx': byMode({
    'Login': withoutSignIn(withPassword),
    'LoginWithPasscode': withoutSignIn(withPasscode),
    '': withoutSignIn(withToken),
  }),

  'Handler/MultiFactor.ashx': byMode({
    verify: withoutSignIn(call => {
      const { OTPCode } = (call.body.Parameters ?? {}) as { OTPCode?: string };
      // The first test matters: without a code in the session and without one in the request, both
      // sides would be undefined and count as equal.
      const IsSuccess = Boolean(call.session.notes.code) && call.session.notes.code === OTPCode?.trim();
      if (IsSuccess) passGate(call.session, 'code');
      return { Result: { IsSuccess, Detail: IsSuccess ? '' : call.say('This code is not right.', 'รหัสนี้ไม่ถูกต้อง') } };
    }),
  }),

  /** Stands for the company's own sign-on page: it remembers its user, and offers the token through `TryLogin`. */
  '/sandbox/identity': call => {
    // Signing out overwrites the cookie with an empty identity. The pattern below needs at least
    // one character, so the next visit asks who it is.
    if (call.field('signedOut')) return remembering('', page('<h1>Signed out</h1><p>You can close this window.</p>'));
    const known = /\bidentity=(\w+)/.exec(call.request.headers.get('cookie') ?? '')?.[1];
    // A user picked on the page goes before the one remembered in the cookie.
    const user = call.company.user(call.field('as') || known || '');
    if (!user) {
      const choice = call.company.users.filter(user => !/^lb/.test(user.id));
      // The mark has to travel with each choice, or the page after it would no longer know to lead
      // back by link.
      const way = call.field('isDeepLink') ? '&isDeepLink=true' : '';
      return page(
        `<h1>Who are you?</h1>${choice.map(user => `<a href="?as=${user.id}${way}">${user.id}</a>`).join('')}`,
      );
    }
    const token = crypto.randomUUID();
    call.keep('identityTokens', () => new Map<string, User>()).set(token, user);
    const byLink = `<h1>Welcome</h1><a href="plenara://app/goLogin?sessionId=${token}">Back to the app</a>`;
    const inWindow = `<h1>Welcome</h1><p>One moment…</p><script>function TryLogin() { return '${token}'; }</script>`;
    return remembering(user.id, page(call.field('isDeepLink') ? byLink : inWindow));
  },

  /** For the simulated phone, as the next one. */
  '/sandbox/setCookie': call =>
    new Response('', { headers: { 'Set-Cookie': `${call.field('key')}=${call.field('value')}; Path=/` } }),
  '/sandbox/clearCookies': () => new Response('', { headers: { 'Clear-Site-Data': '"cookies"' } }),
} satisfies Handlers;

/**
 * This and page are constants defined below the handlers that use them. That works because
 * handlers run after the module has loaded; calling either during loading would throw.
 */
const remembering = (userId: string, content: string) =>
  new Response(content, {
    headers: {
      'Content-Type': 'text/html; charset=utf-8',
      'Set-Cookie': `identity=${userId}; Path=/sandbox/; HttpOnly`,
    },
  });

const page = (
  content: string,
) => `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>Lantern Bay</title>
<style>body{font:17px system-ui;margin:2rem;color:#1d2433}a{display:block;padding:.9rem 0;color:#3a6fd8;border-bottom:1px solid #e4e8f0;text-decoration:none}</style>${content}`;
