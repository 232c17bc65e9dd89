// Imported before the service's rules, which then leave the saved state alone.
process.env.STATE = ':memory:';

import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { expect, test } from '@playwright/test';
import { makeAccount } from '../../service/accounts.ts';
import { setClock } from '../../service/core/clock.ts';
import { Refusal } from '../../service/core/refusal.ts';
import { receiveUpload } from '../../service/core/uploads.ts';
import { applicationOf } from '../../service/onboarding/application.ts';
import { decide } from '../../service/onboarding/decisions.ts';
import { saveLicence, savePayout, saveVehicle } from '../../service/onboarding/details.ts';
import { completeDocument, signDocument } from '../../service/onboarding/documents.ts';
import { stateOf } from '../../service/onboarding/record.ts';
import { answer, readCard, startAssessment, stepBack, turnClock } from '../../service/onboarding/safety.ts';
import { fillIn } from '../../service/onboarding/sample.ts';
import { questions } from '../../service/onboarding/training.ts';
import { approve, reject } from '../../service/reviews.ts';
import { vehicleOf } from '../../service/trip/vehicles.ts';
import { drawnPhoto, type User } from '../../service/world.ts';

/**
 * The clock that setClock gets reads this variable at each call, so adding to it moves the
 * service's time for the whole file. Only the assessment test does that. The licence test leans on
 * the starting day, 1 March 2027.
 */
let time = Date.parse('2027-03-01T10:00:00Z');
test.beforeAll(() => setClock(() => time));

/**
 * Gives back the code of a Refusal, or else whatever the act returned, so a successful act that
 * returns nothing shows as undefined. Other errors are thrown on, so a crash can't pass for a
 * rule. It handles synchronous acts; a rejected promise would slip past the catch.
 */
const refusal = (act: () => unknown) => {
  try {
    return act();
  } catch (error) {
    if (error instanceof Refusal) return error.code;
    throw error;
  }
};

const newDriver = async () => (await makeAccount('applying')).user;

/**
 * Takes a document through all three steps: signing, uploading the bytes, completing. The entries
 * in details come last and can add page numbers or a vehicle. Photos of a vehicle also need
 * another kind than the default.
 */
function send(driver: User, document_type: string, details: object = {}, kind = 'DRIVER_DOCUMENT') {
  // Scanners and messengers give long names, and some write before the PDF begins.
  const file_name = `${'scan '.repeat(40)}.pdf`;
  const asked = { kind, document_type, mime_type: 'application/pdf', file_name, ...details };
  const { signed_url, path } = signDocument(driver, asked, 'https://x').upload;
  const [, , , , id = '', secret = ''] = signed_url.split('/');
  receiveUpload(id, secret, { type: 'application/pdf', bytes: Buffer.from('A scan\n%PDF-1') });
  // Completing repeats the fields that were signed and adds the path that signing gave, which ties
  // the record to the uploaded bytes.
  const sent = { ...asked, storage_path: path };
  const { document } = completeDocument(driver, sent);
  // A phone that lost the answer asks again.
  expect(completeDocument(driver, sent).document.id).toBe(document.id);
  return document.id;
}

/**
 * Reads the state afresh at each call, so call it again after every change. The cast is for the
 * compiler alone and checks nothing when the test runs.
 */
const read = (driver: User) => stateOf(driver, driver.driver as NonNullable<User['driver']>);

/**
 * A vehicle in the form that the application stores, put there directly by tests that don't go
 * through saveVehicle. They spread it into a new object, so a change to one driver's vehicle
 * doesn't reach the next test. The names differ from the typed form: passenger_capacity here is
 * passenger_seats there.
 */
const vehicle = {
  id: randomUUID(),
  make: 'Toyota',
  model: 'Avanza',
  model_year: 2024,
  passenger_capacity: 6,
  colour: 'White',
  registration_number: 'AB 12 CD GP',
  vehicle_style: 'MPV',
  status: 'UPLOADED' as const,
  review_note: null,
};

test('a rejected document says why until another takes its place, and nothing else is lost', async () => {
  const driver = await newDriver();
  const group = randomUUID();
  // Pages belong together by their group id. Leaving it out adds to the first group, while a new
  // one starts another document.
  const page = (page_number: number, document_group_id = group) => ({ document_group_id, page_number });
  send(driver, 'ID_DOCUMENT', page(1));
  send(driver, 'ID_DOCUMENT', page(2));
  expect(applicationOf(driver).documents).toHaveLength(2);
  // The rejection names the type, and the checklist shows it under identity_document, the entry
  // that an ID document and a passport share.
  reject(driver, 'ID_DOCUMENT', 'Too dark.');
  expect(read(driver).checklist.identity_document).toMatchObject({
    status: 'REJECTED',
    document: { review_note: 'Too dark.' },
  });
  // One passport page in a new group replaces both pages of the rejected ID, so the count goes
  // from two to one and the note goes with them.
  send(driver, 'PASSPORT', page(1, randomUUID()));
  expect(applicationOf(driver).documents).toHaveLength(1);
  expect(read(driver).checklist.identity_document).toMatchObject({
    status: 'UPLOADED',
    document: { document_type: 'PASSPORT', review_note: null },
  });
});

