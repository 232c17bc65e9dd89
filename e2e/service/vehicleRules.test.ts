import './inMemory.ts';
import { expect, test } from '@playwright/test';
import { makeAccount } from '../../service/accounts.ts';
import { setClock } from '../../service/core/clock.ts';
import { Refusal } from '../../service/core/refusal.ts';
import { receiveUpload, signUpload } from '../../service/core/uploads.ts';
import { payOut } from '../../service/money/payouts.ts';
import { changePayout } from '../../service/onboarding/accountChanges.ts';
import { checklistOf } from '../../service/onboarding/checklist.ts';
import '../../service/onboarding/decisions.ts';
import {
  addPaper,
  changeVehicle,
  enterVehicle,
  findVehicle,
  neverApproved,
  removeVehicle,
  saveDraft,
  sentBack,
  submitPapers,
  vehicleRecord,
  vehiclesOf,
} from '../../service/onboarding/ownVehicles.ts';
import { accountOf } from '../../service/onboarding/payoutAccounts.ts';
import { papersOf, submitReplacement } from '../../service/onboarding/replacements.ts';
import { missingOf } from '../../service/onboarding/vehiclePapers.ts';
import { approve, reject } from '../../service/reviews.ts';
import { goOnline } from '../../service/trip/duty.ts';
import { chooseVehicle, preferencesOf } from '../../service/trip/preferences.ts';
import { vehicleOf } from '../../service/trip/vehicles.ts';
import type { User } from '../../service/world.ts';

test.beforeAll(() => setClock(() => Date.parse('2027-03-01T10:00:00Z')));

const refusal = (act: () => unknown) => {
  try {
    return act();
  } catch (error) {
    if (error instanceof Refusal) return error.code;
    throw error;
  }
};
const newDriver = async () => (await makeAccount('active')).user;
const here = { lat: -25.74, lng: 28.23, accuracy_meters: 10 };

function carry(driver: User) {
  const { signed_url, path } = signUpload('https://x', driver.id, 'application/pdf');
  const [, , , , id = '', secret = ''] = signed_url.split('/');
  receiveUpload(id, secret, { type: 'application/pdf', bytes: Buffer.from('%PDF-1') });
  return path;
}
function send(driver: User, vehicle_id: string, document_type: string, more: object = {}) {
  const sent = { vehicle_id, document_type, file_name: 'a.pdf', storage_path: carry(driver), ...more };
  // A phone that lost the answer asks again.
  expect(addPaper(driver, sent).id).toBe(addPaper(driver, sent).id);
}

let made = 0;
const corolla = () => ({
  make: 'Toyota',
  model: 'Corolla',
  colour: 'White',
  registration_number: `ZZ ${10 + ++made} ZZ GP`,
  model_year: 2023,
  vehicle_style: 'Sedan',
  passenger_capacity: 4,
});
const shown = (driver: User, id: string) => vehicleRecord(driver, findVehicle(driver, id), 'https://x');

function sendAll(driver: User, id: string) {
  for (const type of ['REGISTRATION_CERTIFICATE', 'LICENCE_DISC', 'DEKRA_REPORT']) send(driver, id, type);
  send(driver, id, 'INSURANCE', { provider: 'Ubuntu Cover' });
  send(driver, id, 'OTHER', { provider: 'VURO_VEHICLE_OPERATING_LICENCE' });
  for (const photo_view of ['FRONT', 'REAR', 'LEFT_SIDE', 'RIGHT_SIDE'])
    send(driver, id, 'VEHICLE_PHOTOS', { photo_view });
}

test('a new vehicle is driven once all its papers were sent and approved', async () => {
  const driver = await newDriver();
  const details = corolla();
  const draft = saveDraft(driver, { details: { make: 'Toyota' } });
  const { id } = enterVehicle(driver, { details, draft_id: draft.id });
  expect(enterVehicle(driver, { details }).id).toBe(id);
  expect(refusal(() => submitPapers(driver, id))).toBe('VEHICLE_DOCUMENTS_INCOMPLETE');
  expect(refusal(() => chooseVehicle(driver, id))).toBe('VEHICLE_NOT_FOUND');
  sendAll(driver, id);
  expect(missingOf(findVehicle(driver, id).papers)).toEqual([]);
  submitPapers(driver, id);
  expect(shown(driver, id)).toMatchObject({ vehicle_status: 'PENDING', can_go_online: false });
  approve(driver, 'vehicle');
  expect(shown(driver, id)).toMatchObject({ vehicle_status: 'APPROVED', can_go_online: true });
  chooseVehicle(driver, id);
  expect(vehicleOf(driver)).toMatchObject({ registration_number: details.registration_number });
});

test('a vehicle that was never approved stands among the others, and says what is to be mended', async () => {
  const driver = await newDriver();
  const details = corolla();
  const { id } = enterVehicle(driver, { details });
  const own = { id, plate: details.registration_number, selectable: false };
  expect(neverApproved(driver)).toMatchObject([{ ...own, status: 'Pending approval' }]);
  send(driver, id, 'LICENCE_DISC');
  reject(driver, 'vehicle', 'It is blurred.');
  expect(neverApproved(driver)).toMatchObject([{ ...own, status: 'Needs correction' }]);
  expect(sentBack(driver, id)).toContainEqual(
    expect.objectContaining({ document_type: 'LICENCE_DISC', rejection_reason: 'It is blurred.' }),
  );
  approve(driver, 'vehicle', details.registration_number);
  expect(neverApproved(driver)).toEqual([]);
});

