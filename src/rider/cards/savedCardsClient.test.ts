import { fakeBackend } from '../../core/fakeBackend';
import { type CardRemovalCommand, matchingCardRemoval } from './savedCards';
import {
  createPaystackCardManagementPort,
  latestCardSetupOperation,
  readPaystackBilling,
  readPaystackLiveRiderCardHealth,
} from './savedCardsClient';

const a = 'AAAAAAAA-0000-4000-8000-000000000001';
const b = 'bbbbbbbb-0000-4000-8000-000000000002';
const c = 'cccccccc-0000-4000-8000-000000000003';
const card = (id: string, more = {}) => ({
  id,
  last4: '4242',
  brand: 'visa',
  reusable: true,
  active: true,
  ...more,
});
const billing = {
  ok: true,
  provider: 'PAYSTACK',
  environment: 'live',
  wallet_credit_cents: '1200',
  cards: [card(a)],
  operations: [],
};
const path = 'GET /v1/paystack/live/billing';
const read = (change: object) => readPaystackBilling(fakeBackend({ [path]: { ...billing, ...change } }).api);

test.each([
  [' Visa ', 'VISA'],
  ['Master Card', 'MASTERCARD'],
  ['MasterCard Debit', 'MASTERCARD'],
  ['American Express', 'AMEX'],
  ['Visa Debit', 'OTHER'],
  ['', 'OTHER'],
])('of a card “%s” the app keeps the brand, %s, and the last four digits', async (brand, known) => {
  const { cards } = await read({ cards: [card(a, { brand, exp_month: '08', bin: '408408' })] });
  expect(cards).toEqual([{ id: a, brand: known, last4: '4242', isDefault: false }]);
});

test('a card that has expired leaves the others to pay with, and can be removed', async () => {
  const { cards } = await read({ cards: [card(a), card(b, { active: false })] });
  expect(cards).toMatchObject([{ id: a }, { id: b, expired: true }]);
  expect(cards[0]).not.toHaveProperty('expired');
});

test.each([
  [{ cards: [card(a, { last4: '42a2' })] }, 'Invalid saved card'],
  [{ environment: 'test' }, 'Saved payment methods are unavailable'],
  [{ wallet_credit_cents: '12.5' }, 'Saved payment methods are unavailable'],
])('cards that can’t be relied on fail as a whole: %j', async (change, text) => {
  await expect(read(change)).rejects.toThrow(text);
});

test('the newest attempt to save a card counts', async () => {
  const setup = (id: string, created_at?: string) => ({ id, purpose: 'CARD_SETUP', created_at });
  const operations = [
    null,
    setup('undated'),
    setup('old', '2027-01-01T10:00:00Z'),
    setup('new', '2027-01-01T12:30:00+02:00'),
    { ...setup('trip', '2027-01-02T10:00:00Z'), purpose: 'TRIP' },
  ];
  expect(latestCardSetupOperation(await read({ operations }))?.id).toBe('new');
  expect(latestCardSetupOperation(await read({}))).toBeUndefined();
});

test('cards are saved only for the amount that the rider is told', async () => {
  const health = {
    ok: true,
    card_contract: 'VURO_PAYSTACK_LIVE_RIDER_CARD_SETUP_1',
    environment: 'live',
    setup_amount_cents: 500,
    currency: 'ZAR',
    terms_version: 'VURO_CARD_SETUP_R5_1',
    setup_credit_recorded_cents: 500,
  };
  const ask = (answer: object) =>
    readPaystackLiveRiderCardHealth(fakeBackend({ 'GET /health/paystack-live-rider-card': answer }).api);
  await expect(ask(health)).resolves.toMatchObject(health);
  await expect(ask({ ...health, setup_amount_cents: 1000 })).rejects.toThrow(
    'Live card setup is unavailable',
  );
});

