import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { lostAnswer } from '../../../core/apiError';
import { fakeBackend } from '../../../core/fakeBackend';
import { LayerHost } from '../../../ui/layers/LayerHost';
import { sampleAccount } from '../sampleAccount';
import { DriverPortalAccount } from './DriverPortalAccount';

const read = 'GET /v1/driver/portal/account';
const photo = { uri: 'file:///me.jpg', fileName: 'me.jpg', mimeType: 'image/jpeg', size: 9 };
let mockPick = async () => photo;
jest.mock('../../../platform/files/localFiles', () => ({
  deleteFile: () => undefined,
  pickPhoto: () => mockPick(),
  sendFile: async () => 200,
}));
jest.mock('../../../platform/permissions', () => ({ askPermission: async () => ({ status: 'granted' }) }));
jest.mock('../../../ui/pictures/LiveSelfie', () => {
  const { Press } = jest.requireActual('../../../ui/base/Press');
  const { Layer } = jest.requireActual('../../../ui/layers/Layer');
  return {
    LiveSelfie: ({ onTaken }: { onTaken: (picture: object) => void }) => (
      <Layer label="Camera">
        <Press label="Take it" onPress={() => onTaken({ uri: 'file:///now.jpg', mimeType: 'image/jpeg' })} />
      </Layer>
    ),
  };
});
AppState.currentState = 'active';

async function open(answers: Parameters<typeof fakeBackend>[0]) {
  const backend = fakeBackend({ [read]: sampleAccount, ...answers });
  const changed = jest.fn();
  await render(
    <LayerHost>
      <DriverPortalAccount api={backend.api} onManageVehicles={changed} onProfileChanged={changed} />
    </LayerHost>,
  );
  return { ...backend, changed, writes: () => backend.calls.filter((call) => !call.startsWith('GET')) };
}
const press = async (name: string) => {
  await fireEvent.press(screen.getByRole('button', { name }));
  await act(async () => new Promise(setImmediate));
};
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);

test('only the names that changed are sent, and none when nothing did', async () => {
  const sent: unknown[] = [];
  const { changed, writes } = await open({ 'PATCH /v1/me': (body) => sent.push(body) && {} });
  await press('Edit Personal Profile');
  await press('Save changes');
  expect(writes()).toEqual([]);
  expect(screen.getByText('Changes saved.')).toBeVisible();
  expect(changed).toHaveBeenCalledTimes(1);

  await press('Edit Personal Profile');
  await type('Display name', ' Sipho ');
  await press('Save changes');
  expect(sent).toEqual([{ display_name: 'Sipho' }]);
});

test('a name that did arrive with a lost answer can be taken back', async () => {
  const sent: unknown[] = [];
  const { answers } = await open({ 'PATCH /v1/me': 503 });
  const { profile } = sampleAccount;
  await press('Edit Personal Profile');
  await type('Display name', 'Themba');
  await press('Save changes');
  answers[read] = { ...sampleAccount, profile: { ...profile, display_name: 'Themba' } };
  await press('Check saved details');
  answers['PATCH /v1/me'] = (body) => sent.push(body) && {};
  await type('Display name', `${profile.display_name}`);
  await press('Save changes');
  expect(sent).toEqual([{ display_name: profile.display_name }]);
});

test('after a lost answer nothing is sent again before the account was read', async () => {
  const { answers, writes } = await open({
    'PATCH /v1/driver/portal/payout': () => Promise.reject(lostAnswer()),
  });
  await press('Edit Payout Information');
  await type('Bank name', 'Other Bank');
  await press('Save changes');
  expect(screen.queryByText('Save changes')).toBeNull();

  answers[read] = 500;
  await press('Check saved details');
  expect(screen.getByText('Check saved details')).toBeVisible();
  answers[read] = sampleAccount;
  await press('Check saved details');
  expect(screen.getByLabelText('Bank name')).toHaveProp('value', 'Other Bank');
  await press('Save changes');
  expect(writes()).toHaveLength(2);
});

test('whoever leaves a form whose answer was lost reads what is saved', async () => {
  const { answers } = await open({ 'PATCH /v1/driver/portal/issuer': 503 });
  const { invoice_profile: issuer } = sampleAccount;
  await press('Edit Invoice Issuer Information');
  await type('Issuer name', 'Dlamini Rides');
  await press('Save changes');
  answers[read] = { ...sampleAccount, invoice_profile: { ...issuer, issuer_legal_name: 'Dlamini Rides' } };
  await press('Cancel');
  expect(screen.getByText('Dlamini Rides')).toBeVisible();
});

