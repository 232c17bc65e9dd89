/*
 * Describes the payment choice to the consent pages: how it is read and changed, when an action is
 * allowed, and what the pages say. The permission tests work on the answer that readFamilyPayment
 * has checked. staleChoice shares everything here but the error text.
 */
import { type FamilyPayment, paymentChanges, readFamilyPayment } from './paymentChoice';
import type { Consent } from './useConsent';

export type ChoicePage = 'summary' | 'manage' | 'review' | 'remove' | 'cards';

/**
 * The change type is taken from the parameter of paymentChanges.body, since paymentChoice does not
 * export it by name.
 */
export const choiceConsent: Consent<FamilyPayment, Parameters<typeof paymentChanges.body>[0], ChoicePage> = {
  kind: paymentChanges,
  read: readFamilyPayment,
  host: 'Family profile',
  stays: true,
  unavailable: [404],
  groundsOf: ({ revision }) => revision,
  // Removing needs a saved choice but no available wallet, so a choice can still be cleared once
  // its wallet is gone. A null wallet_collection fails the last comparison.
  may: (action, { settings_available, choice_saved, wallet_collection }, blocked) =>
    settings_available &&
    !blocked &&
    (action === 'CLEAR' ? choice_saved : wallet_collection?.state === 'AVAILABLE'),
  // Looser than may: the action, settings_available and the wallet's state do not count. Without
  // loaded data the comparison with true fails.
  mayRepeat: (_, data, blocked) => !blocked && data?.feature_enabled === true,
  pages: {
    summary: { title: 'Family Payment Method' },
    manage: { title: 'Manage Payments' },
    review: { title: 'Review wallet choice' },
    remove: { title: 'Remove wallet choice?' },
    cards: { title: 'Card payments' },
  },
  texts: {
    loading: 'Loading family payment choices…',
    error: { text: 'Payment choices couldn’t be refreshed. Try again when connected.' },
    unavailable: {
      title: 'Family payment choices are unavailable',
      text: 'Return to Family profile to refresh your membership, or try again later.',
    },
    retry: 'Retry Family payment choices',
    changed: 'Your family payment choice changed. Review the current information before trying again.',
    elsewhere: 'A saved payment-choice change for another family must be checked first.',
  },
};
/** For a failed refresh while the last answer still shows. */
export const staleChoice = {
  ...choiceConsent,
  texts: {
    ...choiceConsent.texts,
    error: { text: 'Payment choices couldn’t be refreshed. Last loaded information is shown.' },
  },
};
