import { View } from 'react-native';
import { Notice } from '../../../ui/base/Notice';
import { Segments } from '../../../ui/base/Segments';
import { Txt } from '../../../ui/base/Txt';
import { Empty } from '../../../ui/Empty';
import { monthAfter, monthLabel } from '../../../ui/formats/days';
import { IconButton } from '../../../ui/IconButton';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { FamilyHead } from '../familyKit';
import { reportPageSize } from '../familyReport';
import { plural } from './recordKit';
import { SpendingView } from './SpendingView';
import { TripCard, TripSummary } from './TripSummary';
import type { OpenReport } from './useReports';

const firstMonth = '2000-01';

/** One month of a family's trips, with its totals. */
export function ReportView(view: OpenReport) {
  const { report, trip, owner } = view;
  const owns = report.role === 'OWNER';
  return (
    <>
      <FamilyHead
        icon="users"
        standing={owns ? 'Family owner' : 'Your trips only'}
        family={report.familyLabel}
      >
        <Txt>
          {owns ? 'Trips shared by current Family members.' : 'Only your own Family bookings are visible.'}
        </Txt>
      </FamilyHead>
      {trip ? (
        <TripSummary trip={trip} isOwn={trip.traveller_id === owner} onBack={() => view.onTrip('')} />
      ) : (
        <Month {...view} />
      )}
      <Notice
        icon="info"
        text="Leaving or removal stops that member’s trips appearing in Family reports. No live location is shared. Family billing and wallet charges are not available."
      />
      <FundingButton secondary title="Refresh Family reports" onPress={view.onRefresh} />
    </>
  );
}

/** For the foot of the rider's own trip. */
export const wayToBill = ({ trip, owner, onBillOpen }: Pick<OpenReport, 'trip' | 'owner' | 'onBillOpen'>) =>
  trip?.traveller_id === owner ? (
    <FundingButton title="View my trip payment details" onPress={() => onBillOpen(true)} />
  ) : null;

function Month(view: OpenReport) {
  const { report, tab, latest } = view;
  const { month } = report;
  return (
    <>
      <Segments
        look="underline"
        value={tab}
        onChange={view.onTab}
        options={[
          { id: 'history', title: 'Ride history', label: 'Family ride history' },
          { id: 'spending', title: 'Spending', label: 'Family spending' },
        ]}
      />
      <View style={{ flexDirection: 'row', alignItems: 'center' }}>
        <IconButton
          icon="back"
          label="Previous month"
          disabled={month <= firstMonth}
          onPress={() => view.onMonth(monthAfter(month, -1))}
        />
        <Txt as="heading" header center style={{ flex: 1 }}>
          {monthLabel(month)}
        </Txt>
        <IconButton
          icon="chevron"
          label="Next month"
          disabled={latest === null || month >= latest}
          onPress={() => view.onMonth(monthAfter(month, 1))}
        />
      </View>
      <Txt as="small" muted center>
        Monthly totals use South African trip dates (SAST).
      </Txt>
      {tab === 'spending' ? <SpendingView {...view} /> : <History {...view} />}
      {report.tripCount === 0 ? (
        <Empty
          icon="trips"
          title="No Family trips this month"
          text="Only trips explicitly booked through this profile appear here after they end. Choose a Family profile when reviewing a future ride request. Personal trips are kept separate."
        />
      ) : null}
    </>
  );
}

function History({ report, owner, onTrip, onPage }: OpenReport) {
  const { tripCount, offset, nextOffset, trips } = report;
  const [first, last] = [Math.min(offset + 1, tripCount), Math.min(offset + reportPageSize, tripCount)];
  return (
    <>
      <Txt as="heading" header>
        {plural(tripCount, 'Family trip')}
      </Txt>
      {trips.map((trip) => (
        <TripCard
          key={trip.job_id}
          trip={trip}
          isOwn={trip.traveller_id === owner}
          onPress={() => onTrip(trip.job_id)}
        />
      ))}
      {tripCount ? (
        <Txt as="small" muted center>
          {`Showing ${first}–${last} of ${tripCount}. Monthly totals cover all available pages.`}
        </Txt>
      ) : null}
      {tripCount > reportPageSize ? (
        <>
          <FundingButton
            secondary
            title="Previous trips"
            disabled={offset === 0}
            onPress={() => onPage(Math.max(0, offset - reportPageSize))}
          />
          <FundingButton
            secondary
            title="Next trips"
            disabled={nextOffset === null}
            onPress={() => onPage(nextOffset ?? 0)}
          />
        </>
      ) : null}
    </>
  );
}
