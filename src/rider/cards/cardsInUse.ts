import { requestFor } from '../../core/act';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { jobPageSchema } from '../../core/records/jobPage';
import { canCancel } from '../../core/records/trip';
import { readPaystackTrip } from '../../trip/paystackTrip';

/** The cards that are still to be charged for booked rides. */
export async function cardsInUse(
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>,
  owner: string,
): Promise<string[]> {
  const answer = await requestFor(api, owner, '/v1/rider/jobs?scope=active&limit=50');
  const booked = readAnswer(jobPageSchema, answer).jobs.filter(
    (job) => job.payment_method === 'CARD' && canCancel(job),
  );
  const records = await Promise.all(booked.map(({ id }) => readPaystackTrip(api, id)));
  return records.flatMap(({ payment_confirmed, booking }) =>
    booking?.card_id && !payment_confirmed ? [booking.card_id] : [],
  );
}
