import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { fakeBackend } from '../../../core/fakeBackend';
import { readLocalValue, writeLocalValue } from '../../../core/localStore';
import type { LocalFile } from '../../../platform/files/picture';
import { LayerHost } from '../../../ui/layers/LayerHost';
import { onboardingState } from '../onboardingState';
import { BackgroundScreen } from './BackgroundScreen';
import { IdentityScreen } from './IdentityScreen';
import { InspectionScreen } from './InspectionScreen';
import { LicenceScreen } from './LicenceScreen';
import { OperatingScreen } from './OperatingScreen';
import { PayoutScreen } from './PayoutScreen';
import { PENDING_VEHICLE_PHOTO_KEY, photoViews } from './pendingPick';
import { VehicleScreen } from './VehicleScreen';

const file = (name: string): LocalFile => ({
  uri: `file:///${name}`,
  fileName: name,
  mimeType: 'image/jpeg',
  size: 9,
});
let mockPicked: LocalFile[] = [];
let mockInterrupted: LocalFile | null = null;
/** The answers of the file store, one after another; then it takes everything. */
let mockStore: (number | Promise<number>)[] = [];
jest.mock('../../../platform/files/localFiles', () => ({
  deleteFile: () => undefined,
  pickDocument: async () => mockPicked.shift() ?? null,
  pickPhoto: async () => mockPicked.shift() ?? null,
  interruptedPhoto: async () => mockInterrupted,
  sendFile: async () => mockStore.shift() ?? 200,
}));

type Sent = Record<string, unknown>;

async function open(step: (props: Omit<Parameters<typeof IdentityScreen>[0], 'state'>) => ReactNode) {
  const recorded: Sent[] = [];
  const keep = (sent: unknown) => {
    recorded.push(sent as Sent);
    return {};
  };
  const { api, calls, answers } = fakeBackend({
    'PUT /v1/driver/onboarding/licence-details': keep,
    'PUT /v1/driver/onboarding/payout-invoicing': keep,
    'PATCH /v1/driver/onboarding/documents/d1/metadata': keep,
    'PATCH /v1/driver/onboarding/vehicle-documents/d1/metadata': keep,
    'POST /v1/driver/onboarding/uploads/sign': {
      upload: { signed_url: 'https://files.test/a', path: 'u1/a' },
    },
    'POST /v1/driver/onboarding/uploads/complete': (sent) => {
      recorded.push(sent as Sent);
      return { document: { id: 'd1' } };
    },
    'PUT /v1/driver/onboarding/vehicle': { vehicle: { id: 'v1' } },
  });
  const done = jest.fn(async () => undefined);
  await render(<LayerHost>{step({ api, onBack: () => undefined, onDone: done })}</LayerHost>);
  await act(async () => {});
  return { recorded, calls, answers, done };
}
const application = 'GET /v1/driver/onboarding/state';
const press = async (name: string) => {
  await fireEvent.press(screen.getByRole('button', { name }));
  await act(async () => new Promise(setImmediate));
};

test('the pages of a passport arrive as one document, also over a line that breaks between them', async () => {
  mockPicked = [file('one'), file('two'), file('three')];
  mockStore = [200, 0];
  const { recorded, done } = await open((props) => <IdentityScreen {...props} state={onboardingState({})} />);
  await press('Save document');
  screen.getByText('Capture or upload your identity document before saving.');
  await press('Upload');
  for (const _ of [2, 3]) {
    await press('Add another page');
    await press('Upload');
  }
  await press('Remove page 2');
  screen.getByText('Page 2 · three');

  await press('Save document');
  screen.getByText('We couldn’t save that file. Check your connection and try again.');
  expect(done).not.toHaveBeenCalled();
  await press('Save document');
  expect(done).toHaveBeenCalledTimes(1);
  expect(recorded).toMatchObject([
    { file_name: 'one', page_number: 1 },
    { file_name: 'three', page_number: 2, document_group_id: recorded[0]?.document_group_id },
  ]);
});

