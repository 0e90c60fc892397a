import { builtInText } from '@/texts';
import type { RecoveryMethods } from './methods';

/** What speaks against an input, to be shown as it is. */
export class Refusal extends Error {
  constructor(text?: string | null) {
    super(text || builtInText('PleaseTryAgain'));
  }
}

/** What the user has chosen and typed to prove who he is. */
export interface Proof {
  type: string;
  /** Code and text of the channel or question. */
  choice: string;
  choiceText: string;
  answer: string;
  captcha: string;
}

/**
 * The requests of a recovery; the back office keeps its progress in the web session. Each throws a `Refusal`, or what
 * the request itself threw.
 */
export interface RecoveryOffice {
  /** Sends a code or a link, or checks the answer. Gives the reference of a sent code, else nothing of use. */
  prove(proof: Proof): Promise<string>;
  /** Sends another code, and gives its reference. */
  resend(proof: Proof): Promise<string>;
  checkCode(code: string, reference: string, proof: Proof): Promise<void>;
  /** The rules for the new password or PIN. */
  rules(): Promise<string[]>;
  change(secret: string, confirmation: string): Promise<void>;
}

/** The steps before a stranger may prove anything. */
export interface Reception {
  findMethods(userID: string, captcha: string): Promise<RecoveryMethods>;
  verifyEmployee(card: string, birthday: string): Promise<void>;
}
