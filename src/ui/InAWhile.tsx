import { type ReactNode, useEffect, useState } from 'react';
import { Loading } from './Loading';

/**
 * For what stands on a page only until something is known. That is most often within a blink, so it is drawn once that
 * takes longer, or once it is `due` to stay.
 */
export function InAWhile({ due, children }: { due: boolean; children: ReactNode }) {
  const [late, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), 400);
    return () => clearTimeout(timer);
  }, []);
  return late || due ? children : <Loading />;
}
