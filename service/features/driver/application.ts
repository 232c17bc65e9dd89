import { Refusal } from '../../core/refusal.ts';
import { applicationOf } from '../../onboarding/application.ts';
import { isComplete, stateOf } from '../../onboarding/record.ts';
import { keepSelfie } from '../../selfies.ts';
import { forDrivers, forUsers } from '../../sessions.ts';
import type { User } from '../../world.ts';

export const routes = [
  // Asked before anybody knows whether the user is a driver at all.
  forUsers('GET', '/v1/driver/onboarding/state', ({ user }) => recordOf(user)),

  forDrivers('GET', '/v1/driver/onboarding/application-summary', ({ user }) => {
    const summary = recordOf(user);
    return { can_submit: isComplete(summary), summary };
  }),

  forDrivers('POST', '/v1/driver/onboarding/submit', ({ user }) => {
    if (!user.emailVerified) throw new Refusal(409, 'EMAIL_VERIFICATION_REQUIRED');
    if (!isComplete(recordOf(user))) throw new Refusal(409, 'DRIVER_APPLICATION_INCOMPLETE');
    applicationOf(user).submitted = true;
    return {};
  }),
];

function recordOf(user: User) {
  const { driver } = user;
  if (!driver) throw new Refusal(404, 'DRIVER_APPLICATION_NOT_FOUND');
  // The phone may have been switched off between the upload and its confirmation.
  if (!user.photo) keepSelfie(user, driver.selfie);
  return stateOf(user, driver);
}
