import type { Job } from '../../core/records/trip';
import { Txt } from '../../ui/base/Txt';
import { shared } from '../../ui/base/tokens';
import { centsText } from '../../ui/formats/money';
import { DriverAction, DriverPanel, DriverRow } from '../../ui/kits/driverKit';
import { TextLink } from '../../ui/TextLink';
import { ShareBar, shareColors, Total } from '../earnings/moneyKit';
import { TripPlacesMap } from '../earnings/TripPlacesMap';
import type { DriverTripEarnings } from '../earnings/tripEarnings';
import { hoursMinutesText, statusText } from './dashboardFormats';
import { Fact, Facts, Feature, StatusPill } from './SectionPage';

/** The tip; null unless a real payment has confirmed it. */
const confirmed = (earnings: DriverTripEarnings | null) =>
  earnings?.tip?.live_integration_verified === true ? earnings.tip : null;

const lessText = (cents: number | null | undefined) => centsText(cents == null ? cents : -cents);

type EarningsProps = {
  trip: Job;
  earnings: DriverTripEarnings;
  onTip: () => void;
  onHelp: () => void;
};
export function ActivityTripEarnings({ trip, earnings, onTip, onHelp }: EarningsProps) {
  const { breakdown } = earnings;
  const tip = confirmed(earnings);
  return (
    <>
      <Txt>{`${trip.pickup_address || 'Pickup'} → ${trip.dropoff_address || 'Destination'}`}</Txt>
      <Total
        title="Your trip earnings"
        figure={centsText(earnings.total_credited_cents)}
        note={
          (tip?.credited_cents ?? 0) > 0
            ? `Includes ${centsText(tip?.credited_cents)} credited tip`
            : 'Recorded, credited trip earnings'
        }
      />
      {breakdown ? (
        <DriverPanel>
          <Txt as="heading" header>
            Earnings breakdown
          </Txt>
          <ShareBar
            parts={[
              { label: 'Yours', cents: breakdown.net_fare_earnings_cents, color: shareColors.net },
              { label: 'Service fee', cents: breakdown.commission_cents, color: shareColors.fee },
              { label: 'Booking fee', cents: breakdown.booking_fee_cents, color: shareColors.booking },
            ]}
          />
          <DriverRow label="Recorded trip fare" value={centsText(breakdown.fare_cents)} />
          <DriverRow label="Service fee" value={lessText(breakdown.commission_cents)} />
          <DriverRow label="Booking fee (recorded)" value={lessText(breakdown.booking_fee_cents)} />
          <DriverRow last label="Net fare earnings" value={centsText(breakdown.net_fare_earnings_cents)} />
          <Txt as="small" muted>
            Base, distance and time charges are not estimated if separately recorded amounts are unavailable.
          </Txt>
        </DriverPanel>
      ) : (
        <DriverPanel>
          <Txt as="heading">Settlement pending</Txt>
          <Txt>Recorded earnings have not yet been posted for this trip. Check again later.</Txt>
        </DriverPanel>
      )}
      <DriverPanel>
        <DriverRow
          last
          icon="heart"
          label="Tip credited"
          detail={tip ? centsText(tip.credited_cents) : 'No verified live tip record'}
          onPress={onTip}
        />
      </DriverPanel>
      <DriverPanel blue>
        <Txt>
          Credited trip earnings are not proof of a completed bank payout. Pending and direct cash tips are
          not included.
        </Txt>
      </DriverPanel>
      <DriverAction secondary icon="help" title="Get help with earnings" onPress={onHelp} />
    </>
  );
}

type TipProps = { earnings: DriverTripEarnings | null; onBack: () => void };
export function ActivityTip({ earnings, onBack }: TipProps) {
  const tip = confirmed(earnings);
  const status = earnings?.tip?.status;
  return (
    <>
      <Feature
        icon="heart"
        figure={centsText(tip ? tip.credited_cents : 0)}
        text={tip ? 'Verified credited tip' : 'No verified live tip received'}
      >
        <Txt as="value">Tip credited</Txt>
      </Feature>
      <DriverPanel>
        <DriverRow
          icon="paymentCard"
          label="Payment status"
          value={status ? statusText(status) : 'Unavailable'}
        />
        <DriverRow
          last
          icon="info"
          label="Included in total"
          value={earnings?.total_includes_tip ? 'Yes' : 'Not confirmed'}
        />
      </DriverPanel>
      <Txt as="small" muted>
        Test payments and direct cash tips are not included in posted earnings. A credited amount does not
        mean a bank payout is complete.
      </Txt>
      <DriverAction secondary title="Back to breakdown" onPress={onBack} />
    </>
  );
}

type TripProps = {
  /** The backend may also tell how long the trip took, and how far it went. */
  trip: Job & { drive_seconds?: unknown; distance_m?: unknown };
  earnings: DriverTripEarnings | null;
  onEarnings: () => void;
  onHelp: () => void;
};
export function ActivityTrip({ trip, earnings, onEarnings, onHelp }: TripProps) {
  const { drive_seconds: seconds, distance_m: metres } = trip;
  return (
    <>
      <TripPlacesMap job={trip} dropoff="Drop-off" height={180} />
      <StatusPill status={trip.job_status} />
      <DriverPanel>
        <DriverRow icon="pin" label="Pickup" detail={trip.pickup_address || 'Pickup unavailable'} />
        <DriverRow
          last
          icon="pin"
          label="Drop-off"
          detail={trip.dropoff_address || 'Destination unavailable'}
        />
      </DriverPanel>
      <Facts>
        <Fact
          icon="clock"
          figure={hoursMinutesText(typeof seconds === 'number' ? seconds : null)}
          text="Duration"
        />
        <Fact
          icon="pin"
          figure={typeof metres === 'number' ? `${(metres / 1000).toFixed(1)} km` : 'Not available'}
          text="Distance"
        />
      </Facts>
      <Total
        title="Your trip earnings"
        figure={earnings?.breakdown ? centsText(earnings.total_credited_cents) : 'View breakdown'}
      >
        <TextLink title="View earnings breakdown ›" color={shared.deepAccent} onPress={onEarnings} />
      </Total>
      <DriverAction secondary icon="help" title="Get help with this trip" onPress={onHelp} />
      {trip.job_status === 'CANCELLED' ? (
        <Txt as="small" muted>
          Any cancellation earnings are based on actual recorded settlement, not a presumed zero.
        </Txt>
      ) : null}
    </>
  );
}
