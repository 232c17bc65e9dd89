import type { Job } from '../../core/records/trip';
import type { Looks } from '../../ui/look/Stage';
import { HomeHeader } from '../../ui/page/headers';
import { Page } from '../../ui/page/layout';
import { CourierBalanceCard } from './CourierBalanceCard';
import { DeclinedCard } from './DeclinedRide';
import { FaresDueCard } from './FaresDueCard';
import { PlannerNotices } from './PlannerNotices';
import { RiderRequestRecovery } from './RiderRequestRecovery';
import { RidesView } from './RidesView';
import { SavedCourierCard, SavedRideCard, SavedRideShareCard } from './SavedRequestCards';

const press = () => undefined;
const recovery = (more = {}) => (
  <RiderRequestRecovery
    sending={false}
    busy={false}
    error=""
    active
    onFind={press}
    onRetry={press}
    onBack={press}
    {...more}
  />
);
const rides = (more = {}) => (
  <RidesView
    header={<HomeHeader role="rider" onMenu={press} onProfile={press} />}
    error=""
    rides={undefined}
    listed
    more={false}
    mayBook={false}
    busy={false}
    onOpen={press}
    onBook={press}
    onRefresh={press}
    {...more}
  />
);
const running = { id: 'a', job_status: 'DRIVER_EN_ROUTE', dropoff_address: 'Rosebank Mall, Rosebank' } as Job;
const saved = { sending: false, busy: false, onFind: press, onRetry: press };
const debts = (
  <>
    <CourierBalanceCard
      data={{
        ok: true,
        booking_blocked: true,
        outstanding_cents: 12450,
        dues: [{ job_id: 'a', debt_kind: 'RETURN', amount_cents: 12450 }],
      }}
      error=""
      onOpen={press}
      onRefresh={press}
    />
    <FaresDueCard fares={[{ job: running, cents: 1250 }]} onOpen={press} />
  </>
);

export default {
  sending: recovery({ sending: true }),
  'in doubt': recovery(),
  refused: recovery({ refused: true, error: 'This estimate has expired. Refresh it before requesting.' }),
  'on a ride that is not listed': rides({
    rides: [],
    why: 'You are on another ride, perhaps a shared one that was booked on another phone, or whose fare is still being locked. You can book once that is done.',
  }),
  'not found': recovery({
    error:
      'No ride for this request was found in your latest rides. You can retry the same saved request below; do not start a second booking.',
  }),
  'rides loading': rides(),
  'a running ride': rides({ rides: [running], more: true }),
  'no connection': rides({ error: 'Connection interrupted. Check your rides before trying again.' }),
  'saved requests': rides({
    listed: false,
    notices: (
      <>
        <SavedRideCard {...saved} />
        <SavedCourierCard {...saved} sending reference="0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b12" />
        <SavedRideShareCard standing={null} onOpen={press} />
      </>
    ),
  }),
  'a shared ride': rides({
    rides: [],
    listed: false,
    notices: <SavedRideShareCard standing="Your shared ride is under way." onOpen={press} />,
  }),
  notices: (
    <Page>
      <DeclinedCard onOpen={press} />
      <PlannerNotices error="Connection interrupted." waiting={2} debts={debts} checkingBalance />
    </Page>
  ),
} satisfies Looks;
