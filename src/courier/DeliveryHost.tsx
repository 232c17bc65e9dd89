import { usePolling } from '../core/usePolling';
import { readJobDetail, type TripScreenProps } from '../trip/tripRecords';
import { CourierTripScreen } from './CourierTripScreen';
import { delivery } from './sampleDelivery';

const nothing = () => undefined;

/** The sample delivery on its screen, which reads the job at `/job`: for tests. */
export function DeliveryHost({ api, role }: Pick<TripScreenProps, 'api' | 'role'>) {
  const trip = usePolling(async () => readJobDetail(await api.request('/job')), delivery.id);
  return (
    <CourierTripScreen
      api={api}
      id={delivery.id}
      role={role}
      trip={trip}
      onBack={nothing}
      onChanged={async () => undefined}
      onImmersiveChange={nothing}
    />
  );
}
