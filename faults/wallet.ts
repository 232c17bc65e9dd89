import { useSyncExternalStore } from 'react';
import { cardOf } from '../service/money/cards.ts';
import { entriesOf, walletOf } from '../service/money/ledger.ts';
import type { User } from '../service/world.ts';
import { createShared } from '../src/core/bus.ts';
import { sharedAccessStore } from '../src/rider/access/sharedRequest.ts';
import { useSharedAccess } from '../src/rider/access/useSharedAccess.ts';
import { cardRemovalStore } from '../src/rider/cards/savedCards.ts';
import { createPaystackCardManagementPort } from '../src/rider/cards/savedCardsClient.ts';
import { rideProfileStore } from '../src/rider/profiles/rideProfile.ts';
import { useRideProfiles } from '../src/rider/profiles/useRideProfiles.ts';
import { autoRefillStore } from '../src/rider/wallet/autoRefillStore.ts';
import { fundingStore } from '../src/rider/wallet/funding.ts';
import { useAddFunds } from '../src/rider/wallet/useAddFunds.ts';
import { useAutoRefill } from '../src/rider/wallet/useAutoRefill.ts';
import { useCardManager } from '../src/rider/wallet/useCardManager.ts';
import { requests, sharedPort } from './access.ts';
import { openPage } from './page.ts';
import type { Running } from './phone.ts';
import { profilePort, switches } from './profiles.ts';
import { changes, refillPort } from './refills.ts';
import { settle } from './time.ts';
import { topUpPort, topUps } from './topUps.ts';

/** What a person asked of the wallet, and what the app said became of it. */
export type Wish = { rider: User; requestId: string; told: 'nothing' | 'done' | 'failed' } & (
  | { kind: 'top-up' }
  | { kind: 'removal'; card: string }
  | { kind: 'refill'; enabled: boolean; amountCents: number }
  | { kind: 'profile'; profileId: string }
  | { kind: 'access'; email: string }
);
type Kind = Wish['kind'];

