import { useEffect, useEffectEvent, useState } from 'react';
import type { Stage } from '../../core/sending/command';
import { createDraftWrites } from '../../core/sending/draft';
import { useCommand } from '../../core/sending/useCommand';
import { useForeground } from '../../core/useForeground';
import { useNewest } from '../../core/useNewest';
import { useReading } from '../../core/useReading';
import { randomUUID } from '../../platform/crypto';
import type { CardSnapshot } from '../cards/savedCards';
import {
  cardsAfterRemoval,
  eligibleFundingCards,
  type FundingPort,
  type FundingRequest,
  type FundingResult,
  type FundingSetup,
  type FundingStore,
  fundingAmountError,
  fundingCanSubmit,
  fundingConfirmed,
  fundingLimitsValid,
  fundingStore,
  parseFundingAmount,
  proposedFundingSetup,
} from './funding';
import { topUp as topUpWay } from './moneyCommands';

export type AddFundsProps = {
  owner: string;
  visible: boolean;
  onClose: () => void;
  /** Money has arrived in the wallet; told once for each top-up. */
  onConfirmed: () => void;
  port?: FundingPort;
  store?: FundingStore;
};

const failures: Readonly<Record<Stage, string>> = {
  restore: '',
  save: 'Couldn’t save the request safely. No payment was sent. Try again.',
  send: 'We couldn’t confirm this top-up. Check its status before paying again.',
  check: 'We couldn’t confirm this top-up. Your saved request is kept. Check its status before paying again.',
  clear: 'The saved status could not be cleared. Keep this request and try again.',
};