test('the photos of a vehicle are judged one by one, and need the vehicle', async () => {
  const driver = await newDriver();
  const photo = (photo_view: string) =>
    send(driver, 'VEHICLE_PHOTOS', { vehicle_id: vehicle.id, photo_view }, 'VEHICLE_DOCUMENT');
  // The same call is refused here and accepted two lines on; the vehicle in the application is all
  // that changes between them.
  expect(refusal(() => photo('FRONT'))).toBe('DRIVER_VEHICLE_NOT_FOUND');
  applicationOf(driver).vehicle = { ...vehicle };
  const front = photo('FRONT');
  photo('REAR');
  // The decision is by document id, so it touches the front photo alone. One rejected view makes
  // the whole entry REJECTED, even while LEFT_SIDE is still missing.
  decide(driver, front, false, 'The plate can’t be read.');
  expect(read(driver).checklist.vehicle_photos).toMatchObject({
    status: 'REJECTED',
    views: {
      FRONT: { status: 'REJECTED', review_note: 'The plate can’t be read.' },
      REAR: { status: 'UPLOADED' },
      LEFT_SIDE: { status: 'MISSING' },
    },
  });
});

test('an approved application makes an active driver with the vehicle that was entered', async () => {
  const driver = await newDriver();
  const passport = { document_group_id: randomUUID(), page_number: 1 };
  send(driver, 'PASSPORT', passport);
  // Declining the application leaves the documents as they were: the passport stays UPLOADED.
  reject(driver, 'application', 'Not now.');
  expect(read(driver)).toMatchObject({
    driver: { onboarding_status: 'REJECTED', onboarding_review_note: 'Not now.' },
    checklist: { identity_document: { status: 'UPLOADED' } },
  });
  // Sending the passport again, with the same group and page, is enough to put a declined
  // application back to PENDING.
  send(driver, 'PASSPORT', passport);
  expect(read(driver).driver.onboarding_status).toBe('PENDING');
  applicationOf(driver).vehicle = { ...vehicle };
  // One approval covers the application, the passport in it and the vehicle, which vehicleOf can
  // then find for trips.
  approve(driver, 'application');
  expect(vehicleOf(driver)).toMatchObject({ registration_number: 'AB 12 CD GP', passenger_capacity: 6 });
  expect(read(driver)).toMatchObject({
    driver: { driver_status: 'ACTIVE', onboarding_status: 'APPROVED' },
    checklist: { identity_document: { status: 'APPROVED' } },
  });
});

test('whoever is declined is told so, before a new proof of address is asked for', async () => {
  const driver = await newDriver();
  fillIn(driver);
  driver.photo = drawnPhoto();
  // Set directly, so that the application counts as submitted without going through that step.
  applicationOf(driver).submitted = true;
  // The proof of address belongs to the payout step, so its rejection alone sends the driver back
  // there. Once the application is declined too, that outcome comes first, although the proof is
  // still rejected.
  reject(driver, 'PROOF_OF_RESIDENCE', 'Too old.');
  expect(read(driver).computed.next_step).toBe('PAYOUT_AND_INVOICING');
  reject(driver, 'application', 'Not now.');
  expect(read(driver).computed.next_step).toBe('REVIEW_STATUS');
});

test('details that a reviewer refused are looked at again once they say something else', async () => {
  const driver = await newDriver();
  const entered = {
    make: 'Toyota',
    model: 'Avanza',
    model_year: 2024,
    passenger_seats: 6,
    colour: 'White',
    registration_plate: 'AB 12 CD GP',
    vehicle_style: 'MPV',
  };
  const licence = {
    driver_licence_number: '12345',
    driver_licence_expiry: '2027-03-01',
    prdp_number: '678',
    prdp_expiry: '2029-05-31',
  };
  expect(refusal(() => saveVehicle(driver, { ...entered, model_year: 2001 }))).toBe(
    'VEHICLE_YEAR_NOT_ELIGIBLE',
  );
  const { vehicle: saved } = saveVehicle(driver, entered);
  // The clock stands at 1 March 2027. A permit that ran out on 28 February is refused, while the
  // licence that expires on 1 March itself is accepted just below.
  expect(refusal(() => saveLicence(driver, { ...licence, prdp_expiry: '2027-02-28' }))).toBe(
    'LICENCE_DETAILS_INVALID',
  );
  saveLicence(driver, licence);
  send(driver, 'DRIVER_LICENCE');
  const statuses = () => {
    const { vehicle_specifications, driver_licence_prdp } = read(driver).checklist;
    return [vehicle_specifications.status, driver_licence_prdp.status];
  };

  reject(driver, 'vehicle', 'The colour is wrong.');
  reject(driver, 'DRIVER_LICENCE', 'The number is wrong.');
  // Saving the same values again doesn't clear a rejection; the reviewer would see nothing new.
  saveVehicle(driver, entered);
  saveLicence(driver, licence);
  expect(statuses()).toEqual(['REJECTED', 'REJECTED']);
  // The changed colour puts the vehicle back to UPLOADED under its old id, so a correction doesn't
  // make a second vehicle. For the licence, one changed digit does the same.
  expect(saveVehicle(driver, { ...entered, colour: 'Blue' }).vehicle.id).toBe(saved.id);
  saveLicence(driver, { ...licence, driver_licence_number: '12346' });
  expect(statuses()).toEqual(['UPLOADED', 'UPLOADED']);
});

