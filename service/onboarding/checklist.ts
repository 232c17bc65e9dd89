import type { User } from '../world.ts';
import type { Review } from './application.ts';
import type { DocumentType } from './kinds.ts';
import { onFile } from './onFile.ts';

type Item = { code: string; required: boolean; complete: boolean; detail: string | null };

const item = (code: string, complete: boolean, detail: string | null = null, required = true): Item => ({
  code,
  required,
  complete,
  detail: complete ? null : detail,
});

/** Everything that is asked of a driver and their vehicle, and what became of it. */
export function checklistOf(user: User): Item[] {
  const { documents, vehicle, payout, licence, submitted, selfieNote } = onFile(user);
  const active = user.driver?.status === 'ACTIVE';
  const reviewed = (code: string, sent: Review[], required = true) =>
    item(code, sent.length > 0 && sent.every(({ status }) => status === 'APPROVED'), noteOn(sent), required);
  const document = (code: string, type: DocumentType, required = true) =>
    reviewed(
      code,
      documents.filter(({ document_type }) => document_type === type),
      required,
    );
  return [
    item('ACCOUNT_ACTIVE', active, 'Your account opens once your application is approved.'),
    item(
      'PROFILE_COMPLETE',
      Boolean(user.firstName && user.lastName && user.phone),
      'Add your phone number.',
    ),
    item('EMAIL_VERIFIED', user.emailVerified, 'Confirm your e-mail address.'),
    item('SELFIE_LIVENESS', user.photo !== null && !selfieNote, selfieNote),
    item('PROFILE_PHOTO', user.photo !== null),
    item('DRIVER_APPLICATION', active, submitted ? 'Your application is under review.' : null),
    document('DRIVER_LICENCE', 'DRIVER_LICENCE'),
    item('PRDP', active && licence !== null, licence ? 'Your permit is under review.' : null),
    document('PROOF_OF_RESIDENCE', 'PROOF_OF_RESIDENCE'),
    document('CRIMINAL_SCREENING', 'CRIMINAL_SCREENING'),
    item('PAYOUT_ACCOUNT', payout !== null, 'Add the bank account that your earnings go to.'),
    reviewed('VEHICLE_ADDED', vehicle ? [vehicle] : []),
    document('ROADWORTHY_INSPECTION', 'DEKRA_REPORT'),
    document('VEHICLE_PHOTOS', 'VEHICLE_PHOTOS'),
    document('VEHICLE_INSURANCE', 'INSURANCE', false),
    document('OPERATING_LICENCE', 'OPERATING_LICENCE', false),
  ];
}

const noteOn = (sent: Review[]) =>
  sent.find(({ status }) => status === 'REJECTED')?.review_note ??
  (sent.some(({ status }) => status === 'UPLOADED') ? 'Sent, and waiting for review.' : null);
