import { type Desk, decisionButtons, type Entry } from '../../console.ts';
import { html } from '../../core/html.ts';
import { Refusal } from '../../core/refusal.ts';
import { isPicture, signUpload } from '../../core/uploads.ts';
import {
  changeCompany,
  changeIssuer,
  changeLicence,
  changeNames,
  changePayout,
} from '../../onboarding/accountChanges.ts';
import { checklistOf } from '../../onboarding/checklist.ts';
import { newPhotoOf, submitPhoto } from '../../onboarding/displayPhoto.ts';
import { kinds } from '../../onboarding/kinds.ts';
import { onFile } from '../../onboarding/onFile.ts';
import { vehicleRecord, vehiclesOf } from '../../onboarding/ownVehicles.ts';
import { accountOf, newAccountOf } from '../../onboarding/payoutAccounts.ts';
import { payoutRecord } from '../../onboarding/record.ts';
import { papersOf } from '../../onboarding/replacements.ts';
import { provePassword } from '../../ownPassword.ts';
import { forDrivers } from '../../sessions.ts';
import { photoAddress, type User, users } from '../../world.ts';

const reviewOf = ({ driver }: User) => (driver?.status === 'ACTIVE' ? 'APPROVED' : 'PENDING');

// What a driver sees and keeps in order of their own account.
export const routes = [
  forDrivers('GET', '/v1/driver/portal/account', ({ user, origin }) => {
    const { licence, documents, invoice, payout: paid } = onFile(user);
    const payout = accountOf(user);
    const papers = papersOf(user);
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
      documents: [
        ...papers,
        ...documents
          .filter(({ document_type: type }) => kinds[type].scope === 'DRIVER_DOCUMENT')
          .filter(({ id }) => !papers.some((paper) => paper.id === id))
          .map((document) => ({ ...document, expires_at: null })),
      ].map(({ id, document_type, mime_type, status, expires_at }) => ({
        id,
        document_type,
        mime_type,
        document_status: status,
        expires_at,
      })),
      vehicles: vehiclesOf(user).map((vehicle) => vehicleRecord(user, vehicle, origin)),
      invoice_profile: invoice,
      payout_account: payout && {
        ...payoutRecord(payout),
        paid_meanwhile_last4: newAccountOf(user) ? paid?.account_number.slice(-4) : null,
      },
    };
  }),

  forDrivers('GET', '/v1/driver/onboarding', ({ user }) => {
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

  forDrivers('PATCH', '/v1/me', ({ user, json }) => {
    changeNames(user, json);
    return {};
  }),
  ...Object.entries({
    licence: changeLicence,
    company: changeCompany,
    issuer: changeIssuer,
    payout: changePayout,
  }).map(([part, change]) =>
    forDrivers('PATCH', `/v1/driver/portal/${part}`, ({ user, json }) => {
      change(user, json);
      return {};
    }),
  ),

  forDrivers('POST', '/v1/driver/portal/payout/reveal', async ({ user, json }) => {
    if (!json.password) throw new Refusal(400, 'REAUTH_REQUIRED');
    await provePassword(user, json.password, 'REAUTH_FAILED', 'REAUTH_RATE_LIMITED');
    const payout = accountOf(user);
    if (!payout) throw new Refusal(404, 'FULL_ACCOUNT_NUMBER_UNAVAILABLE');
    return { account_number: payout.account_number };
  }),

  forDrivers('POST', '/v1/driver/portal/profile-image/sign', ({ user, json, origin }) => {
    if (!isPicture(json.mime_type)) throw new Refusal(400, 'UPLOAD_REQUEST_INVALID');
    return { upload: signUpload(origin, user.id, json.mime_type) };
  }),
  forDrivers('POST', '/v1/driver/portal/profile-image', ({ user, json }) => {
    submitPhoto(user, json.storage_path);
    return { submitted_for_review: true };
  }),
];

/** What drivers changed of their account, and waits for its review. */
export const desk: Desk = {
  decisions: () => [...users.values()].flatMap((user) => [...newPhoto(user), ...newAccount(user)]),
};

/** A photo that is to take the place of the one that riders see. */
function newPhoto({ id, email }: User): Entry[] {
  const photo = newPhotoOf({ id });
  if (photo?.status !== 'UPLOADED') return [];
  const show = html`
    <b>New photo</b> <small>${email}</small>
    <p>
      <img src="/files/${photo.file}" alt="New photo" height="72" />
      ${decisionButtons('/local/reviews', { email, subject: 'PROFILE_PHOTO' }, 'Your face is too dark to recognise.')}
    </p>`;
  return [{ id: photo.id, at: photo.uploaded_at, show }];
}

function newAccount({ id, email }: User): Entry[] {
  const sent = newAccountOf({ id });
  if (!sent) return [];
  const { bank_name, account_holder_name, account_number } = sent.account;
  const show = html`
    <b>New bank account</b> of ${account_holder_name} at ${bank_name}, ending in ${account_number.slice(-4)}
    <small>${email}</small>
    <p>${decisionButtons('/local/reviews', { email, subject: 'PAYOUT_ACCOUNT' }, 'The account isn’t in your name.')}</p>`;
  return [{ id: `account-${id}`, at: sent.at, show }];
}
