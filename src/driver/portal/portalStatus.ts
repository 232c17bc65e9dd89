import { phoneDay } from '../../ui/formats/days';
import type { OnboardingChecklist, PortalAccount } from './portalRecords';

export type PortalStatusLabel = 'Approved' | 'Action Required' | 'Under Review' | 'Suspended' | 'Incomplete';

const words: [PortalStatusLabel, string[]][] = [
  ['Approved', ['APPROVED', 'VERIFIED', 'ACTIVE']],
  ['Action Required', ['REVIEW_REQUIRED', 'NEEDS_CORRECTION', 'REJECTED', 'DECLINED', 'ACTION_REQUIRED']],
  ['Under Review', ['UNDER_REVIEW', 'IN_REVIEW', 'SUBMITTED', 'PENDING', 'UPLOADED']],
  ['Suspended', ['SUSPENDED', 'BLOCKED']],
];

/** How the state of the account, a document or a vehicle reads. */
export function formatStatus(status: unknown): PortalStatusLabel {
  const word = typeof status === 'string' ? status.trim().toUpperCase() : '';
  return words.find(([, all]) => all.includes(word))?.[0] ?? 'Incomplete';
}

/** A saved bank account, by the last digits of its number. */
export const bankMasked = (last4: unknown): string =>
  typeof last4 === 'string' && /^\d{4}$/.test(last4) ? `•••• •••• ${last4}` : 'Not provided';

export type PortalSummary = {
  status: PortalStatusLabel | 'Unavailable';
  /** How many documents were sent back, or have expired. */
  attention: number;
  /** Of what is required; null where nothing is. */
  complete: number | null;
  total: number | null;
  /** Whole per cent. */
  progress: number | null;
};

/** How a driver stands, in a line. Without both records nothing is claimed. */
export function summarizePortal(account?: PortalAccount, checklist?: OnboardingChecklist): PortalSummary {
  if (!account || !checklist)
    return { status: 'Unavailable', attention: 0, complete: null, total: null, progress: null };
  const required = checklist.items.filter((item) => item.required === true);
  const complete = required.filter((item) => item.complete === true).length;
  const attention = documentsToMend(account);
  const { progress_percent: percent, overall_review_status } = checklist.onboarding;
  const review = formatStatus(account.compliance.overall_review_status || overall_review_status);
  return {
    status: standing(account.driver.driver_status, attention, review, complete < required.length),
    attention,
    complete: required.length ? complete : null,
    total: required.length || null,
    progress: progressOf(percent, complete, required.length),
  };
}

/** Of each kind of document only the first counts. */
function documentsToMend({ documents }: PortalAccount): number {
  const today = phoneDay();
  const kinds = new Set(documents.map(({ document_type }) => document_type));
  return [...kinds].filter((kind) => {
    const first = documents.find(({ document_type }) => document_type === kind);
    const expiry = first?.expires_at ?? '';
    return (
      ['REVIEW_REQUIRED', 'REJECTED'].includes(first?.document_status?.toUpperCase() ?? '') ||
      (/^\d{4}-\d\d-\d\d$/.test(expiry) && expiry < today)
    );
  }).length;
}

function standing(
  driver: string | null | undefined,
  attention: number,
  review: PortalStatusLabel,
  outstanding: boolean,
): PortalStatusLabel {
  const status = driver?.toUpperCase();
  if (status === 'SUSPENDED' || status === 'BLOCKED') return 'Suspended';
  if (attention > 0 || review === 'Action Required') return 'Action Required';
  if (status === 'ACTIVE' && review === 'Approved' && !outstanding) return 'Approved';
  if (review === 'Under Review' || review === 'Approved') return 'Under Review';
  return outstanding ? 'Action Required' : 'Incomplete';
}

function progressOf(percent: unknown, complete: number, total: number): number | null {
  if (typeof percent === 'number' && percent >= 0 && percent <= 100) return Math.round(percent);
  return total ? Math.round((100 * complete) / total) : null;
}
