import * as v from 'valibot';
import { cents } from '../../../core/answers';
import { approvalAnswer } from './approvals';
import { consentReader, counted, movesNothing } from './consents';
import { consentTexts } from './consentTexts';
import { intentChanges, intentsOf, travel } from './intents';

const contract = 'VURO_FAMILY_RESERVATIONS_1';
const failure = 'FAMILY_RESERVATION_RESPONSE_INVALID';

/** The price of a ride may be set aside in the owner's wallet. */
export const reservationIntents = intentsOf({
  ...{ family_revision: counted, rule_revision: counted, choice_revision: counted, ...travel },
  terms_version: v.literal('VURO_FAMILY_RESERVATION_APPROVAL_1'),
});

const funds = v.object({
  owner_details: v.nullable(
    v.object({
      reserved_cents: cents,
      reserved_count: cents,
      /** In the wallet, and free. */
      available_cents: v.nullable(cents),
      review: v.unknown(),
    }),
  ),
});

const reservations = (owner: string, familyId: string) =>
  v.pipe(
    v.intersect([approvalAnswer(contract, reservationIntents, owner, familyId), funds]),
    v.check(({ owner_details: it }) => {
      if (!it) return true;
      const { reserved_cents, reserved_count, available_cents, review } = it;
      const adds = reserved_count ? reserved_cents >= reserved_count : reserved_cents === 0;
      return adds && (review === null) === (available_cents === null);
    }),
  );
export type Reservations = v.InferOutput<ReturnType<typeof reservations>>;
export const readReservations = consentReader('reservation-approval', failure, reservations);

export const reservationChanges = intentChanges({
  name: 'family.reservation-approval',
  contract,
  paths: {
    send: '/v1/me/family/reservation-approvals/commands',
    lookUp: '/v1/me/family/reservation-approvals/requests',
  },
  failure,
  intents: reservationIntents,
  claims: movesNothing,
  done: { APPROVE: 'APPROVED', REVOKE: 'REVOKED' },
  outcomes: {
    APPROVED: 'Reservation approval saved. Family-funded bookings remain unavailable.',
    REVOKED: 'New reservations stopped. Existing reservations and rides are kept.',
    NO_CHANGE: 'No change was needed. Current approval is shown.',
    REVISION_CHANGED: 'Your approval changed. Review the current information before continuing.',
    CONTEXT_CHANGED: 'Your Family, spending rules or wallet choice changed. Review them again.',
    NOT_AVAILABLE: 'This approval is unavailable right now. Current information is shown.',
  },
  texts: consentTexts.reservations,
});
