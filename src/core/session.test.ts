import * as SecureStore from 'expo-secure-store';
import { readLocalValue, writeLocalValue } from './localStore';
import { sessionStore } from './session';

const key = 'vuro.rider.session.v1';
const whole = {
  user: { id: 'u1', plan: 'x' },
  access_token: 'a',
  refresh_token: 'r',
  expires_at: 1,
  more: 2,
};

test.each([
  ['a whole session, with all that it holds', whole, whole],
  [
    'one without a usable address',
    { ...whole, user: { id: 'u1', email: null } },
    { ...whole, user: { id: 'u1' } },
  ],
  ['one without a refresh token', { ...whole, refresh_token: undefined }, null],
  ['one whose expiry is a text', { ...whole, expires_at: '1' }, null],
])('%s', async (_, saved, read) => {
  await writeLocalValue(key, JSON.stringify(saved));
  expect(await sessionStore('rider').get()).toEqual(read);
  expect((await readLocalValue(key)) === null).toBe(read === null);
});

test('what is no record at all is dropped', async () => {
  await writeLocalValue(key, '{"user":');
  expect([await sessionStore('rider').get(), await readLocalValue(key)]).toEqual([null, null]);
});

test('a driver’s position is reported with the screen locked, so the session can be read then', async () => {
  const { lockPhone } = SecureStore as unknown as typeof import('../__mocks__/expo-secure-store');
  const store = sessionStore('driver');
  await store.set(whole);
  lockPhone(true);
  expect(await store.get()).toEqual(whole);
  lockPhone(false);
});
