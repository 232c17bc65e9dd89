import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { onScreenRefresh } from '../../core/screenRefresh';
import { useForeground } from '../../core/useForeground';
import { type AuthAvailability, readAvailability } from './riderCalls';

/** What the server offers, read at the start and on every return to the app; null when that can't be told. */
export function useAvailability(api: ApiClient) {
  const [availability, setAvailability] = useState<AuthAvailability | null>(null);
  const [checking, setChecking] = useState(true);
  const reading = useRef(false);

  async function refreshCapabilities() {
    if (reading.current) return;
    reading.current = true;
    setChecking(true);
    setAvailability(await readAvailability(api).catch(() => null));
    setChecking(false);
    reading.current = false;
  }

  const read = useEffectEvent(() => void refreshCapabilities());
  useEffect(() => read(), []);
  useForeground(() => void refreshCapabilities());
  // Also once the connection is back.
  useEffect(() => onScreenRefresh(() => read()), []);

  return { availability, checking, refreshCapabilities };
}
