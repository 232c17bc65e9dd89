import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/trip';
import type { CourierPending } from '../../courier/pending';
import type { JobDetail } from '../../trip/tripRecords';
import type { RideSharePlan } from './plan';
import type { RideRequestBody } from './rideRequest';

export type BookingProps = {
  api: ApiClient;
  /** Takes a ride request over: resolves once it is in safe hands, and fails with what went wrong. */
  onBook: (body: RideRequestBody) => Promise<void>;
  onRideShare: (quoteId: string, plan: RideSharePlan) => Promise<void>;
  onCourierBook: (body: CourierPending['body']) => Promise<void>;
  /** No new booking may start now. */
  disabled?: boolean;
  /** An earlier ride to book again, as it was (`retry`) or after changes. */
  initialTrip?: JobDetail | null;
  initialIntent?: 'retry' | 'change' | null;
  /** A shared ride to plan again; an earlier ride goes before it. */
  rideSharePrefill?: RideSharePlan | null;
  /** Where the planner's first places come from, when the rider didn't choose them here. */
  prefillNotice?: string;
  homeHeader?: ReactNode;
  /** What keeps the rider from booking, shown on the home and in the plan. */
  blockingNotice?: ReactNode;
  approvalBanner?: ReactNode;
  /** The planner is the visible screen. */
  active?: boolean;
  menuOpen?: boolean;
  /** The latest completed rides, at most three. */
  recentTrips?: readonly Job[];
  recentLoading?: boolean;
  recentError?: string;
  /** Each new value other than 0 opens the schedule picker; `onScheduleOpened` tells that it did. */
  openScheduleToken?: number;
  onScheduleOpened?: () => void;
  /** Each new value closes the plan and everything over it. */
  returnToMapToken?: number;
  onPlaces: (kind: 'home' | 'work' | 'favourite') => void;
  onImmersiveChange?: (immersive: boolean) => void;
  onSignOut: () => void;
  onReceipts: () => void;
};

/** Everything between the rider's home and a ride request. */
export const Booking = ({ homeHeader, blockingNotice }: BookingProps) => (
  <View style={{ flex: 1 }}>
    {homeHeader}
    {blockingNotice}
  </View>
);
