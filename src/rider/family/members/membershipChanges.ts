/*
 * Describes the changes a rider can make to who belongs to a family, for the shared code that
 * sends and looks up changes. One schema covers what may be saved or sent. From such a change a
 * second schema is built for its answer, so an answer is judged by what was asked: its action, the
 * outcomes that action can have, and the ids. An outcome that passes is then turned into the text
 * the rider reads.
 */
import * as v from 'valibot';
import { answerTo, type ChangeKind } from '../changes';
import { changeTexts } from '../changeTexts';
import { uuid } from '../familyBooking';
import { contract, email, invalidResponse, label, without } from './membership';

/**
 * Refuses spaces at the ends instead of removing them, so whoever builds the change has to trim
 * first.
 */
const trimmed = v.pipe(
  label,
  v.check((text) => text === text.trim()),
);
const address = v.pipe(
  email,
  v.check((text) => text === text.trim().toLowerCase()),
);
const confirmed = v.literal(true);
/**
 * Strict, so unknown fields are refused, and confirmed must be true itself, not the text 'true'.
 */
const decision = v.strictObject({ family_id: uuid, member_id: uuid, confirmed });

/**
 * Wraps a payload with the rider it belongs to and the request's id. The action is a literal, by
 * which the variant below picks the right payload.
 */
const of = <const A extends string, P extends v.GenericSchema>(action: A, payload: P) =>
  v.strictObject({ owner: v.string(), requestId: uuid, action: v.literal(action), payload });
const change = v.variant('action', [
  of('CREATE', v.strictObject({ label: trimmed })),
  of('INVITE', v.strictObject({ family_id: uuid, label: trimmed, email: address })),
  of('ACCEPT', decision),
  of('DECLINE', decision),
  // The owner takes back an invitation, or lets a member go.
  of('REVOKE', decision),
  of('REMOVE', decision),
  of('LEAVE', decision),
  of('DELETE', v.strictObject({ family_id: uuid, confirmed })),
]);
/**
 * The types for actions and requests follow from the schema, so an action added there must also
 * get its outcomes and its text before this compiles.
 */
type MembershipChange = v.InferOutput<typeof change>;
export type FamilyAction = MembershipChange['action'];
/** What somebody wants to change about who belongs to a family. */
export type FamilyRequest = {
  [A in FamilyAction]: Pick<Extract<MembershipChange, { action: A }>, 'action' | 'payload'>;
}[FamilyAction];

/**
 * Lists the outcomes that are believed for each action. NO_CHANGE, for example, is accepted for
 * REVOKE and REMOVE, but makes the answer to a LEAVE invalid.
 */
const outcomes = {
  CREATE: ['APPLIED', 'ALREADY_EXISTS', 'NOT_AVAILABLE'],
  INVITE: [
    'APPLIED',
    'NOT_AVAILABLE',
    'EMAIL_VERIFICATION_REQUIRED',
    'CANNOT_INVITE_SELF',
    'ALREADY_INVITED',
    'LIMIT_REACHED',
  ],
  ACCEPT: ['APPLIED', 'NOT_AVAILABLE', 'EMAIL_VERIFICATION_REQUIRED', 'ALREADY_ACCEPTED', 'ALREADY_MEMBER'],
  DECLINE: ['APPLIED', 'NOT_AVAILABLE', 'EMAIL_VERIFICATION_REQUIRED', 'ALREADY_ACCEPTED'],
  REVOKE: ['APPLIED', 'NOT_AVAILABLE', 'NO_CHANGE'],
  REMOVE: ['APPLIED', 'NOT_AVAILABLE', 'NO_CHANGE'],
  LEAVE: ['APPLIED', 'NOT_AVAILABLE'],
  DELETE: ['APPLIED', 'NOT_AVAILABLE'],
} as const satisfies Record<FamilyAction, readonly string[]>;
type Status = (typeof outcomes)[FamilyAction][number];

