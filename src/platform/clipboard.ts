import { setStringAsync } from 'expo-clipboard';

/** Fails where the phone or the browser doesn't allow it. */
export async function copy(text: string): Promise<void> {
  if (!(await setStringAsync(text))) throw new Error('The text was not copied.');
}
