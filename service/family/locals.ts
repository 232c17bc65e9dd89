import { Refusal } from '../core/refusal.ts';
import { cardAccount, move, walletOf } from '../money/ledger.ts';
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
    const reason = { entry_type: 'TOP_UP', description: 'Wallet top-up' };
    move(cardAccount(`of ${owner.id}`), walletOf(owner), walletCents, reason);
    agreeToAll(family);
  }
  return family;
}
