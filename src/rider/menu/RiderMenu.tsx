import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { AccountSection } from '../../core/records/accountSections';
import type { MeProfile } from '../../core/records/meProfile';
import type { Job } from '../../core/records/trip';
import { createKeptDraft } from '../../core/sending/keptDraft';
import { usePolling } from '../../core/usePolling';
import { Layer } from '../../ui/layers/Layer';
import { usePages } from '../../ui/layers/usePages';
import { Awaited, onDemand } from '../../ui/onDemand';
import { emptyFamilyDraft } from '../family/members/familyDraft';
import { emptyPromotionsDraft } from '../promotions/promotionsDraft';
import { RiderMenuDrawer, riderMenuRows } from './RiderMenuDrawer';
import { type MenuDrafts, type MenuPages, RiderMenuPage } from './RiderMenuPage';
import { RiderRatingSheet } from './RiderRatingSheet';
import { cleanRiderMenuProfile, type RiderMenuProfile } from './riderMenuProfile';

const RiderRideProfiles = onDemand(
  async () => (await import('../profiles/RiderRideProfiles')).RiderRideProfiles,
);
const RiderTripHelp = onDemand(async () => (await import('../support/RiderTripHelp')).RiderTripHelp);

type Props = {
  api: ApiClient;
  open: boolean;
  onClose: () => void;
  profile: MeProfile | null;
  onAccount: (section: AccountSection) => void;
  onMessages: () => void;
  /** What a question to support may be about. */
  jobs: readonly Job[];
  onActivity: () => void;
  onLogOut: () => void;
};

export function RiderMenu({ open, ...menu }: Props) {
  const [drafts] = useState<MenuDrafts>(() => ({
    family: createKeptDraft(emptyFamilyDraft),
    promotions: createKeptDraft(emptyPromotionsDraft),
  }));
  /** What was last read of the account, so that the menu opens with the rider's name, photo and rating in it. */
  const [read, setRead] = useState<RiderMenuProfile | null>(null);
  const known = read ?? profileOf(menu.profile, menu.api.session?.user.id ?? '');
  // If a fault takes the home with its menu, "Try again" brings back the home alone.
  const close = useEffectEvent(menu.onClose);
  useEffect(() => () => close(), []);

  return open ? (
    <Layer level="menu" kind="plain" label="Menu" onClose={menu.onClose}>
      <OpenMenu {...menu} drafts={drafts} known={known} onKnown={setRead} />
    </Layer>
  ) : null;
}

function profileOf(account: MeProfile | null, owner: string) {
  try {
    return cleanRiderMenuProfile(account, owner);
  } catch {
    return null;
  }
}

type OpenProps = Omit<Props, 'open' | 'profile'> & {
  drafts: MenuDrafts;
  known: RiderMenuProfile | null;
  onKnown: (profile: RiderMenuProfile) => void;
};

function OpenMenu({ api, onClose, drafts, known, onKnown, jobs, ...host }: OpenProps) {
  const pages: MenuPages = usePages();
  const user = api.session?.user.id ?? '';
  const me = usePolling(async () => cleanRiderMenuProfile(await api.request('/v1/me'), user), user, 60_000);
  const learn = useEffectEvent(onKnown);
  useEffect(() => {
    if (me.data) learn(me.data);
  }, [me.data]);
  const person = {
    profile: me.data ?? known,
    state: me.loading ? ('loading' as const) : me.error ? ('error' as const) : ('ready' as const),
  };
  /** What lies elsewhere in the app closes the menu. */
  const goTo = (elsewhere: () => void) => () => {
    onClose();
    elsewhere();
  };

  return (
    <>
      <RiderMenuDrawer
        {...person}
        onClose={onClose}
        onProfile={goTo(() => host.onAccount('overview'))}
        onRating={() => pages.open('rating')}
        onOpen={(id) => {
          if (id === 'messages') goTo(host.onMessages)();
          else pages.open(id);
        }}
        onLogOut={goTo(host.onLogOut)}
      />
      <Layer
        kind="plain"
        open={pages.has('rating')}
        label="Your rider rating"
        onClose={() => pages.leave('rating')}
      >
        <RiderRatingSheet
          {...person}
          onClose={() => pages.leave('rating')}
          onRetry={() => void me.refresh()}
        />
      </Layer>
      <Awaited>
        <RiderTripHelp
          api={api}
          visible={pages.has('help')}
          jobs={jobs}
          onClose={() => pages.leave('help')}
          onSafety={goTo(() => host.onAccount('safety'))}
          onSeeAll={goTo(host.onActivity)}
        />
        {pages.has('work') ? (
          <RiderRideProfiles
            owner={user}
            visible={pages.has('business')}
            entry="business"
            returnLabel="Back to Work profile"
            onClose={() => pages.leave('business')}
          />
        ) : null}
      </Awaited>
      {riderMenuRows.map(({ id, title }) =>
        id === 'messages' ? null : (
          <Layer key={id} open={pages.has(id)} label={title} onClose={() => pages.leave(id)}>
            <RiderMenuPage
              id={id}
              pages={pages}
              api={api}
              drafts={drafts}
              onProfile={goTo(() => host.onAccount('profile'))}
              onPermissions={goTo(() => host.onAccount('settings'))}
              onActivity={goTo(host.onActivity)}
              onSignOut={goTo(host.onLogOut)}
            />
          </Layer>
        ),
      )}
    </>
  );
}
