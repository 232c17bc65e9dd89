/*
 * Lets drivers enter their vehicles, add pictures and send the papers for review, and shows the
 * desk which vehicles wait for a decision. A vehicle can begin as a draft, is then entered, and is
 * submitted through the review routes. The vehicles module keeps the state and its rules, while
 * the code here shapes the answers, taking out file ids and renaming fields for the phone. The
 * desk's cards are built from the same vehicles and papers.
 */
import { type Desk, decisionButtons } from '../../console.ts';
import { html } from '../../core/html.ts';
import { Refusal } from '../../core/refusal.ts';
import { isPicture, signUpload } from '../../core/uploads.ts';
import {
  changeVehicle,
  chassisNumber,
  draftsOf,
  enterVehicle,
  findVehicle,
  keepImage,
  type OwnVehicle,
  removeVehicle,
  saveDraft,
  submitPapers,
  vehicleRecord,
  vehiclesOf,
  waitingVehicles,
} from '../../onboarding/ownVehicles.ts';
import { missingOf } from '../../onboarding/vehiclePapers.ts';
import { forDrivers } from '../../sessions.ts';
import { users } from '../../world.ts';

const path = '/v1/driver/portal/phase/vehicles';
const review = '/v1/driver/portal/vehicle-review';

/**
 * In the list, a draft's stored image id is swapped for an address under `/files/`; a draft
 * without an image keeps its empty value instead of getting a broken address.
 */
export const routes = [
  forDrivers('GET', path, ({ user, origin }) => ({
    vehicles: vehiclesOf(user).map((vehicle) => vehicleRecord(user, vehicle, origin)),
    drafts: draftsOf(user).map(({ image, ...draft }) => ({
      ...draft,
      image_url: image && `${origin}/files/${image}`,
    })),
  })),

  forDrivers('POST', `${path}/draft`, ({ user, json }) => ({ draft: { id: saveDraft(user, json).id } })),
  forDrivers('POST', path, ({ user, json }) => ({ vehicle: { id: enterVehicle(user, json).id } })),
  forDrivers('PATCH', `${path}/:id`, ({ user, params, json }) => ({
    vehicle: { id: changeVehicle(user, params.id, json).id },
  })),
  forDrivers('DELETE', `${path}/:id`, ({ user, params }) => {
    removeVehicle(user, params.id);
    return { removed: true };
  }),

  forDrivers('POST', `${path}/image/sign`, ({ user, json, origin }) => {
    // Signing comes before the image route: the phone first gets a place to upload to, then names
    // that place as `storage_path` for `keepImage`.
    if (!isPicture(json.mime_type)) throw new Refusal(400, 'UPLOAD_REQUEST_INVALID');
    return { upload: signUpload(origin, user.id, json.mime_type) };
  }),
  forDrivers('POST', `${path}/:id/image`, ({ user, params, json }) => ({
    confirmed: keepImage(user, params.id, json.storage_path),
  })),

  forDrivers('GET', `${review}/:id`, ({ user, params, origin }) => {
    // The record, the chassis number and the missing papers all come from this one vehicle. Each
    // paper loses its `file` before it goes out, and the phone learns only that a file is
    // available.
    const vehicle = findVehicle(user, params.id);
    return {
      vehicle: { ...vehicleRecord(user, vehicle, origin), vin: chassisNumber(vehicle) },
      missing: missingOf(vehicle.papers),
      last_submission: vehicle.submitted && { submitted_at: vehicle.submitted },
      documents: vehicle.papers.map(({ file: _, status, review_note, ...paper }) => ({
        ...paper,
        document_status: status,
        rejection_reason: review_note,
        created_at: paper.uploaded_at,
        file_available: true,
      })),
    };
  }),
  forDrivers('POST', `${review}/:id/submit`, ({ user, params }) => {
    // The confirmation is sent only if this returns; a throw reaches the phone as a failure
    // instead.
    submitPapers(user, params.id);
    return { confirmed: true };
  }),
];

export const desk: Desk = {
  // A vehicle is dated by the latest of its submission and its uploads. Sent at 09:00 with papers
  // from 08:00 and 10:00, it counts as 10:00. A missing submission becomes an empty text, which
  // sorts before every time and so never wins over a paper.
  decisions: () =>
    waitingVehicles().map(({ driver, vehicle }) => ({
      id: vehicle.id,
      at:
        [vehicle.submitted ?? '', ...vehicle.papers.map(({ uploaded_at }) => uploaded_at)]
          .toSorted()
          .at(-1) ?? '',
      show: card(users.get(driver)?.email, vehicle),
    })),
};

/**
 * Links only the papers still marked UPLOADED, so those already decided don't come up again. A
 * vehicle can be listed before its driver has submitted it, and the card then says so.
 */
function card(email: string | undefined, { details, papers, submitted }: OwnVehicle) {
  // The decision buttons name the vehicle by the driver's email and this plate, not by the
  // vehicle's id.
  const plate = details.registration_number;
  return html`
    <b>Vehicle ${details.make} ${details.model}, ${plate}</b> <small>${email}</small>
    <p>
      ${papers
        .filter(({ status }) => status === 'UPLOADED')
        .map(
          ({ file, file_name, document_type }) =>
            html`<a href="/files/${file}" target="_blank">${document_type}: ${file_name}</a> `,
        )}
      ${submitted ? '' : html`<small>The driver has yet to send the papers for review.</small>`}
    </p>
    <p>${decisionButtons('/local/reviews', { email, subject: 'vehicle', plate }, 'The plate can’t be read.')}</p>`;
}
