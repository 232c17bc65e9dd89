import { randomUUID } from 'node:crypto';
import { timestamp } from '../core/clock.ts';
import { table } from '../core/store.ts';
import type { User } from '../world.ts';

/** One side of a movement of money. The other side has the same `transfer` and the opposite amount. */
export type Entry = {
  id: string;
  transfer: string;
  account: string;
  amount_cents: number;
  entry_type: string;
  description: string;
  created_at: string;
};
type Reason = Pick<Entry, 'entry_type' | 'description'>;

const entries = table<Entry>('ledger');

export const walletOf = (user: Pick<User, 'id'>) => `wallet ${user.id}`;
/** Stands for the bank: its balance falls by what is taken from the card, and rises by what goes back to it. */
export const cardAccount = (card: string) => `card ${card}`;

/** Money never appears or vanishes: what one account gets, another one gives. */
export function move(from: string, to: string, cents: number, reason: Reason) {
  if (!Number.isSafeInteger(cents) || cents <= 0) throw new Error(`${cents} cents can't be moved.`);
  const transfer = randomUUID();
  const sides = [
    { account: from, amount_cents: -cents },
    { account: to, amount_cents: cents },
  ];
  for (const side of sides) {
    const id = randomUUID();
    entries.set(id, { id, transfer, created_at: timestamp(), ...reason, ...side });
  }
}

/** Money from outside, since nobody can add any in the app. */
export const topUp = (user: Pick<User, 'id'>, cents: number) =>
  move(cardAccount(`of ${user.id}`), walletOf(user), cents, {
    entry_type: 'TOP_UP',
    description: 'Wallet top-up',
  });

/** The latest first. */
export const entriesOf = (account: string): Entry[] =>
  [...entries.values()].filter((entry) => entry.account === account).reverse();

export const balanceOf = (account: string): number => sum(entriesOf(account));

/** What is wrong with the books; nothing, if all is well. */
export function faultsInBooks(): string[] {
  const transfers = Map.groupBy(entries.values(), ({ transfer }) => transfer);
  const accounts = Map.groupBy(entries.values(), ({ account }) => account);
  return [
    ...[...transfers]
      .filter(([, sides]) => sides.length !== 2 || sum(sides) !== 0)
      .map(([id]) => `Transfer ${id} has no counter-entry.`),
    ...[...accounts]
      // Only what riders owe for a ride that is over is taken from an empty wallet, too.
      .filter(([account, all]) => !account.startsWith('card ') && sum(all.filter(isWhatWasThere)) < 0)
      .map(([account]) => `More was taken from ${account} than was there.`),
  ];
}

const owed = ['RIDER_CANCELLATION_FEE', 'REVIEWED_FARE'];
const isWhatWasThere = ({ entry_type }: Entry) => !owed.includes(entry_type);
const sum = (all: Entry[]) => all.reduce((total, { amount_cents }) => total + amount_cents, 0);
