import { randomUUID } from 'node:crypto';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { balanceOf, cardAccount, move } from '../money/ledger.ts';
import type { User } from '../world.ts';

export type Family = {
  id: string;
  label: string;
  owner: string;
  members: string[];
  /** Counts the owner's decisions on the wallet; members' rides may be reserved from it only while it is open. */
  approval: { revision: number; open: boolean };
};

export const families = table<Family>('families');
const mostShown = 100;

export const familyWallet = ({ id }: Pick<Family, 'id'>) => `family ${id}`;
export const roleIn = (family: Family, user: User) => (family.owner === user.id ? 'OWNER' : 'MEMBER');

const isOf = (user: User) => (family: Family) => family.owner === user.id || family.members.includes(user.id);

/** The families under which this rider may book. */
export function familyOptions(user: User) {
  const all = [...families.values()].filter(isOf(user));
  return {
    contract: 'VURO_FAMILY_RIDES_1',
    user_id: user.id,
    booking_enabled: true,
    billing_integrated: false,
    live_location_shared: false,
    families: all.slice(0, mostShown).map((each) => ({
      id: each.id,
      label: each.label,
      role: roleIn(each, user),
    })),
    has_more: all.length > mostShown,
  };
}

export function familyOf(user: User, id: unknown): Family {
  const family = families.get(String(id));
  if (!family || !isOf(user)(family)) throw new Refusal(404, 'FAMILY_NOT_FOUND');
  return family;
}

/** A family that exists already, with money in its wallet if the owner put some there. */
export function makeFamily(owner: User, label: string, members: User[], walletCents: number): Family {
  const family: Family = {
    id: randomUUID(),
    label,
    owner: owner.id,
    members: members.map(({ id }) => id),
    approval: { revision: 1, open: walletCents > 0 },
  };
  families.set(family.id, family);
  if (walletCents > 0) {
    const reason = { entry_type: 'TOP_UP', description: 'Put into the family wallet' };
    move(cardAccount(`of ${owner.id}`), familyWallet(family), walletCents, reason);
  }
  return family;
}

/** Whether the wallet may and can pay so much, by the owner's latest decision. */
export const mayReserve = (family: Family, amountCents: number) =>
  family.approval.open && balanceOf(familyWallet(family)) >= amountCents;
