import { useEffect, useState } from 'react';

/** The current time in milliseconds, renewed every second or as often as asked. */
export function useClock(every = 1000): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), every);
    return () => clearInterval(timer);
  }, [every]);
  return now;
}
