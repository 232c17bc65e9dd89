import { AppState } from 'react-native';

export const inForeground = () => AppState.currentState === 'active';

/** Calls back whenever the app comes to the foreground. */
export function onForeground(listener: () => void) {
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'active') listener();
  });
  return () => subscription.remove();
}

/** The answer to a permission prompt can come before the app has the foreground back. */
export function backInForeground(): Promise<void> {
  if (inForeground()) return Promise.resolve();
  return new Promise((resolve) => {
    const end = () => {
      clearTimeout(timer);
      stop();
      resolve();
    };
    const timer = setTimeout(end, 3000);
    const stop = onForeground(end);
  });
}
