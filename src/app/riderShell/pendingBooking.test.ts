import { writeLocalValue } from '../../core/localStore';
import { readPending } from './pendingBooking';

const id = '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b11';
const cash = {
  quote_id: id.toUpperCase(),
  family_id: id,
  family_consent_version: 'VURO_FAMILY_HISTORY_1',
  family_sharing_confirmed: true,
  payment_method: 'CASH',
  queue_mode: 'PRIORITY',
  scheduled_pickup_at: '2027-03-01 08:00',
};
const wallet = {
  ...cash,
  quote_id: id,
  payment_method: 'FAMILY_WALLET',
  queue_mode: 'STANDARD',
  scheduled_pickup_at: '2027-03-01T08:00:00+02:00',
  family_funding: {
    request_id: id,
    approval_revision: 1,
    reviewed_amount_cents: 4200,
    currency: 'ZAR',
    terms_version: 'VURO_FAMILY_TRAVELLER_RESERVATION_1',
    confirmed: true,
  },
};
const without = (body: object, key: string) =>
  Object.fromEntries(Object.entries(body).filter(([name]) => name !== key));

test.each<[string, object, boolean]>([
  ['a plain ride, whatever it holds', { quote_id: 'anything' }, true],
  ['a family ride for cash', cash, true],
  ['one for now', without(cash, 'scheduled_pickup_at'), true],
  ['one with a key too many', { ...cash, note: '' }, false],
  ['one without its consent', without(cash, 'family_consent_version'), false],
  ['one with half a family', { quote_id: id, family_id: id }, false],
  ['a ride from the family’s wallet', wallet, true],
  ['one in capitals', { ...wallet, quote_id: cash.quote_id }, false],
  ['one that is both scheduled and at once', { ...wallet, queue_mode: 'PRIORITY' }, false],
  ['one without its funding', without(wallet, 'family_funding'), false],
])('%s', async (_, body, good) => {
  await writeLocalValue('vuro.rider.pending.u1', JSON.stringify({ userId: 'u1', body }));
  const read = readPending('u1');
  if (good) expect(await read).toEqual({ userId: 'u1', body });
  else await expect(read).rejects.toThrow('Your saved Family booking needs checking.');
});

test('another rider’s request is nobody’s here, and stays where it is', async () => {
  const saved = JSON.stringify({ userId: 'u2', body: { family_id: 'x' } });
  await writeLocalValue('vuro.rider.pending.u1', saved);
  expect(await readPending('u1')).toBeNull();
});
