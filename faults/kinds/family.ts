import { randomUUID } from 'node:crypto';
import { type ComponentProps, createElement, useState } from 'react';
import { person as another } from '../../e2e/service/rideCourse.ts';
import { changeConsent } from '../../service/family/consentCalls.ts';
import { showApproval, showChoice, showRules } from '../../service/family/consents.ts';
import { families, isOf, ownFamily, placeFor } from '../../service/family/families.ts';
import { makeFamily } from '../../service/family/locals.ts';
import type { User } from '../../service/world.ts';
import { createKeptDraft } from '../../src/core/sending/keptDraft.ts';
import { emptyFamilyDraft } from '../../src/rider/family/members/familyDraft.ts';
import { useFamily } from '../../src/rider/family/members/useFamily.ts';
import type { ApprovalView } from '../../src/rider/family/payments/ApprovalView.tsx';
import {
  type ApprovalConsent,
  fareConsent,
  reservationConsent,
} from '../../src/rider/family/payments/approvalConsents.ts';
import type { ChoiceView } from '../../src/rider/family/payments/ChoiceView.tsx';
import { choiceConsent } from '../../src/rider/family/payments/choiceConsent.ts';
import type { PaymentDrafts } from '../../src/rider/family/payments/paymentDrafts.ts';
import { RiderFamilyApproval } from '../../src/rider/family/payments/RiderFamilyApproval.tsx';
import { RiderFamilyPayments } from '../../src/rider/family/payments/RiderFamilyPayments.tsx';
import { RiderFamilyRules } from '../../src/rider/family/payments/RiderFamilyRules.tsx';
import type { RulesView } from '../../src/rider/family/payments/RulesView.tsx';
import { rulesConsent } from '../../src/rider/family/payments/rulesConsent.ts';
import type { FamilyChange } from '../../src/rider/family/useFamilyChange.ts';
import { type Behind, kindOf, pageOf, type Said } from '../kind.ts';
import type { Running } from '../phone.ts';

const none = () => undefined;

type Page = { change: FamilyChange };
const said = ({ change }: Page): Said => {
  if (change.busy) return 'busy';
  if (change.pending || change.blocked) return 'open';
  return change.notice ? 'done' : change.error ? 'refused' : 'quiet';
};
/** What the page offers for a change that isn't settled, else to read anew. */
function goOn({ change, onRefresh }: Page & { onRefresh: () => void }) {
  if (change.blocked) void change.restore();
  else if (change.confirmed) void change.finish();
  else if (change.notFound) void change.retry();
  else if (change.pending) void change.check();
  else onRefresh();
}

/** The page of the family's wallet remembers what was chosen on it. */
function WalletPage(
  props: Omit<ComponentProps<typeof RiderFamilyPayments>, 'entry' | 'membershipBlocked' | 'draft'>,
) {
  const [draft] = useState(() => createKeptDraft<PaymentDrafts>({ payments: {} }));
  return createElement(RiderFamilyPayments, { ...props, draft, entry: 'manage', membershipBlocked: false });
}
const saidOf = (page: Page, changed: string) => (page.change.error === changed ? 'news' : said(page));

const hub = pageOf(({ api }: Pick<Running, 'api'>) => {
  const [draft] = useState(() => createKeptDraft(emptyFamilyDraft));
  return useFamily(api, draft);
});
type Hub = Behind<typeof hub>;
const members = {
  role: 'RIDER',
  saved: 'family',
  page: ({ api }: Running) => hub({ api }),
  said,
  goOn,
} as const;
const ownOf = ({ membership }: Hub) => membership?.families.find(({ role }) => role === 'OWNER');

const invitation = kindOf<Hub>({
  ...members,
  wish: (page, next) => {
    const family = ownOf(page);
    if (!page.canWrite || !family) return undefined;
    return page.can('INVITE', { familyId: family.id }) ? `Guest ${next}` : null;
  },
  steps: (mark) => [
    (page) => {
      const payload = { family_id: ownOf(page)?.id ?? '', label: mark, email: `${mark.slice(6)}@vuro.test` };
      page.onRequest({ action: 'INVITE', payload });
    },
  ],
  shows: (page) => !page.hold && invitedIn(ownOf(page)?.members),
  kept: (person) => invitedIn(ownFamily(person)?.members),
});

const invitedIn = (people: readonly { label: string }[] = []) =>
  people.map(({ label }) => label).filter((label) => label.startsWith('Guest'));

const guests = ['Thandi', 'Sipho', 'Lerato'];
const revoked = kindOf<Hub>({
  ...members,
  prepare(person) {
    ownFamily(person)?.members.push(...guests.map((label) => placeFor(`${label}@vuro.test`, label)));
  },
  wish(page) {
    if (!page.canWrite) return undefined;
    return ownOf(page)?.members.find(({ label }) => guests.includes(label))?.label ?? null;
  },
  steps: (mark) => [
    (page) => {
      const { id: family_id = '', members = [] } = ownOf(page) ?? {};
      const member_id = members.find(({ label }) => label === mark)?.id ?? '';
      page.onRequest({ action: 'REVOKE', payload: { family_id, member_id, confirmed: true } });
    },
  ],
  shows: (page) => !page.hold && gone(ownOf(page)?.members),
  kept: (person) => gone(ownFamily(person)?.members),
});
const gone = (left: readonly { label: string }[] = []) =>
  guests.filter((guest) => !left.some(({ label }) => label === guest));

