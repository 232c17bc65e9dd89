import { createContext, type ReactNode, use, useSyncExternalStore } from 'react';
import { Keyboard, KeyboardAvoidingView, Platform, StyleSheet, View } from 'react-native';

let top = Number.POSITIVE_INFINITY;

function watch(watcher: () => void) {
  const at = (y: number) => () => {
    top = y;
    watcher();
  };
  // iOS tells beforehand, so that the page moves together with the keyboard; Android only afterwards.
  const [shows, hides] =
    Platform.OS === 'ios'
      ? (['keyboardWillShow', 'keyboardWillHide'] as const)
      : (['keyboardDidShow', 'keyboardDidHide'] as const);
  const listening = [
    Keyboard.addListener(shows, ({ endCoordinates }) => at(endCoordinates.screenY)()),
    Keyboard.addListener(hides, at(Number.POSITIVE_INFINITY)),
  ];
  return () => {
    for (const one of listening) one.remove();
  };
}

/** Where in the window the keyboard begins; infinity while it is down. */
export const useKeyboardTop = () => useSyncExternalStore(watch, () => top);
export const useKeyboardUp = () => useKeyboardTop() < Number.POSITIVE_INFINITY;

/** Closes the keyboard, and says whether it was up: a press of the back button then has done its work. */
export function hideKeyboard(): boolean {
  const up = Keyboard.isVisible();
  Keyboard.dismiss();
  return up;
}

/** How much of the screen's top the bars take from everything else. */
export const BarredContext = createContext(0);

/**
 * Shrinks what it holds while the keyboard is up, so that a button at its foot stays in reach. Phones reckon from the top
 * of the view around it; `below` says how far that is from the top of the screen, or from the bars there.
 */
export function KeyboardRoom({ below = 0, children }: { below?: number; children: ReactNode }) {
  const barred = use(BarredContext);
  const up = useKeyboardUp();
  return (
    <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={below} style={styles.room}>
      {/* A bar may come while one types, and the toolkit would hear of it only with the next keyboard. */}
      <View style={[styles.room, { marginBottom: up ? barred : 0 }]}>{children}</View>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({ room: { flex: 1, pointerEvents: 'box-none' } });
