import { fakeBackend } from '../../../core/fakeBackend';
import { readLocalValue } from '../../../core/localStore';
import type { LocalFile } from '../../../platform/picture';
import { beginStep, chooseFile, type UploadDetails, uploadOnboardingFile } from './files';

const mockDeleted: string[] = [];
let mockPicked: () => Promise<LocalFile | null> = async () => null;
let mockSend: () => Promise<number> = async () => 204;
jest.mock('../../../platform/localFiles', () => ({
  deleteFile: (uri: string) => mockDeleted.push(uri),
  pickDocument: () => mockPicked(),
  sendFile: () => mockSend(),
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

test('a file is signed for, sent and recorded with what belongs to it', async () => {
  const sent: unknown[] = [];
  const keep = (answer: object) => (body: unknown) => {
    sent.push(body);
    return answer;
  };
  const { api } = fakeBackend({ [sign]: keep({ upload }), [complete]: keep({ document: { id: 'd1' } }) });
  const details = { provider: 'HURU', provider_reference: null };
  const answer = await uploadOnboardingFile(api, 'DRIVER_DOCUMENT', 'CRIMINAL_SCREENING', file, details);
  expect(answer.document).toEqual({ id: 'd1' });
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
])('after %s nothing is recorded', async (_, answer, send, code) => {
  mockSend = send;
  const { api, calls } = fakeBackend({ [sign]: answer, [complete]: {} });
  await expect(uploadOnboardingFile(api, 'DRIVER_DOCUMENT', 'INSURANCE', file)).rejects.toThrow(code);
  expect(calls).toEqual([sign]);
});

test('a file whose driver left while it was sent is not recorded for the next one', async () => {
  const { api, calls } = fakeBackend({
    [sign]: { upload },
    [complete]: {},
    'POST /v1/auth/login': { user: { id: 'u2' }, session: { access_token: 'b', refresh_token: 'b' } },
  });
  mockSend = async () => {
    await api.clear();
    await api.login('next@example.com', 'password');
    return 200;
  };
  const sending = uploadOnboardingFile(api, 'DRIVER_DOCUMENT', 'PASSPORT', file);
  await expect(sending).rejects.toMatchObject({ code: 'SESSION_CHANGED' });
  expect(calls).not.toContain(complete);
});

test('a page whose step was left while it was sent joins no other pages; a single document is still saved', async () => {
  const { api, calls } = fakeBackend({ [sign]: { upload }, [complete]: {} });
  const leave = (details?: UploadDetails) => {
    const end = beginStep({ owner: 'u1', step: 'IDENTITY' });
    mockSend = async () => {
      end();
      expect(mockDeleted).toEqual([]);
      return 200;
    };
    return uploadOnboardingFile(api, 'DRIVER_DOCUMENT', 'PASSPORT', file, details);
  };
  await expect(leave({ document_group_id: 'g1', page_number: 1 })).rejects.toThrow('UPLOAD_NOT_CONFIRMED');
  expect(calls).toEqual([sign]);
  expect(mockDeleted.splice(0)).toEqual(['file:///a']);
  await leave();
  expect(calls).toContain(complete);
});

test('nothing stays on the phone once its step has closed, not even what arrives later', async () => {
  const end = beginStep({ owner: 'u1', step: 'IDENTITY' });
  mockPicked = async () => file;
  expect(await chooseFile()).toMatchObject({ uri: 'file:///a' });
  expect(mockDeleted).toEqual([]);

  let arrive = (_: LocalFile) => {};
  mockPicked = () => new Promise((done) => (arrive = done));
  const late = chooseFile();
  await new Promise(setImmediate);
  expect(await readLocalValue('vuro.driver.onboarding.pick.v1')).toContain('IDENTITY');
  end();
  arrive({ ...file, uri: 'file:///late' });
  expect(await late).toBeNull();
  expect(mockDeleted).toEqual(['file:///a', 'file:///late']);
  expect(await readLocalValue('vuro.driver.onboarding.pick.v1')).toBeNull();
});
