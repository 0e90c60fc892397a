import { isPhone } from './platform';

export type BiometricProblem = 'notAllowed' | 'notEnrolled' | 'noHardware' | 'lockedOut' | 'other';

type BiometricAvailability = { available: true; kind: string } | { available: false; problem: BiometricProblem };

interface BiometricPrompt {
  title: string;
  description: string;
}

const problems: Record<string, BiometricProblem> = {
  biometryNotEnrolled: 'notEnrolled',
  biometryLockout: 'lockedOut',
  passcodeNotSet: 'notEnrolled',
};

const kinds = ['none', 'finger', 'face', 'finger', 'face', 'iris'];

export async function biometricAvailability(): Promise<BiometricAvailability> {
  if (!isPhone()) return { available: false, problem: 'other' };
  const { BiometricAuth } = await import('@aparajita/capacitor-biometric-auth');
  const { isAvailable, biometryType, code } = await BiometricAuth.checkBiometry();
  if (isAvailable) return { available: true, kind: kinds[biometryType] ?? 'none' };
  if (code !== 'biometryNotAvailable') return { available: false, problem: problems[code] ?? 'other' };
  // The same code serves a phone without a sensor and a user who keeps the app from using it.
  return { available: false, problem: biometryType === 0 ? 'noHardware' : 'notAllowed' };
}

/** Shows the phone's prompt, without its way round by device code. Null after a successful scan. */
export async function askBiometrics(prompt: BiometricPrompt): Promise<BiometricProblem | null> {
  if (!isPhone()) return 'other';
  const { BiometricAuth } = await import('@aparajita/capacitor-biometric-auth');
  try {
    await BiometricAuth.authenticate({
      reason: prompt.description,
      androidTitle: prompt.title,
      allowDeviceCredential: false,
    });
    return null;
  } catch (failure) {
    const { code = '' } = failure as { code?: string };
    return code === 'biometryNotAvailable' ? 'notAllowed' : (problems[code] ?? 'other');
  }
}
