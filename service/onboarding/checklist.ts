/*
 * Works out, on each call, which requirements a driver and their vehicle meet. Records come from
 * onFile, papersOf and vehiclesOf; small helpers inside checklistOf reduce them to one entry per
 * requirement, and noteOn supplies the text for what is still open. Drivers who are active are
 * judged by the vehicle they drive now, others by what their application holds.
 */
import { timestamp } from '../core/clock.ts';
import { vehicleOf } from '../trip/vehicles.ts';
import type { User } from '../world.ts';
import type { Review } from './application.ts';
import { photoViews } from './kinds.ts';
import { onFile } from './onFile.ts';
import { fromApplication, vehiclesOf } from './ownVehicles.ts';
import { papersOf } from './replacements.ts';
import { bestPaper } from './vehiclePapers.ts';

type Item = { code: string; required: boolean; complete: boolean; detail: string | null };

/**
 * The detail is dropped once the entry is complete, so callers can pass a note without checking
 * first.
 */
const item = (code: string, complete: boolean, detail: string | null = null): Item => ({
  code,
  required: true,
  complete,
  detail: complete ? null : detail,
});
const optional = (asked: Item): Item => ({ ...asked, required: false });

/** Everything that is asked of a driver and their vehicle, and what became of it. */
export function checklistOf(user: User): Item[] {
  const { documents, vehicle: first, payout, submitted, selfieNote } = onFile(user);
  const active = user.driver?.status === 'ACTIVE';
  // The length check matters: every() is true for an empty list, so nothing sent would otherwise
  // count as approved. One approved and one uploaded record leave the entry open, with the waiting
  // note.
  const reviewed = (code: string, sent: Review[]) =>
    item(code, sent.length > 0 && sent.every(({ status }) => status === 'APPROVED'), noteOn(sent));
  // What was approved counts until its day has passed, whatever was sent after it.
  const own = (code: string) => {
    const sent = papersOf(user).filter(({ document_type }) => document_type === code);
    // Days are compared as text, which gives the right order only while both are written year
    // first, as in 2030-01-31.
    const today = timestamp().slice(0, 10);
    // A paper without an expiry date is given today's, so it stays valid. The day of expiry itself
    // still counts.
    const valid = sent.some((paper) => paper.status === 'APPROVED' && (paper.expires_at ?? today) >= today);
    return item(code, valid, noteOn(sent) ?? (sent.length > 0 ? 'This document has expired.' : null));
  };
  // Whoever drives is asked about the vehicle that they drive now.
  const cars = active ? vehiclesOf(user) : first ? [first] : [];
  // An approved vehicle goes before the first in the list. With no vehicle at all this is
  // undefined, and VEHICLE_ADDED stays open.
  const car = cars.find(({ status }) => status === 'APPROVED') ?? cars[0];
  const papers = active
    ? (vehiclesOf(user).find(({ id }) => id === vehicleOf(user).id)?.papers ?? [])
    : documents.flatMap(fromApplication);
  const paper = (code: string, names: string[]) => {
    const sent = names.map((name) => bestPaper(papers, name));
    const known = sent.flatMap((each) => each ?? []);
    // Names without a paper drop out of known, so a shorter list means that something is missing.
    // Three approved photos of the four views still leave VEHICLE_PHOTOS open.
    return known.length < names.length ? item(code, false, noteOn(known)) : reviewed(code, known);
  };
  // Every driver gets the same entries in the same order; only complete and detail differ.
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
    own('DRIVER_LICENCE'),
    own('PRDP'),
    reviewed(
      'PROOF_OF_RESIDENCE',
      documents.filter(({ document_type }) => document_type === 'PROOF_OF_RESIDENCE'),
    ),
    own('CRIMINAL_SCREENING'),
    item('PAYOUT_ACCOUNT', payout !== null, 'Add the bank account that your earnings go to.'),
    reviewed('VEHICLE_ADDED', car ? [car] : []),
    optional(paper('VEHICLE_REGISTRATION', ['registration'])),
    optional(paper('LICENCE_DISC', ['disc'])),
    paper('ROADWORTHY_INSPECTION', ['roadworthy']),
    paper(
      'VEHICLE_PHOTOS',
      photoViews.map((view) => view.toLowerCase()),
    ),
    optional(
      item('VIN_SCAN', bestPaper(papers, 'disc')?.status === 'APPROVED', 'It is read from the licence disc.'),
    ),
    optional(paper('VEHICLE_INSURANCE', ['insurance'])),
    optional(paper('OPERATING_LICENCE', ['operating'])),
  ];
}

/**
 * A refusal goes before a wait, since the driver has to act on it. A refusal without a note falls
 * through to the waiting text.
 */
const noteOn = (sent: Review[]) =>
  sent.find(({ status }) => status === 'REJECTED')?.review_note ??
  (sent.some(({ status }) => status === 'UPLOADED') ? 'Sent, and waiting for review.' : null);