test('another kind of document is saved only with pages of its own', async () => {
  mockPicked = [file('passport')];
  const document = { id: 'd1', document_type: 'ID_DOCUMENT', file_name: 'card' };
  const state = onboardingState({ checklist: { identity_document: { document } } });
  const { recorded, done } = await open((props) => <IdentityScreen {...props} state={state} />);
  screen.getByText('card');
  await press('Document type: Identity Document');
  await press('Passport');
  expect(screen.queryByText('card')).toBeNull();
  await press('Save document');
  screen.getByText('Capture or upload your passport before saving.');
  expect(done).not.toHaveBeenCalled();
  await press('Upload');
  await press('Save document');
  expect(recorded).toMatchObject([{ file_name: 'passport', document_type: 'PASSPORT' }]);
  expect(done).toHaveBeenCalledTimes(1);
});

test('the photo that was being chosen when the app ended takes its place, and only new photos are sent', async () => {
  mockInterrupted = file('found');
  await writeLocalValue(PENDING_VEHICLE_PHOTO_KEY, 'REAR');
  const vehicle = {
    make: 'Toyota',
    model: 'Avanza',
    model_year: 2024,
    passenger_capacity: 6,
    colour: 'White',
    registration_number: 'AB 12 CD GP',
    vehicle_style: 'MPV',
  };
  const views = Object.fromEntries(
    photoViews.map((view) => [view, view === 'REAR' ? 'MISSING' : 'UPLOADED']),
  );
  const held = { vehicle, checklist: { vehicle_photos: { views } } };
  const state = onboardingState(held);
  const { recorded, done, answers } = await open((props) => <VehicleScreen {...props} state={state} />);
  answers[application] = held;
  expect(await readLocalValue(PENDING_VEHICLE_PHOTO_KEY)).toBeNull();
  await press('Save vehicle');
  expect(recorded).toMatchObject([{ file_name: 'found', photo_view: 'REAR', vehicle_id: 'v1' }]);
  expect(done).toHaveBeenCalledTimes(1);
});

const licence = { driver_licence_number: '12', driver_licence_expiry: '2031-05-31', prdp_number: '34' };

test('a correction undoes none that was made on another phone', async () => {
  const checklist = { driver_licence_prdp: { document: { id: 'd1', file_name: 'scan' } } };
  const state = onboardingState({ driver: licence, checklist });
  const { recorded, answers } = await open((props) => <LicenceScreen {...props} state={state} />);
  await fireEvent.changeText(screen.getByLabelText('PrDP Expiry Date'), '31052029');
  answers[application] = { driver: { ...licence, driver_licence_number: '13' }, checklist };
  await press('Save details');
  screen.getByText(/^These details have changed elsewhere/);
  expect(recorded).toEqual([]);
  await press('Save details');
  expect(recorded).toMatchObject([{ driver_licence_number: '13', prdp_expiry: '2029-05-31' }]);
});

test.each([
  [
    'background_check',
    BackgroundScreen,
    async () => {
      await press('Report provider: HURU');
      await press('PostNet');
      await press('Save document');
    },
    { provider: 'POSTNET', provider_reference: null },
  ],
  [
    'operating_licence_or_receipt',
    OperatingScreen,
    async () => {
      await press('Document submitted: Operating Licence');
      await press('Operating Licence Receipt');
      await press('Save document');
    },
    { submission_label: 'RECEIPT' },
  ],
  [
    'vehicle_safety_roadworthy',
    InspectionScreen,
    async () => {
      await fireEvent.press(screen.getByRole('radio', { name: 'DEKRA Shuttle Vehicle Inspection' }));
      await press('Save document');
      screen.getByText('Enter the inspection issue date.');
      await fireEvent.changeText(screen.getByLabelText('Issue date'), '03112026');
      await press('Save document');
    },
    { inspection_type: 'DEKRA_SHUTTLE_VEHICLE_INSPECTION', issued_at: '2026-11-03' },
  ],
  [
    'driver_licence_prdp',
    LicenceScreen,
    async () => {
      await fireEvent.changeText(screen.getByLabelText('PrDP Expiry Date'), '31052029');
      await press('Save details');
    },
    {
      driver_licence_number: '12',
      driver_licence_expiry: '2031-05-31',
      prdp_number: '34',
      prdp_expiry: '2029-05-31',
    },
  ],
])(
  'a correction of the details of %s is saved without sending the document again',
  async (item, Step, correct, details) => {
    const held = {
      driver: licence,
      vehicle: { id: 'v1' },
      checklist: { [item]: { document: { id: 'd1', file_name: 'scan' } } },
    };
    // Another phone has sent the same document again since.
    const before = { ...held, checklist: { [item]: { document: { id: 'd0', file_name: 'scan' } } } };
    const state = onboardingState(before);
    const { recorded, done, answers } = await open((props) => <Step {...props} state={state} />);
    answers[application] = held;
    await correct();
    expect(recorded).toEqual([details]);
    expect(done).toHaveBeenCalledTimes(1);
  },
);

