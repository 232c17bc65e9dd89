import { carryOut, outcomeOf } from '../core/commands.ts';
import { fareReview } from '../family/bookings.ts';
import { changeChoice, changeConsent, claimsOf } from '../family/consentCalls.ts';
import { showApproval, showChoice, showRules } from '../family/consents.ts';
import { reservedIn } from '../family/walletRides.ts';
import { forRiders } from '../sessions.ts';

const choice = 'VURO_FAMILY_PAYMENT_CHOICE_1';
const rules = 'VURO_FAMILY_RULES_1';
const reservations = 'VURO_FAMILY_RESERVATIONS_1';
const fare = 'VURO_FAMILY_FARE_PERMISSION_1';

// What a family's owner allows of their wallet, one consent after the other.
export const routes = [
  forRiders('GET', '/v1/me/family/:id/payment-choice', ({ user, params }) => ({
    ...{ contract: choice, ...claimsOf.choice, ...showChoice(user, params.id) },
  })),
  forRiders('POST', '/v1/me/family/payment-choices', ({ user, json }) =>
    carryOut(user, choice, json, () => changeChoice(user, json)),
  ),
  forRiders('GET', '/v1/me/family/payment-choice-requests/:id', ({ user, params }) =>
    outcomeOf(user, choice, params.id),
  ),

  forRiders('GET', '/v1/me/family/:id/spending-rules', ({ user, params }) => ({
    ...{ contract: rules, ...claimsOf.rules, ...showRules(user, params.id) },
  })),
  forRiders('POST', '/v1/me/family/spending-rules/commands', ({ user, json }) =>
    carryOut(user, rules, json, () => changeConsent(user, 'rules', json)),
  ),
  forRiders('GET', '/v1/me/family/spending-rules/requests/:id', ({ user, params }) =>
    outcomeOf(user, rules, params.id),
  ),

  forRiders('GET', '/v1/me/family/:id/reservation-approval', ({ user, params }) => ({
    ...{
      contract: reservations,
      ...claimsOf.approval,
      ...showApproval(user, params.id, 'reservations', reservedIn(params.id)),
    },
  })),
  forRiders('POST', '/v1/me/family/reservation-approvals/commands', ({ user, json }) =>
    carryOut(user, reservations, json, () => changeConsent(user, 'reservations', json)),
  ),
  forRiders('GET', '/v1/me/family/reservation-approvals/requests/:id', ({ user, params }) =>
    outcomeOf(user, reservations, params.id),
  ),

  forRiders('GET', '/v1/me/family/:id/fare-permission', ({ user, params }) => ({
    ...{ contract: fare, ...claimsOf.approval, ...showApproval(user, params.id, 'fare') },
  })),
  forRiders('POST', '/v1/me/family/fare-permissions/commands', ({ user, json }) =>
    carryOut(user, fare, json, () => changeConsent(user, 'fare', json)),
  ),
  forRiders('GET', '/v1/me/family/fare-permissions/requests/:id', ({ user, params }) =>
    outcomeOf(user, fare, params.id),
  ),
  forRiders('GET', '/v1/me/family/:id/fare-permission-review', ({ user, params, query }) =>
    fareReview(user, params.id, query),
  ),
];
