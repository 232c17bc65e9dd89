import type { MetDriver } from '../../rider/pickup/metDriver';
import { EmergencyButton } from '../../trip/EmergencyButton';
import type { Looks } from '../../ui/look/Stage';
import { HelpContext } from '../../ui/page/PageBoundary';
import { RideBarView } from './RideBar';

const nothing = () => undefined;
const vehicle = {
  colour: 'White',
  make: 'Toyota',
  model: 'Corolla Quest',
  registration_number: 'WV 76 NY GP',
};
const bar = (driver: MetDriver | null, status: string) => (
  <HelpContext value={<EmergencyButton onPress={nothing} />}>
    <RideBarView driver={driver} status={status} onOpen={nothing} />
  </HelpContext>
);

export default {
  'with its car': bar({ name: 'Nomsa', vehicle }, 'At the pickup point'),
  'before its car is known': bar(null, 'Driver on the way'),
} satisfies Looks;
