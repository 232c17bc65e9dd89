/*
 * Checks an answer about an owner's approval and turns its review into the intent that an approval
 * would send. approvalAnswer builds a schema for one owner and family, then tests the fields
 * against each other. One of those tests calls approvalIntent, so a review that could not be
 * approved makes the whole answer invalid. The caller supplies the intents, which decide what
 * grounds a review must carry.
 */
import * as v from 'valibot';
import { revision, time } from '../../../core/answers';
import { lowerUuid } from '../familyBooking';
import { label } from '../familyOptions';
import { aboutFamily, movesNothing } from './consents';
import type { Intents, ShortfallPolicy } from './intents';

/**
 * Loose, because each kind of approval has grounds of its own. A plain object schema would strip
 * them, and intents.give would then find them missing and return null.
 */
const review = v.looseObject({
  members: v.pipe(v.array(v.object({ id: lowerUuid, label })), v.maxLength(4)),
  include_owner: v.boolean(),
  shortfall_policy: v.picklist(['OWNER_FULL', 'TRAVELLER_OVERAGE'] satisfies ShortfallPolicy[]),
});
const details = v.object({
  revision,
  approved_at: v.nullable(time),
  revoked_at: v.nullable(time),
  /** What an approval would cover now. */
  review: v.nullable(review),
});

type Details = v.InferOutput<typeof details>;

/** What approving now would agree to; null where there is nothing to approve. */
export const approvalIntent = (intents: Intents, { revision, review }: Details) =>
  review &&
  intents.give({
    ...review,
    expected_revision: revision,
    member_ids: review.members.map(({ id }) => id),
  });

/** How one of the owner's two approvals of the wallet stands. Members only see that it is the owner's. */
export const approvalAnswer = (contract: string, intents: Intents, owner: string, familyId: string) =>
  v.pipe(
    v.object({
      ...aboutFamily(contract, owner, familyId),
      ...movesNothing,
      family_active: v.boolean(),
      email_verified: v.boolean(),
      approval_status: v.picklist([
        'OWNER_MANAGED',
        'NOT_APPROVED',
        'APPROVED',
        'REVOKED',
        'REVIEW_REQUIRED',
      ]),
      owner_details: v.nullable(details),
    }),
    v.check(({ role, family_active, ...it }) => {
      // An equality, not a one-way test: settings reported as closed while all four conditions
      // hold are refused too.
      const open = it.feature_enabled && it.email_verified && role === 'OWNER' && family_active;
      return it.settings_available === open;
    }),
    v.check(({ role, family_active, approval_status: state, owner_details: known }) => {
      // A member's answer must carry no owner details, and it is valid only while the family is
      // active.
      if (role === 'MEMBER') return family_active && state === 'OWNER_MANAGED' && known === null;
      if (!known || state === 'OWNER_MANAGED') return false;
      const { revision, approved_at, revoked_at, review } = known;
      // Revision 0, no approval time and NOT_APPROVED stand or fall together: APPROVED at revision
      // 0 is refused. A revocation time goes with REVOKED alone. A null review is accepted unless
      // the state is APPROVED.
      const never = state === 'NOT_APPROVED';
      return (
        never === (revision === 0) &&
        never === (approved_at === null) &&
        (state === 'REVOKED') === (revoked_at !== null) &&
        (review ? family_active && approvalIntent(intents, known) !== null : state !== 'APPROVED')
      );
    }),
  );
export type Approval = v.InferOutput<ReturnType<typeof approvalAnswer>>;
export type ApprovalState = Approval['approval_status'];
