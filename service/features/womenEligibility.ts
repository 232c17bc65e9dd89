/*
 * Shows riders whether rides with women are open to them and takes their declared gender; both
 * routes answer with the same record.
 */
import { picklist } from 'valibot';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { forRiders } from '../sessions.ts';
import { mayChooseWomen } from '../trip/quotes.ts';
import type { User } from '../world.ts';

export const routes = [
  forRiders('GET', '/v1/rider/women-eligibility', ({ user }) => record(user)),

  // Declared once; a change is a matter for support.
  forRiders('PATCH', '/v1/rider/women-eligibility', ({ user, json }) => {
    const gender = read(picklist(['MALE', 'FEMALE']), json.declared_gender, 'INVALID_DECLARED_GENDER');
    // Repeating the declared gender succeeds, so a request can be sent again; only a different one
    // is refused.
    if (user.gender && user.gender !== gender) throw new Refusal(409, 'GENDER_ALREADY_DECLARED');
    user.gender = gender;
    return record(user);
  }),
];

function record(user: User) {
  return {
    declared_gender: user.gender,
    identity_approved: user.identityApproved,
    women_rides_available: mayChooseWomen(user),
  };
}
