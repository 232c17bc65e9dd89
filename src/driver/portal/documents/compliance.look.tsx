import type { Looks } from '../../../ui/look/Stage';
import { Page } from '../../../ui/page/layout';
import type { OnboardingChecklist } from '../portalRecords';
import { sampleAccount } from '../sampleAccount';
import { ComplianceView } from './ComplianceView';
import { checklistGroups } from './compliance';

const press = () => undefined;
const items = checklistGroups.flatMap((group) =>
  group.items.map(({ code }) => ({ code, required: true, complete: code !== 'PRDP', detail: null })),
);
const page = (checklist: OnboardingChecklist | undefined, failed = false) => (
  <Page>
    <ComplianceView
      {...{ checklist, failed }}
      account={sampleAccount}
      onRetry={press}
      onRefresh={press}
      onNavigate={press}
    />
  </Page>
);

export default {
  'one thing to do': page({ items, onboarding: { can_go_online: false, overall_review_status: null } }),
  loading: page(undefined),
  unread: page(undefined, true),
} satisfies Looks;
