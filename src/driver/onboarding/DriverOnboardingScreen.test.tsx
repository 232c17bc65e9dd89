import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useEffect, useState } from 'react';
import { AppState, DeviceEventEmitter, Text } from 'react-native';
import type { Answer } from '../../core/apiClient';
import { fakeBackend } from '../../core/fakeBackend';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { LayerHost } from '../../ui/layers/LayerHost';
import { takeInterruptedPhoto } from '../files/choose';
import { createFileDesk } from '../files/fileDesk';
import { DriverOnboardingScreen } from './DriverOnboardingScreen';
import { onboardingState } from './onboardingState';
import { PENDING_VEHICLE_PHOTO_KEY } from './papers/pendingPick';
import { beginPages, endPages } from './sentPages';

let mockPhoto: object | null = null;
const mockDeleted: string[] = [];
jest.mock('../../platform/files/localFiles', () => ({
  interruptedPhoto: async () => mockPhoto,
  deleteFile: (uri: string) => mockDeleted.push(uri),
}));
// The wizard is tested here, not its steps.
function mockStep(name: string) {
  return ({ onDone }: { onDone: () => Promise<void> }) => <Text onPress={() => void onDone()}>{name}</Text>;
}
jest.mock('./papers/IdentityScreen', () => ({ IdentityScreen: mockStep('identity') }));
jest.mock('./papers/VehicleScreen', () => ({ VehicleScreen: MockVehicle }));
function MockVehicle() {
  const [found, setFound] = useState(false);
  useEffect(
    () =>
      void takeInterruptedPhoto(createFileDesk(fakeBackend({}).api), 'REAR').then((photo) =>
        setFound(photo !== null),
      ),
    [],
  );
  return <Text>{found ? 'vehicle and photo' : 'vehicle'}</Text>;
}

const read = 'GET /v1/driver/onboarding/state';
const checklist = 'Compliance Documents';
const pickKey = 'vuro.driver.onboarding.pick.v1';

beforeEach(() => {
  AppState.currentState = 'active';
  mockPhoto = null;
});

async function open(state: Answer, answer: Parameters<typeof fakeBackend>[0][string] = state) {
  const backend = fakeBackend({ [read]: answer });
  const verify = jest.fn(async () => undefined);
  await render(
    <LayerHost>
      <DriverOnboardingScreen
        api={backend.api}
        initialState={onboardingState(state)}
        onRefreshAccount={verify}
      />
    </LayerHost>,
  );
  await act(async () => {});
  return { ...backend, verify };
}
const press = (name: string) => fireEvent.press(screen.getByText(name));

test.each([
  ['still being filled in', false, 'APPROVED', 'COMPLIANCE', checklist],
  ['submitted, with another one sent back', true, 'REJECTED', 'PAYOUT_AND_INVOICING', checklist],
  ['submitted, without a proof of address', true, 'UPLOADED', 'PAYOUT_AND_INVOICING', /^Payout & Inv/],
  ['submitted, with nothing left to mend', true, 'UPLOADED', 'REVIEW_STATUS', 'Application under review'],
])(
  'after a save, an application that is %s goes on where it should',
  async (_, sent, status, next, title) => {
    await open(
      {},
      {
        computed: { application_submitted: sent, next_step: next },
        checklist: { background_check: { status } },
      },
    );
    await press('Identity Document / Passport');
    await press('identity');
    await screen.findByText(title);
  },
);

test('a save that ends late leads nobody away from the next step', async () => {
  const answers: ((state: object) => void)[] = [];
  await open({}, () => new Promise<object>((done) => answers.push(done)));
  await press('Identity Document / Passport');
  await press('identity');
  await act(async () => void DeviceEventEmitter.emit('hardwareBackPress'));
  await press('Vehicle Specifications');
  await act(async () => {
    for (const answer of answers) answer({});
  });
  screen.getByText('vehicle');
});

