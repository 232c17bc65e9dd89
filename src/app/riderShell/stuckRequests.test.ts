import { ApiError } from '../../core/apiError';
import { fakeStore } from '../../core/fakeStore';
import type { Job } from '../../core/trip';
import { createSavedRequests } from './savedRequests';

const quote = { quote_id: 'q1', payment_method: 'CASH' };
const parcel = {
  fixed_quote_id: '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b11',
  request_id: '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b12',
  consent_version: 'VURO_COURIER_CASH_TEST_BOOKING_V1' as const,
};

/** The saved requests of a rider for whom every ride is booked, and no parcel. */
async function open(store: Parameters<typeof createSavedRequests>[0]['store']) {
  const jobs: Job[] = [];
  const page = (list: Job[]) => ({ jobs: list, next_offset: null });
  const requests = createSavedRequests({
    api: {
      epoch: 1,
      session: { user: { id: 'u1' }, access_token: 'a', refresh_token: 'r', expires_at: 0 },
      async request(path) {
        if (path.includes('courier')) throw new ApiError('COURIER_CONTROLLED_TEST_OFF', 409);
        jobs.push({ id: 'j1', quote_id: 'q1', job_status: 'SEARCHING' } as Job);
        return { ok: true, job: { id: 'j1' } };
      },
    },
    owner: 'u1',
    store,
    refresh: {
      rides: async () => ({ active: page(jobs), recent: page([]), recentLoaded: true, recentError: '' }),
      availability: async () => undefined,
      balance: async () => undefined,
    },
    tell: () => undefined,
  });
  await requests.restore();
  return requests;
}
const whatever = (act: Promise<unknown>) => act.catch(() => undefined);

test.failing('a ride that was booked opens, although the phone can’t delete its request', async () => {
  const phone = fakeStore();
  const requests = await open({
    read: phone.read,
    write: (key, value) =>
      value === null ? Promise.reject(new Error('Could not delete the item')) : phone.write(key, value),
  });
  await whatever(requests.submit(quote));
  expect(requests.get().trip).toMatchObject({ id: 'j1' });
});

test.failing('a parcel whose terms changed with an update of the app doesn’t close all bookings', async () => {
  const phone = fakeStore();
  const body = { ...parcel, consent_version: 'VURO_COURIER_CASH_BOOKING_V0' };
  phone.disk.set('vuro.rider.courier.pending.u1', JSON.stringify({ userId: 'u1', body }));
  expect((await open(phone)).get().restored).toBe(true);
});

test.failing('a parcel that the service takes no more doesn’t keep its sender from riding', async () => {
  const requests = await open(fakeStore());
  await whatever(requests.submitCourier(parcel));
  await whatever(requests.recoverCourier());
  await requests.submit(quote);
  expect(requests.get().trip).toMatchObject({ id: 'j1' });
});
