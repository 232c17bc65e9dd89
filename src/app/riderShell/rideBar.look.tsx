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
const bar = (driver: Parameters<typeof RideBarView>[0]['driver']) => (
  <HelpContext value={<EmergencyButton onPress={nothing} />}>
    <RideBarView driver={driver} onOpen={nothing} />
  </HelpContext>
);

export default {
  'with its car': bar({ name: 'Nomsa', vehicle }),
  'before its car is known': bar(null),
} satisfies Looks;
