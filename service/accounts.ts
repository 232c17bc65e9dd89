import { randomInt, randomUUID } from 'node:crypto';
import { hashPassword } from './core/passwords.ts';
import { addUser, drawnPhoto, type User } from './world.ts';

export type AccountState = 'ready' | 'new' | 'unverified' | 'active' | 'applying';

/** An account that is already at the given point, for demos and tests. */
export async function makeAccount(state: AccountState, email?: string, password: string = randomUUID()) {
  const driver = state === 'active' || state === 'applying';
  const complete = state === 'ready' || driver;
  const user = addUser({
    role: driver ? 'DRIVER' : 'RIDER',
    email: email ?? `${driver ? 'driver' : 'rider'}-${randomUUID().slice(0, 8)}@vuro.test`,
    password: await hashPassword(password),
    emailVerified: state !== 'unverified',
    firstName: driver ? 'Sipho' : 'Thandi',
    lastName: driver ? 'Dlamini' : 'Mokoena',
    gender: driver ? 'MALE' : 'FEMALE',
    phone: complete ? `+2782${String(randomInt(10_000_000)).padStart(7, '0')}` : null,
    photo: complete ? drawnPhoto() : null,
    anyDevice: state === 'ready',
    driver: driver
      ? {
          status: state === 'active' ? 'ACTIVE' : 'PENDING',
          dateOfBirth: '1990-03-12',
          cityCode: 'CAPE_TOWN',
        }
      : null,
  });
  return { user, password };
}

export const demoPassword = 'vuro-demo';

const demos: [string, AccountState, string][] = [
  ['rider@vuro.test', 'ready', 'rider'],
  ['driver@vuro.test', 'active', 'active driver'],
  ['applicant@vuro.test', 'applying', 'driver who has just registered'],
];

export async function addDemoAccounts(users: Map<string, User>) {
  if (users.size) return;
  for (const [email, state] of demos) await makeAccount(state, email, demoPassword);
}

export function demoLines(): string[] {
  return demos.map(([email, , name]) => `${email.padEnd(20)} ${name}`);
}
