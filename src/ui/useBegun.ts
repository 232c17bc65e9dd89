import { useState } from 'react';

/**
 * Whether something has ever been open. A sheet costs nothing before it is first opened; from then on it stays drawn, so
 * that it can also move out.
 */
export function useBegun(open: boolean): boolean {
  const [begun, setBegun] = useState(open);
  if (open && !begun) setBegun(true);
  return begun || open;
}
