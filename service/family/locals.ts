import { Refusal } from '../core/refusal.ts';
import { topUp } from '../money/ledger.ts';
import type { User } from '../world.ts';
import { agreeToAll } from './consents.ts';
import { type Family, foundFamily, mostMembers, ownFamily, placeFor } from './families.ts';

/** A family whose people have joined already. With money in the owner's wallet, all of them may ride from it. */
export function makeFamily(owner: User, label: string, members: User[], walletCents: number): Family {
  if (ownFamily(owner)) throw new Refusal(409, 'FAMILY_EXISTS');
  if (members.length > mostMembers) throw new Refusal(409, 'FAMILY_FULL');
  const family = foundFamily(owner, label);
  family.members = members.map((user) =>
    placeFor(user.email, user.displayName.trim().slice(0, 60) || 'Member', user.id),
  );
  if (walletCents > 0) {
    topUp(owner, walletCents);
    agreeToAll(family);
  }
  return family;
}
