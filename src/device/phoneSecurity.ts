import { type Biometric, biometrics, hasScreenLock } from '../platform/screenLock';

const names: Record<Biometric, string> = {
  fingerprint: 'Fingerprint',
  face: 'Face unlock',
  other: 'Other biometric',
};

export type PhoneSecurity = { pin: string; biometric: string; status: string };

/** How the phone is locked, in words. */
export async function readPhoneSecurity(): Promise<PhoneSecurity> {
  try {
    const [locked, known] = await Promise.all([hasScreenLock(), biometrics()]);
    return {
      pin: locked ? 'Available' : 'Not enabled',
      biometric: known.map((each) => names[each]).join(' · ') || 'Check phone settings',
      status: locked ? 'Screen Lock Available' : 'Screen Lock Not Enabled',
    };
  } catch {
    return { pin: 'Unknown', biometric: 'Check phone settings', status: 'Status Unavailable' };
  }
}
