import { boolean, check, number, object, optional, pipe, strictObject } from 'valibot';
import { timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { forRiders } from '../sessions.ts';
import type { User } from '../world.ts';

type Choices = { revision: number; updated_at: string | null; values: Record<string, boolean> };

export const routes = [
  ...choices('message-preferences', 'VURO_MESSAGE_PREFERENCES_1', [
    'email_subscribed',
    'promotional_offers_email',
    'membership_email',
    'product_updates_email',
    'recommendations_email',
    'feedback_email',
    'third_party_ads_email',
    'smart_ride_suggestions_email',
    'travelling_email',
    'promotions_tips_push',
    'vuro_products_push',
    'travelling_push',
    'partner_offers_push',
    'suggestions_push',
  ]),
  ...choices('tracking-preferences', 'VURO_TRACKING_PREFERENCES_1', ['analytical', 'targeting'], {
    necessary: true,
    collection: { analytical: false, targeting: false },
  }),
];

/** One record a rider. A change names the revision on which it was made, so that no phone undoes what another chose. */
function choices(name: string, contract: string, keys: string[], more: object = {}) {
  const path = `/v1/me/${name}` as const;
  const records = table<Choices>(`rider ${name}`);
  const Change = object({
    expected_revision: number(),
    changes: pipe(
      strictObject(Object.fromEntries(keys.map((key) => [key, optional(boolean())]))),
      check((changes) => Object.keys(changes).length === 1),
    ),
  });
  // Nobody is written to, or watched, before they have chosen it.
  const first: Choices = {
    revision: 0,
    updated_at: null,
    values: Object.fromEntries(keys.map((key) => [key, false])),
  };
  const recordOf = (user: User) => records.get(user.id) ?? first;
  const answer = (user: User) => ({ contract, ...more, snapshot: { user_id: user.id, ...recordOf(user) } });

  return [
    forRiders('GET', path, ({ user }) => answer(user)),
    forRiders('PATCH', path, ({ user, json }) => {
      const { expected_revision, changes } = read(Change, json);
      const { revision, values } = recordOf(user);
      if (expected_revision !== revision) throw new Refusal(409, 'PREFERENCE_REVISION_CONFLICT');
      records.set(user.id, {
        revision: revision + 1,
        updated_at: timestamp(),
        values: { ...values, ...changes } as Record<string, boolean>,
      });
      return answer(user);
    }),
  ];
}
