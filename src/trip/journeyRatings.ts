import * as v from 'valibot';
import { flag, number, readAnswer, text } from '../core/answers';
import type { ApiClient } from '../core/apiClient';

const ratingsSchema = v.looseObject({
  ok: v.literal(true),
  /** The ride as it was when the answer was made. */
  job: v.looseObject({ id: v.string(), job_status: v.string() }),
  can_rate: flag,
  my_rating: v.fallback(
    v.nullish(
      v.looseObject({
        id: v.string(),
        job_id: text,
        rater_user_id: text,
        rated_user_id: text,
        rating_type: text,
        /** 1 to 5 stars */
        score: number,
        tags: v.fallback(v.array(v.string()), []),
        private_feedback: text,
        submitted_at: text,
      }),
    ),
    null,
  ),
  counterparty_reputation: v.fallback(
    v.nullish(v.looseObject({ user_id: text, public_rating: number, completed_jobs: number })),
    null,
  ),
});
/** Who rated whom on a ride, and how the other person is rated in public. */
export type JourneyRatings = v.InferOutput<typeof ratingsSchema>;

export const readJourneyRatings = async (api: ApiClient, jobId: string): Promise<JourneyRatings> =>
  readAnswer(ratingsSchema, await api.request(`/v1/jobs/${encodeURIComponent(jobId)}/ratings`));
