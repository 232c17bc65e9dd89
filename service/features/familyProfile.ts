import { carryOut, outcomeOf } from '../core/commands.ts';
import { changeMembership, membershipContract, membershipOf } from '../family/membership.ts';
import { forRiders } from '../sessions.ts';

// Who belongs to whose family.
export const routes = [
  forRiders('GET', '/v1/me/family', ({ user }) => membershipOf(user)),
  forRiders('POST', '/v1/me/family/commands', ({ user, json }) =>
    carryOut(user, membershipContract, json, () => changeMembership(user, json)),
  ),
  forRiders('GET', '/v1/me/family/requests/:id', ({ user, params }) =>
    outcomeOf(user, membershipContract, params.id),
  ),
];
