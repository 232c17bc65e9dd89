/*
 * Tells the driver app where an application stands and which step to open next. A photo still
 * missing is looked for in the uploaded selfie before the step is chosen, so a selfie found that
 * way already counts. Nearly all the rest follows from whether the driver is active.
 */
import { cities } from '../cities.ts';
import { Refusal } from '../core/refusal.ts';
import { keepSelfie } from '../selfies.ts';
import { forUsers } from '../sessions.ts';

export const routes = [
  // Asked before anybody knows whether the user is a driver at all.
  forUsers('GET', '/v1/driver/onboarding/state', ({ user, session }) => {
    const { driver } = user;
    // The route is open to any signed-in user, so it checks for itself: a driver signed in to
    // another app gets the same 404 as someone who never applied.
    if (!driver || session.app !== 'DRIVER') throw new Refusal(404, 'DRIVER_APPLICATION_NOT_FOUND');
    // The phone may have been switched off between the upload and its confirmation.
    if (!user.photo) keepSelfie(user, driver.selfie);
    // An active driver is sent to REVIEW_STATUS, one with a photo to COMPLIANCE, and one without
    // to ACCOUNT_DETAILS.
    const approved = driver.status === 'ACTIVE';
    return {
      driver: { driver_status: driver.status, onboarding_status: approved ? 'APPROVED' : 'PENDING' },
      profile: {
        first_name: user.firstName,
        middle_names: user.middleNames,
        last_name: user.lastName,
        display_name: user.displayName,
        date_of_birth: driver.dateOfBirth,
      },
      onboarding_profile: { primary_operating_city_label: cities[driver.cityCode], selfie_review_note: null },
      computed: {
        next_step: approved ? 'REVIEW_STATUS' : user.photo ? 'COMPLIANCE' : 'ACCOUNT_DETAILS',
        compliance_complete: approved,
        payout_complete: approved,
        application_submitted: approved,
      },
      safety: { review_required_card: null, review_remaining_seconds: 0, briefing_card_index: 0 },
      checklist: {},
    };
  }),
];
