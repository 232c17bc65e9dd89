import type { ConversationPreference, Point, Queue } from '../../core/trip';
import type { RideTierCode } from './rideCatalogue';

/** What books a ride: the quote with all that it was made for, and how it is paid. */
export type RideRequestBody = {
  quote_id: string;
  payment_method: 'CASH' | 'CARD';
  queue_mode: Queue;
  scheduled_pickup_at?: string;
  payment_card_id?: string;
  /** New for each request: the same key never charges twice. */
  payment_request_key?: string;
  payment_accepted?: true;
  payment_terms_version?: string;
  family_id?: string;
  family_consent_version?: string;
  family_sharing_confirmed?: true;
};

/** A ride to share, kept beside its request so that it can be planned again, shared or alone. */
export type RideSharePlan = {
  pickup: Point;
  destination: Point;
  stops: Point[];
  choice: ConversationPreference;
  passengers: number;
  tierCode: RideTierCode;
  rideShare: boolean;
};
