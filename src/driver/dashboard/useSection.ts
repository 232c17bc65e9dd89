import { useEffect, useEffectEvent } from 'react';
import type * as v from 'valibot';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { useForeground } from '../../core/useForeground';
import { useReading } from '../../core/useReading';

/** What a page of the dashboard reads: as it opens, for other days, at a refresh, and when the app comes back. */
export function useSection<Schema extends v.GenericSchema>(
  api: Pick<ApiClient, 'request'>,
  path: string,
  schema: Schema,
) {
  const { data, state, get, read, put } = useReading<v.InferOutput<Schema> | null>(null, 'loading');
  const load = async () => readAnswer(schema, await api.request(path));
  const refresh = () => read(load);
  // "Today" may be another day by now. Without a connection, the old figures stay.
  useForeground(() => void read(load, { quiet: true, stateOf: () => (get().data ? 'ready' : 'error') }));
  const open = useEffectEvent(() => {
    put(null, 'loading');
    void refresh();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: other days are another answer.
  useEffect(() => open(), [path]);
  return { data: state === 'error' ? null : data, loading: state === 'loading', refresh, put };
}
