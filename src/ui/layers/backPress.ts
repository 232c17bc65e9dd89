import { BackHandler } from 'react-native';

/** Calls for every press of the phone's back button; where the answer is false, the phone does what it does. */
export function onBackPress(answer: () => boolean): () => void {
  const listening = BackHandler.addEventListener('hardwareBackPress', answer);
  return () => listening.remove();
}
