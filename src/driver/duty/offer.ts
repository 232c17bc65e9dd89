import * as v from 'valibot';
import { flag, listOf, number, text } from '../../core/answers';

/** An offer lasts seconds. A faulty detail must not keep the driver from answering it. */
const part = <E extends v.ObjectEntries>(entries: E) => {
  const schema = v.looseObject(entries);
  return v.optional(v.fallback(schema, v.parse(schema, {})), {} as v.InferInput<typeof schema>);
};

export const offerSchema = v.looseObject({
  id: v.string(),
  job_id: v.string(),
  offered_at: text,
  expires_at: v.string(),
  /** Roughly where the trip goes: the address is for the driver who takes it. */
  destination_area: text,
  pickup: part({
    lat: number,
    lng: number,
    address: text,
    distance_meters: number,
    estimated_seconds: number,
  }),
  /** The trip itself, from pickup to destination */
  route: part({ distance_meters: number, duration_seconds: number }),
  money: part({
    passenger_fare_cents: number,
    estimated_driver_earnings_cents: number,
    payment_method: text,
  }),
  trip: part({
    /** SEND for a courier delivery */
    service_code: text,
    vehicle_tier_code: text,
    passenger_count: number,
    /** When a ride that was booked ahead begins. */
    scheduled_pickup_at: text,
    /** Only their count is known. */
    stops: listOf(v.unknown()),
    conversation_preference: text,
    audio_preference: text,
    music_request: text,
    luggage_assistance: flag,
    assisted: flag,
    assistance_notes: text,
  }),
});
/** A trip that the driver may take until it expires. */
export type Offer = v.InferOutput<typeof offerSchema>;
