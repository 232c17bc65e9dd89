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
  type AutoRefillAnswer,
  type AutoRefillCommand,
  type AutoRefillDraft,
  type AutoRefillSetup,
  autoRefillValidation,
  canApplyAutoRefill,
  draftFromAutoRefill,
  refillAmountError,
  sameAutoRefillDraft,
  unavailableAutoRefill,
} from './autoRefill';
import { type AutoRefillPort, type AutoRefillStore, autoRefillStore } from './autoRefillStore';
import { cardsAfterRemoval, parseFundingAmount } from './funding';
import { refillChange } from './moneyCommands';
import { type RefillEdit, readRefillSetup, rebased, settingsOf } from './refillEdit';

export type AutoRefillProps = {
  owner: string;
  visible: boolean;
  onClose: () => void;
  /** Other settings hold from now on. */
  onConfirmed: () => void;
  port?: AutoRefillPort;
  store?: AutoRefillStore;
};

const unconfirmed =
  'Couldn’t confirm the settings change. Your saved request is kept; check its status before submitting again.';
const failures: Readonly<Record<Stage, string>> = {
  restore: '',
  save: 'Couldn’t save the settings request safely. Nothing was submitted.',
  send: unconfirmed,
  check: unconfirmed,
  clear: unconfirmed,
};

/** What the rider reads when the phone can't read or save their changes: then nothing is read, kept or applied. */
const faults = {
  unreadable: 'Saved settings could not be read. Reopen Wallet before applying a change.',
  lost: 'Your draft could not be saved safely. Reopen Wallet before applying changes.',
};

