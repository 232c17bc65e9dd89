import { useRef, useState } from 'react';
import * as v from 'valibot';
import type { ApiClient } from '../../core/apiClient';
import { hasStatus } from '../../core/apiError';
import { errorMessage } from '../../core/errorMessage';
import type { LocalStore } from '../../core/localStore';
import type { CommandRules, Stage, Via } from '../../core/sending/command';
import { wayOf } from '../../core/sending/requestWay';
import { useCommand } from '../../core/sending/useCommand';
import { useLineBack } from '../../core/useLineBack';
import type { ReadState } from '../../core/useReading';
import type { Change, ChangeKind } from './changes';

type Page<C extends Change, R extends { status: string }> = Pick<
  CommandRules<C, R>,
  'isOpen' | 'deferRestore' | 'accepted'
> & {
  api: ApiClient;
  owner: string;
  kind: ChangeKind<C, R>;
  /** Whether the page could read what the change is about. */
  state: ReadState;
  /** The change is settled: the page reads anew what it changed. Gives whether that succeeded. */
  onSettled(result: R, via: Via): Promise<boolean>;
  /** No change is under way, as far as the phone can tell. For pages that show nothing before they know. */
  onIdle?(): void;
  store?: LocalStore | undefined;
};

/** One kind of change on the page that offers it, with what is to be said about it. */
export function useFamilyChange<C extends Change, R extends { status: string }>(page: Page<C, R>) {
  const { api, owner, kind, state, onSettled, onIdle, accepted, store, ...rules } = page;
  const { texts } = kind;
  const [words, setWords] = useState({ notice: '', error: '', final: false });
  const say = (next: Partial<Record<'notice' | 'error', string>>) =>
    setWords({ notice: '', error: '', ...next, final: true });
  const fail = (error: string) => setWords((now) => ({ ...now, error, final: false }));

  /** An outcome that is known, but not said yet. */
  const unsaid = useRef<R | null>(null);
  function tell(result: R, done: string) {
    unsaid.current = null;
    say(kind.successes.includes(result.status) ? { notice: done } : { error: kind.outcome(result) });
  }

  const command = useCommand<C, R>({
    ...rules,
    ...wayOf(api, owner, kind, store),
    api,
    owner,
    blockOnSaveFailure: true,
    accepted(result, via) {
      unsaid.current = result;
      accepted?.(result, via);
    },
    restored(pending) {
      // The phone has deleted the settled change after all, although it reported an error.
      if (!pending && unsaid.current) tell(unsaid.current, texts.confirmed);
      // News of a settled change stays for a rider who left the app before reading it. An older failure goes.
      setWords((now) => (now.final ? now : { ...now, error: '' }));
      if (!pending) onIdle?.();
    },
    async cleared(result, via) {
      fail('');
      const read = await onSettled(result, via);
      const sent = read ? kind.outcome(result) : (texts.unread ?? kind.outcome(result));
      tell(result, via === 'send' ? sent : texts.confirmed);
    },
    refused(error) {
      say({ error: errorMessage(error) });
      onIdle?.();
    },
    missing() {
      fail(texts.missing);
      onIdle?.();
    },
    failed(stage, error) {
      // If the phone can't read its saved change, `FamilyRecovery` says so, beside the way on.
      if (stage === 'restore') onIdle?.();
      else fail(failureOf(stage, error));
    },
  });

  useLineBack(() => void command.check());

  function failureOf(stage: Exclude<Stage, 'restore'>, error: unknown): string {
    if (stage === 'send' && texts.limited && hasStatus(error, 429)) return texts.limited;
    const { unsaved: save, unconfirmed: send, unchecked: check, uncleared: clear } = texts;
    return { save, send, check, clear }[stage];
  }

  const { pending, result, busy, blocked, restored } = command;
  /** Many texts end like "Current rules are shown.", which isn't true while the page couldn't read them. */
  const said = (text: string) =>
    state === 'error' || state === 'unavailable' ? text.replace(/ Current [^.]+\.$/, '') : text;
  return {
    ...command,
    notice: said(words.notice),
    error: said(words.error),
    say,
    texts,
    /** The outcome is known; the phone only hasn't deleted the saved change yet. */
    confirmed: pending !== null && result !== null,
    /** Nothing stands in the way of a new change. */
    free: restored && !blocked && !busy && !pending,
    async request(change: C, still?: () => boolean) {
      if (!v.is(kind.change, change)) return fail(texts.invalid ?? '');
      const { pending, busy, blocked, restored } = command.get();
      if (pending || busy || blocked || !restored) return;
      say({});
      await command.run(change, still);
    },
    /** Whoever goes on to another page has read what became of the last change. */
    read() {
      if (!command.get().pending) say({});
    },
    async retry() {
      fail('');
      await command.retry();
    },
  };
}
export type FamilyChange = Pick<
  ReturnType<typeof useFamilyChange>,
  | 'pending'
  | 'busy'
  | 'blocked'
  | 'confirmed'
  | 'notFound'
  | 'notice'
  | 'error'
  | 'texts'
  | 'restore'
  | 'check'
  | 'retry'
  | 'finish'
>;
