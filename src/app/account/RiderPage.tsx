import type { MeProfile } from '../../core/records/meProfile';
import type { PollingState } from '../../core/usePolling';
import { Card, Copy, Heading } from '../../ui/kits/riderKit';
import { screens } from '../screens';
import type { AccountProps } from './AccountScreen';
import { ProfileCard, verificationStatus } from './ProfileCard';

/** A rider's account page. `AccountScreen` itself draws "settings" and "verification". */
export function RiderPage({
  api,
  section,
  onSection,
  onTab,
  initialPlaceKind,
  me,
}: AccountProps & { me: PollingState<MeProfile> }) {
  const { SavedPlaces, PayfastSandbox, TrustedContacts, RiderGenderDeclaration, RiderHelp } = screens;
  switch (section) {
    case 'profile':
      return (
        <>
          <ProfileCard me={me} onVerification={() => onSection('verification')} />
          <RiderGenderDeclaration api={api} />
        </>
      );
    case 'places':
      return <SavedPlaces userId={api.session?.user.id ?? ''} initialKind={initialPlaceKind} />;
    case 'payments':
      return <PayfastSandbox api={api} history />;
    case 'safety':
      return <TrustedContacts api={api} />;
    case 'help':
      return <RiderHelp api={api} onSection={onSection} onTab={onTab} />;
    case 'about':
      return (
        <Card>
          <Heading>About Vuro Rider</Heading>
          <Copy>View your account and service information in the Rider App.</Copy>
        </Card>
      );
    case 'portal':
      return (
        <Card>
          <Heading>Rider Portal</Heading>
          <Copy>Account verification: {verificationStatus(me.data) || 'Status unavailable'}</Copy>
          <Copy muted>Billing, invoice details and secure document management are still being prepared.</Copy>
        </Card>
      );
    default:
      return null;
  }
}
