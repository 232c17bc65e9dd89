import { timeOfDay } from '../../trip/timing';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { TripButton } from '../../ui/kits/driverTripKit';

type Props = {
  /** In milliseconds; 0 when the trip was never confirmed. */
  lastUpdatedAt: number;
  loading: boolean;
  onRetry: () => void;
};

/** Stands in for a trip's controls while nobody knows where the trip stands. */
export function DriverTripUpdatesWarning({ lastUpdatedAt, loading, onRetry }: Props) {
  const last = timeOfDay(lastUpdatedAt);
  return (
    <Notice mood="warn">
      <Txt as="value" alert>
        Trip updates interrupted
      </Txt>
      <Txt>
        {`${last ? `Last confirmed ${last}. ` : 'Last trip status not confirmed. '}Actions paused until current status is confirmed.`}
      </Txt>
      <TripButton title={loading ? 'Checking…' : 'Retry Connection'} disabled={loading} onPress={onRetry} />
    </Notice>
  );
}
