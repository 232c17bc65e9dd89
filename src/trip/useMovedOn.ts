import { useState } from 'react';
import type { ActionState } from '../core/useAction';

/** Why a step failed is no news any more once what it was a step of has moved on. */
export function useMovedOn(stands: string, { setError }: ActionState) {
  const [before, setBefore] = useState(stands);
  if (before === stands) return;
  setBefore(stands);
  setError('');
}
