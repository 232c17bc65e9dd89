import { beginAct } from '../../core/act';
import { fakeBackend } from '../../core/fakeBackend';
import { confirmSelfie } from './driverSelfie';

const selfie = { uri: '', base64: 'AA==', mimeType: 'image/jpeg' as const, fileName: 'a.jpg' };

afterEach(() => void jest.restoreAllMocks());

test.each([
  ['that the file store refused', 403, {}, 'SELFIE_UPLOAD_FAILED'],
  ['that is too large', 413, {}, 'SELFIE_TOO_LARGE'],
  ['that the service didn’t find there', 200, 409, 'REFUSED'],
])('a selfie %s doesn’t pass as saved', async (_, status, complete, code) => {
  const { api } = fakeBackend({
    'POST /v1/driver/onboarding/uploads/sign': { upload: { signed_url: 'https://files.test/a', path: 'a' } },
    'POST /v1/driver/onboarding/uploads/complete': complete,
  });
  jest.spyOn(globalThis, 'fetch').mockResolvedValue({ status } as Response);
  await expect(confirmSelfie(api, beginAct(api), selfie)).rejects.toMatchObject({ code });
});

test('a selfie whose driver left during the upload is not handed to the next one', async () => {
  const { api, calls } = fakeBackend({
    'POST /v1/driver/onboarding/uploads/sign': { upload: { signed_url: 'https://files.test/a', path: 'a' } },
    'POST /v1/auth/login': { user: { id: 'u2' }, session: { access_token: 'b', refresh_token: 'b' } },
  });
  const upload = jest.spyOn(globalThis, 'fetch').mockImplementation(async () => {
    await api.clear();
    await api.login('next@example.com', 'password');
    return { status: 200 } as Response;
  });
  await expect(confirmSelfie(api, beginAct(api), selfie)).rejects.toMatchObject({ code: 'SESSION_CHANGED' });
  expect(upload).toHaveBeenCalledTimes(1);
  expect(calls.at(-1)).toBe('POST /v1/auth/login');
});
