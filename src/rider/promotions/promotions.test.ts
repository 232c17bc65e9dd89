import * as v from 'valibot';
import { fakeBackend } from '../../core/fakeBackend';
import { promotionActivation, readPromotions, validPromotionCode } from './promotions';
import { readReferrals, referralLink } from './referrals';

const id = (n: number) => `6f1d0b52-3c1e-4c53-9a52-${String(n).padStart(12, '0')}`;
const start = '2027-01-01T00:00:00Z';
const end = '2027-02-01T00:00:00Z';
const about = { title: 'x'.repeat(120), terms_version: '1', starts_at: start, ends_at: end };
const envelope = { ok: true, user_id: 'u1', server_time: start };

const offer = { ...about, id: id(1), kind: 'OFFER', code: 'VURO10', summary: 'S', terms: 'T' };
const { code: _, ...codeless } = offer;
const active = { ...offer, activated_at: start };
const promotions = (more: object = {}) => ({
  ...envelope,
  contract: 'VURO_PROMOTIONS_1',
  catalogue_available: true,
  activation_available: true,
  booking_discount_enabled: false,
  referral_rewards_integrated: false,
  campaigns: [offer],
  codes: [active],
  ...more,
});
const many = (count: number) => Array.from({ length: count }, (_, n) => ({ ...offer, id: id(n) }));

test.each([
  ['an offer that is activated', {}, true],
  ['news without a code', { campaigns: [{ ...offer, kind: 'NEWS', code: null }] }, true],
  [
    'no promotions at all',
    { catalogue_available: false, activation_available: false, campaigns: [], codes: [] },
    true,
  ],
  [
    'codes without promotions',
    { catalogue_available: false, activation_available: false, campaigns: [] },
    false,
  ],
  ['an offer without a code', { campaigns: [{ ...offer, code: null }] }, false],
  ['news that says nothing of a code', { campaigns: [{ ...codeless, kind: 'NEWS' }] }, false],
  ['an offer that ends as it begins', { campaigns: [{ ...offer, ends_at: start }] }, false],
  ['an endless title', { campaigns: [{ ...offer, title: 'x'.repeat(121) }] }, false],
  ['a blank restriction', { campaigns: [{ ...offer, restriction_summary: ' ' }] }, false],
  ['a hundred offers', { campaigns: many(100) }, true],
  ['one too many', { campaigns: many(101) }, false],
  ['the same offer twice', { campaigns: [offer, offer] }, false],
  ['a discount that nobody was told of', { booking_discount_enabled: true }, false],
])('promotions with %s', async (_, more, good) => {
  const { api } = fakeBackend({ 'GET /v1/me/promotions': promotions(more) });
  const reading = readPromotions(api, 'u1').then(() => 'read', String);
  expect(await reading).toMatch(good ? 'read' : 'PROMOTIONS_RESPONSE_INVALID');
});

test.each(['AB', '-AB', '_AB', 'vuro10', 'VURO 10', 'A'.repeat(33)])('%s is no code', (code) => {
  expect(validPromotionCode(code)).toBe(false);
  expect(validPromotionCode(code.toUpperCase().replace(/[ _-]/, '').padEnd(3, '0').slice(0, 32))).toBe(true);
});

test.each([
  ['this request', {}, true],
  ['another request', { request_id: id(2) }, false],
  ['another rider', { user_id: 'u2' }, false],
  ['another code', { code: 'VURO11' }, false],
  ['a ride, too', { booking_discount_applied: true }, false],
])('an outcome that is about %s', (_, more, good) => {
  const outcome = {
    ...envelope,
    contract: 'VURO_PROMOTIONS_1',
    request_id: id(1),
    code: 'VURO10',
    status: 'ACTIVATED',
    already_active: false,
    booking_discount_applied: false,
    ...more,
  };
  const asked = { owner: 'u1', requestId: id(1), code: 'VURO10' };
  expect(v.is(promotionActivation.result(asked), outcome)).toBe(good);
});

test('what became of a code is said in its own words', () => {
  const { outcome } = promotionActivation;
  const said = (['ACTIVATED', 'INVALID', 'EXPIRED', 'ALREADY_USED'] as const).map((status) =>
    outcome({ status, already_active: false }),
  );
  expect(new Set([...said, outcome({ status: 'ACTIVATED', already_active: true })]).size).toBe(5);
});

const code = 'VURO-12AB34CD56EF';
const program = { ...about, id: id(1), description: 'D', eligibility_text: 'E', reward_terms: 'R' };
const own = { eligible: true, code, code_terms_version: '1', issued_at: start };
const none = { eligible: true, code: null, code_terms_version: null, issued_at: null };
const reward = { id: id(1), label: 'L', amount_cents: 1, currency: 'ZAR', recorded_at: start };
const referrals = (more: object = {}) => ({
  ...envelope,
  contract: 'VURO_REFERRALS_1',
  feature_enabled: true,
  setup_available: true,
  issuance_available: true,
  sharing_available: true,
  history_available: true,
  reward_qualification_integrated: false,
  reward_crediting_integrated: false,
  program,
  participation: own,
  link: referralLink(code),
  pending_rewards: [reward],
  earned_rewards: [],
  ...more,
});
const alone = { sharing_available: false, link: null };

test.each([
  ['a code that can be shared', {}, true],
  ['no code yet', { ...alone, participation: none }, true],
  ['a link to somewhere else', { link: `https://example.com/r/${code}` }, false],
  ['a link that may not be shared', { sharing_available: false }, false],
  ['a code under old terms', { participation: { ...own, code_terms_version: '0' } }, false],
  ['old terms, and nothing to share', { ...alone, participation: { ...own, code_terms_version: '0' } }, true],
  ['half a code', { ...alone, participation: { ...own, issued_at: null } }, false],
  ['a programme that is over', { program: { ...program, ends_at: start } }, false],
  ['a rider who may not take part', { participation: { ...own, eligible: false } }, false],
  ['the same reward twice', { earned_rewards: [reward] }, false],
  ['a reward of nothing', { pending_rewards: [{ ...reward, amount_cents: 0 }] }, false],
  ['rewards that nobody may see', { history_available: false }, false],
  ['no word about a link', { ...alone, link: undefined }, false],
])('referrals with %s', async (_, more, good) => {
  const { api } = fakeBackend({ 'GET /v1/me/referrals': referrals(more) });
  const reading = readReferrals(api, 'u1').then(() => 'read', String);
  expect(await reading).toMatch(good ? 'read' : 'REFERRAL_RESPONSE_INVALID');
});
