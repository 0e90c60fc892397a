import type { Call } from './call';
import type { User } from './company';

export const pinRules = (call: Call) => [
  call.say('6 digits', 'ตัวเลข 6 หลัก'),
  call.say('Not your current PIN', 'ไม่ซ้ำกับ PIN ปัจจุบัน'),
];

/** Why a new PIN will not do; empty for a good one. */
export function pinProblem(call: Call, user: User, pin: string, confirmation: string): string {
  if (pin !== confirmation) return call.say('The two PINs are not the same.', 'PIN ทั้งสองไม่ตรงกัน');
  const broken = [/^\d{6}$/.test(pin), pin !== user.pin].indexOf(false);
  return broken < 0 ? '' : `${call.say('The new PIN needs:', 'PIN ใหม่ต้อง:')} ${pinRules(call)[broken]}`;
}
