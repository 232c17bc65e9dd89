/*
 * Tracks which drivers were brought in by another driver and pays the inviter one bonus for each
 * who qualifies. An approval starts a window of days; whenever an invited driver completes a trip,
 * the afterStep listener works out the progress anew from the stored trips and credits the bonus
 * once enough of them fall inside the window. referralsOf shows that same progress, so the page
 * and the payout follow one rule.
 */
import { now, timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { notifyDriver } from '../notices.ts';
import { afterReview } from '../reviews.ts';
import { afterStep } from '../trip/machine.ts';
import { referralCode, type User, users } from '../world.ts';
import { creditExtra, endedTrips } from './earnings.ts';

// Drivers who bring others in earn a bonus once these have driven a few trips.

const dayMs = 86_400_000;
const campaign = {
  id: '0d2f6c1e-8a53-4a0b-b1f4-5f1f0c7d9e10',
  title: 'Bring a driver along',
  reward_cents: 50_000,
  required_trips: 3,
  qualification_days: 30,
  terms:
    'You earn R500 for each driver who registers with your code, is approved and completes 3 trips within 30 days of that. One reward per driver. Rides between the two of you don’t count.',
};

/** Drivers for whom no campaign runs. */
const closed = table<true>('closed referral campaigns');
/** Who has asked for the code. */
const issued = table<true>('referral codes');
const approvals = table<string>('driver approvals');
const credited = table<string>('referral bonuses');

/**
 * The campaign runs unless the driver is listed as closed, so only the exceptions are stored.
 */
export const runCampaign = (driver: User, open: boolean) =>
  open ? closed.delete(driver.id) : closed.set(driver.id, true);

afterReview((user, subject, approved) => {
  if (subject === 'application' && approved) approvals.of(user.id, () => timestamp());
});

/**
 * Without a recorded approval, an active driver counts from createdAt. One who isn't active has no
 * start at all, even if approved before.
 */
const approvedAt = (driver: User) =>
  driver.driver?.status === 'ACTIVE' ? (approvals.get(driver.id) ?? driver.createdAt) : null;

const deadlineOf = (approved: string) =>
  timestamp(Date.parse(approved) + campaign.qualification_days * dayMs);

function progress(referred: User) {
  const approved = approvedAt(referred);
  const deadline = approved && deadlineOf(approved);
  // Times are compared as text, and a trip that ends exactly at the deadline still counts. Without
  // an approval there is no deadline, and the count is 0.
  const trips = endedTrips(referred).filter(
    ({ job_status, completed_at }) =>
      job_status === 'COMPLETED' && deadline && String(completed_at) <= deadline,
  ).length;
  // The order matters: a credited driver stays CREDITED when the deadline passes or the account is
  // no longer active.
  const status = credited.has(referred.id)
    ? 'CREDITED'
    : !approved
      ? 'REGISTERED'
      : Date.parse(deadline ?? '') < now()
        ? 'EXPIRED'
        : 'IN_PROGRESS';
  return {
    id: referred.id,
    status,
    qualifying_trip_count: trips,
    approved_at: approved,
    deadline_at: deadline,
  };
}

export function referralsOf(driver: User) {
  const referrals = [...users.values()].filter((user) => user.driver?.referredBy === driver.id).map(progress);
  return {
    campaign: closed.has(driver.id) ? null : campaign,
    referrals,
    credited_bonus_cents:
      campaign.reward_cents * referrals.filter(({ status }) => status === 'CREDITED').length,
    ...(issued.has(driver.id) && { code: referralCode(driver) }),
  };
}

export function issueCode(driver: User, id: unknown) {
  if (closed.has(driver.id) || id !== campaign.id) throw new Refusal(409, 'REFERRAL_CAMPAIGN_CLOSED');
  issued.set(driver.id, true);
  return { code: referralCode(driver) };
}

afterStep((job, step) => {
  const referred = users.get(job.driver_user_id ?? '');
  const driver = users.get(referred?.driver?.referredBy ?? '');
  if (step !== 'complete' || !referred || !driver || credited.has(referred.id)) return;
  const { status, qualifying_trip_count } = progress(referred);
  // With three trips required, a count of 2 returns here and a count of 3 goes on to the payout.
  if (status !== 'IN_PROGRESS' || qualifying_trip_count < campaign.required_trips) return;
  // This mark makes the first check turn away a fourth trip, so an invited driver earns the bonus
  // only once.
  credited.set(referred.id, timestamp());
  creditExtra(driver, {
    kind: 'BONUS',
    job_id: null,
    amount_cents: campaign.reward_cents,
    payment_method: 'VURO',
    description: 'A driver whom you invited has qualified',
  });
  notifyDriver(driver, {
    category: 'PAYMENT',
    title: 'You earned a referral bonus',
    body: 'A driver whom you invited has completed enough trips.',
  });
});
