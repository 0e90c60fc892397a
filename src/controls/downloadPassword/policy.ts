import { post } from '@/core/office/backOffice';
import { millisecondsNow } from '@/core/office/commonFields';
import { numberOf } from '@/core/values/replies';
import { resourceText } from '@/texts';

type Bound = number | string | null;

/** What the back office wants of a password that protects a file, and how it says so. */
export interface FilePasswordPolicy {
  PasswordPolicyDetail?: string[] | null;
  PasswordPolicy1?: string | null;
  PasswordPolicy2?: string | null;
  PasswordPolicy3?: string | null;
  PasswordPolicy4?: string | null;
  PasswordMinLength?: Bound;
  PasswordMaxLength?: Bound;
  /** For an empty password. */
  MessageDocumentPassword?: string | null;
  /** For one that is too short or too long. */
  PasswordMinMaxLength?: string | null;
  /** For a character that is not allowed. */
  MessagePasswordFormat?: string | null;
  /** For one that lacks what a pattern looks for. */
  PasswordIncorrect?: string | null;
}

export function askPolicy(signal: AbortSignal): Promise<FilePasswordPolicy | null> {
  return post('Handler/PasswordPolicy.ashx', { Date: millisecondsNow() }, { signal });
}

/** The printable signs of ASCII, without the blank, the apostrophe and the backslash. */
const allowed = /^[!-&(-[\]-~]*$/;

function isFound(pattern: string, password: string): boolean {
  try {
    return new RegExp(pattern).test(password);
  } catch {
    // Written for another engine: no password could ever satisfy it.
    return true;
  }
}

/** Why a password will not do for a file; empty for a good one. */
export function problemOf(password: string, policy: FilePasswordPolicy): string {
  const invalid = (message?: string | null) => message || resourceText('InvalidFormat');
  if (!password) return policy.MessageDocumentPassword || resourceText('PleaseInsertPassword');
  const isShort = password.length < numberOf(policy.PasswordMinLength);
  const isLong = numberOf(policy.PasswordMaxLength) > 0 && password.length > numberOf(policy.PasswordMaxLength);
  if (isShort || isLong) return invalid(policy.PasswordMinMaxLength);
  if (!allowed.test(password)) return invalid(policy.MessagePasswordFormat);
  const patterns = [policy.PasswordPolicy1, policy.PasswordPolicy2, policy.PasswordPolicy3, policy.PasswordPolicy4];
  return patterns.every(pattern => !pattern || isFound(pattern, password)) ? '' : invalid(policy.PasswordIncorrect);
}
