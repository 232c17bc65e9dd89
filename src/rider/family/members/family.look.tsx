/*
 * Builds the family pages in many states as pictures, without a backend. One helper fills a whole
 * hub from the sample family, and each look replaces only what makes it different. The handlers do
 * nothing, so a look stays on the page that it was given.
 */
import { createKeptDraft } from '../../../core/sending/keptDraft';
import type { Looks } from '../../../ui/look/Stage';
import { changeTexts } from '../changeTexts';
import { noChange } from '../sampleChange';
import type { FamilyChange } from '../useFamilyChange';
import { FamilyView } from './FamilyView';
import { emptyFamilyDraft } from './familyDraft';
import { type FamilyPage, isPossible } from './familyPages';
import { invitation, joinedFamily, lebo, membership, ownFamily, sipho } from './sampleFamily';
import type { FamilyHub } from './useFamily';

const act = () => undefined;
const texts = changeTexts.membership;
/**
 * A change at rest, with the texts for membership. Looks lay a notice, an error or a pending
 * change over it.
 */
const still = noChange(texts);

/**
 * The second argument replaces parts of the hub, and the third replaces parts of the change inside
 * it. The nested change is written last, so it is built from the third argument whatever the
 * second one holds.
 */
function page(shown: FamilyPage, change: Partial<FamilyHub> = {}, saved: Partial<FamilyChange> = {}) {
  // The typed name ends in a space and the address has a capital, as a rider may type them. Both
  // pass the rules for typed text, although a change that is sent must be trimmed and its address
  // in lower case.
  const hub: FamilyHub = {
    membership,
    state: 'ready',
    draft: { ...emptyFamilyDraft, inviteLabel: 'Naledi ', inviteEmail: 'Naledi@example.com' },
    kept: createKeptDraft(emptyFamilyDraft),
    page: shown,
    below: shown.type === 'root' ? undefined : { type: 'root' },
    family: ownFamily,
    canWrite: true,
    hold: false,
    // This is the app's own rule on the sample membership: INVITE is possible for the owned
    // family, with 2 of 4 slots taken, but CREATE is not, since a family is already owned.
    can: (action, subject = {}) => isPossible(membership, action, subject),
    onDraft: act,
    onBack: () => true,
    onRefresh: act,
    onOpen: act,
    onSelect: act,
    onRequest: act,
    onAccount: act,
    onActivity: act,
    api: {} as FamilyHub['api'],
    onClose: act,
    ...change,
    change: { ...still, ...saved },
  };
  return <FamilyView {...hub} />;
}
const root = { type: 'root' } as const;
const familyId = ownFamily.id;
const nobody = { ...membership, families: [], invitations: [] };
const invitations = { ...emptyFamilyDraft, tab: 'invitations' } as const;
/**
 * Any uuid will do as the request's id here. The looks that use this also turn off canWrite and
 * can, as nothing else may be changed meanwhile.
 */
const pending = { pending: { owner: 'u1', requestId: familyId } };

/**
 * Some looks depend on ids that don't fit. 'member gone' passes an invitation's id, which no
 * member has, so the page finds nobody. 'confirm too late' revokes a place that is already
 * ACCEPTED, while REVOKE needs a PENDING one.
 */
export default {
  owner: page(root, {}, { notice: 'Invitation revoked.' }),
  member: page(root, { family: joinedFamily }),
  none: page(root, { membership: nobody, family: undefined }),
  loading: page(root, { membership: null, family: undefined, state: 'loading', canWrite: false }),
  'out of reach': page(root, { state: 'error', canWrite: false, can: () => false }),
  invitations: page(root, { draft: invitations }),
  'no invitations': page(root, { draft: invitations, membership: nobody }),
  'address not verified': page(root, {
    draft: invitations,
    membership: { ...nobody, emailVerified: false },
  }),
  unconfirmed: page(root, { canWrite: false, can: () => false }, { ...pending, error: texts.unconfirmed }),
  missing: page(
    { type: 'create' },
    { canWrite: false, can: () => false },
    { ...pending, notFound: true, error: texts.missing },
  ),
  choose: page({ type: 'choose' }),
  create: page({ type: 'create' }, { membership: nobody }),
  invite: page({ type: 'invite', familyId }),
  'invite review': page({ type: 'invite-review', familyId }),
  'member details': page({ type: 'member', familyId, memberId: lebo.id }),
  'member invited': page({ type: 'member', familyId, memberId: sipho.id }),
  'member gone': page({ type: 'member', familyId, memberId: invitation.id }),
  invitation: page({ type: 'invitation', invitationId: invitation.id }),
  'confirm deletion': page({ type: 'confirm', action: 'DELETE', familyId }),
  'confirm too late': page({ type: 'confirm', action: 'REVOKE', familyId, memberId: lebo.id }),
} satisfies Looks;