const payout = {
  invoice_profile: { issuer_legal_name: 'Sipho Dlamini', issuer_registered_address: '12 Church Street' },
  payout_account: {
    id: 'p1',
    bank_name: 'Ubuntu Bank',
    account_holder_name: 'S',
    account_number_last4: '7890',
    branch_code: '123456',
  },
};

test('the number of a bank account that was changed on another phone isn’t joined to the old bank', async () => {
  const proof = (id: string) => [{ id, document_type: 'PROOF_OF_RESIDENCE', status: 'UPLOADED' }];
  const state = onboardingState({ ...payout, documents: proof('d1') });
  const { recorded, answers } = await open((props) => <PayoutScreen {...props} state={state} />);
  await press('Invoice Issuer Information, Required');
  await fireEvent.changeText(screen.getByLabelText(/^Legal/), 'Dlamini Rides');
  answers[application] = {
    ...payout,
    documents: proof('d2'),
    payout_account: {
      ...payout.payout_account,
      bank_name: 'New Bank',
      account_number_last4: '5544',
      branch_code: '654321',
    },
  };
  await press('Next: Safety Briefing');
  screen.getByText(/^These details have changed elsewhere/);
  await press('Payout Account Details, Required');
  screen.getByPlaceholderText('Re-enter account ending 5544');
  await press('Next: Safety Briefing');
  expect(recorded).toMatchObject([
    {
      issuer_legal_name: 'Dlamini Rides',
      proof_of_address_document_id: 'd2',
      bank_name: 'New Bank',
      universal_branch_code: '654321',
    },
  ]);
});

test('a bank account is not saved any more by somebody who left while the proof of address was sent', async () => {
  mockPicked = [file('bill')];
  let arrive = (_: number) => {};
  mockStore = [new Promise((done) => (arrive = done))];
  const state = onboardingState(payout);
  const { recorded, calls, answers } = await open((props) => <PayoutScreen {...props} state={state} />);
  answers[application] = payout;
  await press('Invoice Issuer Information, Required');
  await press('Upload');
  await press('Next: Safety Briefing');
  expect(calls).toContain('POST /v1/driver/onboarding/uploads/sign');
  await screen.unmount();
  await act(async () => {
    arrive(200);
    await new Promise(setImmediate);
  });
  expect(recorded).toEqual([]);
  expect(calls).not.toContain('PUT /v1/driver/onboarding/payout-invoicing');
});

test('a document that came back without a reason says so where it is replaced, with all of its pages', async () => {
  mockPicked = [file('one')];
  const item = { status: 'REJECTED', document: { id: 'd1', file_name: 'old', status: 'REJECTED' } };
  const state = onboardingState({ checklist: { identity_document: item } });
  await open((props) => <IdentityScreen {...props} state={state} />);
  screen.getByText('Reviewer note: Check what you sent, and send it again.');
  expect(screen.queryByText(/Add every page/)).toBeNull();
  await press('Upload');
  screen.getByText(/Add every page/);
});

test('a vehicle photo that was not chosen after all leads nobody back at the next start', async () => {
  mockPicked = [];
  await open((props) => <VehicleScreen {...props} state={onboardingState({})} />);
  await press('Left side');
  await press('Upload');
  expect(await readLocalValue(PENDING_VEHICLE_PHOTO_KEY)).toBeNull();
});

test('what is neither a PDF nor a picture is refused before anybody looks at it', async () => {
  mockPicked = [{ ...file('passport.html'), mimeType: 'application/octet-stream' }, file('passport.jpg')];
  await open((props) => <IdentityScreen {...props} state={onboardingState({})} />);
  await press('Upload');
  screen.getByText(/^This file could not be prepared/);
  expect(screen.queryByText('passport.html')).toBeNull();
  await press('Upload');
  screen.getByText('passport.jpg');
  expect(screen.queryByText(/^This file could not be prepared/)).toBeNull();
});
