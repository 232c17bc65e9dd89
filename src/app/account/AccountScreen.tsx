import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import type { Role } from '../../core/buildConfig';
import type { AccountSection } from '../../core/records/accountSections';
import { readMe } from '../../core/records/meProfile';
import { usePolling } from '../../core/usePolling';
import { Button, Card, Copy, ErrorNotice } from '../../ui/kits/riderKit';
import { Loading } from '../../ui/Loading';
import { useWayBack } from '../../ui/layers/useBack';
import { Awaited } from '../../ui/onDemand';
import { PageBoundary } from '../../ui/page/PageBoundary';
import type { Tab } from '../../ui/page/TabBar';
import { screens } from '../screens';
import { DriverPage } from './DriverPage';
import { Overview } from './Overview';
import { RiderPage } from './RiderPage';

export type AccountProps = {
  api: ApiClient;
  role: Role;
  section: AccountSection;
  onSection: (section: AccountSection) => void;
  onTab: (tab: Tab) => void;
  /** The phone's notice and position switches. What runs there goes on while another section shows. */
  nativeControls: ReactNode;
  signOut: ReactNode;
  initialPlaceKind: string;
  hideSectionBack?: boolean;
  onDriverProfileChanged: () => void;
  onRequestLogout?: () => void;
};

export function AccountScreen(props: AccountProps) {
  const { api, role, section, onSection, onTab, nativeControls, hideSectionBack = false } = props;
  const me = usePolling(() => readMe(api), api.session?.user.id ?? '', 60_000);
  const SecurityCheck = screens.RiderVerificationSheet;
  const Page = role === 'rider' ? RiderPage : DriverPage;
  const toOverview = useWayBack(() => onSection('overview'));
  const controls = controlsPlace[role] === section;

  return (
    <>
      {hideSectionBack || section === 'overview' || section === 'portal-vehicles' ? null : (
        <Button title="Back to Account" secondary onPress={toOverview} />
      )}
      <ErrorNotice message={me.error} />
      {/* Sections may share a page; each begins afresh, and none takes the others with it. */}
      <PageBoundary key={section} part exit={section === 'overview' && props.signOut}>
        <Awaited fallback={<Loading />}>
          {section === 'overview' ? <Overview {...props} profile={me.data} /> : <Page {...props} me={me} />}
        </Awaited>
      </PageBoundary>
      {role === 'rider' ? (
        <View style={section !== 'verification' && { display: 'none' }}>
          <PageBoundary part shows={section}>
            <Awaited>
              <SecurityCheck
                api={api}
                kind="account"
                visible={section === 'verification'}
                onClose={() => {
                  onSection('profile');
                  onTab('home');
                }}
              />
            </Awaited>
          </PageBoundary>
        </View>
      ) : null}
      <View style={controls ? { gap: 16 } : { display: 'none' }}>
        {role === 'rider' ? (
          <Card>
            <Copy muted>Manage how VURO alerts you about rides on this phone.</Copy>
            <Copy muted>
              On Android, use Settings → Apps → VURO → Notifications to manage sounds and permissions.
            </Copy>
          </Card>
        ) : null}
        <PageBoundary part>{section === 'permissions' ? null : nativeControls}</PageBoundary>
      </View>
    </>
  );
}

/** Drivers need the switches too: without them, no new driver could let the position run on a locked screen. */
const controlsPlace: Record<Role, AccountSection> = { rider: 'settings', driver: 'notification-settings' };
