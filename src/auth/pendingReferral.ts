import { readLocalValue, writeLocalValue } from '../core/localStore';
import { normalizeEmail } from './rules';

// The driver's home reads the first one too, and attaches the code when that failed here.
const codeKey = 'vuro.driver.pending.referral.v1';
const ownerKey = 'vuro.driver.pending.referral.owner.v1';

/** Keeps the code typed at registration until the backend has it; without one, an earlier driver's goes. */
export async function keepReferral(code: string, email: string) {
  await writeLocalValue(codeKey, code || null);
  await writeLocalValue(ownerKey, code ? normalizeEmail(email) : null);
}

export const forgetReferral = () => keepReferral('', '');

/** The code of a driver who registered on this phone must not count for another who signs in on it. */
export async function forgetOthersReferral(email: string) {
  try {
    const owner = await readLocalValue(ownerKey);
    if (owner && owner !== normalizeEmail(email)) await forgetReferral();
  } catch {
    // Unreadable here, it is unreadable for the driver's home as well.
  }
}
