import * as v from 'valibot';
import { number, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';

const checkinSchema = v.looseObject({
  id: v.string(),
  status: text,
  signal_type: text,
  trip: v.nullish(
    v.looseObject({
      id: text,
      status: text,
      pickup: text,
      destination: text,
      duration_minutes: number,
    }),
  ),
});
/** A question whether the driver is safe. It stays open until a PIN answers it. */
export type Checkin = v.InferOutput<typeof checkinSchema>;

export const activeCheckinAnswer = v.looseObject({ checkin: v.nullish(checkinSchema, null) });

const outcomes = {
  RESOLVED: 'resolved',
  RESPONSE_RECEIVED: 'received',
  NOT_RECOGNISED: 'incorrect',
} as const;
export type CheckinPhase = 'entry' | (typeof outcomes)[keyof typeof outcomes];

/** Sends whatever was typed. Which PIN it is, only the backend knows. */
export async function answerCheckin(api: ApiClient, { id }: Checkin, pin: string): Promise<CheckinPhase> {
  const path = `/v1/driver/safety/checkin/${encodeURIComponent(id)}/respond`;
  const { status } = await api.request(path, 'POST', { pin });
  const outcome = Object.entries(outcomes).find(([name]) => name === status)?.[1];
  if (!outcome) throw new ApiError('INVALID_SERVER_RESPONSE', 200, true);
  return outcome;
}
