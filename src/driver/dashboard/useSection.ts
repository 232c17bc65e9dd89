import { useEffect, useEffectEvent } from 'react';
import type * as v from 'valibot';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { useForeground } from '../../core/useForeground';
import { useReading } from '../../core/useReading';

/** What a page of the dashboard reads when it opens, when it shows other days, when it is told to and after a pause. */
export function useSection<Schema extends v.GenericSchema>(
  api: Pick<ApiClient, 'request'>,
  path: string,
  schema: Schema,
) {
  const { data, state, get, read, put } = useReading<v.InferOutput<Schema> | null>(null, 'loading');
  const load = async () => readAnswer(schema, await api.request(path));
  const refresh = () => read(load);
  // By then today may be another day. What shows stays where the line is gone.
  useForeground(() => void read(load, { quiet: true, stateOf: () => (get().data ? 'ready' : 'error') }));
  const open = useEffectEvent(() => {
    put(null, 'loading');
    void refresh();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: other days are another answer.
  useEffect(() => open(), [path]);
  return { data: state === 'error' ? null : data, loading: state === 'loading', refresh, put };
}
