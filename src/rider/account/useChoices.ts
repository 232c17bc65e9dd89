import { useEffect, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { useOutcome } from '../../core/outcomes';
import { useAction } from '../../core/useAction';
import { useReading } from '../../core/useReading';
import type { ChoiceRecord, Choices } from './choiceRecord';

/** `error`: nobody knows what holds now. `conflict`: others were chosen elsewhere, and are shown. */
export type SaveState = 'idle' | 'saving' | 'saved' | 'error' | 'checking' | 'conflict';
export type SaveNews = { state: SaveState; message: string };

const quiet: SaveNews = { state: 'idle', message: '' };
const saved: SaveNews = { state: 'saved', message: 'Changes saved' };

type Change<K extends string> = { base: Choices<K>; key: K; value: boolean };
/** What a failed save says, by its code and for all others. */
type Failures = { [code: string]: string; other: string };

/**
 * Choices that are saved one at a time and show at once what was chosen. After a save that failed, what the backend holds
 * decides: it may have arrived, or another phone may have chosen since.
 */
export function useChoices<K extends string>(
  api: ApiClient,
  record: ChoiceRecord<K>,
  failures: Failures,
  /** A page shows them. */
  open = true,
) {
  const [owner] = useState(() => api.session?.user.id ?? '');
  const { data, state, read, put } = useReading<Choices<K> | null>(null, 'loading');
  const [change, setChange] = useState<Change<K> | null>(null);
  const say = useOutcome('Settings', { open });
  const [news, setNews] = useState(quiet);
  const { run } = useAction();

  useEffect(() => {
    if (news !== saved) return;
    const timer = setTimeout(() => setNews(quiet), 3000);
    return () => clearTimeout(timer);
  }, [news]);

  const tell = (outcome: SaveNews) => {
    setNews(outcome);
    say(outcome.message, { failed: outcome !== saved });
  };
  const settle = (answer: Choices<K>, outcome: SaveNews) => {
    put(answer);
    setChange(null);
    tell(outcome);
  };

  const refresh = () =>
    void run(async () => {
      if (change) return;
      setNews(quiet);
      await read(() => record.read(api, owner));
    });

  const choose = (key: K) =>
    void run(async () => {
      if (!data || change || state !== 'ready') return;
      const value = !data.values[key];
      setChange({ base: data, key, value });
      setNews({ state: 'saving', message: 'Saving your choice…' });
      try {
        settle(await record.write(api, data, key, value), saved);
      } catch (error) {
        const known = error instanceof ApiError ? failures[error.code] : undefined;
        tell({ state: 'error', message: known ?? failures.other });
      }
    });

  const check = ({ base, key, value }: Change<K>) =>
    void run(async () => {
      setNews({ state: 'checking', message: 'Checking your saved choice…' });
      try {
        const now = await record.read(api, owner);
        if (now.values[key] === value && now.revision >= base.revision) settle(now, saved);
        // The change never arrived.
        else if (now.revision === base.revision) settle(await record.write(api, now, key, value), saved);
        else
          settle(now, {
            state: 'conflict',
            message: 'Latest choices loaded. Review them before changing this setting again.',
          });
      } catch {
        tell({ state: 'error', message: 'Your choice is still unconfirmed. Retry when connected.' });
      }
    });

  return {
    values: data && (change ? { ...data.values, [change.key]: change.value } : data.values),
    load: state,
    news,
    locked: state !== 'ready' || ['saving', 'checking', 'error'].includes(news.state),
    refresh,
    choose,
    retry: () => (change ? check(change) : refresh()),
  };
}
