import { hasScreenLock } from '../platform/screenLock';
import { openSecuritySettings } from '../platform/settings';

export type PhoneLock = 'on' | 'off' | 'error';

export async function readPhoneLock(): Promise<PhoneLock> {
  try {
    return (await hasScreenLock()) ? 'on' : 'off';
  } catch {
    return 'error';
  }
}

export const openPhoneSecuritySettings = openSecuritySettings;
