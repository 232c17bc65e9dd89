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

/** One setup of a card at a time: whatever was begun, here or before the app was closed, is gone on with. */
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
  /** Names the setup that was asked for until there is a certain answer: asked again, it isn't another one. */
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

  /** What was paid on the card provider's page counts without a press: only a check brings the card and the R5. */
  async function follow() {
    const latest = await read();
    if (isOpen(latest) && !latest.checkout_url) await check(latest);
  }

  /** What the rider began has come this far, whichever answer says so. */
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
    // The one whose answer was lost may have ended since.
    if (!isOpen(started)) return tell(started);
    setSetup(started);
    // Whoever has turned to something else finds it here, and isn't surprised by a payment.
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
          // Until it is known what was begun, nothing else can be.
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
