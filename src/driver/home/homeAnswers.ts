import * as v from 'valibot';
import { flag, listOf, number, text } from '../../core/answers';

const part = <S extends v.GenericSchema>(schema: S) => v.fallback(v.nullish(schema), undefined);

export const insightsSchema = v.looseObject({
  rating: part(v.looseObject({ average: number })),
  scheduled_rides: part(v.looseObject({ items: listOf(v.unknown()), has_more: flag })),
  activity: part(v.looseObject({ completed_trips: v.number() })),
});
/** What the home tells of the driver's day. */
export type HomeInsights = v.InferOutput<typeof insightsSchema>;

export const earningsSchema = v.looseObject({
  totals: part(v.looseObject({ driver_earnings_cents: number })),
});

const activeSchema = v.looseObject({
  /** AUTO_HOME when the backend set it for the end of the driver's time */
  mode: text,
  label: v.string(),
  point: v.looseObject({ lat: v.number(), lng: v.number() }),
});
/** Only trips that lead there are offered. */
export type ActiveDestination = v.InferOutput<typeof activeSchema>;

export const destinationSchema = v.looseObject({
  active: v.nullish(activeSchema, null),
  /** Driving time that is left */
  remaining_seconds: number,
});
export type DestinationSettings = v.InferOutput<typeof destinationSchema>;

export const ratingLabel = ({ rating }: HomeInsights) =>
  !rating ? '—' : rating.average == null ? 'No ratings yet' : `★ ${rating.average.toFixed(2)}`;

export function scheduledLabel({ scheduled_rides: rides }: HomeInsights) {
  if (!rides) return 'Checking rides…';
  const { length } = rides.items;
  return length === 0 ? 'No upcoming rides' : `${length}${rides.has_more ? '+' : ''} upcoming rides`;
}

export const destinationDetail = ({ active, remaining_seconds: seconds }: DestinationSettings) =>
  active?.mode === 'AUTO_HOME' && seconds != null
    ? `${Math.ceil(seconds / 60)} min driving time remaining`
    : 'Destination filter active';
