/*
 * Reads and changes which wallet the owner has chosen for a family. The reader checks the shape of
 * an answer and then whether role, wallet and choice agree. A change names the revision the owner
 * saw, and consentChanges accepts an answer only if its revision fits that number. Both directions
 * refuse an answer that says billing is on.
 */
import * as v from 'valibot';
import { revision } from '../../../core/answers';
import { uuid } from '../familyBooking';
import { aboutFamily, type ConsentChange, consentChanges, consentReader, seenRevision } from './consents';
import { consentTexts } from './consentTexts';

const contract = 'VURO_FAMILY_PAYMENT_CHOICE_1';
const failure = 'FAMILY_PAYMENT_RESPONSE_INVALID';

/** A choice bills nobody. */
const billsNobody = {
  family_booking_billing_integrated: v.literal(false),
  live_collection_integrated: v.literal(false),
  wallet_debits_enabled: v.literal(false),
};

/**
 * Only an AVAILABLE wallet has an id. In the other states it must be null, so an id cannot be
 * offered for a wallet that cannot be chosen.
 */
const wallet = v.variant('state', [
  v.object({ state: v.literal('AVAILABLE'), wallet_id: uuid }),
  v.object({ state: v.picklist(['NOT_FOUND', 'INACTIVE', 'AMBIGUOUS']), wallet_id: v.null() }),
]);

/**
 * settings_available depends here on the feature and the role alone, unlike in approvalAnswer,
 * which also asks for a verified email and an active family.
 */
const choice = (owner: string, familyId: string) =>
  v.pipe(
    v.object({
      ...aboutFamily(contract, owner, familyId),
      ...billsNobody,
      card_service_available: v.literal(false),
      revision,
      choice_saved: v.boolean(),
      /** The owner's one wallet that could be chosen. */
      wallet_collection: v.nullable(wallet),
      selected_wallet_id: v.nullable(uuid),
      selected_wallet_available: v.nullable(v.boolean()),
    }),
    v.check((it) => it.settings_available === (it.feature_enabled && it.role === 'OWNER')),
    v.check(({ choice_saved, revision }) => !choice_saved || revision > 0),
    v.check(({ role, choice_saved, wallet_collection: wallet, ...it }) => {
      // An owner must get a wallet object, even if its state is NOT_FOUND, and no selected id
      // unless a choice is saved. Availability must then be exactly true or false: if A is saved
      // and B is the available wallet, it must be false, and null is refused.
      const { selected_wallet_id: selected, selected_wallet_available: available } = it;
      if (role === 'MEMBER') return wallet === null && selected === null && available === null;
      if (!wallet || (!choice_saved && selected !== null)) return false;
      const isThere = choice_saved && wallet.state === 'AVAILABLE' && selected === wallet.wallet_id;
      return available === isThere;
    }),
  );
/** Which wallet the owner has chosen for the family. */
export type FamilyPayment = v.InferOutput<ReturnType<typeof choice>>;
/**
 * Passes uuid in place of the reader's default lowerUuid, so the family id is tested by the same
 * schema as the ids in the changes.
 */
export const readFamilyPayment = consentReader('payment-choice', failure, choice, uuid);

type PaymentChange = ConsentChange & { expectedRevision: number; walletId: string | null };
/**
 * Strict, so a saved change with an extra key is refused. The wallet's schema differs by action:
 * an id to set one, null to clear it.
 */
const of = <W extends v.GenericSchema>(action: string, walletId: W) =>
  v.strictObject({
    ...{ owner: v.string(), requestId: uuid, familyId: uuid, action: v.literal(action) },
    ...{ expectedRevision: seenRevision, walletId },
  });

/**
 * SET_WALLET stands first in done and so counts as the action that gives. That is why
 * WALLET_UNAVAILABLE can answer it but not CLEAR, whose unsuccessful outcomes are limited to
 * NO_CHANGE, NOT_AVAILABLE and REVISION_CHANGED.
 */
export const paymentChanges = consentChanges<PaymentChange>({
  name: 'family.payment-choice',
  contract,
  paths: {
    send: '/v1/me/family/payment-choices',
    lookUp: '/v1/me/family/payment-choice-requests',
  },
  failure,
  change: v.variant('action', [of('SET_WALLET', uuid), of('CLEAR', v.null())]),
  body: ({ familyId, action, expectedRevision, walletId }) => ({
    ...{ family_id: familyId, action, expected_revision: expectedRevision, wallet_id: walletId },
    confirmed: true,
  }),
  // Binds the answer to this very change: another wallet or another expected revision is refused,
  // even if the status fits.
  repeats: ({ expectedRevision, walletId }) => ({
    ...billsNobody,
    expected_revision: v.literal(expectedRevision),
    requested_wallet_id: walletId === null ? v.null() : v.literal(walletId),
  }),
  // With 2 expected, SAVED must come with 3, NO_CHANGE with 2, and REVISION_CHANGED with anything
  // but 2.
  seen: ({ expectedRevision }) => expectedRevision,
  done: { SET_WALLET: 'SAVED', CLEAR: 'REMOVED' },
  outcomes: {
    SAVED: 'Wallet choice saved. Family billing is not active.',
    REMOVED: 'Family wallet choice removed. Your personal wallet is kept.',
    NO_CHANGE: 'No change was needed. Current settings are shown.',
    REVISION_CHANGED:
      'Your family payment choice changed. Review the current information before trying again.',
    WALLET_UNAVAILABLE: 'That wallet is no longer available to save. Refresh your choices.',
    NOT_AVAILABLE: 'This family change is not available right now. Refresh for the current status.',
  },
  texts: consentTexts.choice,
});
