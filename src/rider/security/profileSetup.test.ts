import { ApiClient } from '../../core/apiClient';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { prepareDeviceCredential, readDeviceCredential } from './deviceCredential';
import { loadProfileSetup, validateProfileSetup } from './profileSetup';

jest.mock('../../core/build', () => ({
  appApi: { base: 'https://api.test' },
  hosts: { files: 'files.test' },
}));

const saved = { status: 'SAVED', id: '0B5ADE59-8F9C-4D8B-9C5D-0C8A6F0C1111', url: 'https://files.test/a' };
const bound = {
  current_device_bound: true,
  registered: true,
  recovery_required: false,
  recovery_status: null,
};
const free = { ...bound, current_device_bound: false, registered: false };
const record = (photo: object, device: object, completed: unknown, more: object = {}) => ({
  ...{ ok: true, contract: 'VURO_PROFILE_SETUP_1', ready: true, photo, device, completed },
  ...more,
});

test.each<[string, ReturnType<typeof record>, boolean]>([
  ['complete', record(saved, bound, true), true],
  ['new', record({ status: 'MISSING', url: '' }, free, false), true],
  ['rejected, with its reason', record({ status: 'REJECTED', reason: 'Blurred' }, bound, false), true],
  ['bound elsewhere', record(saved, { ...free, registered: true, recovery_required: true }, false), true],
  ['complete without its flag', record(saved, bound, false), false],
  ['a flag without the photo', record({ status: 'MISSING' }, bound, true), false],
  ['bound, yet to be recovered', record(saved, { ...bound, recovery_required: true }, true), false],
  ['bound, yet not registered', record(saved, { ...bound, registered: false }, true), false],
  ['no recovery status', record(saved, { ...bound, recovery_status: undefined }, true), false],
  ['a saved photo without address', record({ ...saved, url: '' }, bound, true), false],
  ['a saved photo under no id', record({ ...saved, id: '7' }, bound, true), false],
  [
    'a photo from elsewhere',
    record({ status: 'MISSING', url: 'https://files.test.evil/a' }, free, false),
    false,
  ],
  ['a photo behind a user part', record({ ...saved, url: 'https://files.test@evil/a' }, bound, true), false],
  ['not ready', record(saved, bound, true, { ready: false }), false],
])('%s', (_, answer, accepted) => {
  const check = () => validateProfileSetup(answer);
  if (accepted) expect(check()).toEqual(answer);
  else expect(check).toThrow('PROFILE_SETUP_UNAVAILABLE');
});

const key = (userId: string) => `vuro.rider.profile-device.v1.${userId}`;

test('calls at one moment share one new credential, which stays', async () => {
  const [one, other] = await Promise.all([prepareDeviceCredential('a'), prepareDeviceCredential('a')]);
  expect(other).toBe(one);
  expect(one).toEqual({
    device_id: expect.stringMatching(/^[\da-f-]{36}$/),
    device_secret: expect.stringMatching(/^[\da-f]{64}$/),
  });
  expect(await prepareDeviceCredential('a')).toEqual(one);
  expect(await prepareDeviceCredential('b')).not.toEqual(one);
});

test('a damaged credential is replaced only on request, and never sent', async () => {
  const damaged = JSON.stringify({ ...(await prepareDeviceCredential('c')), device_secret: 'F'.repeat(64) });
  await writeLocalValue(key('c'), damaged);
  await expect(readDeviceCredential('c')).rejects.toThrow('Use device recovery.');
  await expect(prepareDeviceCredential('c')).rejects.toThrow('Use device recovery.');
  expect(await readLocalValue(key('c'))).toBe(damaged);

  const sent: unknown[] = [];
  const fetcher = (async (_: string, { body }: RequestInit) => {
    sent.push(JSON.parse(String(body)));
    return {
      ok: true,
      status: 200,
      headers: new Headers(),
      text: async () => JSON.stringify(record(saved, bound, true)),
    };
  }) as unknown as typeof fetch;
  const api = new ApiClient('https://api.test', { get: async () => null, set: async () => {} }, fetcher);
  await expect(loadProfileSetup(api)).rejects.toMatchObject({ code: 'SIGN_IN_REQUIRED' });
  api.session = { user: { id: 'c' }, access_token: 'a', refresh_token: 'r', expires_at: Date.now() };
  await loadProfileSetup(api);
  const replaced = await prepareDeviceCredential('c', { replaceUnreadable: true });
  await loadProfileSetup(api);
  expect(sent).toEqual([{}, replaced]);
});
