import type { ApiClient } from '../../core/apiClient';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { normalizeEmail } from '../rules';

const codeKey = 'vuro.driver.pending.referral.v1';
const ownerKey = 'vuro.driver.pending.referral.owner.v1';

/** Keeps a new driver's referral code until the backend has it; without one, another driver's is deleted. */
export async function keepReferral(code: string, email: string) {
  await writeLocalValue(codeKey, code || null);
  await writeLocalValue(ownerKey, code ? normalizeEmail(email) : null);
}

const forgetReferral = () => keepReferral('', '');

export async function attachReferral(api: ApiClient, code: string) {
  const { ok } = await api.request('/v1/driver/experience/referrals/attach', 'POST', { code });
  if (ok === true) await forgetReferral();
}

/** For the driver's home: tries again what failed at registration. */
export async function attachPendingReferral(api: ApiClient) {
  const code = await readLocalValue(codeKey);
  if (code) await attachReferral(api, code);
}

/** The code of a driver who registered on this phone must not count for another who signs in on it. */
export async function forgetOthersReferral(email: string) {
  try {
    const owner = await readLocalValue(ownerKey);
    if (owner && owner !== normalizeEmail(email)) await forgetReferral();
  } catch {
    // If it can't be read here, the driver's home can't read it either, and sends nothing.
  }
}
