import * as v from 'valibot';
import { beginActOf } from '../../core/act';
import { readAnswer, time, uuid } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';

/** The source limits what can be said: a booking made for a Family is always in the category FAMILY. */
const contextSchema = v.variant('source', [
  v.object({ job_id: uuid, source: v.literal('FAMILY_BOOKING'), order_category: v.literal('FAMILY') }),
  v.object({
    job_id: uuid,
    source: v.literal('ACTIVITY_LABEL'),
    order_category: v.picklist(['BUSINESS', 'FAMILY']),
  }),
  v.object({ job_id: uuid, source: v.literal('UNLABELLED'), order_category: v.null() }),
]);
/** For whom one trip was ordered. */
export type ActivityContext = v.InferOutput<typeof contextSchema>;

const answerSchema = v.object({
  ok: v.literal(true),
  contract: v.literal('VURO_ACTIVITY_CONTEXT_2'),
  owner_user_id: v.string(),
  billing_integrated: v.literal(false),
  live_location_shared: v.literal(false),
  server_time: time,
  requested_job_ids: v.array(v.string()),
  contexts: v.array(contextSchema),
});

const invalid = () => new ApiError('ACTIVITY_CONTEXT_RESPONSE_INVALID');

/** As requests carry them: each once, in small letters and in order. An id of another form has no category. */
export const activityContextIds = (ids: readonly string[]): string[] =>
  [...new Set(ids.filter((id) => v.is(uuid, id)).map((id) => id.toLowerCase()))].sort();

/** Exactly one category for each trip that was asked for, or none at all. */
export function cleanActivityContext(
  answer: unknown,
  owner: string,
  batch: readonly string[],
): readonly ActivityContext[] {
  const { owner_user_id, requested_job_ids, contexts } = readAnswer(answerSchema, answer, invalid);
  const answered = contexts.map(({ job_id }) => job_id).sort();
  const complete = [requested_job_ids, answered].every((ids) => ids.join() === batch.join());
  if (owner_user_id !== owner || !complete) throw invalid();
  return contexts;
}

const mostAtOnce = 50;

/** Reads them one batch after the other, for as long as the same rider is signed in. */
export async function readActivityContexts(
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>,
  owner: string,
  ids: readonly string[],
): Promise<ActivityContext[]> {
  const act = beginActOf(api, owner);
  const wanted = activityContextIds(ids);
  const found: ActivityContext[] = [];
  for (let from = 0; from < wanted.length; from += mostAtOnce) {
    const batch = wanted.slice(from, from + mostAtOnce);
    const answer = await api.request(`/v1/rider/activity-context?ids=${encodeURIComponent(batch.join(','))}`);
    act.check();
    found.push(...cleanActivityContext(answer, owner, batch));
  }
  return found;
}

const fresh = 30_000;

/** Remembers what was read: a new trip in the list costs one question, not one for every trip. */
export function categoryReader(api: Parameters<typeof readActivityContexts>[0], owner: string) {
  const known = new Map<string, ActivityContext['order_category']>();
  let readAt = 0;
  return async (ids: readonly string[]) => {
    const all = Date.now() - readAt > fresh;
    const wanted = all ? ids : ids.filter((id) => !known.has(id));
    for (const { job_id, order_category } of await readActivityContexts(api, owner, wanted))
      known.set(job_id, order_category);
    if (all) readAt = Date.now();
    return Object.fromEntries(known);
  };
}
