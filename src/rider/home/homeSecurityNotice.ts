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
  const title = 'Security Check';
  if (security.id_review_status === 'PENDING')
    return { title, body: 'Your document is under review.', action: 'View status' };
  return {
    title,
    body:
      security.id_review_status === 'REJECTED'
        ? 'Your document was sent back. Upload it again to unlock night rides and trips past your 10-ride limit.'
        : 'Please verify your identity via ID to unlock night rides and trips past your 10-ride limit.',
    action: 'Verify Identity',
  };
}
