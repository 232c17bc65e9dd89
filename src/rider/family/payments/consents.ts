import * as v from 'valibot';
import { requestFor } from '../../../core/act';
import { readAnswer, revision, time } from '../../../core/answers';
import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import { answerTo, type Change, type ChangeKind } from '../changes';
import { lowerUuid } from '../familyBooking';
import { label } from '../familyOptions';

/** What a family's owner gives or takes back, one family at a time. */
export type ConsentChange = Change & { familyId: string; action: string };
export type ConsentResult = { status: string; revision: number };

const off = v.literal(false);
/** No consent moves money yet: a page that is told otherwise shows nothing. */
export const movesNothing = {
  funded_booking_integrated: off,
  settlement_integrated: off,
  live_collection_integrated: off,
};

export const counted = v.pipe(revision, v.minValue(1));
/** The revision that the owner saw. Their change makes it one higher. */
export const seenRevision = v.pipe(revision, v.maxValue(Number.MAX_SAFE_INTEGER - 1));

/** What every answer says of the family that it is about. */
export const aboutFamily = (contract: string, owner: string, familyId: string) => ({
  ok: v.literal(true),
  contract: v.literal(contract),
  user_id: v.literal(owner),
  family_id: v.literal(familyId),
  family_label: label,
  server_time: time,
  role: v.picklist(['OWNER', 'MEMBER']),
  feature_enabled: v.boolean(),
  settings_available: v.boolean(),
});

type Api = Pick<ApiClient, 'request' | 'epoch' | 'session'>;

/** Reads how one of the owner's consents stands, for whoever belongs to the family. */
export const consentReader =
  <R>(
    path: string,
    failure: string,
    schemaFor: (owner: string, familyId: string) => v.GenericSchema<unknown, R>,
    id: v.GenericSchema = lowerUuid,
  ) =>
  async (api: Api, owner: string, familyId: string): Promise<R> => {
    const fail = () => new ApiError(failure);
    if (!v.is(id, familyId)) throw fail();
    const answer = await requestFor(api, owner, `/v1/me/family/${familyId}/${path}`);
    return readAnswer(schemaFor(owner, familyId), answer, fail);
  };

type Rules<C extends ConsentChange> = Omit<
  ChangeKind<C, ConsentResult>,
  'result' | 'successes' | 'outcome'
> & {
  /** What the answer repeats of the change, and what it must not claim. */
  repeats(change: C): v.ObjectEntries;
  seen(change: C): number;
  /** The status of each action once it is done. The first action gives the consent, the second takes it back. */
  done: Readonly<Record<string, string>>;
  /** Every outcome that there is, in words. */
  outcomes: Readonly<Record<string, string>>;
};

/** An answer belongs to a change only if its revision fits: one higher if that was made, the same if refused. */
export function consentChanges<C extends ConsentChange>(rules: Rules<C>): ChangeKind<C, ConsentResult> {
  const { repeats, seen, done, outcomes, ...kind } = rules;
  const names = Object.values(done);
  function follows(change: C, { status, revision }: ConsentResult): boolean {
    if (status === 'REVISION_CHANGED') return revision !== seen(change);
    if (names.includes(status)) return status === done[change.action] && revision === seen(change) + 1;
    const gives = done[change.action] === names[0];
    return revision === seen(change) && (gives || status === 'NO_CHANGE' || status === 'NOT_AVAILABLE');
  }
  return {
    ...kind,
    result: (change) =>
      v.pipe(
        v.object({
          ...answerTo(kind.contract, change),
          family_id: v.literal(change.familyId),
          action: v.literal(change.action),
          ...repeats(change),
          status: v.picklist(Object.keys(outcomes)),
          revision,
        }),
        v.check((result) => follows(change, result as ConsentResult)),
        v.transform(({ status, revision }) => ({ status, revision }) as ConsentResult),
      ),
    successes: [...names, 'NO_CHANGE'],
    outcome: ({ status }) => outcomes[status] ?? '',
  };
}
