import { useEffect, useEffectEvent, useState } from 'react';
import type { AccountSection } from '../../core/accountSections';
import type { ApiClient } from '../../core/apiClient';
import type { MeProfile } from '../../core/meProfile';
import type { Job } from '../../core/trip';
import { usePolling } from '../../core/usePolling';
import { Empty } from '../../ui/Empty';
import { RiderMenuHeader } from '../../ui/kits/riderMenuKit';
import { Layer } from '../../ui/layers/Layer';
import { Awaited, onDemand } from '../../ui/onDemand';
import { RiderMenuDrawer, type RiderMenuId, riderMenuRows } from './RiderMenuDrawer';
import { RiderMenuEntry } from './RiderMenuEntry';
import { RiderRatingSheet } from './RiderRatingSheet';
import { cleanRiderMenuProfile } from './riderMenuProfile';

const RiderTripHelp = onDemand(async () => (await import('../support/RiderTripHelp')).RiderTripHelp);

type Props = {
  api: ApiClient;
  /** A new value other than 0 opens the menu. */
  openToken: number;
  profile: MeProfile | null;
  onVisibilityChange: (visible: boolean) => void;
  onAccount: (section: AccountSection) => void;
  onMessages: () => void;
  /** What a question to support may be about. */
  jobs: readonly Job[];
  onActivity: () => void;
  onLogOut: () => void;
};

export function RiderMenu({ openToken, onVisibilityChange, ...menu }: Props) {
  const [handled, setHandled] = useState(openToken);
  const [open, setOpen] = useState(false);
  if (openToken !== handled) {
    setHandled(openToken);
    setOpen(openToken !== 0);
  }
  const report = useEffectEvent(onVisibilityChange);
  useEffect(() => {
    report(open);
    return () => report(false);
  }, [open]);

  return open ? (
    <Layer level="menu" kind="plain" label="Menu" onClose={() => setOpen(false)}>
      <OpenMenu {...menu} onClose={() => setOpen(false)} />
    </Layer>
  ) : null;
}

type OpenProps = Omit<Props, 'openToken' | 'onVisibilityChange'> & { onClose: () => void };

function OpenMenu({ api, onAccount, onMessages, onLogOut, onClose, ...trips }: OpenProps) {
  const [page, setPage] = useState<RiderMenuId | 'rating' | 'business' | null>(null);
  const user = api.session?.user.id ?? '';
  const me = usePolling(async () => cleanRiderMenuProfile(await api.request('/v1/me'), user), user, 60_000);
  const person = {
    profile: me.data ?? null,
    state: me.loading ? ('loading' as const) : me.error ? ('error' as const) : ('ready' as const),
  };
  const leave = (section: AccountSection) => {
    onClose();
    onAccount(section);
  };
  const back = () => setPage(null);

  return (
    <>
      <RiderMenuDrawer
        {...person}
        onClose={onClose}
        onProfile={() => leave('overview')}
        onRating={() => setPage('rating')}
        onOpen={(id) => {
          if (id === 'settings') return leave(id);
          if (id !== 'messages') return setPage(id);
          onClose();
          onMessages();
        }}
        onLogOut={() => {
          onClose();
          onLogOut();
        }}
      />
      <Layer kind="plain" open={page === 'rating'} label="Your rider rating" onClose={back}>
        <RiderRatingSheet {...person} onClose={back} onRetry={() => void me.refresh()} />
      </Layer>
      <Awaited>
        <RiderTripHelp
          api={api}
          visible={page === 'help'}
          jobs={trips.jobs}
          onClose={back}
          onSafety={() => leave('safety')}
          onSeeAll={() => {
            onClose();
            trips.onActivity();
          }}
        />
      </Awaited>
      <Layer open={page !== null && page !== 'rating' && page !== 'help'} label="Menu page" onClose={back}>
        {page === 'work' || page === 'earn' ? (
          <RiderMenuEntry page={page} onBack={back} onBusiness={() => setPage('business')} />
        ) : (
          <Unbuilt id={page} onBack={back} />
        )}
      </Layer>
    </>
  );
}

function Unbuilt({ id, onBack }: { id: string | null; onBack: () => void }) {
  const row = riderMenuRows.find((each) => each.id === id);
  return (
    <>
      <RiderMenuHeader title={row?.title ?? 'Business profiles'} onBack={onBack} />
      <Empty
        icon={row?.icon ?? 'info'}
        title="Coming soon"
        text="We’re still working on this part of VURO."
      />
    </>
  );
}
