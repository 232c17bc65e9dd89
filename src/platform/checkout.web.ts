/** The page has a window of its own; the app beside it goes on at once. */
export async function openCheckout(address: string): Promise<void> {
  const opened = window.open(address, '_blank');
  if (!opened) throw new Error('Your browser kept the payment page from opening. Allow it, and try again.');
  opened.opener = null;
}
