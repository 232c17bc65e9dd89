import { type ReactNode, useEffect, useState } from 'react';

/**
 * For what stands somewhere only until something is loaded or known. That is most often within a blink, so it is drawn
 * once that takes longer, or once it is `due` to stay.
 */
export function InAWhile({ due = false, children }: { due?: boolean; children: ReactNode }) {
  const [late, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), 400);
    return () => clearTimeout(timer);
  }, []);
  return late || due ? children : null;
}
