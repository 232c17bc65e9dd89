import type { JourneyPaymentView } from '../../../trip/journey';
import { outcomeOf, type WalletPayment, type WalletStatus } from './walletRecord';

type Words = { title: string; detail: string };

const words: Readonly<Record<WalletStatus, Words>> = {
  SEARCH_RETRY: {
    title: 'Scheduled search is still active',
    detail:
      'This matching attempt ended, but the scheduled request can still retry before its deadline. Family funds remain reserved. No return or payment is confirmed. Check the existing request before starting another.',
  },
  NO_DRIVER_RETURN_PENDING: {
    title: 'Reservation return pending',
    detail:
      'The request ended without a driver and no fare is due. Family funds remain held until the return is recorded. Refresh to check the outcome; a wallet return is not yet confirmed.',
  },
  NO_DRIVER_REVIEW: {
    title: 'Reservation return needs review',
    detail:
      'No driver was found and no fare is due. The original wallet needs review before the reservation can be returned. Funds remain held; no wallet return or bank refund is confirmed. Get help with this record.',
  },
  NO_DRIVER_RETURNED: {
    title: 'No driver found · funds returned',
    detail:
      'The request ended without a driver and no fare was charged. The full reservation returned to the original owner’s rider wallet. This is a wallet return, not a card refund or bank transfer.',
  },
  EARLY_REVIEW: {
    title: 'Early-ending fare under review',
    detail:
      'The ride ended early. Family funds remain held while the recorded journey is reviewed. No fare payment or wallet return is confirmed. Do not pay cash or make another payment while this is checked.',
  },
  EARLY_SETTLED: {
    title: 'Early-ending fare settled',
    detail:
      'The reviewed fare used the reserved Family funds. The unused amount returned to the original owner’s rider wallet. No cash is due for this settled fare. Driver bank payouts are separate.',
  },
  EARLY_WAIVED: {
    title: 'Early-ending fare waived',
    detail:
      'The review waived the fare. The full reservation returned to the original owner’s rider wallet. No fare payment is due. This is a wallet return, not a card refund or bank transfer.',
  },
  CANCELLATION_REVIEW: {
    title: 'Cancellation charge under review',
    detail:
      'The ride is cancelled. Funds remain held while the charge is reviewed. No cancellation payment or wallet return is confirmed. Do not pay cash or make another payment while this is checked.',
  },
  RELEASED: {
    title: 'Family reservation returned',
    detail:
      'This ride was cancelled without a fee. The full reservation was returned to the original owner’s rider wallet. No cancellation payment is due.',
  },
  CANCELLATION_SETTLED: {
    title: 'Cancellation fee settled',
    detail:
      'The confirmed cancellation fee used the reserved Family funds. The unused amount returned to the original owner’s rider wallet. No cash is due for this settled fee.',
  },
  SETTLED: {
    title: 'Family wallet settled',
    detail:
      'The final fare is recorded against the reserved Family funds. No cash is due for this settled fare. A bank payout to the Driver is separate.',
  },
  RESERVED: {
    title: 'Family funds reserved',
    detail:
      'The estimate is held for this trip. A reservation is not payment success. Check again after the trip ends.',
  },
  ABOVE_LIMIT: {
    title: 'Fare needs an additional review',
    detail:
      'The final fare exceeds the approved reserved amount. Funds remain held; no extra charge or cash fallback has been authorised.',
  },
  REVIEW_REQUIRED: {
    title: 'Family payment needs checking',
    detail:
      'An ended trip does not confirm this payment. The reservation and outcome must be reviewed. Do not make another payment while this is checked.',
  },
};
const cancelledUnclear: Words = {
  title: 'Cancellation payment needs checking',
  detail:
    'The ride is cancelled, but its payment outcome could not be confirmed. Refresh the record or get help. Do not make another payment while this is checked.',
};

export const familyWalletPaymentCopy = ({
  status,
  job_status,
}: Pick<WalletPayment, 'status' | 'job_status'>) =>
  status === 'REVIEW_REQUIRED' && job_status === 'CANCELLED' ? cancelledUnclear : words[status];

const unchecked = {
  title: 'Family wallet status needs checking',
  detail:
    'Open payment status and refresh the recorded reservation and settlement. An ended trip does not confirm payment.',
};

/** What a traveller's receipt says. The record counts only if it is of the ride as it stands, at the price that shows. */
export function familyWalletJourneyView(
  jobStatus: string,
  fareCents: number | null,
  payment: WalletPayment | null,
): JourneyPaymentView {
  const settled = payment && outcomeOf(payment.status);
  const fits =
    payment?.role === 'TRAVELLER' &&
    payment.job_status === jobStatus &&
    (!settled || payment.final_cents === fareCents);
  return {
    ...(fits ? familyWalletPaymentCopy(payment) : unchecked),
    paid: fits && settled === 'paid',
    sandbox: false,
  };
}

/** A ride for which nobody came; another one may be asked for only once this one is over for good. */
export function familyNoDriverView(payment: WalletPayment | null) {
  if (payment?.job_status !== 'NO_DRIVER_FOUND' || payment.role !== 'TRAVELLER')
    return {
      title: 'Checking this request',
      subtitle:
        'Refresh the existing request to confirm whether matching has ended and check the Family reservation.',
      canReviewAnother: false,
    };
  if (payment.status === 'SEARCH_RETRY')
    return {
      title: 'Still finding your driver',
      subtitle: 'Your scheduled search can still retry before its deadline. The reservation stays held.',
      canReviewAnother: false,
    };
  if (payment.status === 'REVIEW_REQUIRED')
    return {
      title: 'Checking this request',
      subtitle: 'The trip and Family payment record need checking before another request.',
      canReviewAnother: false,
    };
  return {
    title: 'No driver found',
    subtitle: 'This request has ended. Check the reservation outcome below.',
    canReviewAnother: true,
  };
}
