import { rideTierLabel } from '../../../trip/rideCatalogue';
import { Box } from '../../../ui/base/Box';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { tones } from '../../../ui/base/tokens';
import { money } from '../../../ui/formats/money';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { Pill } from '../../../ui/Pill';
import { ActivityRoute } from '../../activity/activityKit';
import { Ends, RideCard } from '../familyKit';
import { timeOf } from '../timeOf';
import { AmountLine } from './recordKit';
import type { Trip } from './useReports';

const statuses: Readonly<Record<Trip['status'], string>> = {
  COMPLETED: 'Completed',
  PAYMENT_CAPTURED: 'Completed',
  CANCELLED: 'Cancelled',
  NO_DRIVER_FOUND: 'No driver found',
  ENDED_EARLY: 'Ended early',
};
const fareOf = ({ fare_cents }: Trip) => (fare_cents === null ? 'Fare not final' : money(fare_cents));

const Head = ({ trip }: { trip: Trip }) => (
  <Ends>
    <Pill text={trip.disposition === 'REVIEW_PENDING' ? 'Fare review' : statuses[trip.status]} />
    <Txt as="small" muted>
      {timeOf(trip.trip_at)}
    </Txt>
  </Ends>
);
const Route = ({ trip: { pickup, destination } }: { trip: Trip }) => (
  <ActivityRoute job={{ pickup_address: pickup ?? '', dropoff_address: destination ?? '' }} />
);

type CardProps = { trip: Trip; isOwn: boolean; onPress: () => void };
export const TripCard = ({ trip, isOwn, onPress }: CardProps) => (
  <RideCard label={`View Family trip ${trip.job_id}`} onPress={onPress}>
    <Head trip={trip} />
    <Txt as="value">{isOwn ? 'You' : trip.traveller_label}</Txt>
    <Route trip={trip} />
    <AmountLine title={rideTierLabel(trip.category)} amount={fareOf(trip)} />
  </RideCard>
);

type SummaryProps = { trip: Trip; isOwn: boolean; onBack: () => void };

/** What the family may know of one trip. How it was paid is for its traveller alone. */
export const TripSummary = ({ trip, isOwn, onBack }: SummaryProps) => (
  <>
    <Box border={tones.menu.line}>
      <Head trip={trip} />
      <Txt as="heading" header>
        {isOwn ? 'You' : trip.traveller_label}
      </Txt>
      <Route trip={trip} />
      <Txt>{rideTierLabel(trip.category)}</Txt>
      <Txt as="title">{fareOf(trip)}</Txt>
      <Txt as="small" selectable muted>
        {`Trip reference: ${trip.job_id}`}
      </Txt>
    </Box>
    <Txt as="small" muted>
      This is a shared trip summary, not proof of payment. The traveller keeps the personal receipt in
      Activity. No identity documents, payment methods or driver contact details are shared here.
    </Txt>
    {isOwn ? null : (
      <Notice icon="lock" text="Payment details and personal wallet charges are private to the traveller." />
    )}
    <FundingButton secondary title="Back to Family history" onPress={onBack} />
  </>
);
