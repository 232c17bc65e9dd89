import type { ApiClient } from '../../core/apiClient';
import type { KeptDraft } from '../../core/sending/keptDraft';
import { Loading } from '../../ui/Loading';
import type { usePages } from '../../ui/layers/usePages';
import { Awaited, onDemand } from '../../ui/onDemand';
import type { FamilyDraft } from '../family/members/familyDraft';
import type { PromotionsDraft } from '../promotions/promotionsDraft';
import type { RiderMenuId } from './RiderMenuDrawer';
import { RiderMenuEntry } from './RiderMenuEntry';

const RiderSettings = onDemand(async () => (await import('../account/RiderSettings')).RiderSettings);
const RiderPromotions = onDemand(async () => (await import('../promotions/RiderPromotions')).RiderPromotions);
const RiderReferrals = onDemand(async () => (await import('../promotions/RiderReferrals')).RiderReferrals);
const RiderFamily = onDemand(async () => (await import('../family/members/RiderFamily')).RiderFamily);

/** What opens on the menu, or on a page that was opened there. */
export type MenuPages = ReturnType<typeof usePages<'rating' | 'business' | Exclude<RiderMenuId, 'messages'>>>;

/** What was typed and chosen on the pages, kept while they are closed. */
export type MenuDrafts = { family: KeptDraft<FamilyDraft>; promotions: KeptDraft<PromotionsDraft> };

type Props = {
  id: Exclude<RiderMenuId, 'messages' | 'help'>;
  pages: MenuPages;
  api: ApiClient;
  drafts: MenuDrafts;
  /** Leaves the menu, as do the next, for the rider's personal profile. */
  onProfile: () => void;
  onPermissions: () => void;
  onActivity: () => void;
  onSignOut: () => void;
};

/** A page that the menu keeps open until its way back is taken. */
export function RiderMenuPage({ id, pages, api, drafts, onProfile, ...host }: Props) {
  const { onPermissions, onActivity, onSignOut } = host;
  const onBack = () => pages.leave(id);
  const page = {
    settings: () => (
      <RiderSettings
        api={api}
        onBack={onBack}
        onPermissions={onPermissions}
        onSignOut={onSignOut}
        onExistingTrips={onActivity}
      />
    ),
    promotions: () => (
      <RiderPromotions
        api={api}
        active={!pages.has('referrals')}
        draft={drafts.promotions}
        onBack={onBack}
        onReferrals={() => pages.open('referrals')}
      />
    ),
    referrals: () => (
      <RiderReferrals
        api={api}
        onBack={onBack}
        backLabel={pages.below(id) === 'promotions' ? 'Back to Promotions' : undefined}
      />
    ),
    family: () => (
      <RiderFamily
        api={api}
        draft={drafts.family}
        onBack={onBack}
        onAccount={onProfile}
        onActivity={onActivity}
      />
    ),
    work: () => <RiderMenuEntry page="work" onBack={onBack} onBusiness={() => pages.open('business')} />,
    earn: () => <RiderMenuEntry page="earn" onBack={onBack} onBusiness={() => pages.open('business')} />,
  }[id];
  return <Awaited fallback={<Loading />}>{page()}</Awaited>;
}
