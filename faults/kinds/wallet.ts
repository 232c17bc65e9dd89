import { cardsOf, saveCard } from '../../service/money/cards.ts';
import { entriesOf, walletOf } from '../../service/money/ledger.ts';
import type { User } from '../../service/world.ts';
import { sharedAccessStore } from '../../src/rider/access/sharedRequest.ts';
import { useSharedAccess } from '../../src/rider/access/useSharedAccess.ts';
import { cardRemovalStore } from '../../src/rider/cards/savedCards.ts';
import { createPaystackCardManagementPort } from '../../src/rider/cards/savedCardsClient.ts';
import { rideProfileStore } from '../../src/rider/profiles/rideProfile.ts';
import { useRideProfiles } from '../../src/rider/profiles/useRideProfiles.ts';
import { autoRefillStore } from '../../src/rider/wallet/autoRefillStore.ts';
import { fundingStore } from '../../src/rider/wallet/funding.ts';
import { useAddFunds } from '../../src/rider/wallet/useAddFunds.ts';
import { useAutoRefill } from '../../src/rider/wallet/useAutoRefill.ts';
import { useCardManager } from '../../src/rider/wallet/useCardManager.ts';
import { sharedPort } from '../access.ts';
import { type Behind, kindOf, pageOf, type Said } from '../kind.ts';
import type { Running } from '../phone.ts';
import { profilePort } from '../profiles.ts';
import { refillFrom, refillPort } from '../refills.ts';
import { recordOf } from '../service.ts';
import { topUpPort } from '../topUps.ts';

type Host = Running & { owner: string };
const host = ({ owner }: Host) => ({ owner, visible: true, onClose() {}, onConfirmed() {}, onRemoved() {} });
const common = { role: 'RIDER', saved: true } as const;

type CommandPage = { pending: unknown; busy: boolean; error: string; state?: string };
/** What a page says of a command whose outcome stays in sight until the person is done with it. */
const saidOf = (page: CommandPage, outcome: Said | undefined): Said => {
  if (page.busy) return 'busy';
  if (page.pending) return outcome ?? 'open';
  // The page couldn't be read. That doesn't mean that the request was refused.
  if (page.state === 'error' || page.state === 'unavailable') return 'open';
  return page.error ? 'refused' : 'quiet';
};

const moneyPage = pageOf((app: Host) =>
  useAddFunds({
    ...{ ...host(app), port: topUpPort(app.api, app.owner), store: fundingStore(app.owner, app.store) },
  }),
);
const topUp = kindOf<Behind<typeof moneyPage>>({
  ...common,
  page: (app, { id }) => moneyPage({ ...app, owner: id }),
  wish({ setup, setupState, pending, sending }, next) {
    if (setupState !== 'ready' || pending || sending) return undefined;
    return setup.cards.length ? `R${50 + next}` : null;
  },
  steps: (mark) => [
    ({ setup, onSelect }) => onSelect(setup.cards[0]?.id ?? ''),
    ({ onAmount }) => onAmount(mark.slice(1)),
    ({ onReview }) => onReview(),
    ({ canConfirm, reviewed, onConfirm }) => canConfirm && reviewed !== null && void onConfirm(),
  ],
  said: ({ result, sending, ...page }) =>
    sending
      ? 'busy'
      : saidOf(page, result?.walletPosted ? 'done' : result?.retryAllowed ? 'refused' : undefined),
  goOn: ({ pending, onCheck, onRetry }) => (pending ? onCheck() : onRetry()),
  finish: ({ onFinish }) => onFinish(),
  kept: (person) =>
    entriesOf(walletOf(person))
      .filter(({ entry_type }) => entry_type === 'TOP_UP')
      .map(({ amount_cents }) => `R${amount_cents / 100}`),
});

const cardsPage = pageOf((app: Host) =>
  useCardManager({
    ...host(app),
    port: createPaystackCardManagementPort(app.api, app.owner),
    store: cardRemovalStore(app.owner, app.store),
  }),
);
/** Every rider has the first from the start, to pay for rides. */
const own = ['4081', '4082', '4083'];
const removal = kindOf<Behind<typeof cardsPage>>({
  ...common,
  prepare({ id }) {
    for (const last4 of own.slice(1)) saveCard(id, { brand: 'VISA', last4 });
  },
  page: (app, { id }) => cardsPage({ ...app, owner: id }),
  wish: ({ canChoose, snapshot }) =>
    canChoose ? (snapshot?.cards.find(({ last4 }) => own.includes(last4))?.last4 ?? null) : undefined,
  steps: (mark) => [
    ({ snapshot, selected, onSelect }) => {
      for (const { id, last4 } of snapshot?.cards ?? [])
        if (selected.includes(id) !== (last4 === mark)) onSelect(id);
    },
    ({ onReview }) => onReview(),
    ({ snapshot, selected, onDefault }) =>
      onDefault(snapshot?.cards.find(({ id }) => !selected.includes(id))?.id ?? null),
    ({ canConfirm, onConfirm }) => canConfirm && onConfirm(),
  ],
  said: ({ result, ...page }) =>
    saidOf(
      page,
      ({ PENDING: 'open', REMOVED: 'done', FAILED: 'refused' } as const)[result?.status ?? 'PENDING'],
    ),
  goOn: ({ pending, onCheck, onRetry }) => (pending ? onCheck() : onRetry()),
  finish: ({ onDone }) => onDone(),
  kept: (person) => own.filter((last4) => !cardsOf(person).some((card) => card.last4 === last4)),
});

