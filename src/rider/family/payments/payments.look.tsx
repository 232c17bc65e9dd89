import type { Looks } from '../../../ui/look/Stage';
import { noChange } from '../sampleChange';
import { ApprovalView } from './ApprovalView';
import { type ApprovalConsent, fareConsent, reservationConsent } from './approvalConsents';
import type { Approval } from './approvals';
import type { ApprovalPage } from './approvalTexts';
import { ChoiceView } from './ChoiceView';
import type { ChoicePage } from './choiceConsent';
import { consentTexts } from './consentTexts';
import type { FamilyPayment } from './paymentChoice';
import { RulesView } from './RulesView';
import { draftOf, type RulesPage } from './rulesConsent';
import { choiceAnswer, fareAnswer, reservationsAnswer, rulesAnswer, toMember } from './sampleConsents';
import type { FamilyRules } from './spendingRules';

const act = () => undefined;
const view = (kind: keyof typeof consentTexts, change: object = {}) => ({
  ...{ state: 'ready' as const, change: { ...noChange(consentTexts[kind]), ...change } },
  ...{ blocked: false as const, free: true, canRetry: true, elsewhere: undefined, agreed: false },
  ...{ onAgree: act, onPrevious: () => true, onRefresh: act, onClose: act },
});

const choice = (page: ChoicePage, more: object = {}, data: object = {}, change: object = {}) => (
  <ChoiceView
    {...view('choice', change)}
    {...{ page, below: page === 'summary' ? undefined : 'summary', removing: 'no', selected: true }}
    data={{ ...choiceAnswer, ...data } as FamilyPayment}
    canSave
    canRemove
    {...{ onOpen: act, onSelect: act, onRemoving: act, onSave: act, onRemove: act, onStacked: act }}
    {...more}
  />
);
const rules = (page: RulesPage, more: object = {}, data: object = {}) => {
  const shown = { ...rulesAnswer, ...data } as FamilyRules;
  return (
    <RulesView
      {...view('rules')}
      {...{ page, below: page === 'summary' ? undefined : 'summary', data: shown, draft: draftOf(shown) }}
      canEdit
      canSave
      canClear
      {...{ onOpen: act, onDraft: act, onSave: act, onClear: act, onWallet: act }}
      {...more}
    />
  );
};
const approval = (
  consent: ApprovalConsent,
  page: ApprovalPage,
  more: object = {},
  data: object = {},
  change: object = {},
) => (
  <ApprovalView
    {...view(consent === fareConsent ? 'fare' : 'reservations', change)}
    {...{ consent, page, below: page === 'summary' ? undefined : 'summary' }}
    data={{ ...(consent === fareConsent ? fareAnswer : reservationsAnswer), ...data } as Approval}
    canApprove
    canRevoke
    {...{ onOpen: act, onApprove: act, onRevoke: act, onGround: act }}
    {...more}
  />
);
const pending = { owner: 'u1', requestId: 'r1' };
const memberOf = { ...toMember, selected_wallet_available: null };
const unsaved = { choice_saved: false, selected_wallet_id: null, selected_wallet_available: false };
const inactive = { wallet_collection: { state: 'INACTIVE', wallet_id: null }, ...unsaved };
const renewed = { approval_status: 'REVIEW_REQUIRED' };

export default {
  'choice summary': choice('summary'),
  'choice member': choice('summary', {}, memberOf),
  'choice manage': choice('manage', {}, unsaved),
  'choice removing': choice('manage', { removing: 'picked' }),
  'choice without wallet': choice('manage', { blocked: 'change', canSave: false }, inactive),
  'choice review': choice('review'),
  'choice remove': choice('remove'),
  'choice cards': choice('cards'),
  'choice unconfirmed': choice('manage', {}, {}, { pending, error: consentTexts.choice.unconfirmed }),
  'choice gone': choice('manage', { data: null, state: 'unavailable' }),
  'rules summary': rules('summary'),
  'rules member': rules('summary', {}, toMember),
  'rules edit': rules('edit'),
  'rules review': rules('review', { agreed: true }),
  'rules remove': rules('remove'),
  'rules out of reach': rules('summary', { data: null, state: 'error' }),
  'reservations approved': approval(reservationConsent, 'summary'),
  'reservations review': approval(reservationConsent, 'review'),
  'reservations missing': approval(reservationConsent, 'summary', {}, renewed, {
    ...{ pending, notFound: true, error: consentTexts.reservations.missing },
  }),
  'fare to review': approval(fareConsent, 'summary', {}, renewed, { notice: 'Permission stopped.' }),
  'fare review': approval(fareConsent, 'review', { agreed: true }),
  'fare revoke': approval(fareConsent, 'revoke'),
  'fare terms': approval(fareConsent, 'terms'),
  'fare member': approval(fareConsent, 'summary', {}, { ...toMember, approval_status: 'OWNER_MANAGED' }),
} satisfies Looks;
