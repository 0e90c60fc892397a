import { resourceText } from '@/texts';

/** What a road gives anew: its words, and what the phone itself finds wrong before it asks the back office. */
export interface SecretKind {
  name: string;
  confirmation: string;
  request: string;
  success: string;
  /** A password manager may keep a password, but would take a PIN for one. */
  autocomplete: 'new-password' | 'off';
  problem(secret: string, confirmation: string): string;
}

const sentence = (...keys: string[]) => keys.map(resourceText).join(' ');

export const newPassword: SecretKind = {
  name: 'Password',
  confirmation: 'ConfirmPassword',
  request: 'PleaseEnterYourPasswordandConfirmPassword',
  success: 'NowYouCanUseYourNewSecurityInfoToSignInToYourAccountPW',
  autocomplete: 'new-password',
  problem(secret, confirmation) {
    if (!secret) return resourceText('PleaseInsertPassword');
    if (!confirmation) return resourceText('PleaseInsertConfirmPassword');
    return secret === confirmation ? '' : resourceText('Passworddoesnotmatch');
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
