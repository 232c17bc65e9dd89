import * as v from 'valibot';
import type { Answer } from '../../core/apiClient';
import { ratingText } from '../../ui/formats/rating';

const whole = (lowest: number, highest: number) =>
  v.pipe(v.number(), v.safeInteger(), v.minValue(lowest), v.maxValue(highest));
const count = whole(0, Number.MAX_SAFE_INTEGER);

const performanceSchema = v.looseObject({
  ok: v.literal(true),
  contract: v.literal('VURO_DRIVER_MENU_PERFORMANCE_V1'),
  driver_score: v.nullable(whole(0, 100)),
  driver_score_status: v.string(),
  acceptance_rate: v.nullable(whole(0, 100)),
  accepted_offers: count,
  declined_offers: count,
  responded_offers: count,
  acceptance_basis: v.literal('RECORDED_STANDARD_OFFER_DECISIONS_ALL_TIME'),
  acceptance_penalty_applied: v.literal(false),
});
export type MenuPerformance = v.InferOutput<typeof performanceSchema>;

/** A record that contradicts itself counts as none. */
export function menuPerformance(answer: Answer): MenuPerformance | null {
  const read = v.safeParse(performanceSchema, answer);
  return read.success && acceptanceAgrees(read.output) && scoreAgrees(read.output) ? read.output : null;
}

function acceptanceAgrees(record: MenuPerformance) {
  const { acceptance_rate: rate, accepted_offers: accepted, responded_offers: responded } = record;
  if (responded !== accepted + record.declined_offers) return false;
  return rate === (responded === 0 ? null : Math.round((100 * accepted) / responded));
}

const scoreSchema = v.looseObject({
  driver_score_basis: v.literal('RIDER_TO_DRIVER_70_RECENT20_30_LAST100'),
  driver_score_window: v.literal(100),
  driver_score_recent_window: v.literal(20),
  driver_score_informational_only: v.literal(true),
  driver_score_rating_count: v.nullable(whole(0, 100)),
  driver_score_recent_count: v.nullable(whole(0, 20)),
});

/** A score belongs to its status and to the number of ratings it was made from. */
function scoreAgrees(record: MenuPerformance) {
  const { driver_score: score, driver_score_status: status } = record;
  if (score === null && status === 'NOT_CONFIGURED') return true;
  const read = v.safeParse(scoreSchema, record);
  if (!read.success) return false;
  const { driver_score_rating_count: ratings, driver_score_recent_count: recent } = read.output;
  if (status === 'UNAVAILABLE') return score === null && ratings === null && recent === null;
  if (ratings === null || recent !== Math.min(ratings, 20)) return false;
  return status === statusFor(ratings) && (score === null) === ratings < 5;
}

function statusFor(ratings: number) {
  if (ratings === 0) return 'NOT_RATED';
  if (ratings < 5) return 'INSUFFICIENT_RATINGS';
  return ratings < 20 ? 'PROVISIONAL' : 'READY';
}

const ratingSchema = v.looseObject({
  count,
  average: v.nullable(v.pipe(v.number(), v.minValue(1), v.maxValue(5))),
});
export type MenuRating = v.InferOutput<typeof ratingSchema>;

export function menuRating(answer: Answer): MenuRating | null {
  const read = v.safeParse(ratingSchema, answer);
  return read.success ? read.output : null;
}

export type Figure = { value: string; caption: string; spoken: string };

export function scoreFigure(performance: MenuPerformance | null): Figure {
  const score = performance?.driver_score ?? null;
  const ratings = performance?.driver_score_rating_count;
  const value = score === null ? '—' : `${score}/100`;
  const caption = 'Driver score';
  switch (performance?.driver_score_status) {
    case 'PROVISIONAL':
      return {
        value,
        caption: 'Provisional score',
        spoken: `Provisional driver score ${value}, based on ${ratings} rider ratings`,
      };
    case 'READY':
      return { value, caption, spoken: `Driver score ${value}` };
    case 'INSUFFICIENT_RATINGS':
      return {
        value,
        caption,
        spoken: `Driver score unavailable: ${ratings} of 5 required rider ratings received`,
      };
    case 'NOT_RATED':
      return { value, caption, spoken: 'Driver score unavailable: not rated yet' };
    default:
      return { value, caption, spoken: 'Driver score unavailable' };
  }
}

export function ratingFigure(rating: MenuRating | null, loading: boolean): Figure {
  const average = rating?.average == null ? '' : ratingText(rating.average);
  return { value: average ? `★ ${average}` : '—', caption: 'Star rating', spoken: spoken() };

  function spoken() {
    if (loading) return 'Loading rating';
    if (rating?.count === 0) return 'Not rated yet';
    return average ? `Rated by passengers: ${average}` : 'Rating unavailable';
  }
}

export function acceptanceFigure(performance: MenuPerformance | null): Figure {
  const caption = 'Acceptance rate';
  const rate = performance?.acceptance_rate;
  if (!performance || rate == null) return { value: '—', caption, spoken: 'Acceptance rate unavailable' };
  const basis = `based on ${performance.responded_offers} accepted or declined standard-trip offers`;
  return {
    value: `${rate}%`,
    caption,
    spoken: `Acceptance rate ${rate}%, ${basis}. Declining an offer carries no penalty.`,
  };
}
