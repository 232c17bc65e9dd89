import { Empty } from '../../../ui/Empty';
import { FamilyHubPage } from './FamilyHubPage';
import { type FamilyPage, familyTools } from './familyPages';
import type { FamilyHub } from './useFamily';

type Props = { hub: FamilyHub; page: Extract<FamilyPage, { type: 'tool' }> };

/** One of the tools for what a family shares. */
export function FamilyToolPage({ hub, page }: Props) {
  const tool = familyTools.find(({ id }) => id === page.tool);
  return (
    <FamilyHubPage hub={hub}>
      <Empty
        icon={tool?.icon ?? 'users'}
        title="Coming soon"
        text="We’re still working on this part of VURO."
      />
    </FamilyHubPage>
  );
}
