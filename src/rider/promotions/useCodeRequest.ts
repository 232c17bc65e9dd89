import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { hasStatus } from '../../core/apiError';
import { errorMessage } from '../../core/errorMessage';
import type { Stage } from '../../core/sending/command';
import { type RequestKind, wayOf } from '../../core/sending/requestWay';
import { useCommand } from '../../core/sending/useCommand';
import { useForeground } from '../../core/useForeground';
import { type ReadState, useReading } from '../../core/useReading';

type Asked = { owner: string; requestId: string };
type Way = { title: string; label: string };

export type CodeRequestKind<C extends Asked, R extends { status: string }> = RequestKind<C, R> & {
  /** The outcome that the rider wanted. */
  success: R['status'];
  outcome(result: R): string;
  texts: Record<Exclude<Stage, 'restore'> | 'missing' | 'unreadable' | 'open' | 'done', string>;
  ways: Record<'check' | 'finish' | 'retry', Way>;
};

type Page<D, C extends Asked, R extends { status: string }> = {
  api: ApiClient;
  kind: CodeRequestKind<C, R>;
  read: (api: ApiClient, owner: string) => Promise<D>;
  /** No other page of the menu lies over this one. */
  active: boolean;
  /** A request from an earlier visit is still open. */
  onOpen?: (request: C) => void;
  /** The service has answered it, also when the page has closed meanwhile. */
  onAnswer?: (request: C, result: R) => void;
  /** Its outcome is certain, and it is put away. */
  onSettled: (result: R) => void;
};

/** A page that shows what the backend knows, and has one request carried out at a time and never twice. */
export function useCodeRequest<D, C extends Asked, R extends { status: string }>(page: Page<D, C, R>) {
  const { api, kind, active } = page;
  const { texts } = kind;
  const [owner] = useState(() => api.session?.user.id ?? '');
  const { data, state, read, get } = useReading<D | null>(null, 'loading');
  const [words, say] = useState({ notice: '', error: '' });
  const fail = (error: string) => say((now) => ({ ...now, error }));
  const tell = (result: R) => {
    const text = kind.outcome(result);
    say(result.status === kind.success ? { notice: text, error: '' } : { notice: '', error: text });
  };

  const way = wayOf(api, owner, kind);
  const request = useCommand<C, R>({
    ...way,
    async send(command) {
      const result = await way.send(command);
      page.onAnswer?.(command, result);
      return result;
    },
    api,
    owner,
    // The answer to what was sent is certain, also when the page has closed meanwhile.
    clearAfterClose: (via) => via === 'send',
    restored: (pending) => {
      if (pending) page.onOpen?.(pending);
    },
    accepted: tell,
    cleared(result) {
      tell(result);
      page.onSettled(result);
    },
    refused: (error) => fail(errorMessage(error)),
    missing: () => fail(texts.missing),
    failed(stage) {
      if (stage !== 'restore') fail(texts[stage]);
    },
  });

  const refresh = () =>
    void read(() => page.read(api, owner), {
      quiet: get().data !== null,
      stateOf: (error): ReadState => (hasStatus(error, 404) ? 'unavailable' : 'error'),
    });
  const open = useEffectEvent(() => {
    refresh();
    void request.restore();
  });
  useEffect(() => open(), []);
  useForeground(() => {
    if (!active) return;
    if (request.get().pending) void request.check();
    else refresh();
  });

  const { pending, result, notFound, busy, blocked, restored } = request;
  return {
    owner,
    data,
    state,
    refresh,
    ...words,
    say,
    /** Nothing stands in the way of a new request. */
    free: restored && !blocked && !busy && !pending,
    request: {
      texts,
      ways: kind.ways,
      busy,
      blocked,
      open: pending !== null,
      /** The outcome is certain; the phone only hasn't deleted the saved request yet. */
      done: pending !== null && result !== null,
      notFound,
      onCheck: () => void request.check(),
      onFinish: () => void request.finish(),
      onRetry() {
        fail('');
        void request.retry();
      },
    },
    send(command: C) {
      say({ notice: '', error: '' });
      void request.run(command);
    },
  };
}
export type SavedCodeRequest = ReturnType<typeof useCodeRequest>['request'];
