import type { ReactNode } from 'react';
import { isFinished, type Job } from '../../core/records/trip';
import type { PollingState } from '../../core/usePolling';
import { Notice } from '../../ui/base/Notice';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { shared, tones } from '../../ui/base/tokens';
import { DriverAction, DriverPanel } from '../../ui/kits/driverKit';
import { Loading } from '../../ui/Loading';
import { FootedPage } from '../../ui/page/FootedPage';
import { TopBar } from '../../ui/page/TopBar';
import { PastTripDetails } from './PastTripDetails';
import { PastTripMoney, PastTripTip } from './PastTripMoney';
import type { DriverTripEarnings } from './tripEarnings';

export type PastTripViewName = 'details' | 'breakdown' | 'tip';
type Read<T> = Pick<PollingState<T>, 'data' | 'error' | 'loading'>;

export type PastTripViewProps = {
  view: PastTripViewName;
  header?: ReactNode;
  trip: Read<Job>;
  earnings: Read<DriverTripEarnings>;
  onBack: () => void;
  onView: (view: PastTripViewName) => void;
  onRetryTrip: () => void;
  onRetryEarnings: () => void;
  onOpenLive: () => void;
  onSupport: (topic: string) => void;
};
export type PastTripPartProps = Omit<PastTripViewProps, 'trip'> & { job: Job };

const titles = { details: 'Trip details', breakdown: 'Earnings breakdown', tip: 'Tip details' };
const parts = { details: PastTripDetails, breakdown: PastTripMoney, tip: PastTripTip };

export function PastTripView({ trip, ...props }: PastTripViewProps) {
  const { view, header, onBack } = props;
  const job = trip.data;
  const Part = parts[view];
  return (
    <ToneProvider value={tones.driver}>
      <FootedPage
        // Each view begins at its top.
        key={view}
        fill={shared.page}
        top={
          <>
            {header}
            <TopBar line title={titles[view]} onBack={onBack} />
          </>
        }
      >
        {!job ? (
          <DriverPanel>
            {trip.error ? (
              <>
                <Notice mood="bad" text="Couldn’t load this trip." />
                <DriverAction title="Try again" secondary busy={trip.loading} onPress={props.onRetryTrip} />
              </>
            ) : (
              <Loading text="Loading trip details…" />
            )}
          </DriverPanel>
        ) : isFinished(job) ? (
          <Part {...props} job={job} />
        ) : (
          <DriverPanel>
            <Txt as="heading">This ride is still in progress</Txt>
            <Txt>Open the current ride to manage its active journey.</Txt>
            <DriverAction title="Open active ride" icon="car" onPress={props.onOpenLive} />
          </DriverPanel>
        )}
      </FootedPage>
    </ToneProvider>
  );
}