/** A card service that holds these cards and refuses to remove some. */
function service(ids: string[], refused: string[] = []) {
  let held = ids;
  const remove = (id: string) => () => {
    if (refused.includes(id)) throw new Error('lost');
    held = held.filter((each) => each !== id);
    return { ok: true };
  };
  const removals = Object.fromEntries(
    [a, b, c].map((id) => [`DELETE /v1/paystack/live/cards/${id}`, remove(id)]),
  );
  const { api, calls, answers } = fakeBackend({
    [path]: () => ({ ...billing, cards: held.map((id) => card(id)) }),
    ...removals,
  });
  return {
    api,
    calls,
    answers,
    refused,
    port: createPaystackCardManagementPort(api, 'u1'),
    add: (id: string) => {
      held = [...held, id];
    },
  };
}
const removal = (expectedRevision: number): CardRemovalCommand => ({
  owner: 'u1',
  requestId: a,
  expectedRevision,
  cardIds: [a, b],
  nextDefaultCardId: null,
});

test('a list of cards has one revision in any order, and another once it changes', async () => {
  const revision = async (ids: string[]) => (await service(ids).port.read()).revision;
  expect(await revision([])).toBe(2166136261 - 2 ** 31);
  expect(await revision([a, b])).toBe(await revision([b, a]));
  expect(await revision([a, b])).not.toBe(await revision([a, c]));
});

test('a removal that stopped half way goes on when it is asked about', async () => {
  const { port, refused } = service([a, b, c], [b]);
  const command = removal((await port.read()).revision);
  await expect(port.remove(command)).rejects.toThrow();
  expect(await port.status(command)).toMatchObject({ status: 'PENDING' });
  refused.pop();
  const result = await port.status(command);
  expect(result).toMatchObject({ status: 'REMOVED', snapshot: { cards: [{ id: c }] } });
  expect(matchingCardRemoval(result, command)).toBe(true);
});

test('a removal that never arrived has failed, unless the list has changed since: then it goes on', async () => {
  const { port, add, calls } = service([a, b]);
  const command = removal((await port.read()).revision);
  const failed = await port.status(command);
  expect(failed?.status).toBe('FAILED');
  expect(matchingCardRemoval(failed, command)).toBe(true);
  expect(calls.some((call) => call.startsWith('DELETE'))).toBe(false);
  add(c);
  expect((await port.status(command))?.status).toBe('REMOVED');
});

test('nobody is told that cards stay while their removal may still arrive', async () => {
  const { port, refused } = service([a, b], [a, b]);
  const command = { ...removal((await port.read()).revision), requestId: c };
  await expect(port.remove(command)).rejects.toThrow();
  expect((await port.status(command))?.status).toBe('PENDING');
  refused.length = 0;
  expect((await port.status(command))?.status).toBe('REMOVED');
});

test('a removal of which one card is refused for good is over, and the others are gone', async () => {
  const { port, answers } = service([a, b, c]);
  answers[`DELETE /v1/paystack/live/cards/${a}`] = 409;
  const command = removal((await port.read()).revision);
  const result = await port.remove(command);
  expect(result).toMatchObject({ status: 'FAILED', snapshot: { cards: [{ id: a }, { id: c }] } });
  expect(matchingCardRemoval(result, command)).toBe(true);
});

test('the cards are known by which booked rides are still to be paid', async () => {
  const { port, answers } = service([a, b, c]);
  const job = (id: string, job_status: string, payment_method = 'CARD') => ({
    id,
    job_status,
    payment_method,
  });
  answers['GET /v1/rider/jobs'] = {
    jobs: [
      job('booked', 'SEARCHING'),
      job('paid', 'DRIVER_EN_ROUTE'),
      job('cash', 'SEARCHING', 'CASH'),
      job('riding', 'IN_PROGRESS'),
    ],
  };
  const trip = { ok: true, environment: 'live' };
  answers['GET /v1/paystack/live/trips/booked'] = { ...trip, booking: { status: 'READY', card_id: b } };
  answers['GET /v1/paystack/live/trips/paid'] = { ...trip, payment_confirmed: true, booking: { card_id: c } };
  expect(await port.inUse?.()).toEqual([b]);
});

test('a removal ends with the sign-in under which it was confirmed', async () => {
  const { api, port, calls } = service([a, b]);
  api.session = api.session && { ...api.session, user: { id: 'u2' } };
  await expect(port.remove(removal(0))).rejects.toThrow('SESSION_CHANGED');
  await expect(port.read()).rejects.toThrow('SESSION_CHANGED');
  expect(calls).toEqual([]);
});
