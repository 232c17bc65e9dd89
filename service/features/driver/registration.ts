/*
 * Registers drivers and links them to whoever referred them. Registration checks everything it can
 * before it creates the account, then signs an upload for the selfie and attaches a pending driver
 * record. The desk shows an active driver's referral code, the same code that the attach route
 * looks up.
 */
import { nullable, object, pipe, regex, string } from 'valibot';
import { register } from '../../accounts.ts';
import { cities } from '../../cities.ts';
import type { Desk } from '../../console.ts';
import { resendSeconds } from '../../core/codes.ts';
import { html } from '../../core/html.ts';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { route } from '../../core/router.ts';
import { isPicture, signUpload } from '../../core/uploads.ts';
import * as fields from '../../fields.ts';
import { forDrivers } from '../../sessions.ts';
import { referralCode, users } from '../../world.ts';

const Details = object({
  first_name: fields.shortText,
  middle_names: nullable(fields.shortText),
  last_name: fields.shortText,
  display_name: fields.shortText,
  date_of_birth: fields.pastDate,
  mobile_number: pipe(string(), regex(/^\+27\d{9}$/)),
  email: fields.email,
  primary_operating_city_code: fields.shortText,
});

export const routes = [
  route('POST', '/v1/auth/driver/register', async ({ json, origin }) => {
    const details = read(Details, json, 'DRIVER_REGISTRATION_FIELDS_INVALID');
    // Asks for an own key, so that inherited names such as "toString" don't pass for a city.
    if (!Object.hasOwn(cities, details.primary_operating_city_code))
      throw new Refusal(400, 'DRIVER_REGISTRATION_FIELDS_INVALID');
    // Splits the legal names into single words: "Anna Maria" and "Smith" allow the display name
    // "Maria" in any case, but not "Anna Maria", which is two words. A null middle name joins as
    // an empty string.
    const names = [details.first_name, details.middle_names, details.last_name]
      .join(' ')
      .toLowerCase()
      .split(' ');
    if (!names.includes(details.display_name.toLowerCase()))
      throw new Refusal(400, 'DISPLAY_NAME_MUST_MATCH_LEGAL_NAME');
    if (!isPicture(json.selfie_content_type)) throw new Refusal(400, 'SELFIE_IMAGE_REQUIRED');
    if (json.confirm_password !== json.password) throw new Refusal(400, 'PASSWORDS_DONT_MATCH');

    const person = {
      firstName: details.first_name,
      middleNames: details.middle_names,
      lastName: details.last_name,
      displayName: details.display_name,
      phone: details.mobile_number,
    };
    // Everything above may refuse, so it stands before this line and leaves no account behind.
    const user = await register({ role: 'DRIVER', email: details.email, ...person }, json.password);
    // Needs the new user's id, hence after the registration.
    const upload = signUpload(origin, user.id, json.selfie_content_type);
    // The selfie's path is noted already, while the app gets the signed upload in the answer.
    user.driver = {
      status: 'PENDING',
      dateOfBirth: details.date_of_birth,
      cityCode: details.primary_operating_city_code,
      selfie: upload.path,
      referredBy: null,
    };
    return { email: user.email, selfie_upload: upload, resend_after_seconds: resendSeconds };
  }),

  // The app asks again until it gets an answer, so the same code twice is no mistake.
  forDrivers('POST', '/v1/driver/experience/referrals/attach', ({ user, json }) => {
    // Drivers can't refer themselves: their own code finds nobody and ends in the 404.
    const other = users
      .values()
      .find((each) => each.driver && each !== user && referralCode(each) === json.code);
    if (!other || !user.driver) throw new Refusal(404, 'REFERRAL_CODE_NOT_FOUND');
    // The same referrer again passes and changes nothing; a different one is refused, so the first
    // stays.
    if (user.driver.referredBy && user.driver.referredBy !== other.id)
      throw new Refusal(409, 'REFERRAL_ALREADY_ATTACHED');
    user.driver.referredBy = other.id;
    return {};
  }),
];

export const desk: Desk = {
  switches: (user) =>
    user.driver?.status === 'ACTIVE'
      ? [html`<p>Drivers whom they bring in type ${referralCode(user)}.</p>`]
      : [],
};
