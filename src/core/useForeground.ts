import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';
import { appInSight } from './connection';
import { serviceTime } from './serviceTime';

let returnedAt = 0;
let before = AppState.currentState;
AppState.addEventListener('change', (now) => {
  if ((now === 'active') !== (before === 'active')) appInSight(now === 'active');
  if (now === 'active' && before !== 'active') returnedAt = Date.now();
  before = now;
});

/** When the app last came back to the foreground; 0 if it never left. What was read before may be long out of date. */
export const lastReturn = () => (returnedAt ? serviceTime(returnedAt) : 0);

/** Calls each time the app comes back to the foreground, and with `onLeave` also when it goes. */
export function useForeground(onReturn: () => void, onLeave: () => void = () => undefined) {
  const returned = useEffectEvent(onReturn);
  const left = useEffectEvent(onLeave);
  useEffect(() => {
    let before = AppState.currentState;
    const listening = AppState.addEventListener('change', (now) => {
      if (now === 'active' && before !== 'active') returned();
      if (now !== 'active' && before === 'active') left();
      before = now;
    });
    return () => listening.remove();
  }, []);
}
