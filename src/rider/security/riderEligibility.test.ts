import { cleared } from '../booking/samplePlan';
import { type RiderSecurity, validateRiderSecurity, verificationCleared } from './riderEligibility';

const newRider: RiderSecurity = { ...cleared, completed_rides: 9, qualifying_driver_confirmations: 2 };
const held = { milestone_required: true, verification_required: true, booking_allowed: false };
const nightHeld = {
  ...held,
  milestone_required: false,
  night_pickup: true,
  night_verification_required: true,
};

test.each<[string, object, boolean]>([
  ['a new rider by day', {}, true],
  ['one who is refused for another reason', { booking_allowed: false }, true],
  ['the eleventh ride, held back', { completed_rides: 10, ...held }, true],
  ['the eleventh ride, let through', { completed_rides: 10 }, false],
  ['the tenth ride, held back', held, false],
  ['a new rider by night', nightHeld, true],
  ['one who may book and must be verified', { ...nightHeld, booking_allowed: true }, false],
  [
    'a verified rider by night',
    { completed_rides: 30, verified_identity: true, night_booking_cleared: true, night_pickup: true },
    true,
  ],
  ['a verified rider without the night', { verified_identity: true }, false],
  ['three confirmations that don’t count', { qualifying_driver_confirmations: 3 }, false],
  ['checks that are off', { enforced: false }, false],
  ['half a ride', { completed_rides: 3.5 }, false],
  ['no word on the night', { night_pickup: undefined }, false],
  ['an unknown review', { id_review_status: 'approved' }, false],
])('%s', (_, change, good) => {
  const record = { ...newRider, ...change };
  if (good) expect(validateRiderSecurity(record)).toMatchObject(record);
  else {
    expect(() => validateRiderSecurity(record)).toThrow(
      'Account checks could not be confirmed. Refresh before requesting a ride.',
    );
  }
});

test('a check is over once its own reason is gone', () => {
  const security = { ...newRider, ...nightHeld };
  expect(verificationCleared('milestone', security)).toBe(true);
  expect(verificationCleared('night', security)).toBe(false);
  expect(verificationCleared('night', newRider)).toBe(true);
  expect(verificationCleared('account', newRider)).toBe(false);
  expect(verificationCleared('night', null)).toBe(false);
});
