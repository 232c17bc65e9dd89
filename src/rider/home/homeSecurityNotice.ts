import type { RiderSecurity } from '../security/riderEligibility';

export type HomeSecurityNotice = { title: string; body: string; action: string };

/** What the rider's home says about the account while it may not book everything. */
export function homeSecurityNotice(
  security: RiderSecurity | null | undefined,
  error = '',
): HomeSecurityNotice | null {
  if (!security) {
    return error
      ? {
          title: 'Account check unavailable',
          body: 'You can explore Home and plan your trip. We need to confirm your booking eligibility before you request a ride.',
          action: 'Retry account check',
        }
      : {
          title: 'Checking your account',
          body: 'You can explore Home while we check your booking eligibility.',
          action: 'Refresh account check',
        };
  }
  if (security.verified_identity) return null;
  return {
    title: 'Security Check',
    body: 'Please verify your identity via ID to unlock night rides and trips past your 10-ride limit.',
    action: 'Verify Identity',
  };
}
