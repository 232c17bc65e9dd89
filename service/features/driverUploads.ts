import { Refusal } from '../core/refusal.ts';
import { Content, route } from '../core/router.ts';
import { isPicture, signUpload } from '../core/uploads.ts';
import { applicationOf } from '../onboarding/application.ts';
import {
  completeDocument,
  findDocument,
  previewOf,
  readPreview,
  signDocument,
} from '../onboarding/documents.ts';
import { keepSelfie } from '../selfies.ts';
import { forDrivers } from '../sessions.ts';

export const routes = [
  forDrivers('POST', '/v1/driver/onboarding/selfie/confirm', ({ user }) => {
    keepSelfie(user, user.driver?.selfie);
    if (!user.photo) throw new Refusal(409, 'SELFIE_IMAGE_REQUIRED');
    return {};
  }),

  forDrivers('POST', '/v1/driver/onboarding/selfie/preview', ({ user, origin }) =>
    user.photo ? previewOf(origin, user.photo.file) : { preview: { url: null } },
  ),

  forDrivers('POST', '/v1/driver/onboarding/uploads/sign', ({ user, json, origin }) => {
    if (json.kind !== 'SELFIE') return signDocument(user, json, origin);
    if (!isPicture(json.mime_type)) throw new Refusal(400, 'UPLOAD_REQUEST_INVALID');
    return { upload: signUpload(origin, user.id, json.mime_type) };
  }),

  forDrivers('POST', '/v1/driver/onboarding/uploads/complete', ({ user, json }) => {
    if (json.kind !== 'SELFIE') return completeDocument(user, json);
    if (!keepSelfie(user, json.storage_path)) throw new Refusal(409, 'UPLOAD_NOT_CONFIRMED');
    applicationOf(user).selfieNote = null;
    return { document: { id: user.photo?.id, document_type: 'SELFIE' } };
  }),

  forDrivers('POST', '/v1/driver/onboarding/uploads/preview', ({ user, json, origin }) =>
    previewOf(origin, findDocument(user, json.scope, json.document_id).file),
  ),

  // Nothing keeps what it shows: the address is good for minutes, and the picture for one look.
  route('GET', '/previews/:token', ({ params }) => {
    const { type, bytes } = readPreview(params.token);
    return new Content(type, bytes);
  }),
];
