import type { RouteChange } from './routeChange';
import { ago, ride } from './sampleRide';
import type { RouteRequest } from './useRouteRequest';

// What rider and driver ask of each other, for pictures.

const nothing = () => undefined;

export const sampleRequest: RouteRequest = {
  job: { ...ride, job_status: 'IN_PROGRESS' },
  role: 'driver',
  used: 1,
  full: false,
  change: undefined,
  mine: false,
  sent: false,
  asked: false,
  ended: '',
  answered: undefined,
  agreed: false,
  beforeOwn: false,
  doubt: false,
  revised: null,
  fresh: true,
  busy: false,
  blocked: false,
  error: '',
  ask: nothing,
  onSend: nothing,
  onAnswer: nothing,
  onEndRead: nothing,
  onRefresh: nothing,
};

export const sampleStop: RouteChange = {
  id: 'c1',
  change_kind: 'ADD_STOP',
  proposed_stops: [
    { lat: -26.2, lng: 28, address: 'Zone 7, Meadowlands, Soweto' },
    { lat: -26.18, lng: 28.02, address: 'Clicks Pharmacy, Campus Square, Melville, Johannesburg' },
  ],
  quoted_total_before_cents: 18_450,
  quoted_total_after_cents: 21_900,
  transport_fare_delta_cents: 3450,
  expires_at: ago(-94),
};
