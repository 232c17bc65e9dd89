import * as v from 'valibot';
import { lowerUuid } from '../familyBooking';
import { type ConsentChange, consentChanges, seenRevision } from './consents';

/** What the owner agreed to, with all that they saw as they did: whatever has changed since makes it void. */
export type Intent = Readonly<Record<string, unknown>> & { expected_revision: number };
export type IntentChange = ConsentChange & { intent: Intent };

const inOrder = (ids: string[]) => ids.every((id, at) => at === 0 || (ids[at - 1] ?? '') < id);

/** Whose rides it is about, from which wallet, and who pays what one costs more than its estimate. */
export const travel = {
  wallet_id: lowerUuid,
  include_owner: v.boolean(),
  member_ids: v.pipe(v.array(lowerUuid), v.maxLength(4), v.check(inOrder)),
  shortfall_policy: v.picklist(['OWNER_FULL', 'TRAVELLER_OVERAGE']),
};
export type ShortfallPolicy = v.InferOutput<typeof travel.shortfall_policy>;

const somebody = v.union([
  v.looseObject({ include_owner: v.literal(true) }),
  v.looseObject({ member_ids: v.pipe(v.array(v.string()), v.minLength(1)) }),
]);

/** Agreeing names all that the owner decided on, its grounds, such as wallet and members. Taking back names none. */
export function intentsOf(grounds: v.ObjectEntries) {
  const expected_revision = seenRevision;
  const given = v.pipe(
    v.strictObject({ expected_revision, ...grounds }),
    v.check((intent) => v.is(somebody, intent)),
  );
  const nothing = {
    ...Object.fromEntries(Object.keys(grounds).map((key) => [key, null])),
    ...{ include_owner: false, member_ids: [] },
  };
  const taken = v.strictObject({
    expected_revision,
    ...Object.fromEntries(Object.keys(grounds).map((key) => [key, v.null()])),
    ...{ include_owner: v.literal(false), member_ids: v.strictTuple([]) },
  });
  return {
    given,
    taken,
    /** Picks the grounds from what was read; null if one is missing. */
    give(known: object): Intent | null {
      const intent = v.safeParse(v.object({ expected_revision, ...grounds }), known);
      return intent.success && v.is(given, intent.output) ? (intent.output as Intent) : null;
    },
    take: (expected_revision: number): Intent => ({ expected_revision, ...nothing }),
  };
}
export type Intents = ReturnType<typeof intentsOf>;

/** The same in every part, and in the same order. */
const same = (intent: Intent) =>
  v.custom<Intent>((other) =>
    Object.entries(intent).every(
      ([key, part]) => JSON.stringify(Object(other)[key]) === JSON.stringify(part),
    ),
  );

type Rules = Omit<
  Parameters<typeof consentChanges<IntentChange>>[0],
  'change' | 'body' | 'repeats' | 'seen'
> & {
  intents: Intents;
  /** What an answer must not claim. */
  claims: v.ObjectEntries;
};

/** Changes of a consent that names its grounds. */
export function intentChanges({ intents, claims, ...rules }: Rules) {
  const [give = '', take = ''] = Object.keys(rules.done);
  const of = (action: string, intent: Intents['given' | 'taken']) =>
    v.strictObject({
      ...{ owner: lowerUuid, requestId: lowerUuid, familyId: lowerUuid },
      ...{ action: v.literal(action), intent },
    });
  return consentChanges<IntentChange>({
    ...rules,
    change: v.union([of(give, intents.given), of(take, intents.taken)]) as v.GenericSchema<
      unknown,
      IntentChange
    >,
    body: ({ familyId, action, intent }) => ({ family_id: familyId, action, intent, acknowledged: true }),
    repeats: ({ action, intent }) => ({
      ...claims,
      intent: v.pipe(action === give ? intents.given : intents.taken, same(intent)),
    }),
    seen: ({ intent }) => intent.expected_revision,
  });
}
