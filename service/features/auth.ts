/*
 * Signs people in, registers riders and proves e-mail addresses by mailed codes. A rider signs in
 * with a password alone, while a driver takes two steps: start checks the password and stores a
 * challenge under a random token, and verify trades that token and the mailed code for a session.
 * Codes are kept under keys that begin with their purpose, such as verify, password or sign-in,
 * which keeps the purposes apart. A key must read the same where a code is mailed and where it is
 * used.
 */
import { randomBytes } from 'node:crypto';
import { picklist } from 'valibot';
import { codeSeconds, confirmEmail, mailVerification, register } from '../accounts.ts';
import { now } from '../core/clock.ts';
import { awaitResend, mailCode, resendSeconds, useCode } from '../core/codes.ts';
import { countUse, limit } from '../core/limits.ts';
import { hashPassword, passwordFits } from '../core/passwords.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { route } from '../core/router.ts';
import { table } from '../core/store.ts';
import * as fields from '../fields.ts';
import { endSessions, openSession, renewSession } from '../sessions.ts';
import { accountsOf, type Role, riderHasPhone, type User, userByEmail, users } from '../world.ts';

const challengeSeconds = 900;

/** A driver's password was right; the e-mailed code is still to come. */
const challenges = table<{ user: string; until: number }>('challenges');

export const routes = [
  route('GET', '/health/client-auth', () => ({
    enabled: true,
    registration_email_code: true,
    password_recovery_code: true,
    otp_digits: 6,
    password_min_length: 6,
    email_otp_expiration_seconds: codeSeconds,
    resend_after_seconds: resendSeconds,
  })),

  route('POST', '/v1/auth/login', async ({ json }) =>
    openSession(await checkPassword(json, 'RIDER'), 'RIDER'),
  ),
  route('POST', '/v1/auth/refresh', ({ json }) => renewSession(json.refresh_token)),

  route('POST', '/v1/auth/rider/register', async ({ json }) => {
    const fullName = read(fields.shortText, json.full_name, 'FULL_NAME_REQUIRED').split(' ');
    // Two words are the least, because the first becomes firstName and the rest, joined again,
    // lastName, which would otherwise be empty.
    if (fullName.length < 2) throw new Refusal(400, 'FULL_NAME_REQUIRED');
    const phone = read(fields.mobile, json.mobile_number, 'INVALID_MOBILE_NUMBER');
    if (!json.declared_gender) throw new Refusal(400, 'DECLARED_GENDER_REQUIRED');
    const gender = read(picklist(['MALE', 'FEMALE']), json.declared_gender, 'INVALID_DECLARED_GENDER');
    const email = read(fields.email, json.email, 'INVALID_EMAIL_ADDRESS');
    if (riderHasPhone(phone)) throw new Refusal(409, 'MOBILE_NUMBER_IN_USE');
    const [firstName = '', ...others] = fullName;
    const details = { email, phone, gender, firstName, lastName: others.join(' ') };
    await register({ role: 'RIDER', ...details }, json.password);
    return { email, email_verification_required: true, resend_after_seconds: resendSeconds };
  }),

  route('POST', '/v1/auth/email/verify', ({ json }) => {
    const email = read(fields.email, json.email, 'INVALID_EMAIL_ADDRESS');
    // The code is used before the accounts are looked up, so what the later refusals say about an
    // account goes to somebody who had a valid code.
    useCode(`verify ${email}`, json.code);
    const accounts = accountsOf(email);
    // One address can have several accounts. The app that asks picks the one to open, and without
    // a match the last one is taken.
    const asked = accounts.find(({ role }) => role.toLowerCase() === json.app) ?? accounts.at(-1);
    if (!asked) throw new Refusal(400, 'EMAIL_CODE_INVALID_OR_EXPIRED');
    if (!asked.password) throw new Refusal(409, 'PASSWORD_RESET_REQUIRED');
    // The code proves the address and not one account, so it counts for each account that has it.
    accounts.forEach(confirmEmail);
    return openSession(asked);
  }),

  // Whether the address is known, the answer doesn't tell.
  route('POST', '/v1/auth/email/resend', ({ json }) => {
    const email = read(fields.email, json.email, 'INVALID_EMAIL_ADDRESS');
    awaitResend(`verify ${email}`);
    mailVerification(email, userByEmail(email)?.emailVerified === false);
    return { resend_after_seconds: resendSeconds };
  }),

  route('POST', '/v1/auth/password/request', ({ json }) => {
    const email = read(fields.email, json.email, 'INVALID_EMAIL_ADDRESS');
    awaitResend(`password ${email}`);
    // An unknown address is passed on as well, with isKnown false, and gets the same answer, which
    // therefore doesn't tell who has an account.
    const isKnown = userByEmail(email) !== undefined;
    mailCode(`password ${email}`, email, 'Your VURO password reset code', codeSeconds, isKnown);
    return { resend_after_seconds: resendSeconds };
  }),

  route('POST', '/v1/auth/password/confirm', async ({ json }) => {
    const email = read(fields.email, json.email, 'INVALID_EMAIL_ADDRESS');
    // Hashing is awaited before the code is used. From there on no other request can run in
    // between, and a refused code leaves the accounts unchanged.
    const password = await hashPassword(json.password);
    useCode(`password ${email}`, json.code);
    for (const user of accountsOf(email)) {
      user.password = password;
      // The code came by e-mail, so the address is proven as well. Whoever registered it may have been somebody else, whose
      // number no driver should call.
      if (!user.emailVerified) {
        if (user.role === 'RIDER') user.phone = null;
        confirmEmail(user);
      }
      endSessions(user);
    }
    return { password_reset: true };
  }),

  route('POST', '/v1/auth/driver/login/start', async ({ json }) => {
    const user = await checkPassword(json, 'DRIVER');
    if (user.role !== 'DRIVER') throw new Refusal(403, 'DRIVER_ACCOUNT_REQUIRED');
    const token = randomBytes(32).toString('base64url');
    challenges.set(token, { user: user.id, until: now() + challengeSeconds * 1000 });
    return challenge(token, user);
  }),

  // The token stays: a phone that lost this answer still fits the new code.
  route('POST', '/v1/auth/driver/login/resend', ({ json }) => {
    const { token, user } = challenged(json.challenge_token);
    awaitResend(`sign-in ${token}`);
    return challenge(token, user);
  }),

  route('POST', '/v1/auth/driver/login/verify', ({ json }) => {
    const { token, user } = challenged(json.challenge_token);
    useCode(`sign-in ${token}`, json.code);
    // The token is dropped only once useCode has let the code pass, so a mistyped code leaves the
    // challenge in place for another try.
    challenges.delete(token);
    return { contract: 'VURO_DRIVER_LOGIN_OTP_1', ...openSession(user) };
  }),
];

