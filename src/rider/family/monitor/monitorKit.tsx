import { jobStatusLabel } from '../../../core/records/trip';
import { ActivityRoute } from '../../activity/activityKit';
import type { MonitoredTrip } from './monitor';

export const TripRoute = ({ trip: { pickup, destination } }: { trip: MonitoredTrip }) => (
  <ActivityRoute job={{ pickup_address: pickup.address, dropoff_address: destination.address }} />
);

export const travellerOf = ({ is_yours, traveller_label }: MonitoredTrip) =>
  is_yours ? 'Your ride' : traveller_label;

export const statusOf = ({ status: job_status }: MonitoredTrip) =>
  jobStatusLabel({ job_status, dispatch_paused: false, dispatch_pause_reason: null });
