import { type ReactNode, useEffect, useState } from 'react';
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import { type ButtonLook, KitButton, outlined } from '../../ui/base/KitButton';
import { Notice } from '../../ui/base/Notice';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { useNativeDriver, useStill } from '../../ui/motion';
import { InSight } from '../../ui/page/InSight';
import { Scroll } from '../../ui/page/Scroll';
import { CashFirst } from '../trip/CashFirst';

export type OfferFrameProps = {
  map: (height: number) => ReactNode;
  secondsLeft: number;
  /** Of the time for an answer, from 1 to 0 */
  shareLeft: number;
  answering: 'accept' | 'decline' | undefined;
  disabled: boolean;
  acceptDisabled: boolean;
  error: string;
  /** What the driver still has to collect in cash for the last trip, in cents. */
  cash: number;
  onAccept: () => void;
  onDecline: () => void;
  onHide: () => void;
};
type Answer = { title: string; label?: string };
type Props = OfferFrameProps & {
  title: string;
  subtitle?: string;
  /** Names the cross that puts the offer aside. */
  hide: string;
  /** Names the countdown, which then has a line below the title. */
  caption?: string;
  /** What the countdown reads at its end. */
  over: string;
  accept: Answer;
  decline: Answer;
  children: ReactNode;
};

/** Whatever is on offer: the time for an answer, the way there, and the two answers under the thumb. */
export function OfferFrame(props: Props) {
  const { secondsLeft, answering, accept, decline } = props;
  const { height, fontScale } = useWindowDimensions();
  const [mapHeight, setMapHeight] = useState(180);
  const over = secondsLeft === 0;
  const urgent = secondsLeft <= 15;
  const countdown = (
    <View
      accessible
      role="timer"
      aria-label="Offer countdown"
      aria-valuetext={`${secondsLeft} seconds`}
      style={[styles.countdown, urgent && styles.urgent]}
    >
      <Icon name="clock" size={18} color={shared.white} />
      <Txt as="heading" grow={1.4} color={shared.white}>
        {over ? props.over : `${secondsLeft}s`}
      </Txt>
    </View>
  );
  return (
    <ToneProvider value={tones.driver}>
      <View style={styles.bar}>
        <IconButton
          label={props.hide}
          icon="close"
          size={26}
          final
          onPress={props.onHide}
          style={styles.close}
        />
        <View style={styles.fill}>
          <Txt as="title" header grow={1.4}>
            {props.title}
          </Txt>
          {props.subtitle ? (
            <Txt as="small" muted>
              {props.subtitle}
            </Txt>
          ) : null}
        </View>
        {props.caption ? null : countdown}
      </View>
      {props.caption ? (
        <View style={styles.caption}>
          <Txt as="value" style={styles.fill}>
            {props.caption}
          </Txt>
          {countdown}
        </View>
      ) : null}
      <View aria-hidden style={styles.time}>
        <View
          style={[
            styles.timeLeft,
            urgent && styles.urgent,
            { width: `${Math.round(props.shareLeft * 100)}%` },
          ]}
        />
      </View>

      <View
        style={[styles.map, { minHeight: Math.max(0, height / fontScale - 700) }]}
        onLayout={({ nativeEvent }) => setMapHeight(Math.max(120, Math.round(nativeEvent.layout.height)))}
      >
        {props.map(mapHeight)}
      </View>

      <View style={styles.sheet}>
        <Scroll tabIndex={0} contentContainerStyle={styles.content}>
          {props.error ? (
            <InSight key={props.error}>
              <Notice mood="bad" text={props.error} />
            </InSight>
          ) : null}
          <CashFirst cents={props.cash} />
          {props.children}
        </Scroll>
      </View>

      <View style={styles.footer}>
        <View style={{ flexGrow: 1, flexShrink: 1, flexBasis: 110 * fontScale }}>
          <KitButton
            look={declining}
            title={answering === 'decline' ? 'Declining…' : decline.title}
            label={decline.label ?? decline.title}
            disabled={props.disabled || over}
            final
            onPress={props.onDecline}
          />
        </View>
        <View style={{ flexGrow: 1.4, flexShrink: 1, flexBasis: 150 * fontScale }}>
          <KitButton
            look={accepting}
            title={answering === 'accept' ? 'Accepting…' : accept.title}
            label={accept.label ?? accept.title}
            disabled={props.acceptDisabled || over}
            final
            onPress={props.onAccept}
          />
        </View>
      </View>
      <Flash />
    </ToneProvider>
  );
}

/** Where an offer begins or ends. */
export const Place = ({ icon, title, address }: { icon: IconName; title: string; address: string }) => (
  <View style={styles.place}>
    <Icon name={icon} size={24} color={tones.driver.accent} />
    <View style={styles.fill}>
      <Txt as="small" muted>
        {title}
      </Txt>
      <Txt as="heading">{address}</Txt>
    </View>
  </View>
);

export const Figure = ({ value, title }: { value: string; title: string }) => (
  <View style={styles.figure}>
    <Txt as="value">{value}</Txt>
    <Txt as="small" muted>
      {title}
    </Txt>
  </View>
);

/** Catches the eye of a driver who isn't looking at the phone. */
function Flash() {
  const still = useStill();
  const [opacity] = useState(() => new Animated.Value(still ? 0 : 0.14, { useNativeDriver }));
  useEffect(() => {
    const fade = Animated.timing(opacity, { toValue: 0, duration: still ? 0 : 420, useNativeDriver });
    fade.start();
    return () => fade.stop();
  }, [opacity, still]);
  return <Animated.View style={[styles.flash, { opacity }]} />;
}

const declining: ButtonLook<never> = {
  radius: radius.l,
  plain: { ...outlined(tones.driver.accent), height: 64, size: 18 },
};
const accepting: ButtonLook<never> = { radius: radius.l, plain: { height: 64, size: 18 } };

const styles = StyleSheet.create({
  fill: { flex: 1 },
  bar: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: space.s, paddingRight: space.l },
  close: { minWidth: 48, minHeight: 56 },
  caption: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: space.l,
    paddingBottom: space.s,
  },
  countdown: {
    minHeight: 40,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    borderRadius: radius.pill,
    backgroundColor: tones.driver.accent,
  },
  urgent: { backgroundColor: shared.danger },
  time: { height: 8, backgroundColor: tones.driver.line },
  timeLeft: { height: 8, backgroundColor: tones.driver.accent },
  // It has what the offer leaves, which on a small phone or with large text is nothing: an offer lasts seconds.
  map: { flex: 1, overflow: 'hidden' },
  sheet: { flexShrink: 1, backgroundColor: shared.white },
  content: { padding: space.l, gap: space.m },
  place: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  figure: {
    flexGrow: 1,
    flexBasis: 140,
    padding: space.m,
    borderRadius: radius.m,
    backgroundColor: shared.info.fill,
  },
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: space.m,
    padding: space.m,
    borderTopWidth: 1,
    borderTopColor: tones.driver.line,
    backgroundColor: shared.white,
  },
  flash: { ...StyleSheet.absoluteFill, backgroundColor: tones.driver.accent, pointerEvents: 'none' },
});