const applied: Readonly<Record<FamilyAction, string>> = {
  CREATE: 'Family profile created.',
  INVITE: 'Invitation saved. No message has been sent.',
  ACCEPT: 'Invitation accepted.',
  DECLINE: 'Invitation declined.',
  REVOKE: 'Invitation revoked.',
  REMOVE: 'Member removed from this family.',
  LEAVE: 'You left this family.',
  DELETE: 'Family profile deleted. Personal accounts and receipts are kept.',
};
/**
 * These texts are the same whichever action was asked, unlike those for APPLIED. A status without
 * a text doesn't compile.
 */
const others: Readonly<Record<Exclude<Status, 'APPLIED'>, string>> = {
  ALREADY_EXISTS: 'You already own a family profile. The current profile is shown.',
  NOT_AVAILABLE: 'This family action is no longer available. Refresh to see the current information.',
  EMAIL_VERIFICATION_REQUIRED: 'Verify your account email before inviting or accepting members.',
  CANNOT_INVITE_SELF: 'Use the invited member’s email address, rather than your own.',
  ALREADY_INVITED: 'This email already has a pending or accepted place in this family.',
  LIMIT_REACHED:
    'All four member slots are reserved. Revoke a pending invitation or remove a member before inviting someone else.',
  NO_CHANGE: 'This membership has already changed. Current information is shown.',
  ALREADY_ACCEPTED: 'This invitation has already been accepted.',
  ALREADY_MEMBER: 'You already belong to this family. Ask the owner to revoke the extra invitation.',
};

type Result = {
  action: FamilyAction;
  status: Status;
  family_id: string | null;
  member_id: string | null;
};

/** Whether the ids are those of the change, and none is missing or too many for what became of it. */
function isSound({ action, payload }: MembershipChange, { status, family_id, member_id }: Result): boolean {
  // Read as a loose record because not every payload has both ids. One that the payload lacks is
  // undefined, so any id in the answer then counts as a mismatch.
  const asked: Readonly<Record<string, unknown>> = payload;
  // CREATE makes the family and INVITE the member, so only the answer knows their ids.
  if (action !== 'CREATE' && family_id !== null && family_id !== asked.family_id) return false;
  // This also refuses a member id in answers to CREATE and DELETE, whose payloads have none.
  if (action !== 'INVITE' && member_id !== null && member_id !== asked.member_id) return false;
  if (status === 'APPLIED') {
    // CREATE and DELETE concern a whole family, so once applied they must name no member, while
    // the others must name one. CREATE with a null member_id compares false with false and is
    // sound.
    const ofMember = action !== 'CREATE' && action !== 'DELETE';
    return family_id !== null && (member_id !== null) === ofMember;
  }
  // The family that exists already is named, so that it is known which one was meant.
  if (status === 'ALREADY_EXISTS') return family_id !== null && member_id === null;
  // NOT_AVAILABLE must carry no ids at all. The statuses that are left, such as NO_CHANGE, may
  // leave out either id, as those given were compared above.
  return status !== 'NOT_AVAILABLE' || (family_id === null && member_id === null);
}

export const membershipChanges: ChangeKind<MembershipChange, Result> = {
  name: 'family',
  contract,
  paths: { send: '/v1/me/family/commands', lookUp: '/v1/me/family/requests' },
  failure: invalidResponse,
  change,
  // The owner and the request's id belong to the saved change and are left out of what this
  // returns.
  body: ({ action, payload }) => ({ action, payload }),
  // The schema is made anew for each change, since the allowed statuses and the ids to compare
  // with both depend on it.
  result: (asked) =>
    v.pipe(
      v.object({
        ...answerTo(contract, asked),
        ...without,
        action: v.literal(asked.action),
        status: v.picklist<readonly Status[]>(outcomes[asked.action]),
        family_id: v.nullable(uuid),
        member_id: v.nullable(uuid),
      }),
      v.check((result) => isSound(asked, result)),
    ),
  successes: ['APPLIED', 'ALREADY_EXISTS', 'ALREADY_ACCEPTED'],
  // Only APPLIED is worded by action. For a REVOKE it gives 'Invitation revoked.', while NO_CHANGE
  // reads the same as for a REMOVE.
  outcome: ({ action, status }) => (status === 'APPLIED' ? applied[action] : others[status]),
  texts: changeTexts.membership,
};
export type MembershipResult = Result;
