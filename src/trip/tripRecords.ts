import type { ReactNode } from 'react';
import * as v from 'valibot';
import { cents, listOf, number, readAnswer, text } from '../core/answers';
import type { Answer, ApiClient } from '../core/apiClient';
import { type Job, jobSchema, stopSchema } from '../core/records/trip';
import type { PollingState } from '../core/usePolling';

const endingSchema = v.looseObject({
  /**
   * Why the ride ended early, as a code such as VEHICLE_ISSUE. Safety reasons are left out: a rider who got out in fear
   * may still stand beside the driver, who must not read that.
   */
  reason_code: v.pipe(
    text,
    v.transform((code) => (code?.includes('SAFETY') ? undefined : code)),
  ),
  /** How it was to be paid at that moment: REVIEW_PENDING where that was left to a review */
  disposition: text,
  calculated_fare: v.fallback(v.nullish(v.looseObject({ final_total_cents: cents })), undefined),
});
/** The record of a ride that ended before its destination. */
export type JobEnding = v.InferOutput<typeof endingSchema>;

const detailSchema = v.looseObject({
  job: jobSchema,
  stops: listOf(stopSchema),
  ending: v.fallback(v.optional(endingSchema), undefined),
  /** How many messages of the other one this person hasn't read. */
  unread_messages: number,
});
/** One trip as its screens know it. */
export type JobDetail = v.InferOutput<typeof detailSchema> & {
  /** The driver has given the trip up or lost it. This is how they last saw it. */
  released?: boolean;
};

export const readJobDetail = (answer: Answer): JobDetail => readAnswer(detailSchema, answer);

/** Reads the answer that tells how a ride ended early. */
export const readJobEnding = (answer: Answer): JobEnding =>
  readAnswer(v.looseObject({ ending: endingSchema }), answer).ending;

/** What a shell gives the trip that it opens, and what every trip screen receives. */
export type TripScreenProps = {
  api: ApiClient;
  id: string;
  role: 'rider' | 'driver';
  /** The host's header, for pages that have none of their own. */
  header?: ReactNode;
  /** Leaves the trip. */
  onBack: () => void;
  /** The trip changed: the host refreshes its own lists. */
  onChanged: () => Promise<unknown>;
  /** Asks the host to hide its own bars while a trip fills the screen. */
  onImmersiveChange: (immersive: boolean) => void;
  /** Whether the trip is on screen now; yes unless said otherwise. */
  active?: boolean;
  /** Opens a rider's pickup with its details page. */
  initialDetails?: boolean;
  /** The rider's running and recent trips, for the help pages. */
  supportJobs?: Job[];
  /** Books a ride again for which no driver was found, as it was or after a change. */
  onRebook?: (detail: JobDetail, mode: 'retry' | 'change') => Promise<unknown>;
  /** The driver completed the trip on this screen. */
  onCompleted?: (receipt: TripReceipt) => void;
  /** How much cash the driver has to collect now that the trip is over, in cents; undefined until that is known. */
  onCollect?: (cents: number | undefined) => void;
  /** What the driver's trip was as it opened; null where it is somebody else's. The screen waits for this to end. */
  onFound?: (trip: JobDetail | null) => unknown;
  onDriverEmergency?: () => void;
  onDriverEarnings?: (jobId: string) => void;
  /** Leads to the support team. */
  onHelp?: () => void;
};

/** What the screen that fits the trip receives: all that its host gave, and the poll that keeps the trip current. */
export type OpenTripProps = TripScreenProps & {
  trip: PollingState<JobDetail>;
  /** For the sender of a parcel: who carries it, and in which car. */
  car?: ReactNode;
};

/** What a driver earned with a trip that was just completed; amounts are whole cents. */
export type TripReceipt = {
  service: 'RIDE' | 'SEND';
  fare: number;
  earnings: number;
  method: string;
  jobId: string;
  pickupAddress?: string;
  destinationAddress?: string;
  pickupLat?: number;
  pickupLng?: number;
  destinationLat?: number;
  destinationLng?: number;
  waitingCents?: number;
  stopWaitingCents?: number;
  /** How a delivery ended; this and what follows is absent for a ride. */
  outcome?: 'DELIVERED' | 'RETURNED_TO_SENDER' | 'BREAKDOWN_RETURNED';
  cashConfirmed?: boolean;
  unpaidCents?: number;
  unpaidEarnings?: number;
  refundRequired?: boolean;
  refundConfirmed?: boolean;
  cashRefunded?: number;
};

/** From where to where a trip went, as its receipt shows it. */
export const receiptRoute = (job: Job) => ({
  pickupAddress: job.pickup_address ?? undefined,
  destinationAddress: job.dropoff_address ?? undefined,
  pickupLat: job.pickup_lat ?? undefined,
  pickupLng: job.pickup_lng ?? undefined,
  destinationLat: job.dropoff_lat ?? undefined,
  destinationLng: job.dropoff_lng ?? undefined,
});