test('a form that opens right after a save holds what was saved', async () => {
  const { answers } = await open({
    'PATCH /v1/driver/portal/payout'() {
      answers[read] = 500;
      return {};
    },
  });
  const account = (bank_name: string) => ({
    ...sampleAccount,
    payout_account: { ...sampleAccount.payout_account, bank_name },
  });
  await press('Edit Payout Information');
  await type('New bank account number (leave blank to retain existing)', '62000001234');
  await press('Save changes');
  await press('Edit Payout Information');
  expect(screen.queryByLabelText('Bank name')).toBeNull();
  let arrive = () => {};
  answers[read] = () =>
    new Promise((done) => {
      arrive = () => done(account('New Bank'));
    });
  await press('Edit Payout Information');
  expect(screen.getByText('Loading your account…')).toBeVisible();
  await act(async () => arrive());
  expect(screen.getByLabelText('Bank name')).toHaveProp('value', 'New Bank');
});

test('what is being saved can’t be changed meanwhile', async () => {
  let arrive = () => {};
  await open({
    'PATCH /v1/driver/portal/payout': () =>
      new Promise((done) => {
        arrive = () => done({});
      }),
  });
  const branch = 'Branch code (6 digits)';
  await press('Edit Payout Information');
  await type(branch, '470001');
  await press('Save changes');
  await type(branch, '470010');
  expect(screen.getByLabelText(branch)).toHaveProp('value', '470001');
  await act(async () => arrive());
});

test.each([
  ['the kept number stays with its bank', 'Bank name', 'Third Bank', 'New Bank', ''],
  [
    'a new number with the bank beside it',
    'New bank account number (leave blank to retain existing)',
    '62000001234',
    'Ubuntu Bank',
    '62000001234',
  ],
])('after a change on another phone the form says so, and %s', async (_, label, text, bank, number) => {
  const sent: unknown[] = [];
  const { answers } = await open({ 'PATCH /v1/driver/portal/payout': (body) => sent.push(body) && {} });
  const changed = { bank_name: 'New Bank', account_type: 'CHEQUE', account_holder_name: 'Sipho T Dlamini' };
  await press('Edit Payout Information');
  await type(label, text);
  answers[read] = { ...sampleAccount, payout_account: { ...sampleAccount.payout_account, ...changed } };
  await press('Save changes');
  screen.getByText(/^These details have changed elsewhere/);
  expect(sent).toEqual([]);
  await press('Save changes');
  expect(sent).toMatchObject([
    { account_holder_name: 'Sipho T Dlamini', bank_name: bank, bank_account_number: number },
  ]);
});

test('what was typed stays when something else of it was changed on another phone', async () => {
  const sent: unknown[] = [];
  const { answers } = await open({ 'PATCH /v1/driver/portal/issuer': (body) => sent.push(body) && {} });
  const { invoice_profile: issuer } = sampleAccount;
  await press('Edit Invoice Issuer Information');
  await type('Issuer name', 'Dlamini Rides');
  answers[read] = { ...sampleAccount, invoice_profile: { ...issuer, issuer_type: 'COMPANY' } };
  await press('Save changes');
  await press('Save changes');
  expect(sent).toEqual([{ ...issuer, issuer_type: 'COMPANY', issuer_legal_name: 'Dlamini Rides' }]);
});

test('a change to another part of the account keeps nobody from saving this one', async () => {
  const { answers, writes } = await open({ 'PATCH /v1/driver/portal/payout': {} });
  await press('Edit Payout Information');
  await type('Account recipient', 'S Dlamini');
  answers[read] = { ...sampleAccount, profile: { ...sampleAccount.profile, display_name: 'Themba' } };
  await press('Save changes');
  expect(writes()).toHaveLength(1);
});

test('a photo that isn’t confirmed is sent anew', async () => {
  const path = '/v1/driver/portal/profile-image';
  const { answers, writes } = await open({
    [`POST ${path}/sign`]: { upload: { signed_url: 'https://own.files.test/a', path: 'u1/a' } },
    [`POST ${path}`]: {},
  });
  await press('Change image');
  await press('Submit for review');
  expect(screen.getByText('Choose a photo first.')).toBeVisible();
  await press('Choose or take a photo');
  await press('Choose from gallery');
  await press('Submit for review');
  expect(screen.getByText(/could not complete that action/)).toBeVisible();
  answers[`POST ${path}`] = { submitted_for_review: true };
  await press('Submit for review');
  expect(writes()).toHaveLength(4);
  expect(screen.getByText(/^Photo submitted for review/)).toBeVisible();
});

test('a photo taken after a gallery that never answered is sent at once', async () => {
  const path = '/v1/driver/portal/profile-image';
  await open({
    [`POST ${path}/sign`]: { upload: { signed_url: 'https://own.files.test/a', path: 'u1/a' } },
    [`POST ${path}`]: { submitted_for_review: true },
  });
  mockPick = () => new Promise(() => undefined);
  await press('Change image');
  await press('Choose or take a photo');
  await press('Choose from gallery');
  await press('Choose or take a photo');
  await press('Take photo');
  await press('Take it');
  await press('Submit for review');
  screen.getByText(/^Photo submitted for review/);
});
