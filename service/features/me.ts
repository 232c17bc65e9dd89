import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import * as fields from '../fields.ts';
import { forAnyApp, forRiders } from '../sessions.ts';
import { completedBy } from '../trip/ratings.ts';
import { mean, photoAddress, ratingsOf, riderHasPhone, type User } from '../world.ts';

/** Drivers are known from the documents with which they were approved. */
const isVerified = ({ identityApproved, driver }: User) =>
  identityApproved || (driver !== null && driver.status !== 'PENDING');

export const routes = [
  // The other role's app learns no more than that it is the wrong one.
  forAnyApp('GET', '/v1/me', ({ user, session, origin }) => ({
    user: { id: user.id, email: user.email },
    roles: [user.role],
    ...(session.app === user.role && profileOf(user, origin)),
  })),

  forRiders('POST', '/v1/me/contact-number', ({ user, json }) => {
    const phone = read(fields.mobile, json.mobile_number, 'INVALID_MOBILE_NUMBER');
    if (user.phone) throw new Refusal(409, 'CONTACT_ALREADY_SET');
    if (riderHasPhone(phone)) throw new Refusal(409, 'MOBILE_NUMBER_IN_USE');
    user.phone = phone;
    return { phone_e164: phone };
  }),
];

const profileOf = (user: User, origin: string) => ({
  profile: {
    display_name: user.displayName,
    first_name: user.firstName,
    last_name: user.lastName,
    phone_e164: user.phone,
    verification_level: 'EMAIL',
    profile_photo_url: photoAddress(origin, user),
    profile_photo_path: user.photo?.file ?? null,
    profile_photo_added: user.photo !== null,
  },
  verification: {
    profile_photo_verified: false,
    overall_status: isVerified(user) ? 'APPROVED' : 'UNVERIFIED',
  },
  onboarding: { contact_phone_required: user.role === 'RIDER' && !user.phone },
  reputation: {
    completed_jobs: completedBy(user),
    public_rating: mean(ratingsOf(user)),
    rating_count: ratingsOf(user).length,
  },
});