test('money goes to the old bank account until the new one is approved', async () => {
  const driver = await newDriver();
  const before = accountOf(driver)?.account_number.slice(-4);
  const entered = { account_holder_name: 'S', bank_name: 'New Bank', account_type: 'SAVINGS' };
  const change = (bank_account_number: string) =>
    changePayout(driver, { ...entered, branch_code: '654321', bank_account_number });
  const paidTo = () => payOut(driver, 'PAID')?.account_last4;
  change('62000001111');
  reject(driver, 'PAYOUT_ACCOUNT', 'It isn’t in your name.');
  expect(accountOf(driver)?.account_number.slice(-4)).toBe(before);
  change('62000002222');
  // Without a number, the one that was typed last stays.
  change('');
  expect(accountOf(driver)).toMatchObject({ bank_name: 'New Bank', account_number: '62000002222' });
  expect(paidTo()).toBe(before);
  approve(driver, 'PAYOUT_ACCOUNT');
  expect(paidTo()).toBe('2222');
});

test('a new paper takes no vehicle off the road; a changed plate does, until it is approved', async () => {
  const driver = await newDriver();
  const [own] = vehiclesOf(driver);
  const id = own?.id ?? '';
  send(driver, id, 'LICENCE_DISC');
  reject(driver, 'vehicle', 'It is blurred.');
  expect(shown(driver, id).can_go_online).toBe(true);
  goOnline(driver, here);
  const details = corolla();
  expect(refusal(() => changeVehicle(driver, id, { details }))).toBe('DRIVER_MUST_BE_OFFLINE');

  const other = await newDriver();
  const [car, ...more] = vehiclesOf(other);
  for (const { id } of more) removeVehicle(other, id);
  changeVehicle(other, car?.id ?? '', { details });
  expect(refusal(() => goOnline(other, here))).toBe('DRIVER_VEHICLE_REVIEW_REQUIRED');
  expect(vehicleOf(other).registration_number).not.toBe(details.registration_number);
  approve(other, 'vehicle', details.registration_number);
  goOnline(other, here);
  expect(vehicleOf(other).registration_number).toBe(details.registration_number);
});

test('a plate belongs to one driver, and who removes the last vehicle drives none', async () => {
  const [driver, other] = [await newDriver(), await newDriver()];
  const details = corolla();
  enterVehicle(driver, { details });
  const again = { ...details, registration_number: details.registration_number.replaceAll(' ', '') };
  expect(refusal(() => enterVehicle(other, { details: again }))).toBe('VEHICLE_ALREADY_REGISTERED');
  const red = { ...details, colour: 'Red' };
  expect(refusal(() => enterVehicle(driver, { details: red }))).toBe('VEHICLE_ALREADY_REGISTERED');
  for (const { id } of vehiclesOf(other)) removeVehicle(other, id);
  expect(vehiclesOf(other)).toEqual([]);
  expect(preferencesOf(other).vehicles).toEqual([]);
  expect(refusal(() => goOnline(other, here))).toBe('DRIVER_VEHICLE_REQUIRED');
});

test('the approved permit counts until the new one is approved', async () => {
  const driver = await newDriver();
  const permit = { document_type: 'PRDP', file_name: 'a.pdf', expires_at: '2031-05-31' };
  const permits = () =>
    papersOf(driver)
      .filter(({ document_type }) => document_type === 'PRDP')
      .map(({ status, expires_at }) => [status, expires_at]);
  const before = permits();
  submitReplacement(driver, { ...permit, storage_path: carry(driver) });
  expect(permits()).toEqual([...before, ['UPLOADED', '2031-05-31']]);
  reject(driver, 'PRDP', 'Too dark.');
  submitReplacement(driver, { ...permit, storage_path: carry(driver) });
  approve(driver, 'PRDP');
  expect(permits()).toEqual([['APPROVED', '2031-05-31']]);
  submitReplacement(driver, { document_type: 'PROFILE_PHOTO', storage_path: carry(driver) });
  expect(papersOf(driver).at(-1)).toMatchObject({
    status: 'UPLOADED',
    uploaded_at: '2027-03-01T10:00:00.000Z',
  });
});

test('the checklist counts what was sent anew, and what has expired', async () => {
  const driver = await newDriver();
  const stands = (code: string) => checklistOf(driver).find((item) => item.code === code);
  const paper = (document_type: string) =>
    submitReplacement(driver, {
      document_type,
      file_name: 'a.pdf',
      expires_at: '2033-05-31',
      storage_path: carry(driver),
    });
  vehiclesOf(driver);
  reject(driver, 'CRIMINAL_SCREENING', 'It is too old.');
  expect(stands('CRIMINAL_SCREENING')).toMatchObject({ complete: false, detail: 'It is too old.' });
  paper('CRIMINAL_SCREENING');
  approve(driver, 'CRIMINAL_SCREENING');
  expect(stands('CRIMINAL_SCREENING')?.complete).toBe(true);

  setClock(() => Date.parse('2032-01-01T10:00:00Z'));
  try {
    expect(stands('DRIVER_LICENCE')).toMatchObject({ complete: false, detail: 'This document has expired.' });
    paper('PRDP');
    expect(stands('PRDP')).toMatchObject({ complete: false, detail: 'Sent, and waiting for review.' });
  } finally {
    setClock(() => Date.parse('2027-03-01T10:00:00Z'));
  }
});
