import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { isRefusal } from '../../core/apiError';
import { useAction } from '../../core/useAction';
import { useForeground } from '../../core/useForeground';
import { useNewest } from '../../core/useNewest';
import { randomUUID } from '../../platform/crypto';
import { useInFront } from '../../ui/useInFront';
import {
  type CardSetup,
  checkCardSetup,
  checkedNote,
  isOpen,
  openSetupPage,
  startCardSetup,
  startedNote,
} from './cardSetup';
import { usableCards } from './savedCards';
import {
  latestCardSetupOperation,
  readPaystackBilling,
  readPaystackLiveRiderCardHealth,
} from './savedCardsClient';

type Props = {
  api: ApiClient;
  visible: boolean;
  /** A card was paid for, and may be saved. */
  onChanged: () => void;
};

/** One setup of a card at a time. What the rider began goes on here, even after the app was closed. */
export function useCardSetup({ api, visible, onChanged }: Props) {
  /** Whether a setup may begin; unknown until the service has said so. */
  const [enabled, setEnabled] = useState<boolean>();
  const [cardCount, setCardCount] = useState<number>();
  const [setup, setSetup] = useState<CardSetup>();
  const [consent, setConsent] = useState(false);
  const [note, setNote] = useState('');
  const { busy, error, run } = useAction();
  const newest = useNewest();
  const inFront = useInFront(visible);
  /** Stays the same after a lost answer, so that a rider who presses again doesn't pay R5 twice. */
  const key = useRef('');

  async function read() {
    const still = newest.begin();
    const [health, billing] = await Promise.all([
      readPaystackLiveRiderCardHealth(api),
      readPaystackBilling(api),
    ]);
    if (!still()) return;
    setEnabled(health.rider_card_setup_initialization_enabled === true);
    setCardCount(usableCards(billing.cards).length);
    const latest = latestCardSetupOperation(billing);
    if (latest && latest.id === setup?.id && isOpen(setup) && !isOpen(latest)) tell(latest);
    else setSetup(latest?.state === 'PAID' ? undefined : latest);
    return latest;
  }

  async function check({ id }: CardSetup) {
    const still = newest.begin();
    const now = await checkCardSetup(api, id);
    if (!still()) return;
    tell(now);
    // Without it only the number of cards is old.
    await readPaystackBilling(api).then(
      ({ cards }) => setCardCount(usableCards(cards).length),
      () => undefined,
    );
  }

  /** Riders who have paid on the card provider's page needn't press anything: this check brings the card and the R5. */
  async function follow() {
    const latest = await read();
    if (isOpen(latest) && !latest.checkout_url) await check(latest);
  }

  /** Shows how far the rider's setup has come. */
  function tell(now: CardSetup) {
    setSetup(now);
    setNote(checkedNote(now));
    if (!isOpen(now)) key.current = '';
    if (now.state === 'PAID') onChanged();
  }

  async function begin() {
    setNote('');
    key.current ||= randomUUID();
    const still = newest.begin();
    const started = await startCardSetup(api, key.current);
    key.current = '';
    if (!still()) return;
    // After a lost answer this is the earlier setup, which may have ended by now.
    if (!isOpen(started)) return tell(started);
    setSetup(started);
    // A rider who has left this page isn't surprised by a payment page. They can open it from here later.
    if (started.checkout_url && !inFront()) return setNote(checkedNote(started));
    if (started.checkout_url) await openSetupPage(started.checkout_url);
    setNote(startedNote(started));
  }

  const [wasVisible, setWasVisible] = useState(visible);
  if (wasVisible !== visible) {
    setWasVisible(visible);
    setConsent(false);
    setNote('');
  }
  const load = useEffectEvent(() => run(follow));
  useEffect(() => {
    if (visible) void load();
  }, [visible]);
  useForeground(() => {
    if (visible && isOpen(setup)) void run(follow);
  });

  return {
    enabled,
    cardCount,
    setup,
    consent,
    note,
    busy,
    error,
    onConsent: setConsent,
    onRetry: () => void run(follow),
    onStart: () =>
      void run(async () => {
        try {
          await begin();
        } catch (failure) {
          if (isRefusal(failure)) key.current = '';
          // No other setup can begin until it is known what became of this one.
          await read().catch(() => setEnabled(undefined));
          throw failure;
        }
      }),
    onOpenPage: () => void run(async () => openSetupPage(setup?.checkout_url ?? '')),
    onCheck: () => {
      if (setup) void run(() => check(setup));
    },
  };
}
export type CardSetupState = ReturnType<typeof useCardSetup>;