test.each([
  ['with its photo found again', { uri: 'file:///p', fileName: '' }, 'u1', 'vehicle and photo', false],
  ['with its photo lost', null, 'u1', 'vehicle', true],
  ['by another driver, whose photo is deleted', { uri: 'file:///p' }, 'u2', checklist, false],
])('a pick that Android interrupted, %s', async (_, photo, owner, step, says) => {
  mockPhoto = photo;
  mockDeleted.length = 0;
  await writeLocalValue(PENDING_VEHICLE_PHOTO_KEY, 'REAR');
  await writeLocalValue(pickKey, JSON.stringify({ owner, step: 'VEHICLE' }));
  await open({});
  await screen.findByText(step, { includeHiddenElements: true });
  expect(Boolean(screen.queryByText('Choose your file again'))).toBe(says);
  expect(mockDeleted).toEqual(owner === 'u2' ? ['file:///p'] : []);
  expect(await readLocalValue(PENDING_VEHICLE_PHOTO_KEY)).toBe(owner === 'u2' ? null : 'REAR');
  await writeLocalValue(PENDING_VEHICLE_PHOTO_KEY, null);
});

test('half a passport doesn’t pass for a whole one, until all pages have arrived', async () => {
  const document = { id: 'd1', document_group_id: 'g1' };
  const state = {
    computed: { next_step: 'PAYOUT_AND_INVOICING', compliance_complete: true },
    checklist: { identity_document: { status: 'UPLOADED', document } },
  };
  await beginPages('g1');
  await open(state);
  await press('OK');
  await act(async () => void DeviceEventEmitter.emit('hardwareBackPress'));
  screen.getByText(/^Not all pages have arrived/);
  await act(endPages);
  await press('Identity Document / Passport');
  await press('identity');
  await screen.findByText(checklist);
  expect(screen.queryByText(/^Not all pages have arrived/)).toBeNull();
});

test('a summary that can’t be submitted leads to what is missing', async () => {
  const state = { computed: { next_step: 'APPLICATION_SUMMARY' } };
  const { answers } = await open(state, { checklist: { background_check: { status: 'REJECTED' } } });
  answers['GET /v1/driver/onboarding/application-summary'] = { can_submit: true };
  answers['POST /v1/driver/onboarding/submit'] = () => {
    answers['GET /v1/driver/onboarding/application-summary'] = { can_submit: false };
    return { ok: false, error: 'DRIVER_APPLICATION_INCOMPLETE' };
  };
  await press('Try again');
  await press('Submit Application');
  await press('Go to the checklist');
  await screen.findByText('Declined');
});

test('a submission whose answer was lost is found again', async () => {
  const state = { computed: { next_step: 'APPLICATION_SUMMARY' } };
  const { answers } = await open(state, { computed: { application_submitted: true } });
  answers['GET /v1/driver/onboarding/application-summary'] = { can_submit: true };
  answers['POST /v1/driver/onboarding/submit'] = 503;
  await press('Try again');
  await press('Submit Application');
  await screen.findByText('Application under review');
});

test.each([{ driver: { driver_status: 'ACTIVE' } }, { computed: { application_submitted: true } }])(
  'from the checklist of %j a way leads back to the review, and each correction to its place',
  async (state) => {
    await open({
      ...state,
      computed: { ...state.computed, next_step: 'REVIEW_STATUS' },
      checklist: { background_check: { status: 'REJECTED' } },
      documents: [{ document_type: 'PROOF_OF_RESIDENCE', status: 'REJECTED', review_note: 'Too old.' }],
    });
    await press('Review requested changes');
    await press('proof of address: Too old.');
    screen.getByText(/^Payout & Inv/);
    const back = () => act(async () => void DeviceEventEmitter.emit('hardwareBackPress'));
    await back();
    screen.getByText(checklist);
    await back();
    screen.getByText('Review requested changes');
  },
);

test('the last step repeats the account check only once the application could be read', async () => {
  const { answers, verify } = await open({ driver: { driver_status: 'ACTIVE' } }, 500);
  await press('Continue');
  await screen.findByText(/^We couldn’t complete that action/);
  expect(verify).not.toHaveBeenCalled();
  answers[read] = { driver: { driver_status: 'ACTIVE' } };
  await press('Continue');
  expect(verify).toHaveBeenCalledTimes(1);
});

test('nothing of the application shows while the app is left', async () => {
  const listeners: ((state: string) => void)[] = [];
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.push(listener as (state: string) => void);
    return { remove: () => undefined };
  });
  await open({});
  const turn = (state: string) =>
    act(async () => {
      for (const hear of listeners) hear(state);
    });
  await turn('inactive');
  screen.getByTestId('curtain');
  await turn('active');
  expect(screen.queryByTestId('curtain')).toBeNull();
});
