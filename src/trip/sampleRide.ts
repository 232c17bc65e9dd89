import type { Job } from '../core/records/trip';
import type { TripTracking } from '../maps/tripTracking';

// A ride for the pictures and tests of the trip's views.

export const ago = (seconds: number) => new Date(Date.now() - seconds * 1000).toISOString();

export const ride: Job = {
  id: '5d2f8a30-7c4e-4b1a-9f66-0a1b2c3d4e5f',
  job_status: 'DRIVER_EN_ROUTE',
  service_code: 'RIDE',
  stops: [],
  rider_user_id: 'rider',
  driver_user_id: 'driver',
  vehicle_tier_code: 'COMFORT',
  passenger_count: 2,
  payment_method: 'CASH',
  pickup_address: '12 Vilakazi Street, Orlando West, Soweto',
  pickup_lat: -26.2384,
  pickup_lng: 27.9087,
  dropoff_address: 'Rosebank Mall, 50 Bath Avenue, Rosebank, Johannesburg',
  dropoff_lat: -26.1467,
  dropoff_lng: 28.0418,
  quoted_total_cents: 18_450,
  conversation_preference: 'QUIET',
  audio_preference: 'MUSIC_REQUEST',
  music_request: 'Amapiano, not too loud',
  assistance_notes: 'Two suitcases; please help with the heavy one.',
};

export const tracking: TripTracking = {
  data: {
    job_id: ride.id,
    job_status: ride.job_status,
    contact: { name: 'Nkosinathi-Johannes van der Westhuizen', phone_e164: '+27821234567' },
    driver: {
      name: 'Thandeka Mokoena',
      vehicle: {
        make: 'Toyota',
        model: 'Corolla Quest',
        colour: 'Silver',
        registration_number: 'JR 45 KL GP',
      },
    },
  },
  location: null,
  route: { geometry: null },
  routeTime: () => ({ calculated_at: ago(10), estimated_seconds: 490 }),
  error: '',
};
/** What a backend tells at this moment of a car that stands still. */
export const onTheRoad = () => ({
  ...tracking.data,
  driver: {
    ...tracking.data?.driver,
    location: { lat: -26.2, lng: 27.95, recorded_at: ago(0), expires_at: ago(-30) },
  },
  route: {
    calculated_at: ago(0),
    estimated_seconds: 600,
    geometry: {
      type: 'LineString',
      coordinates: [
        [27.95, -26.2],
        [28.0418, -26.1467],
      ],
    },
  },
});
export const untracked: TripTracking = {
  data: null,
  location: null,
  route: null,
  routeTime: () => null,
  error: '',
};
