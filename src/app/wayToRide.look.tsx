import type { Looks } from '../ui/look/Stage';
import { WayToRide } from './WayToRide';

export default { bar: <WayToRide onPress={() => undefined} /> } satisfies Looks;
