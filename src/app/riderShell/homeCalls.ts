/** What the rider's home hears before it offers a ride. The start asks for it ahead, while the account is checked. */
export const homeCalls = {
  active: '/v1/rider/jobs?scope=active&limit=50',
  recent: '/v1/rider/jobs?scope=recent&limit=25',
  availability: '/v1/rider/booking-availability',
  balance: '/v1/courier/booker-balance',
} as const;
