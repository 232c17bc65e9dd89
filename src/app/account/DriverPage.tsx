import type { ReactElement } from 'react';
import type { MeProfile } from '../../core/records/meProfile';
import type { PollingState } from '../../core/usePolling';
import { ToneProvider } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import { screens } from '../screens';
import type { AccountProps } from './AccountScreen';
import { HelpCard } from './HelpCard';
import { ProfileCard } from './ProfileCard';

type Props = AccountProps & { me: PollingState<MeProfile> };

export const DriverPage = (props: Props) => (
  <ToneProvider value={tones.driver}>
    <Section {...props} />
  </ToneProvider>
);

function Section(props: Props): ReactElement | null {
  const { api, section, onSection, onTab, onDriverProfileChanged, onRequestLogout, me } = props;
  const onHelp = () => onTab('help');
  const page = { api, onNavigate: onSection };
  switch (section) {
    case 'profile':
      return <ProfileCard me={me} />;
    case 'help':
      return <HelpCard role="driver" />;
    case 'safety':
      return <screens.DriverSafetyPhase5 api={api} onHelp={onHelp} />;
    case 'settings':
      return <screens.DriverPhase7Settings {...page} />;
    case 'about':
      return <screens.DriverAboutPhase10 {...page} onHelp={onHelp} onSignOut={onRequestLogout} />;
    case 'portal':
      return <screens.DriverPortalDashboard {...page} />;
    case 'portal-account':
      return (
        <screens.DriverPortalAccount
          api={api}
          onManageVehicles={() => onSection('portal-vehicles')}
          onProfileChanged={onDriverProfileChanged}
        />
      );
    case 'portal-documents':
      return <screens.DriverPortalDocuments api={api} />;
    case 'portal-compliance':
      return <screens.DriverPortalCompliance {...page} />;
    case 'portal-guides':
      return <screens.DriverGuidesCentre userId={api.session?.user.id ?? ''} onHelp={onHelp} />;
    case 'vehicles':
    case 'portal-vehicles':
      return <screens.DriverVehiclesPhase api={api} />;
    case 'membership':
      return <screens.DriverMenuBilling api={api} />;
    case 'permissions':
      return <screens.DriverPhase7Permissions onNavigate={onSection} />;
    case 'notifications':
      return <screens.DriverPhase7NotificationsScreen {...page} onTab={onTab} />;
    case 'notification-settings':
      return <screens.DriverPhase7NotificationSettings {...page} />;
    case 'settings-communication':
      return <screens.DriverPhase8Communication {...page} />;
    case 'settings-marketing':
      return <screens.DriverPhase8Marketing {...page} />;
    case 'settings-tracking':
      return <screens.DriverPhase8Tracking {...page} />;
    case 'settings-password':
      return <screens.DriverPhase8Password {...page} />;
    case 'settings-device':
      return <screens.DriverPhase8Device {...page} />;
    case 'legal-accessibility':
    case 'legal-terms':
    case 'legal-acknowledgements':
    case 'legal-privacy':
      return <screens.DriverLegalContent page={section} onNavigate={onSection} onHelp={onHelp} />;
    // `AccountScreen` draws the overview; the others are for riders.
    case 'overview':
    case 'places':
    case 'payments':
    case 'verification':
      return null;
  }
}
