import { fakeBackend } from '../core/fakeBackend';
import { readDriverPhoto } from './driverPhoto';
import { atStart } from './rootState';

test('an answer from before a sign-out never becomes the next driver’s profile', async () => {
  let answerPortal = (_: object) => {};
  const { api } = fakeBackend({
    'GET /v1/me': { ok: true, roles: ['DRIVER'], profile: { display_name: 'Sipho' } },
    'GET /v1/driver/portal/account': () => new Promise<object>((done) => (answerPortal = done)),
  });
  const read = readDriverPhoto(api);
  await new Promise(setImmediate);
  await api.clear();
  answerPortal({});
  expect((await read)(atStart('driver'))).toEqual({});
});
