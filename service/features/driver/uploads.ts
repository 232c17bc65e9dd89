/*
 * Handles the selfies and papers drivers send: a call signs an upload, the phone sends the file,
 * and a second call completes it. Who asks decides where a paper goes, since active drivers add
 * papers to their vehicles while applicants fill in the documents of their application. Selfies go
 * their own way, through `keepSelfie`. Previews search the same places for the stored file.
 */
import { previewOf } from '../../core/previews.ts';
import { Refusal } from '../../core/refusal.ts';
import { isPicture, signUpload } from '../../core/uploads.ts';
import { applicationOf } from '../../onboarding/application.ts';
import { completeDocument, findDocument, signDocument } from '../../onboarding/documents.ts';
import { addPaper, findPaper, findVehicle } from '../../onboarding/ownVehicles.ts';
import { papersOf } from '../../onboarding/replacements.ts';
import { keepSelfie } from '../../selfies.ts';
import { forDrivers } from '../../sessions.ts';
import type { User } from '../../world.ts';

/** Drivers who drive send papers for any of their vehicles, and new ones in place of their own. */
const isOwnPaper = ({ driver }: User, { kind }: Record<string, unknown>) =>
  driver?.status === 'ACTIVE' && kind !== 'SELFIE';

function signPaper(driver: User, json: Record<string, unknown>, origin: string) {
  // The result isn't used: the call is here so that a throw for an unknown vehicle stops the
  // signing.
  if (json.kind === 'VEHICLE_DOCUMENT') findVehicle(driver, json.vehicle_id);
  const type = json.mime_type;
  if (!isPicture(type) && type !== 'application/pdf') throw new Refusal(400, 'UPLOAD_REQUEST_INVALID');
  return { upload: signUpload(origin, driver.id, type, 20_971_520) };
}

/**
 * Looks in up to two places. An active driver's vehicle papers are searched first, and for every
 * other request the replacement papers are. If that finds nothing, or a paper without a file, the
 * documents of the application decide.
 */
function fileOf(driver: User, { scope, document_id }: Record<string, unknown>): string {
  const own = driver.driver?.status === 'ACTIVE' && scope === 'VEHICLE_DOCUMENT';
  const sent = own ? findPaper(driver, document_id) : papersOf(driver).find(({ id }) => id === document_id);
  return sent?.file ?? findDocument(driver, scope, document_id).file;
}

export const routes = [
  forDrivers('POST', '/v1/driver/onboarding/selfie/confirm', ({ user }) => {
    // The result of `keepSelfie` is left aside and `user.photo` decides, so a driver who already
    // has a photo is confirmed even if nothing new was kept.
    keepSelfie(user, user.driver?.selfie);
    if (!user.photo) throw new Refusal(409, 'SELFIE_IMAGE_REQUIRED');
    return {};
  }),

  forDrivers('POST', '/v1/driver/onboarding/selfie/preview', ({ user, origin }) => ({
    preview: user.photo ? previewOf(origin, user.photo.file) : { url: null },
  })),

  forDrivers('POST', '/v1/driver/onboarding/uploads/sign', ({ user, json, origin }) => {
    // The order matters. Active drivers' papers are taken out first, then the documents of
    // applicants, so only selfies reach the picture check below, which turns a PDF away.
    if (isOwnPaper(user, json)) return signPaper(user, json, origin);
    if (json.kind !== 'SELFIE') return signDocument(user, json, origin);
    if (!isPicture(json.mime_type)) throw new Refusal(400, 'UPLOAD_REQUEST_INVALID');
    return { upload: signUpload(origin, user.id, json.mime_type) };
  }),

  forDrivers('POST', '/v1/driver/onboarding/uploads/complete', ({ user, json }) => {
    // Narrower than the test for signing: an active driver's paper of another kind, such as one
    // replacing their own, goes on to `completeDocument`.
    if (isOwnPaper(user, json) && json.kind === 'VEHICLE_DOCUMENT') return { document: addPaper(user, json) };
    if (json.kind !== 'SELFIE') return completeDocument(user, json);
    // Refusing here keeps the note on the old selfie in place; it is cleared only once a new
    // picture was kept.
    if (!keepSelfie(user, json.storage_path)) throw new Refusal(409, 'UPLOAD_NOT_CONFIRMED');
    applicationOf(user).selfieNote = null;
    return { document: { id: user.photo?.id, document_type: 'SELFIE' } };
  }),

  forDrivers('POST', '/v1/driver/onboarding/uploads/preview', ({ user, json, origin }) => ({
    preview: previewOf(origin, fileOf(user, json)),
  })),
];
