import type { JourneyPaymentView } from '../../trip/journey';

// What a ride says of its payment from a Family wallet. The wallet's records aren't read yet, so nothing is promised.

/** A ride for which nobody came; another one may be asked for only once the reserved money is known to be free. */
export const familyNoDriverView = () => ({
  title: 'Checking this request',
  subtitle:
    'Refresh the existing request to confirm whether matching has ended and check the Family reservation.',
  canReviewAnother: false,
});

export const familyWalletJourneyView = (): JourneyPaymentView => ({
  title: 'Family wallet status needs checking',
  detail:
    'Open payment status and refresh the recorded reservation and settlement. An ended trip does not confirm payment.',
  paid: false,
  sandbox: false,
});
