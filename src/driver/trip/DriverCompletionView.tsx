import type { MapMarker } from '../../maps/mapPoint';
import { RideMap } from '../../maps/RideMap';
import { paymentMethodLabel } from '../../trip/payment';
import type { TripReceipt } from '../../trip/tripRecords';
import { Txt } from '../../ui/base/Txt';
import { money } from '../../ui/formats/money';
import { inkOnTint, LinkRow, RouteTimeline, SectionHeading, TripInfoRow } from '../../ui/kits/driverTripKit';
import { AmountCard, OutcomePage, QuietBox } from './OutcomePage';
import { nothingDue, unconfirmedPayment } from './outcome';

type Props = { receipt: TripReceipt; onBack: () => void; onEarnings: () => void };

const outcomes = {
  DELIVERED: 'Delivered',
  RETURNED_TO_SENDER: 'Returned to sender',
  BREAKDOWN_RETURNED: 'Returned after breakdown',
};

/** The receipt of a trip that was just completed. */
export function DriverCompletionView({ receipt, onBack, onEarnings }: Props) {
  const markers = receiptMarkers(receipt);
  const { unpaidCents = 0, unpaidEarnings = 0 } = receipt;
  const paid = unpaidCents === 0;
  // After a breakdown, a parcel's cash has gone back.
  const settled =
    receipt.fare === 0
      ? nothingDue
      : receipt.cashConfirmed
        ? 'Cash confirmed'
        : unconfirmedPayment(receipt.method);
  const title = receipt.outcome ? outcomes[receipt.outcome] : 'Trip completed';
  return (
    <OutcomePage
      title={title}
      icon="check"
      mood={paid ? 'good' : 'warn'}
      heading={title}
      sentence={paid ? 'The fare was confirmed by Vuro.' : 'Payment is outstanding.'}
      reference={receipt.jobId}
      onBack={onBack}
      map={markers.length > 0 ? <RideMap markers={markers} fullBleed height={150} bottomInset={22} /> : null}
    >
      <AmountCard
        good={paid}
        label="YOUR DRIVER EARNINGS"
        value={money(receipt.earnings - unpaidEarnings)}
        note={
          paid ? `Rider fare: ${money(receipt.fare)}` : `Unpaid Driver earnings: ${money(unpaidEarnings)}`
        }
      />
      <SectionHeading title="Route" />
      <RouteTimeline pickup={receipt.pickupAddress} destination={receipt.destinationAddress} />
      <SectionHeading title="Fare & payment" />
      <QuietBox>
        <TripInfoRow icon="paymentCard" label="Payment method" value={paymentMethodLabel(receipt.method)} />
        <TripInfoRow icon="money" label="Final confirmed fare" value={money(receipt.fare)} />
        {receipt.waitingCents == null ? null : (
          <TripInfoRow icon="clock" label="Pickup waiting" value={money(receipt.waitingCents)} />
        )}
        {receipt.stopWaitingCents == null ? null : (
          <TripInfoRow icon="clock" label="Stop waiting" value={money(receipt.stopWaitingCents)} />
        )}
        <TripInfoRow
          icon="info"
          label="Payment status"
          value={paid ? settled : `${money(unpaidCents)} unpaid`}
        />
        <Txt as="small" color={inkOnTint}>
          No unverified settlement or tips are included here.
        </Txt>
      </QuietBox>
      <LinkRow icon="chartBars" label="View earnings breakdown" onPress={onEarnings} />
    </OutcomePage>
  );
}

function receiptMarkers(receipt: TripReceipt): MapMarker[] {
  const at = (lat: number | undefined, lng: number | undefined, marker: Omit<MapMarker, 'lat' | 'lng'>) =>
    Number.isFinite(lat) && Number.isFinite(lng) ? [{ lat: Number(lat), lng: Number(lng), ...marker }] : [];
  return [
    ...at(receipt.pickupLat, receipt.pickupLng, { label: 'Pickup', kind: 'pickup' }),
    ...at(receipt.destinationLat, receipt.destinationLng, { label: 'Destination', kind: 'destination' }),
  ];
}
