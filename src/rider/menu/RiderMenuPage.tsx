import type { ApiClient } from '../../core/apiClient';
import type { KeptDraft } from '../../core/keptDraft';
import { Empty } from '../../ui/Empty';
import { RiderMenuHeader } from '../../ui/kits/riderMenuKit';
import { Loading } from '../../ui/Loading';
import { Awaited, onDemand } from '../../ui/onDemand';
import type { FamilyDraft } from '../family/members/familyDraft';
import { riderMenuRows } from './RiderMenuDrawer';
import { RiderMenuEntry } from './RiderMenuEntry';
import type { MenuPage, MenuPages } from './useMenuPages';

const RiderSettings = onDemand(async () => (await import('../account/RiderSettings')).RiderSettings);
const RiderFamily = onDemand(async () => (await import('../family/members/RiderFamily')).RiderFamily);

/** What was typed and chosen on the pages, kept while they are closed. */
export type MenuDrafts = { family: KeptDraft<FamilyDraft> };

type Props = {
  id: Exclude<MenuPage, 'drawer' | 'rating' | 'help' | 'business'>;
  pages: MenuPages;
  api: ApiClient;
  drafts: MenuDrafts;
  /** Leaves the menu, as do the next, for the rider's personal profile. */
  onProfile: () => void;
  onActivity: () => void;
  onSignOut: () => void;
};

/** A page that the menu keeps open until its way back is taken. */
export function RiderMenuPage({ id, pages, api, drafts, onProfile, onActivity, onSignOut }: Props) {
  const back = () => pages.leave(id);
  if (id === 'work' || id === 'earn')
    return <RiderMenuEntry page={id} onBack={back} onBusiness={() => pages.open('business')} />;
  if (id === 'settings')
    return (
      <Awaited fallback={<Loading />}>
        <RiderSettings api={api} onBack={back} onSignOut={onSignOut} onExistingTrips={onActivity} />
      </Awaited>
    );
  if (id === 'family')
    return (
      <Awaited fallback={<Loading />}>
        <RiderFamily
          api={api}
          draft={drafts.family}
          onBack={back}
          onAccount={onProfile}
          onActivity={onActivity}
        />
      </Awaited>
    );
  const row = riderMenuRows.find((each) => each.id === id);
  return (
    <>
      <RiderMenuHeader title={row?.title ?? ''} onBack={back} />
      <Empty
        icon={row?.icon ?? 'info'}
        title="Coming soon"
        text="We’re still working on this part of VURO."
      />
    </>
  );
}
