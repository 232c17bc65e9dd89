import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';

/** Calls each time the app comes back to the foreground. */
export function useForeground(onReturn: () => void) {
  const returned = useEffectEvent(onReturn);
  useEffect(() => {
    let before = AppState.currentState;
    const listening = AppState.addEventListener('change', (now) => {
      if (now === 'active' && before !== 'active') returned();
      before = now;
    });
    return () => listening.remove();
  }, []);
}
