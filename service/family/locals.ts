import { Refusal } from '../core/refusal.ts';
import { cardAccount, move } from '../money/ledger.ts';
import type { User } from '../world.ts';
import { type Family, familyWallet, foundFamily, mostMembers, ownFamily, placeFor } from './families.ts';

/** A family whose people have joined already, with money in its wallet if the owner put some there. */
export function makeFamily(owner: User, label: string, members: User[], walletCents: number): Family {
  if (ownFamily(owner)) throw new Refusal(409, 'FAMILY_EXISTS');
  if (members.length > mostMembers) throw new Refusal(409, 'FAMILY_FULL');
  const family = foundFamily(owner, label);
  family.members = members.map((user) =>
    placeFor(user.email, user.displayName.trim().slice(0, 60) || 'Member', user.id),
  );
  if (walletCents > 0) {
    family.approval.open = true;
    const reason = { entry_type: 'TOP_UP', description: 'Put into the family wallet' };
    move(cardAccount(`of ${owner.id}`), familyWallet(family), walletCents, reason);
  }
  return family;
}
