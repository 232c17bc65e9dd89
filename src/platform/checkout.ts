import Constants from 'expo-constants';
import { openAuthSessionAsync } from 'expo-web-browser';

const returnLink = `${Constants.expoConfig?.scheme}://payment`;

/**
 * Opens the page on which a card provider asks for a card, and ends once the person is back in the app. That says
 * nothing about the payment, and the page may still be open.
 */
export async function openCheckout(address: string): Promise<void> {
  // Else an iPhone first asks whether the app may use the provider's site to sign in.
  await openAuthSessionAsync(address, returnLink, { preferEphemeralSession: true });
}