async function checkPassword(json: Record<string, unknown>, app: Role): Promise<User> {
  const email = read(fields.email, json.email, 'INVALID_LOGIN');
  limit(`password ${email}`, 10, 300);
  const user = userByEmail(email, app);
  // An unknown address goes through passwordFits too and gets the same refusal as a wrong
  // password. Only failures are counted here, so frequent correct sign-ins don't use up the limit.
  if (!(await passwordFits(json.password, user?.password)) || !user) {
    countUse(`password ${email}`);
    throw new Refusal(400, 'INVALID_LOGIN');
  }
  // This comes after the password check, so that nobody learns of an unproven address without
  // knowing its password.
  if (!user.emailVerified) throw new Refusal(403, 'EMAIL_NOT_VERIFIED');
  return user;
}

function challenge(token: string, user: User) {
  // The code is tied to the token and not to the address, so two sign-ins going on at the same
  // time don't share one.
  mailCode(`sign-in ${token}`, user.email, 'Your VURO Driver sign-in code', challengeSeconds);
  return {
    contract: 'VURO_DRIVER_LOGIN_OTP_1',
    email: user.email,
    challenge_token: token,
    otp_digits: 6,
    resend_after_seconds: resendSeconds,
    challenge_expires_in_seconds: challengeSeconds,
  };
}

function challenged(token: unknown): { token: string; user: User } {
  if (typeof token !== 'string' || !token) throw new Refusal(400, 'DRIVER_LOGIN_CHALLENGE_REQUIRED');
  // An unknown token, an expired one and one whose user is gone are refused alike.
  const held = challenges.get(token);
  const user = held && held.until > now() ? users.get(held.user) : undefined;
  if (!user) throw new Refusal(400, 'DRIVER_LOGIN_CHALLENGE_INVALID');
  return { token, user };
}
