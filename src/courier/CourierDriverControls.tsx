import { isActive } from '../core/records/trip';
import { openDirections } from '../platform/links';
import { CourierDriverCash } from './CourierDriverCash';
import { CourierDriverSteps } from './CourierDriverSteps';
import { CourierDriverTrouble } from './CourierDriverTrouble';
import type { CourierTrip } from './useCourierTrip';
import { useDriverDelivery } from './useDriverDelivery';

/** What the driver of a parcel can do now: the next step, the money, and the way out when something goes wrong. */
export function CourierDriverControls({ courier }: { courier: CourierTrip }) {
  const driver = useDriverDelivery(courier);
  const { job, action, target, tracking } = courier;
  const { lat, lng, address } = target;
  const cards = { ...courier, cash: courier.cash.data, parcel: courier.details.data, driver };
  return (
    <>
      {isActive(job) ? (
        <CourierDriverSteps
          {...cards}
          busy={action.busy}
          next={address}
          tracking={tracking}
          onNavigate={
            lat != null && lng != null ? () => void action.run(() => openDirections({ lat, lng })) : undefined
          }
        />
      ) : null}
      <CourierDriverCash {...cards} settled={courier.fresh && !action.busy} />
      <CourierDriverTrouble {...cards} />
    </>
  );
}
