import { dutyCall } from '../../device/driverDuty';

/** What tells how a driver stands. The app asks for it as it starts, while the account is still being checked. */
export const dutyCalls = {
  duty: dutyCall,
  wallet: '/v1/driver/wallet',
  offers: '/v1/driver/offers',
  recent: '/v1/driver/jobs?scope=recent&limit=25',
  shareOffers: '/v1/driver/ride-share/offers',
  journey: '/v1/driver/ride-share/journeys/active',
} as const;