const refillPage = pageOf((app: Host) =>
  useAutoRefill({
    ...{ ...host(app), port: refillPort(app.api, app.owner), store: autoRefillStore(app.owner, app.store) },
  }),
);
const refillIn = (settings: { enabled: boolean; amountCents: number | null } | null | undefined) =>
  settings?.enabled ? [`R${Number(settings.amountCents) / 100}`] : ['off'];
const refill = kindOf<Behind<typeof refillPage>>({
  ...common,
  prepare(person) {
    refillFrom(person, saveCard(person.id, { brand: 'VISA', last4: '4084' }));
  },
  page: (app, { id }) => refillPage({ ...app, owner: id }),
  wish: ({ state, pending, busy, setup }, next) =>
    state === 'ready' && !pending && !busy
      ? next % 2 && setup.settings?.enabled
        ? 'off'
        : `R${50 + next}`
      : undefined,
  steps: (mark) => [
    ({ setup, onChange }) =>
      onChange(
        mark === 'off'
          ? { enabled: false }
          : {
              ...{ enabled: true, threshold: '100', amount: mark.slice(1) },
              ...{ cardId: setup.cards[0]?.id ?? '', consent: true },
            },
      ),
    ({ canSave, onSave }) => canSave && onSave(),
  ],
  said: ({ success, ...page }) => (success ? 'done' : saidOf(page, undefined)),
  shows: ({ state, setup }) => state === 'ready' && refillIn(setup.settings),
  goOn: ({ pending, onStatus, onRetry }) => (pending ? onStatus() : onRetry()),
  kept: (person) => refillIn(recordOf(person, '/v1/courses/refills').result.settings),
});

const profilesPage = pageOf((app: Host) =>
  useRideProfiles({
    ...{ ...host(app), port: profilePort(app.api, app.owner), entry: 'business' },
    store: rideProfileStore(app.owner, app.store),
  }),
);
const profile = kindOf<Behind<typeof profilesPage>>({
  ...common,
  page: (app, { id }) => profilesPage({ ...app, owner: id }),
  wish: ({ canChoose, snapshot }) =>
    canChoose ? (snapshot.selectedId === 'one' ? 'another' : 'one') : undefined,
  steps: (mark) => [
    ({ onChoice }) => onChoice(mark),
    ({ onReview }) => onReview(),
    ({ canConfirm, onConfirm }) => canConfirm && onConfirm(),
  ],
  said: ({ result, ...page }) =>
    saidOf(page, ({ PENDING: 'open', APPLIED: 'done', REJECTED: 'refused' } as const)[result ?? 'PENDING']),
  shows: ({ state, snapshot }) => state === 'ready' && [snapshot.selectedId],
  goOn: ({ pending, onStatus, onRetry }) => (pending ? onStatus() : onRetry()),
  finish: ({ onDone }) => onDone(),
  kept: (person) => [recordOf(person, '/v1/courses/profiles').result.selectedId],
});

const accessPage = pageOf((app: Host) =>
  useSharedAccess({
    ...{ ...host(app), port: sharedPort(app.api, app.owner), store: sharedAccessStore(app.owner, app.store) },
  }),
);
type Asked = { recipientLabel: string };
const access = kindOf<Behind<typeof accessPage>>({
  ...common,
  page: (app, { id }) => accessPage({ ...app, owner: id }),
  wish: ({ state, pending, busy }, next) =>
    state === 'ready' && !pending && !busy ? `${next}@example.com` : undefined,
  steps: (mark) => [
    // The list may be too old for a new request.
    ({ read }) => read(),
    ({ onRequest }) => onRequest(),
    ({ onChange }) => onChange({ email: mark }),
    ({ onReview }) => onReview(),
    ({ canSend, review, onSend }) => canSend && review?.resolution.recipientLabel === mark && onSend(),
  ],
  said: ({ result, ...page }) =>
    saidOf(
      page,
      ({ PENDING: 'open', CONFIRMED: 'done', REJECTED: 'refused' } as const)[result?.status ?? 'PENDING'],
    ),
  shows: ({ state, snapshot }) =>
    state === 'ready' && snapshot?.records.map(({ recipientLabel }) => recipientLabel),
  goOn: ({ pending, onCheck, read }) => (pending ? onCheck() : read()),
  finish: ({ onDone }) => onDone(),
  kept: (person: User) =>
    recordOf(person, '/v1/courses/access').result.records.map(({ recipientLabel }: Asked) => recipientLabel),
});

export const wallet = {
  'top-up': topUp,
  'card removal': removal,
  refill,
  'ride profile': profile,
  'business access': access,
};
