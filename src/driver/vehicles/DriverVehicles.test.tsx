import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState, DeviceEventEmitter } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import type { LocalFile } from '../../platform/files/picture';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverVehiclesPhase } from './DriverVehicles';
import { sampleVehicle } from './sampleVehicle';

let mockPicked: LocalFile | null = null;
jest.mock('../../platform/files/localFiles', () => ({
  deleteFile: () => undefined,
  pickPhoto: async () => mockPicked,
  sendFile: async () => 0,
}));

const path = '/v1/driver/portal/phase/vehicles';
const draft = {
  id: 'd1',
  details: {
    make: 'Toyota',
    model: 'Corolla',
    colour: 'White',
    registration_number: 'zz 12 zz gp',
    model_year: 2023,
    vehicle_style: 'Sedan',
    passenger_capacity: 4,
  },
};
const entered = { ...sampleVehicle, id: 'v9', registration_number: 'ZZ 12 ZZ GP', vehicle_status: 'PENDING' };

async function open(vehicles: object[] = [sampleVehicle]) {
  AppState.currentState = 'active';
  const backend = fakeBackend({
    [`GET ${path}`]: { vehicles, drafts: [draft] },
    'GET /v1/driver/onboarding/options': {},
    'GET /v1/driver/portal/vehicle-review/v9': { documents: [] },
    [`POST ${path}`]: { vehicle: { id: 'v9' } },
  });
  await render(
    <LayerHost>
      <DriverVehiclesPhase api={backend.api} />
    </LayerHost>,
  );
  await settle();
  return backend;
}
const settle = () => act(async () => new Promise(setImmediate));
const press = async (name: string | RegExp) => {
  await fireEvent.press(screen.getAllByRole('button', { name }).at(-1) as never);
  await settle();
};
const back = async () => {
  await act(async () => void DeviceEventEmitter.emit('hardwareBackPress'));
  await settle();
};

test('a vehicle whose answer was lost is found in the list, and isn’t entered twice', async () => {
  const { answers, calls } = await open();
  await press(/^Continue Editing Draft/);
  answers[`POST ${path}`] = 503;
  await press('Continue to Vehicle Documents');
  answers[`GET ${path}`] = { vehicles: [sampleVehicle, entered], drafts: [] };
  await press('Refresh before resubmitting');
  screen.getByText('Step 2 of 2 — Vehicle Documentation');
  expect(screen.queryByRole('alert')).toBeNull();
  expect(calls.filter((call) => call === `POST ${path}`)).toHaveLength(1);
});

test('a photo that doesn’t arrive leaves the vehicle saved, and says so', async () => {
  await open();
  mockPicked = { uri: 'file:///a', fileName: 'a.jpg', mimeType: 'image/jpeg', size: 9 };
  await press(/^Continue Editing Draft/);
  await press('Choose representative photo');
  await press('Continue to Vehicle Documents');
  screen.getByText(/^Vehicle saved for review, but the optional image was not confirmed/);
  screen.getByText('Step 2 of 2 — Vehicle Documentation');
});

test('what was entered isn’t left without a question, and an untouched form is', async () => {
  await open();
  await press('+ Add Vehicle');
  await back();
  screen.getByText('My Vehicles');
  await press('+ Add Vehicle');
  await fireEvent.changeText(screen.getByLabelText('Registration Number'), 'ZZ');
  await back();
  await press('Keep Editing');
  expect(screen.getByLabelText('Registration Number').props.value).toBe('ZZ');
  await back();
  await press('Discard Changes');
  screen.getByText('My Vehicles');
  // From here the page around it leads back.
  expect(screen.queryByRole('button', { name: 'Back' })).toBeNull();
});

test('a removal whose answer was lost is said to be done once the vehicle is gone', async () => {
  const { answers } = await open([{ ...sampleVehicle, owner_user_id: 'u1' }]);
  await press(/^Vehicle options/);
  await press('Remove Vehicle');
  answers[`DELETE ${path}/v1`] = 503;
  answers[`GET ${path}`] = { vehicles: [], drafts: [] };
  await press('Remove Vehicle');
  screen.getByText('No vehicles added yet');
  screen.getByText(/^Vehicle removed/);
  expect(screen.queryByRole('alert')).toBeNull();
});

test('after a lost answer nothing takes the way on away', async () => {
  const { answers } = await open();
  await press(/^Continue Editing Draft/);
  await fireEvent.changeText(screen.getByLabelText('Registration Number'), 'ZZ 13 ZZ GP');
  answers[`POST ${path}`] = 503;
  await press('Continue to Vehicle Documents');
  await back();
  await press('Save Draft');
  await press('Refresh before resubmitting');
  answers[`POST ${path}`] = { vehicle: { id: 'v9' } };
  await press('Continue to Vehicle Documents');
  screen.getByText('Step 2 of 2 — Vehicle Documentation');
});

