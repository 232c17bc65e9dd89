import { usePolling } from '../core/usePolling';
import { readJobDetail, type TripScreenProps } from '../trip/tripRecords';
import { CourierTripScreen } from './CourierTripScreen';
import { delivery } from './sampleDelivery';

const nothing = () => undefined;

type Props = Pick<TripScreenProps, 'api' | 'role' | 'onCompleted'>;

/** The sample delivery on its screen, which reads the job at `/job`: for tests. */
export function DeliveryHost(props: Props) {
  const { api } = props;
  const trip = usePolling(async () => readJobDetail(await api.request('/job')), delivery.id);
  return (
    <CourierTripScreen
      {...props}
      id={delivery.id}
      trip={trip}
      onBack={nothing}
      onChanged={async () => undefined}
      onImmersiveChange={nothing}
    />
  );
}
