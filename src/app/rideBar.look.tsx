import { EmergencyButton } from '../trip/EmergencyButton';
import { SosButton } from '../ui/kits/driverTripKit';
import type { Looks } from '../ui/look/Stage';
import { HelpContext } from '../ui/page/PageBoundary';
import { RideBarView } from './RideBar';

const nothing = () => undefined;
const bar = (title: string, detail: string) => (
  <HelpContext value={<EmergencyButton onPress={nothing} />}>
    <RideBarView label="Open your ride" title={title} detail={detail} onOpen={nothing} />
  </HelpContext>
);

export default {
  'with its car': bar('WV 76 NY GP', 'At the pickup point · Nomsa'),
  'before its car is known': bar('Your ride', 'Driver on the way'),
  'for a parcel whose car broke down': bar(
    'Your delivery',
    'Return to sender · VURO arranges it: have the return PIN ready',
  ),
  'for its driver': (
    <HelpContext value={<SosButton onPress={nothing} />}>
      <RideBarView label="Open active ride" title="Open active ride" onOpen={nothing} />
    </HelpContext>
  ),
} satisfies Looks;