/** The rider's wallet. Its pages go on behind it when the person closes them. */
export function openWallet({ api, store, isRunning }: Running, rider: User, wishes: Wish[]) {
  const owner = rider.id;
  /** A store of commands that also says which one came of the person's wish. */
  const noting = <
    C extends { requestId: string },
    S extends { savePending(command: C | null): Promise<void> },
  >(
    kind: Kind,
    saved: S,
  ): S => ({
    ...saved,
    async savePending(command: C | null) {
      const wish = wishes.findLast((each) => each.rider === rider && each.kind === kind);
      if (command && wish) wish.requestId ||= command.requestId;
      await saved.savePending(command);
    },
  });

  const open = createShared(true);
  const common = { owner, onClose() {}, onConfirmed() {}, onRemoved() {} };
  const stores = {
    funds: noting('top-up', fundingStore(owner, store)),
    cards: noting('removal', cardRemovalStore(owner, store)),
    refill: noting('refill', autoRefillStore(owner, store)),
    profiles: noting('profile', rideProfileStore(owner, store)),
    access: noting('access', sharedAccessStore(owner, store)),
  };
  const ports = {
    funds: topUpPort(api, owner),
    cards: createPaystackCardManagementPort(api, owner),
    refill: refillPort(api, owner),
    profiles: profilePort(api, owner),
    access: sharedPort(api, owner),
  };
  type Pages = {
    funds: ReturnType<typeof useAddFunds>;
    cards: ReturnType<typeof useCardManager>;
    refill: ReturnType<typeof useAutoRefill>;
    profiles: ReturnType<typeof useRideProfiles>;
    access: ReturnType<typeof useSharedAccess>;
  };
  let pages: Pages | undefined;
  const close = openPage(() => {
    const visible = useSyncExternalStore(open.subscribe, open.get);
    pages = {
      funds: useAddFunds({ ...common, visible, port: ports.funds, store: stores.funds }),
      cards: useCardManager({ ...common, visible, port: ports.cards, store: stores.cards }),
      refill: useAutoRefill({ ...common, visible, port: ports.refill, store: stores.refill }),
      profiles: useRideProfiles({
        ...{ ...common, visible, port: ports.profiles, store: stores.profiles },
        entry: 'business',
      }),
      access: useSharedAccess({ ...common, visible, port: ports.access, store: stores.access }),
    };
    return null;
  });

  /** The pages on which nothing is under way. */
  function atRest({ funds, cards, refill, profiles, access }: Pages): Record<Kind, boolean> {
    return {
      'top-up': funds.setupState === 'ready' && !funds.pending && !funds.sending && !funds.formError,
      removal: cards.canChoose,
      refill: refill.state === 'ready' && !refill.pending && !refill.busy,
      profile: profiles.canChoose,
      access: access.state === 'ready' && !access.pending && !access.busy && !access.error,
    };
  }

  /** What the pages say of a wish: whoever finds nothing under way takes it that nothing came of it. */
  function outcomeOf(wish: Wish, now: Pages): Wish['told'] {
    const { funds, cards, refill, profiles, access } = now;
    if (wish.kind === 'top-up' && funds.pending && funds.result) {
      const { walletPosted, retryAllowed } = funds.result;
      return walletPosted ? 'done' : retryAllowed ? 'failed' : 'nothing';
    }
    if (wish.kind === 'removal' && cards.pending && cards.result)
      return ({ PENDING: 'nothing', REMOVED: 'done', FAILED: 'failed' } as const)[cards.result.status];
    if (wish.kind === 'profile' && profiles.pending && profiles.result)
      return ({ PENDING: 'nothing', APPLIED: 'done', REJECTED: 'failed' } as const)[profiles.result];
    if (wish.kind === 'access' && access.pending && access.result)
      return ({ PENDING: 'nothing', CONFIRMED: 'done', REJECTED: 'failed' } as const)[access.result.status];
    if (!atRest(now)[wish.kind]) return 'nothing';
    if (wish.kind === 'profile') return profiles.snapshot.selectedId === wish.profileId ? 'done' : 'failed';
    if (wish.kind === 'access')
      return access.snapshot?.records.some(({ recipientLabel }) => recipientLabel === wish.email)
        ? 'done'
        : 'failed';
    if (wish.kind !== 'refill') return 'failed';
    const { settings } = refill.setup;
    const holds = wish.enabled ? settings?.amountCents === wish.amountCents : settings?.enabled === false;
    return refill.success || holds ? 'done' : 'failed';
  }

  function look() {
    if (!pages || !open.get() || !isRunning()) return;
    for (const each of wishes)
      if (each.rider === rider && each.told === 'nothing') each.told = outcomeOf(each, pages);
  }

  /** The person opens a page, reads it and, unless something is under way there, fills it in step by step. */
  async function fillIn(kind: Kind, ...steps: ((now: Pages) => void)[]) {
    open.set(true);
    await settle();
    look();
    if (!pages || !atRest(pages)[kind]) return;
    for (const step of steps) {
      step(pages);
      await settle();
    }
  }
  const amount = () => 50 + wishes.length;
  const wish = { rider, requestId: '', told: 'nothing' } as const;

  return {
    close,
    look,
    isWaiting: () => !pages || !open.get() || Object.values(atRest(pages)).includes(false),
    /** What the pages offer to those who wait. */
    async check() {
      if (!open.get() || !pages) return open.set(true);
      const { funds, cards, refill, profiles, access } = pages;
      if (funds.pending) funds.onCheck();
      else if (funds.setupState === 'error') funds.onRetry();
      if (cards.pending) cards.onCheck();
      else if (cards.state === 'error') cards.onRetry();
      if (refill.pending) refill.onStatus();
      else if (refill.state === 'error') refill.onRetry();
      if (profiles.pending) profiles.onStatus();
      else if (profiles.state === 'error') profiles.onRetry();
      if (access.pending) access.onCheck();
      else if (access.state === 'error') access.read();
    },
    /** The person has seen what came of it, and goes. */
    async finish() {
      pages?.funds.onFinish();
      pages?.cards.onDone();
      pages?.profiles.onDone();
      pages?.access.onDone();
      open.set(false);
    },
    addMoney: () =>
      fillIn(
        'top-up',
        ({ funds }) => funds.onAmount(String(amount())),
        ({ funds }) => funds.onReview(),
        ({ funds }) => {
          if (!funds.reviewed || !funds.canConfirm) return;
          wishes.push({ ...wish, kind: 'top-up' });
          void funds.onConfirm();
        },
      ),
    removeCard: () =>
      fillIn(
        'removal',
        ({ cards: { snapshot, selected, onSelect } }) => {
          const [card] = snapshot?.cards ?? [];
          if (card && !selected.includes(card.id)) onSelect(card.id);
        },
        ({ cards }) => cards.onReview(),
        ({ cards }) => cards.onDefault(null),
        ({ cards }) => {
          const [card] = cards.selected;
          if (!card || !cards.canConfirm) return;
          wishes.push({ ...wish, kind: 'removal', card });
          cards.onConfirm();
        },
      ),
    changeRefill(enabled: boolean) {
      const rands = amount();
      return fillIn(
        'refill',
        ({ refill: { setup, onChange } }) =>
          onChange({
            ...{ enabled, threshold: '100', amount: String(rands) },
            ...{ cardId: setup.cards[0]?.id ?? '', consent: true },
          }),
        ({ refill }) => {
          if (!refill.canSave) return;
          wishes.push({ ...wish, kind: 'refill', enabled, amountCents: rands * 100 });
          refill.onSave();
        },
      );
    },
    chooseProfile() {
      const profileId = wishes.length % 2 ? 'one' : 'another';
      return fillIn(
        'profile',
        ({ profiles }) => profiles.onChoice(profileId),
        ({ profiles }) => profiles.onReview(),
        ({ profiles }) => {
          if (!profiles.canConfirm) return;
          wishes.push({ ...wish, kind: 'profile', profileId });
          profiles.onConfirm();
        },
      );
    },
    askForAccess() {
      const email = `${wishes.length}@example.com`;
      return fillIn(
        'access',
        // It may be older than it can be relied on.
        ({ access }) => access.read(),
        ({ access }) => access.onRequest(),
        ({ access }) => access.onChange({ email }),
        ({ access }) => access.onReview(),
        ({ access }) => {
          if (!access.canSend || access.review?.resolution.recipientLabel !== email) return;
          wishes.push({ ...wish, kind: 'access', email });
          access.onSend();
        },
      );
    },
  };
}

