import { now } from '../service/core/clock.ts';
import { table } from '../service/core/store.ts';
import { type Card, cardOf } from '../service/money/cards.ts';
import { forRiders } from '../service/sessions.ts';
import type { User } from '../service/world.ts';
import { requestFor } from '../src/core/act.ts';
import type { ApiClient } from '../src/core/apiClient.ts';
import type {
  AutoRefillAnswer,
  AutoRefillCommand,
  AutoRefillSettings,
  AutoRefillSetup,
} from '../src/rider/wallet/autoRefill.ts';
import type { AutoRefillPort } from '../src/rider/wallet/autoRefillStore.ts';
import { fundingFor, terms } from './topUps.ts';

// No service refills wallets yet. This one keeps the settings as the app asks it to.

/** What became of a change; without settings, it was refused. */
type Change = { settings: AutoRefillSettings | null };
const changes = table<Change>('refill changes of the courses');
const settings = table<AutoRefillSettings>('refill settings of the courses');
/** When somebody first asked for a change that hadn't arrived. */
const missed = table<number>('missed refill changes of the courses');
/** So long a change may still be on its way. */
const patience = 20_000;

/** Gives somebody a refill that was set up long ago, for them to change. */
export const refillFrom = ({ id: owner }: User, card: Card) =>
  settings.set(owner, {
    ...{ owner, revision: 1, enabled: true, thresholdCents: 10_000, amountCents: 100_000 },
    ...{ cardId: card.id, frequency: 'DAY', consentVersion: terms.version },
  });

const answer = ({ owner, requestId }: AutoRefillCommand, { settings }: Change): AutoRefillAnswer =>
  settings ? { owner, requestId, chargeInitiated: false, settings } : { owner, requestId, refused: true };

export const routes = [
  forRiders('GET', '/v1/courses/refills', ({ user }) => ({
    result: {
      owner: user.id,
      ...fundingFor(user),
      settings: settings.get(user.id) ?? null,
      charge: null,
    } satisfies AutoRefillSetup,
  })),
  forRiders('POST', '/v1/courses/refills', ({ user, json }) => {
    const command = json as unknown as AutoRefillCommand;
    const change = changes.of(command.requestId, () => ({ settings: apply(user, command) }));
    return { result: answer(command, change) };
  }),
  forRiders('POST', '/v1/courses/refills/status', ({ json }) => {
    const command = json as unknown as AutoRefillCommand;
    const since = missed.of(command.requestId, now);
    if (!changes.has(command.requestId) && now() - since < patience) return { result: null };
    const change = changes.of(command.requestId, () => ({ settings: null }));
    return { result: answer(command, change) };
  }),
];

function apply(user: User, { expectedRevision, settings: wanted }: AutoRefillCommand) {
  const before = settings.get(user.id);
  const isCurrent = before?.revision === expectedRevision;
  if (!before || !isCurrent || (wanted.enabled && !cardOf(user, wanted.cardId))) return null;
  const next = { ...before, ...wanted, revision: before.revision + 1 };
  settings.set(user.id, next);
  return next;
}

export function refillPort(api: ApiClient, owner: string): AutoRefillPort {
  const ask = async <T>(...call: Parameters<ApiClient['request']>) =>
    (await requestFor(api, owner, ...call)).result as T;
  return {
    read: () => ask('/v1/courses/refills'),
    save: (command) => ask('/v1/courses/refills', 'POST', command),
    status: (command) => ask('/v1/courses/refills/status', 'POST', command),
  };
}
