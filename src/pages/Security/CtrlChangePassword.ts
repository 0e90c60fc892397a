/*
 * Runs the shared credential form on changeOfPassword, with no follow-up handed over.
 */
import { changeOfPassword } from './credentials/changes';
import { useCredentialForm } from './credentials/useCredentialForm';

export const CtrlChangePassword = () => useCredentialForm(changeOfPassword);
