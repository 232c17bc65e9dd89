import { useSyncExternalStore } from 'react';
import { AccessibilityInfo, Platform } from 'react-native';

let still = false;
const watchers = new Set<() => void>();
let listens = false;
function tell(now: boolean) {
  still = now;
  for (const watcher of watchers) watcher();
}
function watch(watcher: () => void) {
  watchers.add(watcher);
  if (watchers.size === 1) void AccessibilityInfo.isReduceMotionEnabled().then(tell, () => undefined);
  // One listener for good: of several, the browser's stand-in can remove only the last.
  if (!listens) AccessibilityInfo.addEventListener('reduceMotionChanged', tell);
  listens = true;
  return () => {
    watchers.delete(watcher);
  };
}

/** Whether the phone asks for less motion: things then take their place at once. */
export const useStill = () => useSyncExternalStore(watch, () => still);

/** The browser has no native driver and warns when it is asked for. */
export const useNativeDriver = Platform.OS !== 'web';
