import { approveDriver } from '../accounts.ts';
import { Refusal } from '../core/refusal.ts';
import { reviewed } from '../reviews.ts';
import { startBreak } from '../trip/duty.ts';
import { bringVehicle } from '../trip/vehicles.ts';
import type { User } from '../world.ts';
import { applicationOf, type Review, reopen } from './application.ts';
import { kinds } from './kinds.ts';
import { onFile } from './onFile.ts';
import { decideVehicle } from './ownVehicles.ts';
import { decideReplacement } from './replacements.ts';

const approval: Review = { status: 'APPROVED', review_note: null };
const decision = (approved: boolean, reason: string | null): Review =>
  approved ? approval : { status: 'REJECTED', review_note: reason };

const waits = ({ status }: Review) => status === 'UPLOADED';

/** The end of the review. An approval holds for everything that still waits; a refusal says nothing of any document. */
reviewed('DRIVER', 'application', (driver, approved, reason) => {
  if (!driver.driver) throw new Refusal(409, 'DRIVER_APPLICATION_NOT_FOUND');
  const application = applicationOf(driver);
  const { documents, vehicle } = application;
  if (!approved) {
    if (driver.driver.status !== 'ACTIVE') Object.assign(application, { rejected: true, refusal: reason });
    return;
  }
  for (const sent of [...documents, ...(vehicle ? [vehicle] : [])])
    if (waits(sent)) Object.assign(sent, approval);
  if (driver.driver.status === 'ACTIVE') return;
  reopen(driver);
  application.selfieNote = null;
  if (vehicle) bringVehicle(driver, vehicle);
  approveDriver(driver);
});

/** Whoever is suspended drives no more, once nobody is in the car; an approval ends that. */
reviewed('DRIVER', 'account', (user, approved) => {
  if (!user.driver || user.driver.status === 'PENDING') throw new Refusal(409, 'ACTIVE_DRIVER_REQUIRED');
  // An active demo driver counts as having sent every paper: these are written down before the status changes.
  onFile(user);
  user.driver.status = approved ? 'ACTIVE' : 'SUSPENDED';
  startBreak(user);
});

reviewed('DRIVER', 'SELFIE', (driver, approved, reason) => {
  applicationOf(driver).selfieNote = approved ? null : (reason ?? 'Take a new photo of your face.');
});

/** A vehicle, with everything that was sent for it and waits. */
reviewed('DRIVER', 'vehicle', (driver, approved, reason, plate) => {
  if (driver.driver?.status === 'ACTIVE') return void decideVehicle(driver, approved, reason, plate);
  const { documents, vehicle } = applicationOf(driver);
  if (!vehicle) throw new Refusal(404, 'VEHICLE_NOT_FOUND');
  const papers = documents.filter(({ document_type }) => kinds[document_type].scope === 'VEHICLE_DOCUMENT');
  for (const sent of [vehicle, ...papers]) if (waits(sent)) Object.assign(sent, decision(approved, reason));
});

for (const type of Object.keys(kinds))
  reviewed('DRIVER', type, (driver, approved, reason) => {
    if (decideReplacement(driver, type, approved, reason)) return;
    const sent = onFile(driver).documents.filter(({ document_type }) => document_type === type);
    if (sent.length === 0) throw new Refusal(404, 'DOCUMENT_NOT_FOUND');
    for (const document of sent) Object.assign(document, decision(approved, reason));
  });

reviewed('DRIVER', 'PRDP', (driver, approved, reason) => {
  if (!decideReplacement(driver, 'PRDP', approved, reason)) throw new Refusal(404, 'DOCUMENT_NOT_FOUND');
});

/** One document alone, such as one of the four photos of a vehicle. */
export function decide(driver: User, id: string, approved: boolean, reason: string | null) {
  const document = applicationOf(driver).documents.find((each) => each.id === id);
  if (!document) throw new Refusal(404, 'DOCUMENT_NOT_FOUND');
  Object.assign(document, decision(approved, reason));
}
