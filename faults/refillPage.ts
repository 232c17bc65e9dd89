import { useSyncExternalStore } from 'react';
import type { User } from '../service/world.ts';
import { createShared } from '../src/core/bus.ts';
import { autoRefillStore } from '../src/rider/payments/autoRefillStore.ts';
import { type AutoRefill, useAutoRefill } from '../src/rider/payments/useAutoRefill.ts';
import { openPage } from './page.ts';
import type { Running } from './phone.ts';
import { changes, refillPort } from './refills.ts';
import { settle } from './time.ts';
import type { Wish } from './wallet.ts';

/** The settings that a person applied, whose amount nobody else's have. */
export type Refill = { enabled: boolean; amountCents: number };

/** The page of the wallet's automatic refill. It goes on behind the wallet when the person closes it. */
export function openRefillPage({ api, store, isRunning }: Running, rider: User, wishes: Wish[]) {
  const saved = autoRefillStore(rider.id, store);
  const port = refillPort(api, rider.id);
  const open = () =>
    wishes.find((wish) => wish.rider === rider && 'refill' in wish && wish.told === 'nothing');
  const visible = createShared(true);
  const props = {
    owner: rider.id,
    port,
    onClose() {},
    onConfirmed() {},
    store: {
      ...saved,
      async savePending(command: Parameters<typeof saved.savePending>[0]) {
        const wish = open();
        if (command && wish) wish.requestId ||= command.requestId;
        await saved.savePending(command);
      },
    },
  };
  let page: AutoRefill | undefined;
  const close = openPage(() => {
    page = useAutoRefill({ ...props, visible: useSyncExternalStore(visible.subscribe, visible.get) });
    return null;
  });
  const isAtRest = () => visible.get() && page?.state === 'ready' && !page.pending && !page.busy;

  return {
    close,
    isWaiting: () => !isAtRest(),
    /** Whoever finds nothing under way takes the settings on show for what became of the change. */
    look() {
      const wish = open();
      if (!page || !isAtRest() || !isRunning() || !wish || !('refill' in wish)) return;
      const now = page.setup.settings;
      const holds = wish.refill.enabled
        ? now?.amountCents === wish.refill.amountCents
        : now?.enabled === false;
      wish.told = page.success || holds ? 'done' : 'failed';
    },
    leave: () => visible.set(false),
    check() {
      if (!visible.get()) visible.set(true);
      else if (page?.pending) page.onStatus();
      else if (page?.state === 'error') page.onRetry();
    },
    async change(enabled: boolean) {
      visible.set(true);
      await settle();
      if (!page || !isAtRest()) return;
      const [card] = page.setup.cards;
      const rands = 50 + wishes.length;
      const cardId = card?.id ?? '';
      page.onChange({ enabled, threshold: '100', amount: String(rands), cardId, consent: true });
      await settle();
      if (!page.canSave) return;
      wishes.push({ rider, requestId: '', refill: { enabled, amountCents: rands * 100 }, told: 'nothing' });
      page.onSave();
    },
  };
}

export function faultsOfRefill({ rider, requestId, told, refill }: Wish & { refill: Refill }): string[] {
  const { settings, by } = changes.get(requestId) ?? {};
  if (!settings) return told === 'done' ? ['told of refill settings that never came to be'] : [];
  const isSame =
    settings.enabled === refill.enabled && (!refill.enabled || settings.amountCents === refill.amountCents);
  return [
    ...(told === 'failed' ? ['refills changed although the person was told otherwise'] : []),
    ...(by === rider.id ? [] : ['refills of somebody else changed']),
    ...(isSame ? [] : ['other refill settings than the person applied']),
  ];
}

/** Changes of which no person knows. */
export const strangeRefills = (wishes: readonly Wish[]) =>
  [...changes.keys()]
    .filter((id) => !wishes.some(({ requestId }) => requestId === id))
    .map(() => 'refills were changed without the person');
