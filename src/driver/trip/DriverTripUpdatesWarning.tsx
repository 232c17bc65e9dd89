import { StyleSheet, View } from 'react-native';
import { timeOfDay } from '../../trip/timing';
import { Txt } from '../../ui/base/Txt';
import { shared } from '../../ui/base/tokens';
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
    <View role="alert" aria-live="assertive" style={styles.box}>
      <Txt as="value">Trip updates interrupted</Txt>
      <Txt>
        {`${last ? `Last confirmed ${last}. ` : 'Last trip status not confirmed. '}Actions paused until current status is confirmed.`}
      </Txt>
      <TripButton title={loading ? 'Checking…' : 'Retry Connection'} disabled={loading} onPress={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: 10, padding: 14, borderRadius: 17, backgroundColor: shared.warn.fill },
});
