import { StyleSheet, View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { DriverAction, DriverPanel, DriverRow } from '../../ui/kits/driverKit';
import { Layer } from '../../ui/layers/Layer';
import { FootedPage } from '../../ui/page/FootedPage';
import { Scroll } from '../../ui/page/Scroll';
import { TopBar } from '../../ui/page/TopBar';
import { TextLink } from '../../ui/TextLink';
import { drivingStatus, formatDrivingTime, TWO_HOUR_ALERT_SECONDS } from '../duty/drivingTime';
import { type DriverDrivingTime, useDrivingSeconds } from './useDriverDrivingTime';

type Props = { value: DriverDrivingTime; visible: boolean };

/** The warning that the driving time runs out, and the page that explains it. */
export const DrivingTimeOverlays = ({ value, visible }: Props) => (
  <ToneProvider value={tones.driver}>
    <Layer
      kind="dialog"
      label="2 hours of driving time left"
      open={visible && value.popup && !value.detailsOpen}
      onClose={value.dismiss}
    >
      <DrivingTimeAlert value={value} />
    </Layer>
    <Layer label="Driving time" open={visible && value.detailsOpen} onClose={value.closeDetails}>
      <DrivingTimeDetails value={value} />
    </Layer>
  </ToneProvider>
);

export function DrivingTimeAlert({ value }: Pick<Props, 'value'>) {
  const { remaining } = useDrivingSeconds(value);
  return (
    <Scroll contentContainerStyle={styles.alert}>
      <IconTile icon="clock" size={64} color={shared.warn.ink} fill={shared.warn.fill} />
      <Txt as="title" header center>
        2 hours of driving time left
      </Txt>
      <Txt grow={1.5} style={styles.digits}>
        {formatDrivingTime(remaining ?? TWO_HOUR_ALERT_SECONDS)}
      </Txt>
      <Txt as="small" muted center>
        Remaining driving allowance
      </Txt>
      <Txt center>You’re approaching your driving limit. Plan your remaining trips and your break.</Txt>
      <View style={styles.buttons}>
        <DriverAction secondary title="Got it" onPress={value.dismiss} />
        <TextLink title="View driving time" onPress={value.viewDetails} />
      </View>
    </Scroll>
  );
}

export function DrivingTimeDetails({ value }: Pick<Props, 'value'>) {
  const { remaining, rest, reached } = useDrivingSeconds(value);
  const { label, seconds, resting } = drivingStatus(remaining, rest);
  const { ink, fill } = reached ? shared.bad : shared.warn;
  const { max_online_hours, mandatory_break_hours } = value.snapshot?.runtime ?? {};
  return (
    <FootedPage
      top={<TopBar title="Driving time" backLabel="Back to Home" onBack={value.closeDetails} />}
      footer={<DriverAction secondary title="Back to Home" onPress={value.closeDetails} />}
    >
      <Box fill={fill} style={styles.status}>
        <Icon name={reached ? 'alert' : 'clock'} size={28} color={ink} />
        <Txt as="value" color={ink}>
          {label}
        </Txt>
        <Txt grow={1.5} color={ink} style={styles.digits}>
          {seconds === null ? '—' : formatDrivingTime(seconds)}
        </Txt>
        <Txt as="small" center color={ink}>
          {resting
            ? 'Server-timed required rest. Availability will be checked by Vuro.'
            : 'Remaining driving allowance'}
        </Txt>
      </Box>
      <DriverPanel>
        <Txt as="heading" header>
          Vuro’s duty policy
        </Txt>
        <DriverRow label="Online-duty limit" value={hours(max_online_hours)} />
        <DriverRow label="Required rest" value={hours(mandatory_break_hours)} />
      </DriverPanel>
      <Txt muted>
        Vuro currently counts your online duty time towards this allowance. Time driven in your activity
        statistics measures completed trip time separately. Going offline pauses new online-duty time, but
        does not reset your allowance.
      </Txt>
      {reached && rest !== 0 ? (
        <Notice
          mood="bad"
          text="Driving limit reached. You cannot receive or accept new trips until Vuro’s required rest has been completed and Vuro allows you back online. Any ride already underway can be finished safely."
        />
      ) : null}
    </FootedPage>
  );
}

const hours = (count: number | null | undefined) => (count == null ? 'Not available' : `${count} hours`);

const styles = StyleSheet.create({
  alert: { alignItems: 'center', gap: space.m, padding: space.xl },
  digits: { fontSize: 44, lineHeight: 52, fontWeight: '800', fontVariant: ['tabular-nums'] },
  buttons: { alignSelf: 'stretch', gap: space.xs },
  status: { alignItems: 'center' },
});
