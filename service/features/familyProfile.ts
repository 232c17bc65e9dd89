import { familyCommand, familyCommandOf } from '../family/commands.ts';
import { changeMembership, membershipContract, membershipOf } from '../family/membership.ts';
import { forRiders } from '../sessions.ts';

// Who belongs to whose family.
export const routes = [
  forRiders('GET', '/v1/me/family', ({ user }) => membershipOf(user)),
  forRiders('POST', '/v1/me/family/commands', ({ user, json }) =>
    familyCommand(user, membershipContract, json, () => changeMembership(user, json)),
  ),
  forRiders('GET', '/v1/me/family/requests/:id', ({ user, params }) =>
    familyCommandOf(user, membershipContract, params.id),
  ),
];
