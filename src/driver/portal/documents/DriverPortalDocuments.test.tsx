import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../../core/fakeBackend';
import type { LocalFile } from '../../../platform/files/picture';
import { LayerHost } from '../../../ui/layers/LayerHost';
import { DriverPortalDocuments } from './DriverPortalDocuments';
import { replacementProblem } from './replacement';

let mockPicked: LocalFile | null = null;
let mockStore = 200;
jest.mock('../../../platform/files/localFiles', () => ({
  deleteFile: () => undefined,
  pickDocument: async () => mockPicked,
  sendFile: async () => mockStore,
}));

const file = { uri: 'file:///a', fileName: 'permit.pdf', mimeType: 'application/pdf', size: 900 };
const documents = 'GET /v1/driver/portal/phase/documents';
const submit = 'POST /v1/driver/portal/phase/documents/submit';
const approved = { id: 'd1', document_type: 'PRDP', status: 'APPROVED' };
const pending = {
  ...approved,
  id: 'd2',
  status: 'PENDING',
  file_name: 'permit.pdf',
  expires_at: '2031-05-31',
};

async function open() {
  AppState.currentState = 'active';
  mockPicked = file;
  mockStore = 200;
  const backend = fakeBackend({
    [documents]: { documents: [approved] },
    'GET /v1/driver/portal/account': {},
    'POST /v1/driver/onboarding/uploads/sign': {
      upload: { signed_url: 'https://own.files.test/a', path: 'u1/a' },
    },
  });
  await render(
    <LayerHost>
      <DriverPortalDocuments api={backend.api} />
    </LayerHost>,
  );
  await screen.findByText('Approved');
  await press('Upload New PrDP');
  await press('Choose file');
  await fireEvent.changeText(screen.getByLabelText('Document expiry date'), '20310531');
  return backend;
}
const press = async (name: string) => {
  await fireEvent.press(screen.getAllByRole('button', { name }).at(-1) as never);
  await act(async () => new Promise(setImmediate));
};

test.each([
  ['', pending],
  [', also where these have no names', { ...pending, file_name: null }],
])(
  'a permit whose answer was lost is found among the documents%s, and isn’t sent again',
  async (_, arrived) => {
    const { answers, calls } = await open();
    answers[submit] = 503;
    await press('Submit for review');
    answers[documents] = { documents: [approved, arrived] };
    await press('Check submission status');
    screen.getByText(/^Submitted for review/);
    expect(calls.filter((call) => call === submit)).toHaveLength(1);
  },
);

test('one that never arrived can be sent again once that is known', async () => {
  const { answers } = await open();
  answers[submit] = 503;
  await press('Submit for review');
  expect(screen.queryByRole('button', { name: 'Submit for review' })).toBeNull();
  // Only an earlier one is there, with another date.
  answers[documents] = { documents: [approved, { ...pending, expires_at: '2030-05-31' }] };
  await press('Check submission status');
  screen.getByText('Check your refreshed documents before submitting the same file again.');
  const sent: object[] = [];
  answers[submit] = (body) => {
    sent.push(body as object);
    return { confirmed: true };
  };
  await press('Submit for review');
  expect(sent).toMatchObject([{ document_type: 'PRDP', storage_path: 'u1/a', expires_at: '2031-05-31' }]);
  screen.getByText(/^Submitted for review/);
});

test('one that the service didn’t take is carried anew, not only named again', async () => {
  const { answers, calls } = await open();
  answers[submit] = { confirmed: false };
  await press('Submit for review');
  await press('Submit for review');
  expect(calls.filter((call) => call.endsWith('/sign'))).toHaveLength(2);
});

test('nothing is sent to a place that isn’t the company’s own', async () => {
  const { answers, calls } = await open();
  answers['POST /v1/driver/onboarding/uploads/sign'] = {
    upload: { signed_url: 'https://elsewhere.test/a', path: 'u1/a' },
  };
  await press('Submit for review');
  screen.getByText(/^We could not complete that action/);
  expect(calls).not.toContain(submit);
});

test.each([
  ['PROFILE_PHOTO', {}, '', /^Choose a supported/],
  ['PROFILE_PHOTO', { mimeType: 'image/jpeg' }, '', /^$/],
  ['PRDP', { size: 20_971_521 }, '2031-05-31', /20 MB/],
  ['PRDP', {}, '2031-02-30', /^Enter a valid/],
  ['PRDP', {}, '2026-05-31', /^Enter a valid/],
  ['PRDP', {}, '2031-05-31', /^$/],
] as const)('a new %s %j that ends on "%s"', (type, more, expires, problem) => {
  jest.useFakeTimers({ now: Date.parse('2027-03-10T12:00:00Z') });
  expect(replacementProblem(type, { ...file, ...more }, expires)).toMatch(problem);
  jest.useRealTimers();
});
