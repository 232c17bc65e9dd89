import { ownFamily } from '../members/sampleFamily';
import type { MonitoredTrip } from './monitor';

// A ride home and what the service says of it, for tests and pictures.

export const ride: MonitoredTrip = {
  job_id: '80000000-0000-4000-8000-000000000000',
  traveller_label: 'Lebo',
  is_yours: false,
  category: 'ECONOMY',
  status: 'IN_PROGRESS',
  booking_mode: 'IMMEDIATE',
  scheduled_pickup_at: null,
  pickup: { lat: -25.7463, lng: 28.1881, address: 'Church Square · Pretoria Central' },
  destination: { lat: -25.7545, lng: 28.2314, address: 'University of Pretoria · Hatfield' },
  revision: 1,
  permission: 'ACTIVE',
  expires_at: '2027-03-01T22:00:00.000Z',
  can_share: false,
  can_stop: false,
  location: {
    lat: -25.748,
    lng: 28.2,
    recorded_at: '2027-03-01T10:00:00.000Z',
    expires_at: '2027-03-01T10:00:30.000Z',
    heading_degrees: 90,
  },
};

export const ownRide: MonitoredTrip = {
  ...ride,
  is_yours: true,
  can_share: true,
  revision: 0,
  permission: 'NOT_SHARED',
  expires_at: null,
};

export const monitorAnswer = {
  ok: true,
  contract: 'VURO_FAMILY_MONITOR_1',
  user_id: 'u1',
  family_id: ownFamily.id,
  family_label: ownFamily.label,
  role: 'OWNER',
  scope: 'YOUR_AND_CONSENTED_TRIPS',
  sharing_enabled: true,
  server_time: '2027-03-01T10:00:05.000Z',
  valid_until: '2027-03-01T10:00:11.000Z',
  offset: 0,
  total_count: 1,
  next_offset: null,
  trips: [ride],
  billing_integrated: false,
  membership_grants_tracking: false,
};
export const memberAnswer = {
  ...monitorAnswer,
  role: 'MEMBER',
  scope: 'YOUR_TRIPS_ONLY',
  trips: [ownRide],
};
