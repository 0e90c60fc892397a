/** Thrown by a check: its text then stands on the pad, which waits for new digits. */
export class PasscodeRefusal extends Error {}

export interface PasscodeOptions<T> {
  title?: string;
  /** What the pad asks for; by default the passcode. */
  prompt?: string;
  picture?: 'lock' | 'none';
  /** The key that leaves the pad: a cross, or an arrow where another pad came before. */
  leave?: 'close' | 'back';
  /** The link for who has forgotten the digits. What `follow` returns ends the pad. */
  forgot?: { text: string; follow(): T | void };
  /** For a code other than the phone's passcode: its own number of digits, and no scan in place of them. */
  digits?: number;
  /** Appears in place instead of sliding up. */
  fades?: boolean;
  /** Gets the digits once all are there, and none after a scan of finger or face. What it returns ends the pad. */
  check(passcode: string): Promise<T>;
}
