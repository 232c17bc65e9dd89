import { boolean, literal, nullish, object, optional, picklist, string, variant } from 'valibot';
import { addDemoAccounts, makeAccount } from '../../accounts.ts';
import { button, type Desk, hurry } from '../../console.ts';
import { addFault, clearFaults } from '../../core/faults.ts';
import { mailsTo } from '../../core/mailbox.ts';
import { read } from '../../core/read.ts';
import { route } from '../../core/router.ts';
import { forgetAll } from '../../core/store.ts';
import { payingCardsOf } from '../../money/cards.ts';
import { review, reviewedRole } from '../../reviews.ts';
import { expireAccess } from '../../sessions.ts';
import { hurry as hasten, hurries } from '../../trip/hurry.ts';
import { openQuotes } from '../../trip/quotes.ts';
import { accountNamed, accountsNamed } from '../../world.ts';

const area = nullish(string());
const Wanted = variant('role', [
  object({
    role: literal('rider'),
    state: optional(picklist(['ready', 'new', 'unverified']), 'ready'),
    /** Approved long ago: the rider is driven at night, and reads no message about it. */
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
    accountsNamed(json.email).forEach(expireAccess);
    return {};
  }),

  route('POST', '/local/hurry', async ({ json }) => {
    const what = read(picklist(hurries), json.what, 'INVALID_HURRY');
    // Time and the bank are the same in both apps: refused is only what neither account waits for.
    await Promise.any(accountsNamed(json.email).map(async (user) => hasten(user, what))).catch(
      ({ errors }: AggregateError) => {
        throw errors[0];
      },
    );
    return {};
  }),

  // What a reviewer decides, whether or not documents were sent.
  route('POST', '/local/reviews', ({ json }) => {
    const { subject, decision, reason, plate } = read(Review, json, 'INVALID_REVIEW');
    review(accountNamed(json.email, reviewedRole(subject)), subject, decision === 'approve', reason, plate);
    return {};
  }),

  route('POST', '/local/fresh', async () => {
    forgetAll();
    await addDemoAccounts();
    return {};
  }),
];

/** What only time and the bank bring. */
export const desk: Desk = {
  switches: (user) => {
    const riders = user.role === 'RIDER';
    const hasPrice = openQuotes().some(({ rider_user_id }) => rider_user_id === user.id);
    return [
      ...(riders && hasPrice ? [hurry('Let the newest price expire', user, 'quote')] : []),
      ...(riders && payingCardsOf(user).length
        ? [
            hurry('Decline the next card payment', user, 'decline'),
            hurry('Delay it', user, 'delay'),
            hurry('Ask the rider to approve it', user, 'action'),
            hurry('Let the newest card expire', user, 'card'),
          ]
        : []),
      hurry('Make ended trips three days older', user, 'days'),
      button('Expire the access token', '/local/expire', { email: user.email }),
    ];
  },
};
