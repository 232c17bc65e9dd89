import * as v from 'valibot';
import { listOf, number, text } from '../core/answers';
import { passengers } from './rideTexts';

const place = {
  stop_sequence: number,
  /** PICKUP; anything else is a drop-off */
  stop_type: text,
  address: text,
  /** For the way there; a rider learns them only of their own stops. */
  lat: number,
  lng: number,
  /** PENDING until the driver is there */
  stop_status: text,
  /** How many get in, or out if negative */
  passenger_delta: number,
};

export const sharedJourneySchema = v.looseObject({
  id: v.fallback(v.string(), ''),
  /** READY once a driver is reserved, COMPLETED at the end */
  journey_status: v.fallback(v.string(), ''),
  current_onboard_passengers: number,
  available_seats: number,
  vehicle_passenger_capacity: number,
  peak_projected_onboard_passengers: number,
  route_revision: number,
  total_member_count: number,
  created_at: text,
  next_stop: v.fallback(v.nullish(v.looseObject({ id: text, ...place })), null),
  stops: listOf(v.looseObject({ id: v.string(), ...place })),
  members: listOf(
    v.looseObject({
      id: text,
      rider_user_id: text,
      requested_tier: text,
      passenger_count: number,
      member_status: text,
      rider_total_cents: number,
    }),
  ),
});
/** A journey with several riders, as they and their driver follow it. */
export type SharedJourney = v.InferOutput<typeof sharedJourneySchema>;

/** Everybody was brought to where they go. */
export const hasEnded = ({ journey_status }: Pick<SharedJourney, 'journey_status'>) =>
  journey_status === 'COMPLETED';

export type SharedStop = SharedJourney['stops'][number];

export const isPickup = ({ stop_type }: Pick<SharedStop, 'stop_type'>) => stop_type === 'PICKUP';
export const sharedPlace = (stop: Pick<SharedStop, 'stop_type' | 'address'>) =>
  `${isPickup(stop) ? 'Pickup' : 'Drop-off'} · ${stop.address || 'Shared stop'}`;
export function boarding(stop: Pick<SharedStop, 'stop_type' | 'passenger_delta'>): string {
  const count = Math.abs(stop.passenger_delta ?? 0);
  return `${passengers(count)} ${count === 1 ? 'gets' : 'get'} ${isPickup(stop) ? 'in' : 'out'}`;
}
export const statusWords = (code: string | null | undefined) =>
  (code ?? '').toLowerCase().replaceAll('_', ' ');
/** The same in capitals, as a badge shows it. */
export const badge = (code: string) => code.replaceAll('_', ' ');
