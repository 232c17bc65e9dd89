import { fakeBackend } from '../../core/fakeBackend';
import type { LocalFile, SendOptions } from '../../platform/files/picture';
import { chooseFile } from './choose';
import { documentDelivery } from './documents';
import { createFileDesk } from './fileDesk';

const mockDeleted: string[] = [];
let mockPicked: () => Promise<LocalFile | null> = async () => null;
let mockSend: (watch: SendOptions) => Promise<number> = async () => 204;
jest.mock('../../platform/files/localFiles', () => ({
  deleteFile: (uri: string) => mockDeleted.push(uri),
  pickDocument: () => mockPicked(),
  sendFile: (_address: string, _file: object, _headers: object, watch: SendOptions) => mockSend(watch),
  interruptedPhoto: async () => null,
}));

const file = { uri: 'file:///a', fileName: 'a.pdf', mimeType: 'application/pdf', size: 900 };
const sign = 'POST /v1/driver/onboarding/uploads/sign';
const complete = 'POST /v1/driver/onboarding/uploads/complete';
const upload = { signed_url: 'https://files.test/a', path: 'u1/a', max_bytes: 1000 };

beforeEach(() => {
  mockSend = async () => 204;
  mockDeleted.length = 0;
});

function open(answers: Parameters<typeof fakeBackend>[0]) {
  const backend = fakeBackend(answers);
  const files = createFileDesk(backend.api);
  const send = (type = 'CRIMINAL_SCREENING', details = {}) =>
    files.send([documentDelivery(backend.api, 'DRIVER_DOCUMENT', type, file, details)]);
  return { ...backend, files, send };
}

test('a file is signed for, sent and recorded with what belongs to it', async () => {
  const sent: unknown[] = [];
  const keep = (answer: object) => (body: unknown) => {
    sent.push(body);
    return answer;
  };
  const { send } = open({ [sign]: keep({ upload }), [complete]: keep({ document: { id: 'd1' } }) });
  const details = { provider: 'HURU', provider_reference: null };
  expect(await send('CRIMINAL_SCREENING', details)).toEqual([{ document: { id: 'd1' } }]);
  const what = { kind: 'DRIVER_DOCUMENT', document_type: 'CRIMINAL_SCREENING' };
  const named = { mime_type: 'application/pdf', file_name: 'a.pdf' };
  expect(sent).toEqual([
    { ...what, ...named },
    { ...what, ...named, storage_path: 'u1/a', ...details },
  ]);
});

test.each<[string, object, () => Promise<number>, string]>([
  ['no address', { upload: {} }, async () => 200, 'SIGNED_UPLOAD_URL_MISSING'],
  ['a refusal', { upload }, async () => 403, 'SIGNED_UPLOAD_FAILED:403'],
  ['no connection', { upload }, () => Promise.reject(new Error('offline')), 'SIGNED_UPLOAD_FAILED:0'],
  ['too many bytes', { upload: { ...upload, max_bytes: 899 } }, async () => 200, 'FILE_TOO_LARGE'],
])('after %s nothing is recorded', async (_, answer, store, code) => {
  mockSend = store;
  const { send, calls } = open({ [sign]: answer, [complete]: {} });
  await expect(send()).rejects.toThrow(code);
  expect(calls).toEqual([sign]);
});

test.each([
  ['a lost answer', 503, [sign, complete, complete]],
  ['a refusal', 409, [sign, complete, sign, complete]],
])('after %s the next save carries only what it must', async (_, failure, expected) => {
  const { send, answers, calls } = open({ [sign]: { upload }, [complete]: failure });
  await expect(send()).rejects.toThrow();
  answers[complete] = { document: { id: 'd1' } };
  await send();
  await send();
  expect(calls).toEqual(expected);
});

test('a file that moves may take as long as it likes; one that stands still ends', async () => {
  jest.useFakeTimers();
  const { send, files } = open({ [sign]: { upload }, [complete]: {} });
  mockSend = ({ signal, onMoved }) =>
    new Promise((done) => {
      for (const minute of [1, 2, 3]) setTimeout(() => onMoved(300 * minute), minute * 60_000);
      signal.addEventListener('abort', () => done(0));
    });
  const ends = expect(send()).rejects.toThrow('SIGNED_UPLOAD_FAILED:0');
  await jest.advanceTimersByTimeAsync(3.5 * 60_000);
  expect(files.get()).toBe(1);
  await jest.advanceTimersByTimeAsync(2 * 60_000);
  await ends;
  expect(files.get()).toBeNull();
  jest.useRealTimers();
});

test('a file whose driver left while it was sent is not recorded for the next one', async () => {
  const { api, send, calls } = open({
    [sign]: { upload },
    [complete]: {},
    'POST /v1/auth/login': { user: { id: 'u2' }, session: { access_token: 'b', refresh_token: 'b' } },
  });
  mockSend = async () => {
    await api.clear();
    await api.login('next@example.com', 'password');
    return 200;
  };
  await expect(send('PASSPORT')).rejects.toMatchObject({ code: 'SESSION_CHANGED' });
  expect(calls).not.toContain(complete);
});

test('a form that closes stops what it was sending', async () => {
  const { files, send, calls } = open({ [sign]: { upload }, [complete]: {} });
  mockSend = ({ signal }) =>
    new Promise((done) => {
      signal.addEventListener('abort', () => done(200));
      files.close();
    });
  await expect(send()).rejects.toThrow('UPLOAD_NOT_CONFIRMED');
  expect(calls).toEqual([sign]);
});

test('a file that was recorded as its form closed has arrived', async () => {
  const { files, send } = open({
    [sign]: { upload },
    [complete]: () => {
      files.close();
      return {};
    },
  });
  mockSend = async () => 200;
  await expect(send()).resolves.toHaveLength(1);
});

test('nothing stays on the phone once its form has closed, not even what arrives later', async () => {
  const { files } = open({});
  mockPicked = async () => file;
  expect(await chooseFile(files, 'document')).toMatchObject({ uri: 'file:///a' });
  expect(mockDeleted).toEqual([]);

  let arrive = (_: LocalFile) => {};
  mockPicked = () => new Promise((done) => (arrive = done));
  const late = chooseFile(files, 'document');
  expect(files.isPreparing()).toBe(true);
  files.close();
  arrive({ ...file, uri: 'file:///late' });
  expect(await late).toBeNull();
  expect(mockDeleted).toEqual(['file:///a', 'file:///late']);
});

test('of two files for the same place the later choice counts, whichever arrives first', async () => {
  const { files } = open({});
  const arrivals: ((chosen: LocalFile) => void)[] = [];
  mockPicked = () => new Promise((done) => arrivals.push(done));
  const chosen = [chooseFile(files, 'document'), chooseFile(files, 'document')];
  arrivals[1]?.({ ...file, fileName: 'second' });
  arrivals[0]?.({ ...file, fileName: 'first' });
  expect((await Promise.all(chosen)).map((each) => each?.fileName)).toEqual([undefined, 'second']);
  expect(files.isPreparing()).toBe(false);
});
