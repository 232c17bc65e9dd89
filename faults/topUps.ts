import { now } from '../service/core/clock.ts';
import { Refusal } from '../service/core/refusal.ts';
import { table } from '../service/core/store.ts';
import { cardOf, cardsOf } from '../service/money/cards.ts';
import { cardAccount, move, walletOf } from '../service/money/ledger.ts';
import { forRiders } from '../service/sessions.ts';
import type { User } from '../service/world.ts';
import { requestFor } from '../src/core/act.ts';
import type { ApiClient } from '../src/core/apiClient.ts';
import type {
  FundingPort,
  FundingRequest,
  FundingResult,
  FundingSetup,
} from '../src/rider/wallet/funding.ts';

// No service takes top-ups yet. This one keeps to what the app asks of it, with the real ledger behind it.

type TopUp = { paid: boolean; settledAt: number };
const topUps = table<TopUp>('top-ups of the courses');
/** The card provider takes a moment. */
const underWay = 5000;

export const terms = { version: 'COURSES_1', text: 'Your card is charged.' };
export const fundingFor = (user: User): FundingSetup => ({
  connected: true,
  limits: { minimumCents: 5000, maximumCents: 100_000, verified: true },
  cards: cardsOf(user).map(({ id, last4 }, index) => ({
    ...{ id, last4, brand: 'VISA', isDefault: index === 0 },
    ...{ fundingEligible: true, automaticChargeEligible: true },
  })),
  terms,
});

export const routes = [
  forRiders('GET', '/v1/courses/top-ups', ({ user }) => ({ result: fundingFor(user) })),
  forRiders('POST', '/v1/courses/top-ups', ({ user, json }) => {
    const request = json as unknown as FundingRequest;
    const card = cardOf(user, request.cardId);
    const known = topUps.get(request.requestId);
    if (!known && card) {
      const reason = { entry_type: 'TOP_UP', description: request.requestId };
      move(cardAccount(card.id), walletOf(user), request.amountCents, reason);
    }
    const made = known ?? { paid: card !== undefined, settledAt: now() + underWay };
    topUps.set(request.requestId, made);
    return { result: outcome(request, made) };
  }),
  // Whoever asks about a request that never came is told that it failed, and it never can come any more.
  forRiders('POST', '/v1/courses/top-ups/status', ({ json }) => {
    const request = json as unknown as FundingRequest;
    const made = topUps.of(request.requestId, () => ({ paid: false, settledAt: 0 }));
    return { result: outcome(request, made) };
  }),
];

function outcome(request: FundingRequest, { paid, settledAt }: TopUp): FundingResult {
  if (!request.requestId) throw new Refusal(400, 'INVALID_REQUEST');
  const settled = settledAt <= now();
  return {
    ...request,
    currency: 'ZAR',
    status: settled ? (paid ? 'SUCCEEDED' : 'FAILED') : 'PROCESSING',
    walletPosted: settled && paid,
    retryAllowed: settled && !paid,
  };
}

export function topUpPort(api: ApiClient, owner: string): FundingPort {
  const ask = async <T = FundingResult>(...call: Parameters<ApiClient['request']>) =>
    (await requestFor(api, owner, ...call)).result as T;
  return {
    setup: () => ask('/v1/courses/top-ups'),
    submit: (request) => ask('/v1/courses/top-ups', 'POST', request),
    status: (request) => ask('/v1/courses/top-ups/status', 'POST', request),
  };
}
