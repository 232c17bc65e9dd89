import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { readCourierPending } from './pending';

const body = {
  fixed_quote_id: '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b11',
  request_id: '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b12',
  consent_version: 'VURO_COURIER_CASH_TEST_BOOKING_V1',
};

test.each<[string, object]>([
  ['with an odd id', { userId: 'u1', body: { ...body, request_id: 'r1' } }],
  ['without its terms', { userId: 'u1', body: { ...body, consent_version: undefined } }],
  ['of somebody else', { userId: 'u2', body }],
])('a saved request %s needs checking, and stays', async (_, record) => {
  const key = 'vuro.rider.courier.pending.u1';
  await writeLocalValue(key, JSON.stringify({ userId: 'u1', body }));
  expect(await readCourierPending('u1')).toEqual({ userId: 'u1', body });
  await writeLocalValue(key, JSON.stringify(record));
  await expect(readCourierPending('u1')).rejects.toThrow('The saved Courier request needs checking.');
  expect(await readLocalValue(key)).toBe(JSON.stringify(record));
});
