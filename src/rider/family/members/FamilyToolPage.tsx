import { Empty } from '../../../ui/Empty';
import { RiderFamilyMonitor } from '../monitor/RiderFamilyMonitor';
import { RiderFamilyPayments } from '../payments/RiderFamilyPayments';
import { FamilyHubPage } from './FamilyHubPage';
import { type FamilyPage, familyTools } from './familyPages';
import type { FamilyHub } from './useFamily';

type Props = { hub: FamilyHub; page: Extract<FamilyPage, { type: 'tool' }> };

/** One of the tools for what a family shares, in the place of the family's own pages. */
export function FamilyToolPage({ hub, page: { tool, familyId } }: Props) {
  const { api, onActivity } = hub;
  const host = { api, familyId, onBack: hub.onBack, membershipBlocked: !hub.settled };
  if (tool === 'ride') return <RiderFamilyMonitor key={familyId} {...host} onActivity={onActivity} />;
  if (tool === 'payments' || tool === 'method')
    return (
      <RiderFamilyPayments
        key={familyId}
        {...host}
        entry={tool === 'payments' ? 'manage' : 'summary'}
        draft={hub.kept}
      />
    );
  return (
    <FamilyHubPage hub={hub}>
      <Empty
        icon={familyTools.find(({ id }) => id === tool)?.icon ?? 'users'}
        title="Coming soon"
        text="We’re still working on this part of VURO."
      />
    </FamilyHubPage>
  );
}
