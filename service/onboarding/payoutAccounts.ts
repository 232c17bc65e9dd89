import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import { timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { reviewed } from '../reviews.ts';
import type { User } from '../world.ts';
import type { Application } from './application.ts';
import { onFile } from './onFile.ts';

type Account = NonNullable<Application['payout']>;

/** Bank accounts that drivers entered once they drive. Until one is approved, money goes to the one before. */
const waiting = table<{ account: Account; at: string }>('new bank accounts');

export const newAccountOf = (driver: Pick<User, 'id'>) => waiting.get(driver.id);

/** As the driver entered it last. */
export const accountOf = (driver: User): Account | null =>
  newAccountOf(driver)?.account ?? onFile(driver).payout;

export function enterAccount(driver: User, typed: Omit<Account, 'id'>) {
  const application = onFile(driver);
  const account = { ...typed, id: accountOf(driver)?.id ?? randomUUID() };
  // The first one is reviewed with the application.
  if (driver.driver?.status === 'PENDING') application.payout = account;
  else if (isDeepStrictEqual(account, application.payout)) waiting.delete(driver.id);
  else waiting.set(driver.id, { account, at: timestamp() });
}

reviewed('DRIVER', 'PAYOUT_ACCOUNT', (driver, approved) => {
  const sent = newAccountOf(driver);
  if (!sent) throw new Refusal(404, 'NOT_FOUND');
  if (approved) onFile(driver).payout = sent.account;
  waiting.delete(driver.id);
});
