import { useState } from 'react';
import type { ActionState } from '../core/useAction';

/** Takes an error away once the trip has moved on: who has arrived needn't read why "Arrived" failed at first. */
export function useMovedOn(stands: string, { setError }: ActionState) {
  const [before, setBefore] = useState(stands);
  if (before === stands) return;
  setBefore(stands);
  setError('');
}
