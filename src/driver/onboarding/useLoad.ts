import { useEffect, useEffectEvent, useState } from 'react';
import { useNewest } from '../../core/useNewest';
import { friendlyError } from './friendlyError';

/** What a step reads once as it opens, and again when the driver asks for it. */
export function useLoad<T>(read: () => Promise<T>) {
  const [data, setData] = useState<T | null>(null);
  const [error, setError] = useState('');
  const newest = useNewest();
  const load = () => {
    const still = newest.begin();
    read().then(
      (answer) => still() && setData(answer),
      (failure) => still() && setError(friendlyError(failure)),
    );
  };
  const begin = useEffectEvent(load);
  useEffect(() => begin(), []);
  const reload = () => {
    setError('');
    load();
  };
  return { data, error, reload };
}
