import { randomInt, randomUUID } from 'node:crypto';
import { mailCode } from './core/codes.ts';
import { hashPassword, passwordFits } from './core/passwords.ts';
import { Refusal } from './core/refusal.ts';
import { notifyDriver, writeToInbox } from './notices.ts';
import { equip } from './trip/vehicles.ts';
import { accountsOf, addUser, drawnPhoto, riderHasPhone, type User, userByEmail, users } from './world.ts';

export const codeSeconds = 3600;

type Details = Omit<Parameters<typeof addUser>[0], 'password'>;

/**
 * Until the address is confirmed, registering again in the same app corrects what was typed before; what was registered
 * in the other app stays. Who sends another password may be somebody else, and nobody can tell which of them reads the
 * address's e-mails: then neither password counts.
 */
export async function register(details: Details, typed: unknown): Promise<User> {
  const password = await hashPassword(typed);
  const before = userByEmail(details.email)?.password;
  const fits = await passwordFits(typed, before);
  const known = accountsOf(details.email);
  if (known.some(({ emailVerified }) => emailVerified)) throw new Refusal(409, 'ACCOUNT_MAY_ALREADY_EXIST');
  const isSame = (fits || before === undefined) && known[0]?.password === before;
  if (!isSame) for (const account of known) account.password = null;
  const corrected = known.find(({ role }) => role === details.role);
  if (corrected) users.delete(corrected.id);
  const user = addUser({ ...details, password: isSame ? password : null });
  mailVerification(user.email);
  return user;
}

export function mailVerification(email: string, isWanted = true) {
  mailCode(`verify ${email}`, email, 'Your VURO verification code', codeSeconds, isWanted);
}

export function confirmEmail(user: User) {
  // Somebody else confirmed this number first; the app asks for another one.
  if (user.role === 'RIDER' && user.phone && riderHasPhone(user.phone, user)) user.phone = null;
  user.emailVerified = true;
}

/** From now on the driver may go online. */
export function approveDriver(user: User) {
  if (!user.driver) return;
  user.driver.status = 'ACTIVE';
  const title = 'Your account is approved';
  notifyDriver(user, {
    category: 'ACCOUNT',
    title,
    body: 'You can go online and receive ride requests.',
    target_kind: 'ACCOUNT',
  });
  writeToInbox(user, {
    kind: 'UPDATES',
    title,
    body: 'Welcome to VURO. Go online from Home when you are ready to drive.',
  });
}

export type AccountState = 'ready' | 'new' | 'unverified' | 'active' | 'applying';

/** An account that is already at the given point, for demos and tests. */
export async function makeAccount(
  state: AccountState,
  {
    email,
    password = randomUUID(),
    area = null,
  }: { email?: string; password?: string; area?: string | null } = {},
) {
  const driver = state === 'active' || state === 'applying';
  const complete = state === 'ready' || driver;
  const user = addUser({
    role: driver ? 'DRIVER' : 'RIDER',
    email: email ?? `${driver ? 'driver' : 'rider'}-${randomUUID().slice(0, 8)}@vuro.test`,
    password: await hashPassword(password),
    emailVerified: state !== 'unverified',
    firstName: driver ? 'Nomsa' : 'Thandi',
    lastName: driver ? 'Dlamini' : 'Mokoena',
    gender: complete ? 'FEMALE' : null,
    phone: complete ? `+2782${String(randomInt(10_000_000)).padStart(7, '0')}` : null,
    photo: complete ? drawnPhoto() : null,
    anyDevice: state === 'ready',
    area: area || null,
    driver: driver
      ? {
          status: 'PENDING',
          dateOfBirth: '1990-03-12',
          cityCode: 'CAPE_TOWN',
          selfie: null,
          referredBy: null,
        }
      : null,
  });
  if (state === 'active') {
    approveDriver(user);
    equip(user);
  }
  return { user, password };
}

export const demoPassword = 'vuro-demo';

export const demos: { email: string; state: AccountState; is: string }[] = [
  { email: 'rider@vuro.test', state: 'ready', is: 'rider' },
  { email: 'driver@vuro.test', state: 'active', is: 'active driver' },
  { email: 'applicant@vuro.test', state: 'applying', is: 'driver who has just registered' },
];

/** False once somebody has changed the account's password in the app. */
export const hasDemoPassword = (email: string) => passwordFits(demoPassword, userByEmail(email)?.password);

/** Makes the demo accounts that are missing: at the first start, and after `--fresh`. */
export async function addDemoAccounts() {
  for (const { email, state } of demos) {
    const user = userByEmail(email) ?? (await makeAccount(state, { email, password: demoPassword })).user;
    // So that a ride can be tried at night as well.
    if (state === 'ready') user.identityApproved = true;
    if (state === 'active') equip(user);
  }
}
