import type { ApiError } from '../../core/apiError';
import type { EarlierTrip, RideSharePlan } from '../../rider/booking/plan';
import type { CourierPending } from '../../rider/courier/pending';
import type { RideShareStored } from '../../rider/rideShare/rideSharePending';
import type { Tab } from '../../ui/page/TabBar';
import type { PendingBooking } from './pendingBooking';

/** What the planner starts from: a trip to book again, or the plan of a shared ride. */
export type Prefill =
  | { trip: EarlierTrip; intent: 'retry' | 'change' | undefined; share?: undefined }
  | { share: RideSharePlan; trip?: undefined; intent?: undefined };

/** The requests that are saved on this phone until their outcome is certain, at most one of each kind. */
export type SavedRequests = {
  ride: PendingBooking | null;
  courier: CourierPending | null;
  share: RideShareStored | null;
};
export type RequestKind = keyof SavedRequests;

export type ShellState = SavedRequests & {
  /** It is known whether a ride's request is saved. Until then, or when it can't be read, nothing new is booked. */
  restored: boolean;
  /** Saved, but not to be read: no other of their kind may go out. */
  unreadable: readonly RequestKind[];
  sending: Readonly<Record<RequestKind, boolean>>;
  /** The service's word that nothing came of the saved request when it was last sent. */
  refused: Readonly<Partial<Record<RequestKind, ApiError>>>;
  /** The page of the saved shared ride covers the home. */
  shareOpen: boolean;
  /** The trip that covers the home, and where it was opened. */
  trip: { id: string; details: boolean; from: Tab } | null;
  /** The planner stays as it is behind an open trip. */
  planning: boolean;
  /** Part of the planner's key: with another number, a new planner takes the place of the old one. */
  plannerRun: number;
  prefill: Prefill | null;
  /** Somebody chose to schedule a ride under Activity, and the planner has yet to show them its times. */
  scheduleWanted: boolean;
};

export const atStart: ShellState = {
  restored: false,
  unreadable: [],
  ride: null,
  courier: null,
  share: null,
  sending: { ride: false, courier: false, share: false },
  refused: {},
  shareOpen: false,
  trip: null,
  planning: true,
  plannerRun: 0,
  prefill: null,
  scheduleWanted: false,
};

export const requestKinds = Object.keys(atStart.sending) as RequestKind[];
export const hasSaved = (saved: SavedRequests) => requestKinds.some((kind) => saved[kind]);

/** A trip that was just booked, or found again. The planner that led to it is done. */
export const toBookedTrip = (id: string) =>
  ({
    trip: { id, details: false, from: 'home' },
    planning: false,
    prefill: null,
  }) satisfies Partial<ShellState>;

/** A planner that begins anew in place of any open trip. */
export const toFreshPlanner = ({ plannerRun }: ShellState, prefill: Prefill | null) =>
  ({ prefill, trip: null, planning: true, plannerRun: plannerRun + 1 }) satisfies Partial<ShellState>;
