import { StyleSheet, View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { shadow } from '../../ui/page/layout';
import { drivingStatus, formatDrivingTime } from '../duty/drivingTime';
import { type DriverDrivingTime, useDrivingSeconds } from './useDriverDrivingTime';

type Props = {
  value: Pick<DriverDrivingTime, 'snapshot' | 'receivedAt' | 'viewDetails'>;
  /** It stands on the map, not on the dashboard. */
  map?: boolean;
};

/** Counts down the last hours that a driver may be online, and then the rest that has to follow. */
export function DrivingTimeBanner({ value, map = false }: Props) {
  const { remaining, rest, active, reached } = useDrivingSeconds(value);
  if (!active || (reached && rest === 0)) return null;
  const { label, seconds } = drivingStatus(remaining, rest);
  const time = formatDrivingTime(seconds ?? 0);
  const { ink, fill } = reached ? shared.bad : shared.warn;
  // Not announced: a screen reader would read every second.
  return (
    <Press
      label={`${label}. ${time}. View allowance details`}
      onPress={value.viewDetails}
      style={[styles.banner, { backgroundColor: fill }, map && styles.onMap]}
    >
      <Icon name={reached ? 'alert' : 'clock'} size={map ? 26 : 22} color={ink} />
      <View style={map ? styles.words : styles.wide}>
        <Txt as="small" color={ink}>
          {label}
        </Txt>
        <Txt as={map ? 'title' : 'value'} color={ink} style={styles.digits}>
          {time}
        </Txt>
      </View>
      {map ? null : <Icon name="chevron" size={17} color={ink} />}
    </Press>
  );
}

const styles = StyleSheet.create({
  banner: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    borderRadius: radius.m,
  },
  onMap: { alignSelf: 'center', paddingHorizontal: space.xl, borderRadius: 32, ...shadow },
  words: { flexShrink: 1 },
  wide: { flex: 1 },
  digits: { fontVariant: ['tabular-nums'] },
});
