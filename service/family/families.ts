import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import { timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { type User, users } from '../world.ts';

/** A place in a family beside its owner: reserved for who signs in with this address, until they take it. */
export type Member = {
  id: string;
  label: string;
  email: string;
  /** Null while they are only invited. */
  user: string | null;
  created_at: string;
  updated_at: string;
};

export type Family = {
  id: string;
  label: string;
  owner: string;
  /** Counts who has joined and left. */
  revision: number;
  members: Member[];
  created_at: string;
};

export const families = table<Family>('family profiles');
const mostShown = 100;
export const mostMembers = 4;

export const roleIn = (family: Family, user: User) => (family.owner === user.id ? 'OWNER' : 'MEMBER');

export const isOf = (user: Pick<User, 'id'>) => (family: Family) =>
  family.owner === user.id || family.members.some((member) => member.user === user.id);

/** At most one is a rider's own. */
export const ownFamily = (user: User) => families.values().find(({ owner }) => owner === user.id);

/** All who belong to it, its owner first. */
export const peopleOf = ({ owner, members }: Family): User[] =>
  [owner, ...members.map(({ user }) => user)].flatMap((id) => users.get(id ?? '') ?? []);

/** As the family calls them: by the name with which they were invited. */
export function travellerIn({ members }: Family, id: string): string {
  const place = members.find(({ user }) => user === id);
  return place?.label ?? (users.get(id)?.displayName.trim().slice(0, 60) || 'Traveller');
}

const joined = ({ members }: Pick<Family, 'members'>) => members.flatMap(({ user }) => user ?? []);

/** What its owner agreed to holds for the people who belonged to it then. Only those who join or leave change that. */
export function changePeople(family: Family, members: Member[]) {
  if (!isDeepStrictEqual(joined(family), joined({ members }))) family.revision += 1;
  family.members = members;
}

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

export function foundFamily(owner: User, label: string): Family {
  const family: Family = {
    id: randomUUID(),
    label,
    owner: owner.id,
    revision: 1,
    members: [],
    created_at: timestamp(),
  };
  families.set(family.id, family);
  return family;
}

export function placeFor(email: string, label: string, user: string | null = null): Member {
  const at = timestamp();
  return { id: randomUUID(), label, email, user, created_at: at, updated_at: at };
}
