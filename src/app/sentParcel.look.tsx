import type { ReactNode } from 'react';
import { courierStatusLabel, type Job } from '../core/records/trip';
import { CourierBar } from '../courier/CourierBar';
import { CourierPinCard } from '../courier/CourierPinCard';
import { CourierTripView } from '../courier/CourierTripView';
import type { CashStatus } from '../courier/cashStatus';
import { cash, delivery, senderPage } from '../courier/sampleDelivery';
import { CarCard } from '../rider/pickup/CarCard';
import { EmergencyButton } from '../trip/EmergencyButton';
import { tracking } from '../trip/sampleRide';
import { Copy } from '../ui/kits/riderKit';
import type { Looks } from '../ui/look/Stage';
import { Page } from '../ui/page/layout';
import { HelpContext } from '../ui/page/PageBoundary';

const nothing = () => undefined;
const { name, vehicle } = tracking.data?.driver ?? {};

/** The page of a parcel, as its sender has it open. */
const page = (job: Partial<Job>, next: ReactNode, paid: Partial<CashStatus> = {}) => (
  <HelpContext value={<EmergencyButton onPress={nothing} />}>
    <Page
      header={
        <CourierBar
          title={courierStatusLabel({ ...delivery, ...job }, { ...cash, ...paid })}
          kind="Scooter Courier · CASH"
          busy={false}
          onBack={nothing}
        />
      }
    >
      <CourierTripView job={{ ...delivery, ...job }} cash={{ ...cash, ...paid }} {...senderPage}>
        {job.driver_user_id === null ? null : <CarCard driver={{ name, vehicle, phone: null }} />}
        {next}
      </CourierTripView>
    </Page>
  </HelpContext>
);
const pin = (kind: 'pickup' | 'delivery' | 'return', digits = '') => (
  <CourierPinCard kind={kind} pin={digits} disabled={false} onAsk={nothing} />
);

export default {
  'looking for a courier': page({ job_status: 'SEARCHING', driver_user_id: null }, null),
  'on the way to the sender': page(
    { job_status: 'DRIVER_EN_ROUTE' },
    <Copy muted>You get the pickup PIN here once the courier is at the sender.</Copy>,
  ),
  'at the sender': page({}, pin('pickup')),
  'on the way': page({ job_status: 'IN_PROGRESS' }, pin('delivery', '730118')),
  'on the way back': page({ job_status: 'IN_PROGRESS' }, pin('return'), { return_required: true }),
} satisfies Looks;
