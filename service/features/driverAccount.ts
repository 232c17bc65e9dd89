/*
 * Answers two questions of a driver: what is on file about them, and how far their application has
 * come. The account view gathers the user, the papers and the payout details into one record, and
 * the onboarding view counts the finished items of the checklist. Both take the review status from
 * `reviewOf`, so they can't contradict each other.
 */
import { checklistOf } from '../onboarding/checklist.ts';
import { kinds } from '../onboarding/kinds.ts';
import { onFile } from '../onboarding/onFile.ts';
import { payoutRecord } from '../onboarding/record.ts';
import { forDrivers } from '../sessions.ts';
import { photoAddress, type User } from '../world.ts';

/**
 * Anything but ACTIVE counts as pending, also a user without a driver record.
 */
const reviewOf = ({ driver }: User) => (driver?.status === 'ACTIVE' ? 'APPROVED' : 'PENDING');

// What a driver sees and keeps in order of their own account.
export const routes = [
  forDrivers('GET', '/v1/driver/portal/account', ({ user, origin }) => {
    // Papers of the vehicle are filtered out of `documents` by their scope. Only the driver's
    // licence gets an expiry, taken from the licence data; the others carry null. The single
    // vehicle is wrapped in a list, which is empty when there is none.
    const { licence, documents, vehicle, invoice, payout } = onFile(user);
    return {
      user_email: user.email,
      profile: {
        first_name: user.firstName,
        middle_names: user.middleNames,
        last_name: user.lastName,
        display_name: user.displayName,
        phone_e164: user.phone,
      },
      profile_photo_url: photoAddress(origin, user),
      profile_image_status: user.photo ? 'APPROVED' : null,
      driver: { driver_status: user.driver?.status, ...licence },
      compliance: { overall_review_status: reviewOf(user) },
      documents: documents
        .filter(({ document_type }) => kinds[document_type].scope === 'DRIVER_DOCUMENT')
        .map(({ id, document_type, status }) => ({
          id,
          document_type,
          document_status: status,
          expires_at: document_type === 'DRIVER_LICENCE' ? licence?.driver_licence_expiry : null,
        })),
      vehicles: vehicle ? [{ ...vehicle, vehicle_status: vehicle.status }] : [],
      invoice_profile: invoice,
      payout_account: payout && payoutRecord(payout),
    };
  }),

  forDrivers('GET', '/v1/driver/onboarding', ({ user }) => {
    // Optional items are listed but don't count towards progress. With 2 of 3 required items
    // complete, 200 / 3 rounds to 67 percent. The division relies on at least one item being
    // required.
    const items = checklistOf(user);
    const required = items.filter((item) => item.required);
    const done = required.filter((item) => item.complete).length;
    return {
      items,
      onboarding: {
        progress_percent: Math.round((100 * done) / required.length),
        overall_review_status: reviewOf(user),
        can_go_online: user.driver?.status === 'ACTIVE',
      },
    };
  }),
];
