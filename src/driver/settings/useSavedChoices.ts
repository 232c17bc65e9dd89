import { useEffect, useEffectEvent, useState } from 'react';
import type * as v from 'valibot';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { keepEqual } from '../../core/keepEqual';
import { useOutcome } from '../../core/outcomes';
import { onScreenRefresh } from '../../core/screenRefresh';
import { useAction } from '../../core/useAction';
import { useReading } from '../../core/useReading';

export type Saved = { title: string; text: string };

/** A record of choices that is read whole and written whole. What it shows is what the backend told last. */
export function useSavedChoices<Schema extends v.GenericSchema>(
  api: ApiClient,
  path: string,
  schema: Schema,
  page: string,
) {
  const { data, state, read, put } = useReading<v.InferOutput<Schema> | null>(null, 'loading');
  const { busy, error, run, setError } = useAction({
    text: () => 'Could not save your choices. Please try again.',
    page,
  });
  const say = useOutcome(page);
  const [saved, setSaved] = useState<Saved | null>(null);
  const [ask] = useState(() => async () => readAnswer(schema, await api.request(path)));
  const [load] = useState(() => () => read(ask));
  useEffect(() => void load(), [load]);
  const refresh = useEffectEvent(() => {
    if (!busy) void load();
  });
  useEffect(() => onScreenRefresh(() => refresh()), []);

  const save = (choices: object, success: Saved) => {
    if (!data) return;
    void run(async () => {
      setSaved(null);
      const body = chosenHere(choices, data, await ask());
      try {
        put(readAnswer(schema, await api.request(path, 'PUT', body)));
      } catch (failure) {
        // Nobody can choose again before it is known what holds now: the next save would undo what was chosen meanwhile.
        const now = await load();
        // Only the answer may have been lost.
        if (!now || keepEqual<unknown>(now, { ...now, ...body }) !== now) throw failure;
      }
      setSaved(success);
      say(success.text);
    });
  };

  return {
    value: data,
    loading: state === 'loading',
    busy,
    saved,
    error: error || (state === 'error' && !busy ? 'Preferences could not be loaded. Please try again.' : ''),
    save,
    retry: () => {
      setError('');
      void load();
    },
  };
}

/** What was chosen on this page, and the rest as it is by now: nobody undoes what they chose on another phone. */
const chosenHere = (choices: object, opened: unknown, now: unknown): object =>
  Object.fromEntries(
    Object.entries(choices).map(([name, choice]) => {
      const [before, current] = [opened, now].map((record) => Object(record)[name]);
      if (typeof choice === 'object') return [name, chosenHere(choice, before, current)];
      return [name, choice === before ? current : choice];
    }),
  );

export type SavedChoices<T> = Omit<ReturnType<typeof useSavedChoices>, 'value'> & { value: T | null };