/** The settings as the rider changes them, and the one change under way, which outlives the page and the app. */
export function useAutoRefill({ owner, visible, onClose, onConfirmed, port, store }: AutoRefillProps) {
  const saved = store ?? autoRefillStore(owner);
  const settings = useReading<AutoRefillSetup>(
    unavailableAutoRefill(owner),
    port ? 'loading' : 'unavailable',
  );
  const setup = settings.data;
  const confirmed = draftFromAutoRefill(setup);
  /** Null until the rider has changed something. */
  const [edit, setEdit] = useState<RefillEdit | null>(null);
  const [restored, setRestored] = useState(false);
  const [fault, setFault] = useState<keyof typeof faults | null>(null);
  const [message, setMessage] = useState('');
  /** What became of the last change, until the next one. */
  const [outcome, setOutcome] = useState<'saved' | 'refused' | null>(null);
  const [drafts] = useState(createDraftWrites);
  const opening = useNewest();

  const inOrder = {
    pending: () => saved.pending(),
    async savePending(command: AutoRefillCommand | null) {
      if (command) await drafts.last();
      await saved.savePending(command);
    },
  };
  const change = useCommand<AutoRefillCommand, AutoRefillAnswer>({
    owner,
    ...refillChange(inOrder, port),
    cleared(answer) {
      setMessage('');
      if ('refused' in answer) {
        setEdit((now) => now && { ...now, draft: { ...now.draft, consent: false } });
        setOutcome('refused');
        read();
        return;
      }
      const { data, state } = settings.get();
      settings.put({ ...data, settings: answer.settings }, state);
      setEdit(null);
      void forgetDraft();
      setOutcome('saved');
      onConfirmed();
      // The cards, limits and terms may not be known yet, and a read that began before the change is out of date.
      if (state !== 'ready') read();
    },
    missing: () => setMessage('This settings request is not confirmed yet. Keep it saved and check again.'),
    failed: (stage) => setMessage(failures[stage]),
  });
  const { pending, busy } = change;
  const blocked = fault !== null || change.blocked;
  const ready = restored && change.restored;
  const hasPort = Boolean(port);

  /** If the phone can't delete the draft, that only comes back at the next opening. */
  const forgetDraft = () => drafts.write(() => saved.saveDraft(null)).catch(() => undefined);

  function read() {
    if (blocked) return;
    const before = settings.get().data;
    if (!port) return settings.put(before, 'unavailable');
    void settings
      .read(() => readRefillSetup(port, owner))
      .then((next) => {
        if (!next) return;
        // Reading the settings doesn't settle a change under way, so the message about that stays.
        if (!change.get().pending) setMessage('');
        setEdit((now) => rebased(now, before, next));
      });
  }

  const restore = useEffectEvent(() => {
    const still = opening.begin();
    void Promise.all([saved.draft(), change.restore({ ask: false })]).then(
      ([record]) => {
        if (!still()) return;
        setEdit(record && { draft: { ...record.draft, consent: false }, revision: record.baseRevision });
        setRestored(true);
      },
      () => {
        if (!still()) return;
        setFault('unreadable');
        setRestored(true);
      },
    );
  });
  // The card manager opens these settings, too: what was changed there is found in the records.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another person has other records
  useEffect(() => restore(), [owner, visible]);

  const show = useEffectEvent(() => {
    read();
    if (port && pending) void change.check();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another service is asked anew
  useEffect(() => {
    if (visible && ready) show();
  }, [visible, ready, hasPort]);
  useForeground(() => {
    if (!visible) return;
    if (!pending) read();
    else if (port) void change.check();
  });

  const draft = edit?.draft ?? confirmed;
  const changed = !sameAutoRefillDraft(draft, confirmed);
  const revision = setup.settings?.revision ?? null;
  const keep = useEffectEvent(() =>
    drafts
      .write(() =>
        saved.saveDraft(changed ? { baseRevision: revision ?? edit?.revision ?? null, draft } : null),
      )
      .catch(() => {
        setFault('lost');
        setMessage('');
      }),
  );
  const keeps = visible && ready && !blocked && !pending && !busy;
  // biome-ignore lint/correctness/useExhaustiveDependencies: kept anew whenever it says something else
  useEffect(() => {
    if (keeps) void keep();
  }, [keeps, edit, changed, revision]);

  const update = (fields: Partial<AutoRefillDraft>) => {
    // Whatever else changes, the rider agrees to it anew.
    setEdit({
      ...edit,
      draft: { ...draft, consent: false, ...fields },
      revision: edit ? edit.revision : revision,
    });
    setOutcome(null);
  };
  const state = blocked ? ('unavailable' as const) : settings.state;
  const canSave =
    hasPort &&
    ready &&
    !blocked &&
    state === 'ready' &&
    !pending &&
    !busy &&
    changed &&
    canApplyAutoRefill(setup, draft);

  return {
    setup,
    draft,
    changed,
    state: ready ? state : ('loading' as const),
    busy,
    pending: pending !== null,
    success: outcome === 'saved',
    canSave,
    canCheckStatus: hasPort && !blocked,
    error: message || problem(),
    onChange: update,
    onSave() {
      if (!canSave) return;
      setEdit(edit && { ...edit, outdated: false });
      setOutcome(null);
      setMessage('');
      void change.run({
        owner,
        requestId: randomUUID(),
        expectedRevision: revision,
        immediateCharge: false,
        settings: settingsOf(draft, setup),
      });
    },
    onStatus: () => void change.check(),
    onRetry: read,
    async onDiscard() {
      await forgetDraft();
      setEdit(null);
      setOutcome(null);
      setMessage('');
      if (fault === 'lost') setFault(null);
      onClose();
    },
    onRemoved(snapshot: CardSnapshot, cardIds: readonly string[]) {
      if (cardIds.includes(draft.cardId)) {
        update({ cardId: '' });
        setMessage(
          'Your selected card was removed. Choose another eligible card and review consent before applying.',
        );
      }
      setOutcome(null);
      settings.put({ ...setup, cards: cardsAfterRemoval(setup.cards, snapshot, cardIds) }, settings.state);
      if (settings.state === 'loading') read();
    },
  };

  function problem() {
    if (blocked) return faults[fault ?? 'unreadable'];
    if (state === 'error')
      return 'Couldn’t refresh auto-refill settings. Your loaded information and draft are kept.';
    if (edit?.outdated) return 'Current settings changed. Your draft is kept; review it before applying.';
    if (outcome === 'refused')
      return 'This change wasn’t made. Review your settings before applying them again.';
    const threshold = parseFundingAmount(draft.threshold);
    const isOdd =
      threshold.error !== '' ||
      threshold.cents === 0 ||
      (draft.amount && refillAmountError(setup, draft.amount));
    return isOdd ? autoRefillValidation(setup, draft) : '';
  }
}
export type AutoRefill = ReturnType<typeof useAutoRefill>;
