import { useEffect, useEffectEvent, useState } from 'react';
import type { CommandStore, Stage } from '../../core/sending/command';
import { useCommand } from '../../core/sending/useCommand';
import { useForeground } from '../../core/useForeground';
import { useReading } from '../../core/useReading';
import { randomUUID } from '../../platform/crypto';
import {
  type CardManagementPort,
  type CardRemovalCommand,
  type CardRemovalResult,
  type CardSnapshot,
  canRemoveCards,
  cardRemovalStore,
  validCardSnapshot,
} from '../cards/savedCards';
import { cardRemoval } from './moneyCommands';

export type CardManagerProps = {
  owner: string;
  visible: boolean;
  onClose: () => void;
  /** Cards are gone for certain; told once for each removal. */
  onRemoved: (snapshot: CardSnapshot, cardIds: readonly string[]) => void;
  port?: CardManagementPort;
  store?: CommandStore<CardRemovalCommand>;
};

const unconfirmed =
  'Couldn’t confirm card removal. Your saved request is kept. Check its status before trying again.';
const failures: Readonly<Record<Stage, string>> = {
  restore: 'Your saved removal request could not be read. Reopen Wallet before removing cards.',
  save: 'Couldn’t save the request safely. No removal was sent.',
  send: unconfirmed,
  check: unconfirmed,
  clear: 'Couldn’t clear the saved result. Keep this request and try again.',
};

/** Any id will do to ask whether a removal would be allowed. */
const noRequest = '00000000-0000-4000-8000-000000000000';

/** The choice of cards to remove, and the one removal under way, which outlives the page and the app. */
export function useCardManager({ owner, visible, onClose, onRemoved, port, store }: CardManagerProps) {
  const list = useReading<CardSnapshot | null>(null, port ? 'loading' : 'unavailable');
  const inUse = useReading<readonly string[]>([], 'ready');
  const [selected, setSelected] = useState<readonly string[]>([]);
  const [reviewing, setReviewing] = useState(false);
  /** Undefined until the rider has chosen; null for no default card. */
  const [chosenDefault, setChosenDefault] = useState<string | null>();
  const [error, setError] = useState('');
  const [reported] = useState(() => new Set<string>());

  const removal = useCommand<CardRemovalCommand, CardRemovalResult>({
    owner,
    ...cardRemoval(store ?? cardRemovalStore(owner), port),
    restored: () => setError((now) => (now === failures.restore ? '' : now)),
    accepted({ status, snapshot, requestId, cardIds }) {
      setError('');
      if (status === 'PENDING') return;
      list.put(snapshot);
      const gone = cardIds.filter((id) => !snapshot.cards.some((card) => card.id === id));
      if (!gone.length || reported.has(requestId)) return;
      reported.add(requestId);
      onRemoved(snapshot, gone);
    },
    cleared({ status, snapshot }) {
      startOver();
      if (status === 'REMOVED') return onClose();
      list.put(snapshot);
      return load();
    },
    missing: () => setError('The removal is not confirmed yet. Keep this request and check again.'),
    failed: (stage) => setError(failures[stage]),
  });

  function startOver() {
    setSelected([]);
    setReviewing(false);
    setChosenDefault(undefined);
    setError('');
  }

  async function load() {
    if (!port) return list.put(null, 'unavailable');
    const before = list.get().data;
    const next = await list.read(async () => {
      const answer = await port.read();
      if (!validCardSnapshot(answer, owner)) throw new Error('Invalid owner card list');
      return answer;
    });
    if (!next || removal.get().pending) return;
    setSelected((ids) => ids.filter((id) => next.cards.some((card) => card.id === id)));
    if (!before || before.revision === next.revision) return;
    setReviewing(false);
    setChosenDefault(undefined);
    setError('Card information changed. Review your selection again before removal.');
  }

  const { pending, busy, result } = removal;
  const open = useEffectEvent(() => {
    void removal.restore({ ask: Boolean(port) });
    void load();
  });
  const hasPort = Boolean(port);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another person or service is read anew
  useEffect(() => {
    if (visible) open();
  }, [visible, owner, hasPort]);
  useForeground(() => {
    if (!visible) return;
    if (!pending) void load();
    else if (port) void removal.check();
  });

  const snapshot = list.data;
  const state = list.state === 'ready' && !snapshot?.connected ? 'unavailable' : list.state;
  const current = snapshot?.cards.find(({ isDefault }) => isDefault)?.id ?? null;
  const losesDefault = current !== null && selected.includes(current);
  const command: CardRemovalCommand = {
    owner,
    requestId: noRequest,
    expectedRevision: snapshot?.revision ?? 0,
    cardIds: [...selected],
    nextDefaultCardId: losesDefault ? (chosenDefault ?? null) : current,
  };
  const canChoose = removal.restored && !removal.blocked && !pending && !busy && state === 'ready';
  const canReview = canChoose && selected.length > 0;
  const canConfirm =
    canReview &&
    reviewing &&
    inUse.state !== 'loading' &&
    !(losesDefault && chosenDefault === undefined) &&
    canRemoveCards(snapshot, command);

  return {
    snapshot,
    state: removal.restored ? state : ('loading' as const),
    selected,
    reviewing,
    losesDefault,
    chosenDefault,
    /** Of the selected cards, those by which booked rides are to be paid; null while that can't be told. */
    needed:
      inUse.state === 'error'
        ? null
        : (snapshot?.cards.filter(({ id }) => selected.includes(id) && inUse.data.includes(id)) ?? []),
    error:
      error ||
      (state === 'error' && !pending ? 'Refresh saved cards before continuing. No removal was sent.' : ''),
    pending: pending !== null || busy,
    busy,
    result,
    canChoose,
    canReview,
    canConfirm,
    canCheck: hasPort && !removal.blocked,
    onSelect(id: string) {
      setSelected(selected.includes(id) ? selected.filter((other) => other !== id) : [...selected, id]);
      setError('');
    },
    onReview() {
      setChosenDefault(undefined);
      setError('');
      setReviewing(true);
      const { inUse: read } = port ?? {};
      if (read) void inUse.read(read);
    },
    onDefault: setChosenDefault,
    onConfirm() {
      setError('');
      void removal.run({ ...command, requestId: randomUUID() });
    },
    onCheck: () => void removal.check(),
    onDone: () => void removal.finish(),
    onRetry: () => void load(),
    onBack() {
      if (reviewing && !pending && !busy) return setReviewing(false);
      if (result?.status === 'FAILED') void removal.finish();
      onClose();
    },
    onCancel() {
      startOver();
      onClose();
    },
  };
}
export type CardManager = ReturnType<typeof useCardManager>;
