import { builtInText } from '@/texts';
import { askPasscode } from './askPasscode';

const titles = { PIN_CURRENT: 'CurrentPin', PIN_CREATE: 'CreatePin', PIN_CONFIRM: 'ConfirmPin' } as const;

export interface PinOptions {
  type?: keyof typeof titles;
  animation?: 'SLIDE_IN_UP' | 'FADE_IN_OUT';
}

type Ending = { action: 'SUBMIT'; pin: string } | { action: 'CANCEL' | 'FORGOT_PIN'; pin: null };

export type PinResult = Ending & { type: keyof typeof titles };

/** Asks for the six digits of a PIN, and tells how the pad ended. Whether they are right is the caller's business. */
export async function askPin({ type = 'PIN_CURRENT', animation }: PinOptions = {}): Promise<PinResult> {
  const forgot = { text: builtInText('ForgotPin'), follow: (): Ending => ({ action: 'FORGOT_PIN', pin: null }) };
  const ending = await askPasscode<Ending>({
    title: builtInText(titles[type]),
    prompt: '',
    leave: 'back',
    digits: 6,
    fades: animation === 'FADE_IN_OUT',
    forgot: type === 'PIN_CURRENT' ? forgot : undefined,
    check: async pin => ({ action: 'SUBMIT', pin }),
  });
  return { type, ...(ending ?? { action: 'CANCEL', pin: null }) };
}
