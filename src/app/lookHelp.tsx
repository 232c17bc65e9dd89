import { EmergencyButton } from '../trip/EmergencyButton';
import { SosButton } from '../ui/kits/driverTripKit';

const press = () => undefined;
const sos = <EmergencyButton onPress={press} />;
const folders = { driver: <SosButton onPress={press} />, 'rider/pickup': sos, 'rider/journey': sos };

/** What the app gives a pictured page as its way to help: a driver always has one, a rider on a ride. */
export const lookHelp = (file: string) =>
  Object.entries(folders).find(([folder]) => file.startsWith(`${folder}/`))?.[1];
