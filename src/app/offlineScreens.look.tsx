import { EmergencyButton } from '../trip/EmergencyButton';
import { SosButton } from '../ui/kits/driverTripKit';
import { Button } from '../ui/kits/riderKit';
import type { Looks } from '../ui/look/Stage';
import { Page } from '../ui/page/layout';
import { FaultNotice, HelpContext } from '../ui/page/PageBoundary';
import { OfflineBar, OfflineCover } from './offlineScreens';

const nothing = () => undefined;

export default {
  offline: <OfflineCover busy={false} onRetry={nothing} />,
  connecting: <OfflineCover busy onRetry={nothing} />,
  'offline with help in reach': (
    <HelpContext value={<EmergencyButton onPress={nothing} />}>
      <OfflineCover busy={false} onRetry={nothing} />
    </HelpContext>
  ),
  'offline on a ride': (
    <HelpContext value={<EmergencyButton onPress={nothing} />}>
      <OfflineBar busy={false} onRetry={nothing} />
    </HelpContext>
  ),
  'offline at the wheel': (
    <HelpContext value={<SosButton onPress={nothing} />}>
      <OfflineBar busy onRetry={nothing} />
    </HelpContext>
  ),
  'a page that fails': (
    <Page>
      <FaultNotice exit={<Button title="Sign out" secondary onPress={nothing} />} onRetry={nothing} />
    </Page>
  ),
} satisfies Looks;
