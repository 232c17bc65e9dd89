import * as v from 'valibot';
import { number, readAnswer, text } from '../../core/answers';
import type { Answer, ApiClient } from '../../core/apiClient';
import { hasStatus, unclearAnswer } from '../../core/apiError';
import { createBus } from '../../core/bus';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { jobSchema } from '../../core/records/trip';

const checkinSchema = v.looseObject({
  id: v.string(),
  status: text,
  signal_type: text,
  trip: v.nullish(
    v.looseObject({
      id: text,
      status: v.fallback(v.nullish(jobSchema.entries.job_status), undefined),
      pickup: text,
      destination: text,
      duration_minutes: number,
    }),
  ),
});
/** A question whether the driver is safe. It stays open until a PIN answers it. */
export type Checkin = v.InferOutput<typeof checkinSchema>;

export const activeCheckinAnswer = v.looseObject({ checkin: v.nullish(checkinSchema, null) });

/** Tells that the driver wants to answer now what they had put off. */
export const checkinWanted = createBus();

const answeredOf = (userId: string) => `vuro.driver.answered-check-in.${userId}`;

/**
 * The question that the driver still has to answer. After the PIN that calls for help, the safety team may keep it
 * open. The phone doesn't ask it again: somebody who threatens the driver would learn which PIN it was.
 */
export async function readCheckin(api: ApiClient, path: string): Promise<Checkin | null> {
  const userId = api.session?.user.id ?? '';
  const { checkin } = readAnswer(activeCheckinAnswer, await api.request(path));
  const answered = checkin && (await readLocalValue(answeredOf(userId)).catch(() => null));
  return checkin?.id === answered ? null : checkin;
}

const outcomes = {
  RESOLVED: 'resolved',
  RESPONSE_RECEIVED: 'received',
  NOT_RECOGNISED: 'incorrect',
} as const;
export type CheckinPhase = 'entry' | (typeof outcomes)[keyof typeof outcomes];

/** A bad line often works at the next try, and nobody should have to type a PIN again for that. */
const tries = [8000, 8000, 20_000];
const pause = 1000;

/** Sends whatever was typed. Which PIN it is, only the backend knows. */
export async function answerCheckin(api: ApiClient, { id }: Checkin, pin: string): Promise<CheckinPhase> {
  const path = `/v1/driver/safety/checkin/${encodeURIComponent(id)}/respond`;
  const userId = api.session?.user.id ?? '';
  const send = async ([timeout, ...more] = tries): Promise<Answer> => {
    try {
      return await api.request(path, 'POST', { pin }, { timeout, urgent: true });
    } catch (error) {
      if (more.length === 0 || !hasStatus(error, 0) || !error.uncertain) throw error;
    }
    await new Promise((done) => setTimeout(done, pause));
    return send(more);
  };
  const { status } = await send();
  const outcome = Object.entries(outcomes).find(([name]) => name === status)?.[1];
  if (!outcome) throw unclearAnswer();
  if (outcome !== 'incorrect') await writeLocalValue(answeredOf(userId), id).catch(() => undefined);
  return outcome;
}