test.each([
  ['new', '+ Add Vehicle', { id: 'd2', details: { make: '' } }],
  ['changed', /^Continue Editing Draft/, draft],
])(
  'a %s draft whose answer was lost is gone on with, and isn’t kept twice',
  async (_, way, { id, details }) => {
    const { answers } = await open();
    await press(way);
    await fireEvent.changeText(screen.getByLabelText('Registration Number'), 'ZZ 77');
    answers[`POST ${path}/draft`] = 503;
    await press('Save as Draft');
    const kept = { id, details: { ...details, registration_number: 'ZZ 77' } };
    answers[`GET ${path}`] = { vehicles: [], drafts: [kept] };
    await press('Refresh before resubmitting');
    screen.getByText(/^Draft saved/);
    screen.getByText('My Vehicles');
  },
);

test('whoever discards entries whose answer was lost isn’t told that they are still there', async () => {
  const { answers } = await open();
  await press('+ Add Vehicle');
  await fireEvent.changeText(screen.getByLabelText('Registration Number'), 'ZZ 77');
  answers[`POST ${path}/draft`] = 503;
  await press('Save as Draft');
  await back();
  await press('Discard Changes');
  screen.getByText('My Vehicles');
  expect(screen.queryByRole('alert')).toBeNull();
});

test('a change whose answer was lost is sent again only if it never arrived', async () => {
  const own = { ...sampleVehicle, owner_user_id: 'u1' };
  const { answers, calls } = await open([own]);
  const change = `PATCH ${path}/v1`;
  answers[change] = 503;
  await press(/^Vehicle options/);
  await press('Edit Vehicle');
  await press('Select Vehicle Colour');
  await press('Red');
  await press('Continue to Vehicle Documents');
  await press('Refresh before resubmitting');
  screen.getByText(/^Nothing has arrived yet/);
  await press('Continue to Vehicle Documents');
  answers[`GET ${path}`] = { vehicles: [{ ...own, colour: 'Red' }], drafts: [] };
  await press('Refresh before resubmitting');
  screen.getByText('Step 2 of 2 — Vehicle Documentation');
  expect(calls.filter((call) => !call.startsWith('GET'))).toEqual([change, change]);
});

test('a vehicle that stood in the list before is none that has arrived', async () => {
  const { answers } = await open([entered]);
  await press(/^Continue Editing Draft/);
  answers[`POST ${path}`] = 503;
  await press('Continue to Vehicle Documents');
  await press('Refresh before resubmitting');
  screen.getByText(/^Nothing has arrived yet/);
});

test('a change to a vehicle undoes none that was made elsewhere', async () => {
  const own = { ...sampleVehicle, owner_user_id: 'u1' };
  const sent: unknown[] = [];
  const { answers } = await open([own]);
  answers[`PATCH ${path}/v1`] = (body) => sent.push(Object(body).details) && { vehicle: { id: 'v1' } };
  await press(/^Vehicle options/);
  await press('Edit Vehicle');
  await press('Select Vehicle Colour');
  await press('Red');
  answers[`GET ${path}`] = { vehicles: [{ ...own, registration_number: 'NEW 1 GP' }], drafts: [] };
  await press('Continue to Vehicle Documents');
  screen.getByText(/^These details have changed elsewhere/);
  await press('Continue to Vehicle Documents');
  expect(sent).toMatchObject([{ colour: 'Red', registration_number: 'NEW 1 GP' }]);
});

test('whoever has just submitted a vehicle isn’t told to submit it', async () => {
  const { answers } = await open([{ ...sampleVehicle, owner_user_id: 'u1' }]);
  const review = '/v1/driver/portal/vehicle-review/v1';
  answers[`GET ${review}`] = { documents: [], missing: [] };
  answers[`POST ${review}/submit`] = { confirmed: true };
  await press(/^Toyota/);
  await press('Manage Vehicle Documents');
  await press('Submit Vehicle for Approval');
  await press('Submit for Review');
  await press('Go to My Vehicles');
  screen.getByText('My Vehicles');
  expect(screen.queryByText(/Submit them when/)).toBeNull();
});

test('a vehicle is said to need its approval until it has it', async () => {
  const { answers } = await open();
  await press(/^Continue Editing Draft/);
  answers[`GET ${path}`] = { vehicles: [entered], drafts: [] };
  await press('Continue to Vehicle Documents');
  screen.getByText(/must be approved before/);
  answers[`GET ${path}`] = { vehicles: [{ ...entered, vehicle_status: 'APPROVED' }], drafts: [] };
  await act(async () => requestScreenRefresh());
  await settle();
  expect(screen.queryByText(/must be approved before/)).toBeNull();
});
