import * as v from 'valibot';
import { listOf, number, readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ratingText } from '../../ui/formats/rating';

const said = listOf(v.looseObject({ label: v.string(), count: number }));
const detailsSchema = v.looseObject({
  /** How many rated trips the average stands on. */
  count: v.pipe(v.number(), v.safeInteger(), v.minValue(0)),
  /** Null while there is none. */
  average: number,
  /** How many gave each number of stars. */
  breakdown: v.record(v.string(), v.fallback(v.number(), 0)),
  feedback: v.fallback(v.nullish(v.looseObject({ appreciated: said, suggestions: said })), undefined),
  vehicle: v.fallback(
    v.nullish(
      v.looseObject({
        name: text,
        registration_number: text,
        average: number,
        count: number,
        tags: listOf(v.string()),
      }),
    ),
    undefined,
  ),
});
export type DriverRatingDetails = v.InferOutput<typeof detailsSchema>;

export const loadRatingDetails = async (api: Pick<ApiClient, 'request'>) =>
  readAnswer(detailsSchema, await api.request('/v1/driver/rating-details'));

export const starsLabel = (average: number | null | undefined, none: string) =>
  average == null ? none : `${ratingText(average)} ★`;

/** The bar of each number of stars, the longest one full. */
export function starBars({ breakdown }: Pick<DriverRatingDetails, 'breakdown'>) {
  const longest = Math.max(1, ...Object.values(breakdown));
  return [5, 4, 3, 2, 1].map((value) => {
    const count = breakdown[value] ?? 0;
    return { value, count, part: count / longest };
  });
}
