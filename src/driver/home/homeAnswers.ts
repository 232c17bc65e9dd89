import * as v from 'valibot';
import { flag, listOf, number } from '../../core/answers';
import { ratingText } from '../../ui/formats/rating';
import type { DestinationSettings } from '../destination/destination';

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

export const ratingLabel = ({ rating }: HomeInsights) =>
  !rating ? '—' : rating.average == null ? 'No ratings yet' : `★ ${ratingText(rating.average)}`;

export function scheduledLabel({ scheduled_rides: rides }: HomeInsights) {
  if (!rides) return 'Checking rides…';
  const { length } = rides.items;
  return length === 0 ? 'No upcoming rides' : `${length}${rides.has_more ? '+' : ''} upcoming rides`;
}

export const destinationDetail = ({
  active,
  remaining_seconds: seconds,
}: Pick<DestinationSettings, 'active' | 'remaining_seconds'>) =>
  active?.mode === 'AUTO_HOME' && seconds != null
    ? `${Math.ceil(seconds / 60)} min driving time remaining`
    : 'Destination filter active';
