import type { TextKey } from '@/texts';

/** How a secret that the back office keeps is changed there. */
export interface CredentialChange {
  /** What is sent: the names that the back office reads are the keys of what the fields are called, too. */
  fields: readonly TextKey[];
  /** The first field is sent empty instead of asked for. */
  isOldKnown?: boolean;
  /** What the rules are called until the back office names them. */
  policyTitle: TextKey;
  policy: string;
  command: string;
}

const passwordPolicy = {
  policyTitle: 'PasswordPolicy',
  policy: 'SECUR/Handler/PasswordHandler.ashx?mode=GetPasswordPolicy',
} as const;

export const changeOfPassword: CredentialChange = {
  ...passwordPolicy,
  fields: ['OldPassword', 'NewPassword', 'ConfirmPassword'],
  command: 'PSECUR/Handler/PasswordHandler.ashx?mode=ChangePwd',
};

/** On the way into the app, which the old password has just opened. */
export const forcedChangeOfPassword: CredentialChange = {
  ...passwordPolicy,
  fields: ['NewPassword', 'ConfirmPassword'],
  command: 'PSECUR/Handler/PasswordHandler.ashx?mode=ForceChangePwd',
};

/** `isForced`: at the gate, which the old PIN has just opened. */
export const changeOfPin = (isForced: boolean): CredentialChange => ({
  fields: ['OldPin', 'NewPin', 'ConfirmPin'],
  isOldKnown: isForced,
  policyTitle: 'PinPolicy',
  policy: 'PSECUR/Handler/PINHandler.ashx?mode=GetPINPolicy',
  command: `PSECUR/Handler/PINHandler.ashx?mode=${isForced ? 'ForceChangePIN' : 'ChangePIN'}`,
});