/** Each of these families has a place for everybody who is asked. */
const hosts = ['Dlamini', 'Khumalo', 'Botha'];
const joined = kindOf<Hub>({
  ...members,
  prepare(person) {
    for (const label of hosts)
      makeFamily(another('RIDER', null), label, [], 0).members.push(placeFor(person.email, 'Guest'));
  },
  wish: ({ membership, canWrite }) =>
    canWrite ? (membership?.invitations[0]?.family_label ?? null) : undefined,
  steps: (mark) => [
    ({ membership, onRequest }) => {
      const asked = membership?.invitations.find(({ family_label }) => family_label === mark);
      const payload = {
        family_id: asked?.family_id ?? '',
        member_id: asked?.id ?? '',
        confirmed: true,
      } as const;
      onRequest({ action: 'ACCEPT', payload });
    },
  ],
  shows: ({ hold, membership }) =>
    !hold && membership?.families.map(({ label }) => label).filter((label) => hosts.includes(label)),
  kept: (person) =>
    [...families.values()]
      .filter(isOf(person))
      .map(({ label }) => label)
      .filter((label) => hosts.includes(label)),
});

/** The mark of a change is the revision that it makes, with what is agreed from then on: "3 wallet". */
const nextOf = (revision: number, what: string) => `${revision + 1} ${what}`;
const familyIn = (person: User) => ownFamily(person)?.id ?? '';
const host = (person: User) => ({
  ...{ familyId: familyIn(person), blocked: false as const, onRecheck: none, onBack: none },
});

const wallet = kindOf<ComponentProps<typeof ChoiceView>>({
  role: 'RIDER',
  saved: true,
  page: ({ api }, person) => createElement(WalletPage, { api, ...host(person) }),
  wish: ({ data, canSave, canRemove }) =>
    data && (canSave || canRemove) ? nextOf(data.revision, data.choice_saved ? 'none' : 'wallet') : undefined,
  steps: (mark) => [
    ({ onSelect }) => onSelect(),
    ({ onSave, onRemove }) => (mark.endsWith('none') ? onRemove() : onSave()),
  ],
  said: (page) => saidOf(page, choiceConsent.texts.changed),
  shows: ({ data, free, state }) => (free && state === 'ready' ? walletIn(data) : undefined),
  goOn,
  kept: (person) => walletIn(showChoice(person, familyIn(person))),
});
const walletIn = (choice: { revision: number; choice_saved: boolean } | null) =>
  choice ? [`${choice.revision} ${choice.choice_saved ? 'wallet' : 'none'}`] : [];

const rules = kindOf<ComponentProps<typeof RulesView>>({
  role: 'RIDER',
  saved: true,
  page: ({ api }, person) => createElement(RiderFamilyRules, { api, ...host(person), onWallet: none }),
  wish({ data, canEdit }) {
    const details = data?.owner_details;
    if (!details || !canEdit) return undefined;
    const payer = details.saved_rules?.shortfall_policy === 'OWNER_FULL' ? 'TRAVELLER_OVERAGE' : 'OWNER_FULL';
    return details.wallet_available ? nextOf(details.revision, payer) : null;
  },
  steps: (mark) => [
    ({ onDraft }) =>
      onDraft({ include_owner: true, member_ids: [], shortfall_policy: mark.split(' ')[1] as 'OWNER_FULL' }),
    ({ onAgree }) => onAgree(true),
    ({ onSave }) => onSave(),
  ],
  said: (page) => saidOf(page, rulesConsent.texts.changed),
  shows: ({ data, free, state }) => (free && state === 'ready' ? rulesIn(data) : undefined),
  goOn,
  kept: (person) => rulesIn(showRules(person, familyIn(person)) as never),
});
const rulesIn = (rules: ComponentProps<typeof RulesView>['data']) => {
  const details = rules?.owner_details;
  return details ? [`${details.revision} ${details.saved_rules?.shortfall_policy}`] : [];
};

const approval = (consent: ApprovalConsent, name: 'reservations' | 'fare') =>
  kindOf<ComponentProps<typeof ApprovalView>>({
    role: 'RIDER',
    saved: true,
    page: ({ api }, person) =>
      createElement(RiderFamilyApproval, { api, consent, ...host(person), onGround: none }),
    wish({ data, free, state, canApprove, canRevoke }) {
      if (!free || state !== 'ready' || !data?.owner_details) return undefined;
      const { revision } = data.owner_details;
      return canRevoke ? nextOf(revision, 'taken') : canApprove ? nextOf(revision, 'given') : null;
    },
    steps: (mark) => [
      ({ onAgree }) => onAgree(true),
      ({ onApprove, onRevoke }) => (mark.endsWith('given') ? onApprove() : onRevoke()),
    ],
    said: (page) => saidOf(page, consent.texts.changed),
    shows: ({ data, free, state }) => (free && state === 'ready' ? approvalIn(data) : undefined),
    goOn,
    kept: (person) => approvalIn(showApproval(person, familyIn(person), name)),
    elsewhere(person) {
      const { owner_details: details, approval_status } = showApproval(person, familyIn(person), name);
      const wish = consent.wish(approval_status === 'APPROVED' ? 'REVOKE' : 'APPROVE', {
        owner_details: details,
      } as never);
      if (wish)
        changeConsent(person, name, {
          ...{ request_id: randomUUID(), family_id: familyIn(person), acknowledged: true, ...wish },
        });
    },
  });
const approvalIn = (
  consent: { approval_status: string; owner_details: { revision: number } | null } | null,
) => {
  const isGiven = ['APPROVED', 'REVIEW_REQUIRED'].includes(consent?.approval_status ?? '');
  return consent?.owner_details ? [`${consent.owner_details.revision} ${isGiven ? 'given' : 'taken'}`] : [];
};

export const family = {
  'family invitation': invitation,
  'family invitation revoked': revoked,
  'family joined': joined,
  'family wallet': wallet,
  'family rules': rules,
  'family reservations': approval(reservationConsent, 'reservations'),
  'family fares': approval(fareConsent, 'fare'),
};
