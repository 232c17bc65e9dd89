import { Platform } from 'react-native';
import { biometricsBesideLock } from './biometrics';

export type LockPrompt = { message: string; fallback: string; cancel: string };

/** Whether a PIN, a pattern, a password or biometrics protect the phone. */
export async function hasScreenLock(): Promise<boolean> {
  const { getEnrolledLevelAsync, SecurityLevel } = await import('expo-local-authentication');
  return (await getEnrolledLevelAsync()) !== SecurityLevel.NONE;
}

export type Biometric = 'fingerprint' | 'face' | 'other';

/** By what the phone can recognise its owner, in its own order. */
export async function biometrics(): Promise<Biometric[]> {
  const { AuthenticationType, supportedAuthenticationTypesAsync } = await import('expo-local-authentication');
  const names: { [type: number]: Biometric | undefined } = {
    [AuthenticationType.FINGERPRINT]: 'fingerprint',
    [AuthenticationType.FACIAL_RECOGNITION]: 'face',
  };
  return (await supportedAuthenticationTypesAsync()).map((type) => names[type] ?? 'other');
}

/** Has the phone's owner confirm by the phone's own lock. */
export async function askScreenLock(prompt: LockPrompt): Promise<'approved' | 'refused' | 'none'> {
  const { authenticateAsync } = await import('expo-local-authentication');
  const result = await authenticateAsync({
    promptMessage: prompt.message,
    fallbackLabel: prompt.fallback,
    cancelLabel: prompt.cancel,
    biometricsSecurityLevel: biometricsBesideLock(Platform.OS, Number(Platform.Version)),
  });
  if (result.success) return 'approved';
  return ['not_enrolled', 'passcode_not_set'].includes(result.error) ? 'none' : 'refused';
}
