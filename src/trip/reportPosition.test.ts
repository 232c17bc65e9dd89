import { fakeBackend } from '../core/fakeBackend';
import { reportPosition } from './reportPosition';

let mockWait = async () => {};
jest.mock('../maps/location', () => ({ currentFix: () => mockWait().then(() => ({ lat: 1, lng: 2 })) }));

test.failing('a position that took long is not reported for whoever signed in meanwhile', async () => {
  const { api, calls } = fakeBackend({
    'POST /v1/auth/login': { user: { id: 'u2' }, session: { access_token: 'b', refresh_token: 'b' } },
    'POST /v1/driver/location': {},
  });
  mockWait = async () => {
    await api.clear();
    await api.login('b@example.com', 'password');
  };
  await reportPosition(api).catch(() => undefined);
  expect(calls).toEqual(['POST /v1/auth/login']);
});
