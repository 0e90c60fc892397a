/*
 * Builds the shared form for changing a password, old one included.
 */
import { changeOfPassword } from './changes';
import { useCredentialForm } from './useCredentialForm';

export const CtrlChangePassword = () => useCredentialForm(changeOfPassword);
