import { table } from '../core/store.ts';
import type { Place } from '../map/ground.ts';
import type { TierCode } from '../trip/tiers.ts';
import type { User } from '../world.ts';

/** Somebody who wants to share a ride. */
export type ShareRequest = {
  id: string;
  quote_id: string;
  rider_user_id: string;
  status: 'WAITING' | 'MATCHED' | 'EXPIRED' | 'CANCELLED';
  group_id: string | null;
  created_at: string;
  match_deadline_at: string;
  pickup_lat: number;
  pickup_lng: number;
  pickup_address: string;
  dropoff_lat: number;
  dropoff_lng: number;
  dropoff_address: string;
  vehicle_tier_code: TierCode;
  passenger_count: number;
  rider_total_cents: number;
  original_standard_total_cents: number;
  discount_cents: number;
  /** When support took them out of a shared ride that went on without them. */
  taken_out_at?: string;
};

export type ShareStop = Place & {
  id: string;
  request_id: string;
  stop_sequence: number;
  stop_type: 'PICKUP' | 'DROPOFF';
  address: string;
  /** How many get in, or out if negative. */
  passenger_delta: number;
  stop_status: 'PENDING' | 'ARRIVED' | 'COMPLETED';
  completed_at?: string;
};

export type ShareOffer = { id: string; driver: string; expires_at: string };

/** People who go the same way, and the search for their driver. */
export type Group = {
  id: string;
  requests: string[];
  stops: ShareStop[];
  formed_at: string;
  offer: ShareOffer | null;
  /** Who was asked already. */
  asked: string[];
  reserved_driver_user_id: string | null;
};

export type Journey = {
  id: string;
  group_id: string;
  driver_user_id: string;
  vehicle_passenger_capacity: number;
  stops: ShareStop[];
  /** Grows when the route changes, as when a rider is taken out. */
  route_revision: number;
  updated_at: string;
  /** When it was over, and what everybody pays was fixed. */
  locked_at: string | null;
};

export const requests = table<ShareRequest>('share requests');
export const groups = table<Group>('share groups');
/** By group. */
export const journeys = table<Journey>('share journeys');

export const requestsOf = (group: Group): ShareRequest[] =>
  group.requests.flatMap((id) => requests.get(id) ?? []);

/** The request that this rider waits or rides with. */
export const shareOf = (rider: User): ShareRequest | undefined =>
  requests
    .values()
    .find(
      ({ id, rider_user_id, status, group_id }) =>
        rider_user_id === rider.id &&
        (status === 'WAITING' || (status === 'MATCHED' && !isDroppedOff(id, journeys.get(group_id ?? '')))),
    );

/** Whether this person shares the ride that they name, by their own request or by the journey that all have in common. */
export const isPartOf = (user: User, id: string): boolean =>
  requests.get(id)?.rider_user_id === user.id ||
  journeys
    .values()
    .some(
      (journey) =>
        journey.id === id &&
        (journey.driver_user_id === user.id ||
          groups
            .get(journey.group_id)
            ?.requests.some((each) => requests.get(each)?.rider_user_id === user.id)),
    );

/** Free again, whoever else is still on the way. */
export const isDroppedOff = (request: string, journey: Journey | undefined) =>
  Boolean(
    journey?.stops.some(
      (stop) =>
        stop.request_id === request && stop.stop_type === 'DROPOFF' && stop.stop_status === 'COMPLETED',
    ),
  );

/** The shared journey that this driver is on. */
export const journeyOf = (driver: User): Journey | undefined =>
  journeys.values().find((journey) => journey.driver_user_id === driver.id && !journey.locked_at);

export const nextShareStop = ({ stops }: Pick<Journey, 'stops'>): ShareStop | undefined =>
  stops.find(({ stop_status }) => stop_status !== 'COMPLETED');
