import { useState } from 'react';

/**
 * Whether it was open yet. What lies over a page costs nothing before its first opening; from then on it stays, so that
 * it can also move out.
 */
export function useBegun(open: boolean): boolean {
  const [begun, setBegun] = useState(open);
  if (open && !begun) setBegun(true);
  return begun || open;
}