test('a bank account is told by its last digits, and stays when its number is left out', async () => {
  const driver = await newDriver();
  const proof = send(driver, 'PROOF_OF_RESIDENCE');
  // Fills in a complete form whose account number is null; what a test passes in typed is spread
  // last and wins.
  const save = (typed: object) =>
    refusal(() =>
      savePayout(driver, {
        billing_skipped: true,
        billing_company_name: null,
        billing_invoice_email: null,
        billing_address: null,
        billing_cipc_code: null,
        billing_vat_number: null,
        issuer_type: 'INDIVIDUAL',
        issuer_legal_name: 'Sipho Dlamini',
        issuer_registered_address: '12 Church Street',
        proof_of_address_document_id: proof,
        bank_name: 'Ubuntu Bank',
        account_recipient_name: 'S Dlamini',
        bank_account_number: null,
        universal_branch_code: '123456',
        account_type: 'SAVINGS',
        ...typed,
      }),
    );
  expect(save({})).toBe('PAYOUT_ACCOUNT_DETAILS_INVALID');
  expect(save({ bank_account_number: '9876543210' })).toBeUndefined();
  // The name changes while the number is null, and the stored number stays: its last digits are
  // still 3210 below.
  expect(save({ account_recipient_name: 'Sipho Dlamini' })).toBeUndefined();
  const { computed, payout_account } = read(driver);
  expect(computed.payout_complete).toBe(true);
  expect(payout_account).toMatchObject({
    account_number_last4: '3210',
    account_holder_name: 'Sipho Dlamini',
  });
  // Searches the whole state as text, so the full number may not turn up in any field.
  expect(JSON.stringify(read(driver))).not.toContain('9876543210');

  reject(driver, 'PROOF_OF_RESIDENCE', 'Too old.');
  // The form is one that was accepted before; the rejected proof is what stops it now.
  expect(save({})).toBe('VALID_PROOF_OF_ADDRESS_REQUIRED');
});

test('the assessment is passed with six right answers, and a wrong one costs 45 seconds of reading', async () => {
  // This object belongs to the application, and the calls below change it in place, so their order
  // matters.
  const { safety } = applicationOf(await newDriver());
  expect(refusal(() => startAssessment(safety))).toBe('SAFETY_BRIEFING_REQUIRED');
  for (const card of [1, 2, 3, 4, 5]) readCard(safety, card);

  // Questions count from 1 and the list from 0, hence the minus one. Without a letter it gives the
  // right answer.
  const say = (attempt_id: string | undefined, question: number, letter?: string) =>
    answer(safety, { attempt_id, question, answer: letter ?? questions[question - 1]?.right });
  const first = startAssessment(safety).attempt.id;
  say(first, 1);
  // The first answer moved the attempt on to question 2, so question 1 takes another answer only
  // after stepBack.
  expect(refusal(() => say(first, 1))).toBe('ASSESSMENT_ATTEMPT_NOT_ACTIVE');
  expect(stepBack(safety, { attempt_id: first })).toMatchObject({
    question: { question: 1 },
    selected_answer: questions[0]?.right,
  });
  say(first, 1);
  const wrong = questions[1]?.right === 'A' ? 'B' : 'A';
  expect(say(first, 2, wrong)).toMatchObject({ correct: false, review_card: questions[1]?.card });

  // Of the 45 seconds 15 are read before the pause. The ten minutes that follow don't count, so
  // starting is refused and resuming leaves 45 - 15 = 30.
  time += 15_000;
  turnClock(safety, 'pause');
  time += 600_000;
  expect(refusal(() => startAssessment(safety))).toBe('SAFETY_REVIEW_TIME_REQUIRED');
  expect(turnClock(safety, 'resume')).toEqual({ review_time_remaining_seconds: 30 });
  time += 30_000;
  const second = startAssessment(safety);
  expect(second.question.question).toBe(1);
  // The answers have to go in order, and map runs them so; the last one carries the result.
  const last = [1, 2, 3, 4, 5, 6].map((question) => say(second.attempt.id, question)).at(-1);
  expect(last).toMatchObject({ passed: true });
  // The way back from the summary leads here, and on again.
  expect(startAssessment(safety)).toMatchObject({ question: { question: 6 } });
  // The letter is A whether or not it's right, since a passed attempt is expected to stay passed.
  expect(say(second.attempt.id, 6, 'A')).toMatchObject({ passed: true });
});
