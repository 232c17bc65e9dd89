import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import type { Answer } from '../../core/apiClient';
import { fakeBackend } from '../../core/fakeBackend';
import type { LocalFile } from '../../platform/files/picture';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverOnboardingScreen } from './DriverOnboardingScreen';
import { onboardingState } from './onboardingState';

const file = (name: string): LocalFile => ({
  uri: `file:///${name}`,
  fileName: name,
  mimeType: 'image/jpeg',
  size: 9,
});
/** What the driver chooses, and the answers of the file store, one after another. */
let mockPicked: (LocalFile | Promise<LocalFile>)[];
let mockStore: (number | Promise<number>)[];
jest.mock('../../platform/files/localFiles', () => ({
  deleteFile: () => undefined,
  pickDocument: async () => mockPicked.shift() ?? null,
  interruptedPhoto: async () => null,
  sendFile: async () => mockStore.shift() ?? 200,
}));

type Sent = { file_name: string; document_group_id?: string };

async function open(state: (recorded: Sent[]) => Answer) {
  const recorded: Sent[] = [];
  const { api, answers } = fakeBackend({
    'GET /v1/driver/onboarding/state': () => state(recorded),
    'PUT /v1/driver/onboarding/licence-details': {},
    'PATCH /v1/driver/onboarding/documents/d1/metadata': {},
    'POST /v1/driver/onboarding/uploads/sign': {
      upload: { signed_url: 'https://files.test/a', path: 'u1/a' },
    },
    'POST /v1/driver/onboarding/uploads/complete': (sent) => {
      recorded.push(sent as Sent);
      return { document: { id: 'd' } };
    },
  });
  await render(
    <LayerHost>
      <DriverOnboardingScreen
        api={api}
        initialState={onboardingState(state(recorded))}
        onRefreshAccount={async () => undefined}
      />
    </LayerHost>,
  );
  await settle();
  return { recorded, answers };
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

test('a licence card that is still being read from the phone is not dropped by the save', async () => {
  let read = (_: LocalFile) => {};
  mockPicked = [new Promise((done) => (read = done))];
  mockStore = [];
  const { recorded } = await open(() => ({
    driver: {
      driver_licence_number: '12',
      driver_licence_expiry: '2031-05-31',
      prdp_number: '34',
      prdp_expiry: '2031-05-31',
    },
    checklist: { driver_licence_prdp: { status: 'UPLOADED', document: { id: 'd1', file_name: 'old' } } },
  }));
  await press(/^Driver’s Licence Card/);
  await press('Upload');
  await press('Save details');
  screen.getByRole('button', { name: 'Preparing…' });
  read(file('new'));
  await settle();
  expect(recorded).toMatchObject([{ file_name: 'new' }]);
});

test('a wrong document whose upload was left doesn’t replace the right one that was sent after it', async () => {
  let arrive = (_: number) => {};
  mockPicked = [file('wrong'), file('right')];
  mockStore = [new Promise((done) => (arrive = done))];
  const { recorded } = await open(() => ({}));
  const stop = async () => {
    await back();
    await press('Stop and go back');
  };
  for (const leave of [stop, settle]) {
    await press(/^Background Check/);
    await press('Upload');
    await press('Save document');
    await leave();
  }
  arrive(200);
  await settle();
  expect(recorded.at(-1)?.file_name).toBe('right');
});

test('half a passport doesn’t pass for a whole one after a second try that failed, too', async () => {
  mockPicked = [file('one'), file('two'), file('two again')];
  mockStore = [200, 0];
  const { answers } = await open(([first]) =>
    first
      ? { checklist: { identity_document: { status: 'UPLOADED', document: { id: 'd1', ...first } } } }
      : {},
  );
  await press(/^Identity Document/);
  await press('Upload');
  await press('Add another page');
  await press('Upload');
  await press('Save document');
  await press('Remove page 2');
  await press('Add another page');
  await press('Upload');
  answers['POST /v1/driver/onboarding/uploads/sign'] = 503;
  await press('Save document');
  await back();
  screen.getByText(/^Not all pages have arrived/);
});
