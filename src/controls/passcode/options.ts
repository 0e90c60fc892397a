/** Thrown by a check: its text then stands on the pad, which waits for new digits. */
export class PasscodeRefusal extends Error {}

export interface PasscodeOptions<T> {
  title?: string;
  /** What the pad asks for. */
  prompt?: string;
  picture?: 'lock' | 'logo' | 'none';
  /** The key that leaves the pad: a cross, or an arrow where another pad came before. */
  leave?: 'close' | 'back';
  /** Offers the way to a new passcode. */
  canForgot?: boolean;
  /** Gets the digits once all are there, and none after a scan of finger or face. What it returns ends the pad. */
  check(passcode: string): Promise<T>;
}
