import { builtInText, type TextKey } from '@/texts';

/** What a road gives anew: its words, and what the phone itself finds wrong before it asks the back office. */
export interface SecretKind {
  name: TextKey;
  confirmation: TextKey;
  request: TextKey;
  success: TextKey;
  /** A password manager may keep a password, but would take a PIN for one. */
  autocomplete: 'new-password' | 'off';
  problem(secret: string, confirmation: string): string;
}

const sentence = (...keys: TextKey[]) => keys.map(builtInText).join(' ');

export const newPassword: SecretKind = {
  name: 'Password',
  confirmation: 'ConfirmPassword',
  request: 'PleaseEnterYourPasswordandConfirmPassword',
  success: 'NowYouCanUseYourNewSecurityInfoToSignInToYourAccountPW',
  autocomplete: 'new-password',
  problem(secret, confirmation) {
    if (!secret) return builtInText('PleaseInsertPassword');
    if (!confirmation) return builtInText('PleaseInsertConfirmPassword');
    return secret === confirmation ? '' : builtInText('Passworddoesnotmatch');
  },
};

export const newPin: SecretKind = {
  name: 'NewPin',
  confirmation: 'ConfirmPin',
  request: 'PleaseEnterYourPinandConfirmPin',
  success: 'NowYouCanUseYourNewSecurityInfoToSignInToYourAccount',
  autocomplete: 'off',
  problem(secret, confirmation) {
    if (!secret) return sentence('PleaseInsert', 'Pin');
    if (!confirmation) return sentence('PleaseInsert', 'ConfirmPin');
    return secret === confirmation ? '' : sentence('Pin', 'And', 'ConfirmPin', 'DoesNotMatch');
  },
};
