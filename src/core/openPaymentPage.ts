import { openCheckout } from '../platform/checkout';
import { ownOrigin } from '../platform/ownOrigin';
import { hosts } from './build';
import { within } from './within';

/** The card provider's page, if the address leads there and nowhere else. */
export function checkoutUrl(
  address: unknown,
  home = ownOrigin ?? `https://checkout.${hosts.cards}`,
): string | null {
  if (typeof address !== 'string' || address.length > 2048 || !address.startsWith(`${home}/`)) return null;
  return /^[\w/?=&.%+-]*$/.test(address.slice(home.length)) ? address : null;
}

/** Shows the card provider's page. Some phones never tell that the person came back: then the app goes on by itself. */
export const openPaymentPage = (address: string): Promise<void> =>
  within(2000, openCheckout(address), () => undefined);
