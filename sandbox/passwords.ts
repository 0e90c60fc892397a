/*
 * Checks a new password against its confirmation, then against three rules, and returns the
 * message for the first failure.
 */
import type { Call } from './call';
import type { User } from './company';

export const passwordRules = (call: Call) => [
  call.say('At least 8 characters', 'อย่างน้อย 8 ตัวอักษร'),
  call.say('Letters and digits', 'มีทั้งตัวอักษรและตัวเลข'),
  call.say('Not your current password', 'ไม่ซ้ำกับรหัสผ่านปัจจุบัน'),
];

/** Why a new password will not do; empty for a good one. */
export function passwordProblem(call: Call, user: User, password: string, confirmation: string): string {
  if (password !== confirmation) return call.say('The two passwords are not the same.', 'รหัสผ่านทั้งสองไม่ตรงกัน');
  // Same order as passwordRules, because the position of the first false picks the text:
  // "abcdefgh" has no digit, so index 1 gives "Letters and digits".
  const keepsRules = [password.length >= 8, /\p{L}/u.test(password) && /\d/.test(password), password !== user.password];
  const broken = keepsRules.indexOf(false);
  return broken < 0 ? '' : `${call.say('The new password needs:', 'รหัสผ่านใหม่ต้อง:')} ${passwordRules(call)[broken]}`;
}
