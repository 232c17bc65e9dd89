import { openCheckout } from '../platform/checkout';
import { within } from './within';

/** Shows the card provider's page. Some phones never tell that the person came back: then the app goes on by itself. */
export const openPaymentPage = (address: string): Promise<void> =>
  within(2000, openCheckout(address), () => undefined);
