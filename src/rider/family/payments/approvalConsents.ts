import type { Hold } from '../hold';
import { type Approval, approvalIntent } from './approvals';
import { type ApprovalPage, type ApprovalTexts, approvalTexts } from './approvalTexts';
import { fareChanges, fareIntents, readFarePermission } from './farePermission';
import type { IntentChange, Intents } from './intents';
import { readReservations, reservationChanges, reservationIntents } from './reservations';
import type { Consent } from './useConsent';

type Parts = Pick<Consent<Approval, IntentChange, ApprovalPage>, 'kind' | 'read' | 'pages'> & {
  intents: Intents;
  texts: ApprovalTexts;
};

const approvalConsent = ({ intents, ...parts }: Parts) => ({
  ...parts,
  intents,
  host: 'Family payments',
  unavailable: [403, 404, 503],
  groundsOf: ({ owner_details: details, ...it }: Approval) => [
    ...[details?.revision, details?.review, it.feature_enabled],
    ...[it.email_verified, it.family_active, it.approval_status],
  ],
  may(action: string, data: Approval, blocked: Hold) {
    const { approval_status: state, owner_details: details, settings_available } = data;
    // Whatever else is in doubt, the owner can take back what they gave.
    if (action === 'REVOKE') return state === 'APPROVED' || state === 'REVIEW_REQUIRED';
    return !blocked && settings_available && Boolean(details?.review) && state !== 'APPROVED';
  },
  mayRepeat: ({ action }: IntentChange, data: Approval | null) =>
    action === 'REVOKE' || (data?.feature_enabled === true && data.email_verified),
  /** What the owner asks for with the button, together with all that they saw as they pressed it. */
  wish(action: 'APPROVE' | 'REVOKE', { owner_details: details }: Approval) {
    const intent =
      details && (action === 'APPROVE' ? approvalIntent(intents, details) : intents.take(details.revision));
    return intent && { action, intent };
  },
});
export type ApprovalConsent = ReturnType<typeof approvalConsent>;

export const reservationConsent = approvalConsent({
  kind: reservationChanges,
  intents: reservationIntents,
  read: readReservations,
  texts: approvalTexts.reservations,
  pages: {
    summary: { title: 'Wallet reservations', name: 'wallet reservations' },
    review: { title: 'Review reservation approval' },
    revoke: { title: 'Stop new reservations' },
    terms: { title: 'Reservation approval' },
  },
});

export const fareConsent = approvalConsent({
  kind: fareChanges,
  intents: fareIntents,
  read: readFarePermission,
  texts: approvalTexts.fare,
  pages: {
    summary: { title: 'Family fare permission', name: 'fare permission' },
    review: { title: 'Review fare permission' },
    revoke: { title: 'Stop fare permission' },
    terms: { title: 'Fare permission terms' },
  },
});