/** What the app said and what is so must be the same. */
export function faultsOfWishes(wishes: readonly Wish[]): string[] {
  const known = new Set(wishes.map(({ requestId }) => requestId));
  const ids = [changes, topUps, switches, requests].flatMap((made) => [...made.keys()]);
  return [
    ...wishes.flatMap((each) => faultsOfWish(each, wishes)),
    ...(ids.every((id) => known.has(id)) ? [] : ['the wallet did something that nobody asked for']),
  ];
}

function faultsOfWish(wish: Wish, all: readonly Wish[]): string[] {
  const { rider, told, requestId } = wish;
  if (wish.kind === 'removal') {
    const isThere = Boolean(cardOf(rider, wish.card));
    if (told === 'done' && isThere) return ['a card that was said to be removed is still there'];
    const others = all.some(
      (o) => o !== wish && o.kind === 'removal' && o.card === wish.card && o.told !== 'failed',
    );
    return told === 'failed' && !isThere && !others ? ['a card that was said to stay is gone'] : [];
  }
  if (wish.kind === 'top-up') {
    const paid = entriesOf(walletOf(rider)).filter(({ description }) => description === requestId);
    return [
      ...(paid.length > 1 ? ['topped up twice'] : []),
      ...(told === 'done' && !paid.length ? ['told of money that never came'] : []),
      ...(told === 'failed' && paid.length ? ['paid although the person was told otherwise'] : []),
    ];
  }
  if (wish.kind === 'profile' || wish.kind === 'access') {
    const status = switches.get(requestId)?.status ?? requests.get(requestId)?.status;
    const isDone = status === 'APPLIED' || status === 'CONFIRMED';
    if (told === 'done' && !isDone) return [`told of ${wish.kind} that never came to be`];
    return told === 'failed' && isDone
      ? [`${wish.kind} came to be although the person was told otherwise`]
      : [];
  }
  const { settings, by } = changes.get(requestId) ?? {};
  if (!settings) return told === 'done' ? ['told of refill settings that never came to be'] : [];
  const { enabled, amountCents } = wish;
  const isSame = settings.enabled === enabled && (!enabled || settings.amountCents === amountCents);
  return [
    ...(told === 'failed' ? ['refills changed although the person was told otherwise'] : []),
    ...(by === rider.id ? [] : ['refills of somebody else changed']),
    ...(isSame ? [] : ['other refill settings than the person applied']),
  ];
}
