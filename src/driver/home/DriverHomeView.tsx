import type { ComponentProps, ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import { Icon, type IconName } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { DriverAction, DriverPanel, DriverRow } from '../../ui/kits/driverKit';
import { shadow } from '../../ui/page/layout';
import type { DestinationSettings } from '../destination/destination';
import { DestinationCard } from './DestinationCard';
import { type AvailabilityProps, DriverAvailabilitySlider } from './DriverAvailabilitySlider';
import { DrivingTimeBanner } from './DrivingTimeBanner';
import type { HomePage } from './HomePages';
import { HomeSheet } from './HomeSheet';
import { type HomeInsights, ratingLabel, scheduledLabel } from './homeAnswers';
import type { HomeSheetPosition } from './homeSheet';

export type DriverHomeViewProps = AvailabilityProps & {
  map: (height: number, covered: number) => ReactNode;
  header: ReactNode;
  /** What went wrong; a tap on it tries again. */
  warning: string;
  onRetry: () => void;
  /** What became of the last change of duty. */
  notice: string;
  /** Why the last thing that the driver did here failed. */
  alert: string;
  locating: boolean;
  onRecenter: () => void;
  /** How much longer the driver may drive, once that matters */
  drivingTime?: ComponentProps<typeof DrivingTimeBanner>['value'];
  destination: Pick<DestinationSettings, 'active' | 'remaining_seconds'> | undefined;
  noOffers: boolean;
  onTurnOff: () => void;
  /** Opens the page on which rides towards one place are asked for. */
  onDestination: () => void;
  onPreferences: () => void;
  earningsCents: number | null | undefined;
  onEarnings: () => void;
  insights: HomeInsights | undefined;
  /** Since the last long rest */
  onlineTime: string;
  /** The trip that runs. */
  activeRide: string | null;
  onRide: (id: string) => void;
  /** Shows an offer that was put aside. */
  onRecall?: () => void;
  /** Shows an offer to drive several riders. */
  onShareOffer?: () => void;
  onImmersive: (immersive: boolean) => void;
  /** Opens what stands behind a figure. */
  onPage: (page: HomePage['page']) => void;
  initialPosition?: HomeSheetPosition;
};

/** What a driver sees between trips. What they can do next always stands right below the slider. */
export function DriverHomeView(props: DriverHomeViewProps) {
  const { online, confirmed, canToggle, busy, onToggle, destination, activeRide, onRecall, onShareOffer } =
    props;
  const ways = (
    <>
      {activeRide ? (
        <DriverAction title="Open active ride" icon="car" onPress={() => props.onRide(activeRide)} />
      ) : null}
      {onRecall ? <DriverAction title="View ride request" icon="car" onPress={onRecall} /> : null}
      {onShareOffer ? (
        <DriverAction title="View Ride Share request" icon="users" onPress={onShareOffer} />
      ) : null}
    </>
  );
  return (
    <ToneProvider value={tones.driver}>
      <HomeSheet
        map={props.map}
        header={props.header}
        whole={Boolean(destination?.active)}
        onImmersive={props.onImmersive}
        initialPosition={props.initialPosition}
        onMap={(position) => (
          <>
            <OnMap {...props} />
            {position === 'immersive' ? ways : null}
          </>
        )}
        belowHeader={props.drivingTime ? <DrivingTimeBanner map value={props.drivingTime} /> : null}
        controls={
          <>
            <Control icon="navigation" label="Trips towards destination" onPress={props.onDestination} />
            <DriverAvailabilitySlider {...{ online, confirmed, canToggle, busy, onToggle }} />
            <Control icon="sliders" label="Driver preferences" onPress={props.onPreferences} />
          </>
        }
      >
        {(position) => (
          <>
            {ways}
            {position === 'expanded' ? (
              <>
                <Notice mood="bad" text={props.alert} />
                <Notice text={props.notice} />
              </>
            ) : null}
            {position === 'expanded' && props.warning ? (
              <Press label={`${props.warning} Tap to retry.`} onPress={props.onRetry}>
                <Txt as="small" alert color={shared.bad.ink}>
                  {props.warning} Tap to retry.
                </Txt>
              </Press>
            ) : null}
            {props.drivingTime ? <DrivingTimeBanner value={props.drivingTime} /> : null}
            {destination?.active ? (
              <DestinationCard
                settings={destination}
                active={destination.active}
                noOffers={props.noOffers}
                onChange={props.onDestination}
                onTurnOff={props.onTurnOff}
              />
            ) : (
              <Press label="Today's earnings breakdown" onPress={props.onEarnings} style={styles.earnings}>
                <Txt as="display">{money(props.earningsCents)}</Txt>
                <Txt as="small" muted>
                  Day’s earnings
                </Txt>
              </Press>
            )}
            {position === 'expanded' ? <Figures {...props} /> : null}
          </>
        )}
      </HomeSheet>
    </ToneProvider>
  );
}

type ControlProps = { icon: IconName; label: string; onPress: () => void };
const Control = (control: ControlProps) => (
  <IconButton {...control} size={26} color={accent} style={styles.control} />
);

const OnMap = ({ alert, notice, warning, onRetry, locating, onRecenter }: DriverHomeViewProps) => (
  <View style={styles.onMap}>
    <View style={styles.words}>
      {alert ? <Chip bad text={alert} /> : null}
      {notice ? <Chip text={notice} /> : null}
      {warning ? (
        <Press label="Retry Home connection" onPress={onRetry}>
          <Chip bad text={`${warning} Tap to retry.`} />
        </Press>
      ) : null}
    </View>
    <Press
      label="Recenter map"
      busy={locating}
      disabled={locating}
      onPress={onRecenter}
      style={styles.recenter}
    >
      {locating ? (
        <ActivityIndicator color={accent} aria-hidden />
      ) : (
        <Icon name="locate" size={26} color={accent} />
      )}
    </Press>
  </View>
);

const Chip = ({ text, bad }: { text: string; bad?: boolean }) => (
  <View style={styles.chip}>
    {/* The map has room for two of them, whole. */}
    <Txt as="small" grow={1.25} alert={bad} live={!bad} color={bad ? shared.bad.ink : undefined}>
      {text}
    </Txt>
  </View>
);

const Figures = ({ insights = {}, onlineTime, onPage }: DriverHomeViewProps) => (
  <>
    <View style={styles.figures}>
      <Figure
        icon="star"
        title="Driver rating"
        value={ratingLabel(insights)}
        detail="Rated by passengers ›"
        label="View driver rating and passenger feedback"
        onPress={() => onPage('rating')}
      />
      <Figure
        icon="calendarClock"
        title="Scheduled rides"
        value={scheduledLabel(insights)}
        detail="View rides ›"
        label="View scheduled rides"
        onPress={() => onPage('scheduled')}
      />
    </View>
    <DriverPanel>
      <DriverRow
        icon="tag"
        label="Offers"
        detail="Check out partner offers"
        onPress={() => onPage('offers')}
      />
      <DriverRow
        icon="heart"
        label="Compliments"
        detail="From your recent passengers"
        onPress={() => onPage('compliments')}
      />
      <DriverRow
        last
        icon="gift"
        label="Referral Bonuses"
        detail="Invite friends and earn rewards"
        onPress={() => onPage('referrals')}
      />
    </DriverPanel>
    <View style={styles.figures}>
      <Figure
        icon="trips"
        title="Activity"
        value={activityLabel(insights)}
        detail="Today"
        label="Today's trip activity"
        onPress={() => onPage('activity')}
      />
      <Figure
        icon="clock"
        title="Time online"
        value={onlineTime}
        detail="Since last rest"
        label="View online time since last qualifying rest"
        onPress={() => onPage('drive')}
      />
    </View>
  </>
);

type FigureProps = {
  icon: IconName;
  title: string;
  value: string;
  detail: string;
  label: string;
  onPress: () => void;
};
function Figure({ icon, title, value, detail, label, onPress }: FigureProps) {
  const { fontScale } = useWindowDimensions();
  return (
    <Press
      label={label}
      value={`${title}: ${value}`}
      onPress={onPress}
      style={[styles.figure, { flexBasis: 130 * fontScale }]}
    >
      <Icon name={icon} size={20} color={accent} />
      <Txt as="small" muted>
        {title}
      </Txt>
      <Txt as="heading">{value}</Txt>
      <Txt as="small" muted>
        {detail}
      </Txt>
    </Press>
  );
}

const activityLabel = ({ activity }: HomeInsights) => (activity ? `${activity.completed_trips} trips` : '—');

const { accent } = tones.driver;
const styles = StyleSheet.create({
  words: { flex: 1, gap: space.s, pointerEvents: 'box-none' },
  onMap: { flexDirection: 'row', alignItems: 'flex-end', gap: space.m, pointerEvents: 'box-none' },
  chip: { padding: space.m, borderRadius: radius.m, backgroundColor: shared.white, ...shadow },
  recenter: {
    width: 56,
    height: 56,
    alignItems: 'center',
    borderRadius: 28,
    backgroundColor: shared.white,
    ...shadow,
  },
  control: {
    width: 54,
    height: 55,
    borderWidth: 1,
    borderColor: tones.driver.line,
    borderRadius: radius.l,
    backgroundColor: shared.white,
  },
  earnings: { minHeight: 64, alignItems: 'center' },
  // Two side by side; one below the other where text is large.
  figures: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
  figure: {
    flexGrow: 1,
    justifyContent: 'flex-start',
    gap: space.xs,
    padding: space.l,
    borderRadius: radius.l,
    borderWidth: 1,
    borderColor: tones.driver.line,
  },
});
