import {
  type AutoRefillCommand,
  type AutoRefillDraft,
  type AutoRefillSetup,
  autoRefillSummary,
  autoRefillValidation,
  canApplyAutoRefill,
  draftFromAutoRefill,
  matchingAutoRefillResult,
  sameAutoRefillDraft,
  settlesAutoRefill,
  validAutoRefillSetup,
} from './autoRefill';
import { refillSettings, refillSetup } from './sampleRefill';

const draft = draftFromAutoRefill(refillSetup);
const limits = (change: object) => ({ limits: { ...refillSetup.limits, ...change } });

test.each<[Partial<AutoRefillDraft>, Partial<AutoRefillSetup>, string]>([
  [{}, {}, ''],
  [{ enabled: false, threshold: '0' }, {}, ''],
  [{ threshold: '0.00', amount: 'x' }, {}, 'Choose a balance threshold greater than R0.00.'],
  [{ amount: '' }, {}, 'Choose a refill amount with no more than two decimal places.'],
  [{ amount: '49.99' }, {}, 'Minimum refill R50.00.'],
  [{ amount: '49.99' }, limits({ verified: false }), 'Proposed minimum refill R50.00.'],
  [{ amount: '1000.01' }, {}, 'Maximum refill R1,000.00 for this payment setup.'],
  [{ cardId: 'c' }, {}, 'Choose a card authorised for automatic subsequent charges.'],
  [{ consent: false }, {}, 'Authorise automatic charges under these settings before applying.'],
])('of %j with %j the rider is told “%s”', (change, setup, message) => {
  expect(autoRefillValidation({ ...refillSetup, ...setup }, { ...draft, ...change })).toBe(message);
});

test.each<[string, Partial<AutoRefillDraft>, Partial<AutoRefillSetup>, boolean]>([
  ['good settings', {}, {}, true],
  ['an unconfirmed maximum', {}, limits({ maximumCents: null }), false],
  ['no terms', {}, { terms: null }, false],
  ['no service', {}, { connected: false }, false],
  ['turning off what is on', { enabled: false }, {}, true],
  ['turning off what was never on', { enabled: false }, { settings: null }, false],
])('%s may be applied or not', (_, change, setup, allowed) => {
  expect(canApplyAutoRefill({ ...refillSetup, ...setup }, { ...draft, ...change })).toBe(allowed);
});

test('a consent to other terms doesn’t count', () => {
  const terms = { version: 'R2', text: 'Other terms' };
  expect([draft.consent, draftFromAutoRefill({ ...refillSetup, terms }).consent]).toEqual([true, false]);
});

test('amounts are the same however they are written', () => {
  expect(sameAutoRefillDraft(draft, { ...draft, threshold: 'R 50' })).toBe(true);
  expect(sameAutoRefillDraft({ ...draft, amount: 'x' }, { ...draft, amount: 'x ' })).toBe(false);
});

test.each([
  [{}, 'When your wallet balance drops below R50, add R250 using Visa •••• 4242, at most once every 7 days.'],
  [
    { amount: '62.50', cardId: 'b', frequency: 'DAY' as const },
    'When your wallet balance drops below R50, add R62.50 using card •••• 4444, at most once per day.',
  ],
  [
    { cardId: 'c' },
    'When your wallet balance drops below R50, add R250 using an eligible saved card, at most once every 7 days.',
  ],
])('%j reads as a sentence', (change, sentence) => {
  expect(autoRefillSummary(refillSetup, { ...draft, ...change })).toBe(sentence);
});

const on: AutoRefillCommand = {
  owner: 'u1',
  requestId: '00000000-0000-4000-8000-000000000001',
  expectedRevision: 2,
  immediateCharge: false,
  settings: {
    enabled: true,
    thresholdCents: 5000,
    amountCents: 25_000,
    cardId: 'a',
    frequency: 'SEVEN_DAYS',
    consentVersion: 'R1',
  },
};
const off: AutoRefillCommand = { ...on, settings: { enabled: false } };

test.each([
  ['the same settings', on, {}, {}, true],
  ['a charge', on, { chargeInitiated: true }, {}, false],
  ['an old revision', on, {}, { revision: 2 }, false],
  ['another amount', on, {}, { amountCents: 50_000 }, false],
  ['other terms', on, {}, { consentVersion: 'R2' }, false],
  ['old values that are off', off, {}, { enabled: false }, true],
  ['settings still on', off, {}, {}, false],
])('an answer with %s confirms the change or not', (_, command, answer, settings, confirms) => {
  const { owner, requestId } = command;
  const result = {
    owner,
    requestId,
    chargeInitiated: false,
    ...answer,
    settings: { ...refillSettings, ...settings },
  };
  expect(matchingAutoRefillResult(result as never, command)).toBe(confirms);
});

test('only a refusal of this very change makes way for another', () => {
  const refusal = { owner: on.owner, requestId: on.requestId, refused: true as const };
  const others = [refusal, { ...refusal, owner: 'u2' }, { ...refusal, requestId: 'another' }];
  expect(others.map((answer) => settlesAutoRefill(answer, on))).toEqual([true, false, false]);
});

test('settings that can’t be acted on are not shown as those that hold', () => {
  const read = (change: object) => validAutoRefillSetup({ ...refillSetup, ...change }, 'u1');
  expect([
    read({}),
    read({ owner: 'u2' }),
    read({ settings: { ...refillSettings, cardId: null } }),
    read({ settings: { ...refillSettings, owner: 'u2' } }),
    read(limits({ minimumCents: 0 })),
  ]).toEqual([true, false, false, false, false]);
});
