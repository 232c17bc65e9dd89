import * as v from 'valibot';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { type PaystackTrip, retryNeeded, retryPaystackTrip } from '../../trip/paystackTrip';
import { PAYSTACK_TRIP_CONSENT_VERSION } from './ridePayment';
import type { DueCharge } from './useCardCharge';

/** The new charge that a ride needs to look for a driver again; none while the last one stands. */
export function dueRetry(api: ApiClient, jobId: string, record: PaystackTrip | undefined): DueCharge | null {
  if (record?.environment !== 'live' || !retryNeeded(record)) return null;
  return {
    due: `retry ${record.operation?.id}`,
    termsVersion: PAYSTACK_TRIP_CONSENT_VERSION,
    uncertain:
      'The retry result is uncertain. Refresh this ride before trying again; do not create another retry yet.',
    async send(consent) {
      const accepted = v.looseObject({
        ok: v.literal(true),
        environment: v.literal('live'),
        booking: v.looseObject({
          card_id: v.literal(consent.payment_card_id),
          status: v.literal('READY'),
        }),
      });
      readAnswer(
        accepted,
        await retryPaystackTrip(api, jobId, 'live', consent),
        () => new Error('The retry response needs review.'),
      );
      return 'Retry accepted. Vuro will look for a driver again. No charge is sent until a driver accepts.';
    },
  };
}