/** The form of a top-up, and the one that is under way, which outlives the page and the app. */
export function useAddFunds({ owner, visible, onClose, onConfirmed, port, store }: AddFundsProps) {
  const saved = store ?? fundingStore(owner);
  const options = useReading<FundingSetup>(proposedFundingSetup, port ? 'loading' : 'unavailable');
  const [amount, setAmount] = useState('');
  /** The default card is offered, but no card takes the place of a chosen one that is gone. */
  const [card, setCard] = useState({ id: '', offers: true });
  const [draftState, setDraftState] = useState<'unread' | 'unreadable' | 'kept' | 'lost'>('unread');
  const [drafts] = useState(createDraftWrites);
  const [review, setReview] = useState<FundingRequest | null>(null);
  const [sending, setSending] = useState(false);
  const [error, setError] = useState('');
  const [reported] = useState(() => new Set<string>());
  const opening = useNewest();

  const inOrder = {
    pending: () => saved.pending(),
    async savePending(request: FundingRequest | null) {
      if (request) await drafts.last();
      await saved.savePending(request);
    },
  };
  const topUp = useCommand<FundingRequest, FundingResult>({
    owner,
    ...topUpWay(inOrder, port),
    accepted(result) {
      setError('');
      if (!fundingConfirmed(result) || reported.has(result.requestId)) return;
      reported.add(result.requestId);
      onConfirmed();
    },
    cleared(result) {
      setReview(null);
      setError('');
      if (fundingConfirmed(result)) onClose();
    },
    missing: () =>
      setError('This request has not been confirmed yet. Keep it saved and check its status again.'),
    failed: (stage) => setError(failures[stage]),
  });
  const { pending, result, busy } = topUp;
  const hasPort = Boolean(port);
  const restored = topUp.restored && draftState !== 'unread';
  const unreadable = topUp.blocked || draftState === 'unreadable';

  function loadOptions() {
    if (!port) return options.put(proposedFundingSetup, 'unavailable');
    void options
      .read(() => readSetup(port))
      .then((next) => {
        if (next) setCard((chosen) => cardIn(next, chosen));
      });
  }
  const check = () => {
    if (!port || !pending) return;
    setError('');
    void topUp.check();
  };

  const restore = useEffectEvent(() => {
    const still = opening.begin();
    void Promise.all([saved.draft(), topUp.restore({ ask: false })]).then(
      ([read]) => {
        if (!still()) return;
        if (read) setAmount(read.amount);
        if (read) setCard({ id: read.cardId, offers: true });
        setDraftState('kept');
      },
      () => {
        if (still()) setDraftState('unreadable');
      },
    );
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another person has other records
  useEffect(() => restore(), [owner]);

  const show = useEffectEvent(() => {
    loadOptions();
    if (port && pending) void topUp.check();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another service is asked anew
  useEffect(() => {
    if (visible && restored) show();
  }, [visible, restored, hasPort]);
  useForeground(() => {
    if (visible) check();
  });

  const keep = useEffectEvent((draft: { amount: string; cardId: string }) =>
    drafts
      .write(() => saved.saveDraft(draft))
      .then(
        () => setDraftState('kept'),
        () => setDraftState('lost'),
      ),
  );
  const keeps = visible && restored && !unreadable;
  useEffect(() => {
    if (keeps) void keep({ amount, cardId: card.id });
  }, [keeps, amount, card.id]);

  const setup = options.data;
  const { cents } = parseFundingAmount(amount);
  const amountError = fundingAmountError(setup, amount);
  const canConfirm =
    hasPort &&
    restored &&
    !unreadable &&
    draftState === 'kept' &&
    options.state === 'ready' &&
    !pending &&
    !sending &&
    !amountError &&
    fundingCanSubmit(setup, cents, card.id);
  const draftError =
    draftState === 'lost' ? 'Your amount could not be saved. Reopen Wallet before continuing.' : '';

  // What was reviewed holds only for the terms, the card and the amount that were on show.
  const reviewedCard =
    review?.termsVersion === setup.terms?.version &&
    review?.amountCents === cents &&
    review?.cardId === card.id
      ? eligibleFundingCards(setup).find(({ id }) => id === card.id)
      : undefined;

  return {
    setup,
    setupState: restored ? options.state : ('loading' as const),
    amount,
    cents,
    selected: card.id,
    formError: unreadable
      ? 'Your saved top-up could not be read. Reopen Wallet before starting another payment.'
      : draftError || amountError,
    error: error || draftError,
    canConfirm,
    reviewed: review && reviewedCard ? { request: review, card: reviewedCard } : null,
    pending,
    result,
    sending,
    busy,
    connected: hasPort,
    onAmount: setAmount,
    onSelect: (id: string) => setCard({ ...card, id }),
    onRetry: () => loadOptions(),
    onReview() {
      if (!canConfirm || cents === null || !setup.terms) return;
      setError('');
      setReview({
        owner,
        requestId: randomUUID(),
        amountCents: cents,
        cardId: card.id,
        termsVersion: setup.terms.version,
      });
    },
    async onConfirm() {
      if (!canConfirm || !review || !reviewedCard) return;
      setError('');
      setSending(true);
      await topUp.run(review);
      setSending(false);
    },
    onCheck: check,
    onFinish: () => void topUp.finish(),
    onBack() {
      if (!reviewedCard || sending) return onClose();
      setReview(null);
      setError('');
    },
    onRemoved(snapshot: CardSnapshot, cardIds: readonly string[]) {
      if (cardIds.includes(card.id)) setCard({ id: '', offers: false });
      options.put({ ...setup, cards: cardsAfterRemoval(setup.cards, snapshot, cardIds) });
      loadOptions();
    },
  };
}

async function readSetup(port: FundingPort): Promise<FundingSetup> {
  const setup = await port.setup();
  if (!fundingLimitsValid(setup) || !Array.isArray(setup.cards)) throw new Error('Invalid funding options');
  return setup;
}

function cardIn(setup: FundingSetup, chosen: { id: string; offers: boolean }) {
  const cards = eligibleFundingCards(setup);
  if (chosen.id && !cards.some(({ id }) => id === chosen.id)) return { id: '', offers: false };
  if (chosen.id || !chosen.offers) return chosen;
  return { ...chosen, id: cards.find(({ isDefault }) => isDefault)?.id ?? '' };
}
