import { boolean, literal, nullish, object, optional, picklist, string, variant } from 'valibot';
import { addDemoAccounts, makeAccount } from '../../accounts.ts';
import { addFault, clearFaults } from '../../core/faults.ts';
import { mailsTo } from '../../core/mailbox.ts';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { route } from '../../core/router.ts';
import { forgetAll } from '../../core/store.ts';
import { review } from '../../reviews.ts';
import { expireAccess } from '../../sessions.ts';
import { hurries, hurry } from '../../trip/hurry.ts';
import { type User, userByEmail } from '../../world.ts';

const area = nullish(string());
const Wanted = variant('role', [
  object({
    role: literal('rider'),
    state: optional(picklist(['ready', 'new', 'unverified']), 'ready'),
    /** Long known, so that rides at night are open and nothing tells of it. */
    identity_approved: optional(boolean(), false),
    area,
  }),
  object({ role: literal('driver'), state: optional(picklist(['active', 'applying']), 'active'), area }),
]);
const Review = object({
  subject: string(),
  decision: picklist(['approve', 'reject']),
  reason: nullish(string(), null),
  plate: optional(string()),
});

// Calls for tests and tools; the real backend has none of them.
export const routes = [
  route('GET', '/local/mail', ({ query }) => ({ mails: mailsTo(query.get('to') ?? undefined) })),

  route('POST', '/local/accounts', async ({ json }) => {
    const { state, area, ...more } = read(Wanted, json, 'INVALID_ACCOUNT');
    const { user, password } = await makeAccount(state, { area });
    user.identityApproved = 'identity_approved' in more && more.identity_approved;
    return { email: user.email, password, user_id: user.id };
  }),

  route('POST', '/local/faults', ({ json }) => {
    addFault(json);
    return {};
  }),
  route('DELETE', '/local/faults', ({ json, query }) => {
    const scope = query.get('scope') ?? json.scope;
    clearFaults(typeof scope === 'string' ? scope : undefined);
    return {};
  }),

  route('POST', '/local/expire', ({ json }) => {
    expireAccess(named(json));
    return {};
  }),

  route('POST', '/local/hurry', ({ json }) => {
    hurry(named(json), read(picklist(hurries), json.what, 'INVALID_HURRY'));
    return {};
  }),

  // What a reviewer decides, whether or not documents were sent.
  route('POST', '/local/reviews', ({ json }) => {
    const { subject, decision, reason, plate } = read(Review, json, 'INVALID_REVIEW');
    review(named(json), subject, decision === 'approve', reason, plate);
    return {};
  }),

  route('POST', '/local/fresh', async () => {
    forgetAll();
    await addDemoAccounts();
    return {};
  }),
];

function named(json: Record<string, unknown>): User {
  const user = userByEmail(String(json.email).trim().toLowerCase());
  if (!user) throw new Refusal(404, 'ACCOUNT_NOT_FOUND');
  return user;
}
