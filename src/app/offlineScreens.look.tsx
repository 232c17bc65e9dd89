import { EmergencyButton } from '../trip/EmergencyButton';
import { Button } from '../ui/kits/riderKit';
import { Page } from '../ui/layout';
import type { Looks } from '../ui/look/Stage';
import { FaultNotice, HelpContext } from '../ui/PageBoundary';
import { OfflineCover } from './offlineScreens';

const nothing = () => undefined;

export default {
  offline: <OfflineCover busy={false} onRetry={nothing} />,
  connecting: <OfflineCover busy onRetry={nothing} />,
  'offline on a ride': (
    <HelpContext value={<EmergencyButton onPress={nothing} />}>
      <OfflineCover busy={false} onRetry={nothing} />
    </HelpContext>
  ),
  'a page that fails': (
    <Page>
      <FaultNotice exit={<Button title="Sign out" secondary onPress={nothing} />} onRetry={nothing} />
    </Page>
  ),
} satisfies Looks;
