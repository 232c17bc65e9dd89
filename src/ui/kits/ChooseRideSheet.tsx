import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { adjustable } from '../base/adjustable';
import { Txt } from '../base/Txt';
import { radius, shared, space, tones } from '../base/tokens';
import { BackArrow } from '../page/BackArrow';
import { shadow } from '../page/layout';
import { Scroll, type ScrollHandle } from '../page/Scroll';
import { Grip, pullable, pullOf } from '../panel/Grip';
import { Slide } from '../panel/Slide';
import { usePanel } from '../panel/usePanel';
import { useShort } from '../useShort';
import { type RideSheetPosition, restingPosition, rideSheetStep, rideSheetStops } from './rideSheet';

export type ChooseRideSheetProps = {
  backLabel: string;
  onBack: () => void;
  disabled?: boolean;
  footer?: ReactNode;
  /** The rides to choose from. */
  children: ReactNode;
  /** A new value puts the sheet back to where it starts. */
  resetKey?: string | number;
  /** Draws the map for the height of the page, of which the sheet covers the second height. */
  map: (height: number, bottomInset: number) => ReactNode;
  /** Stands for the list while the sheet is down. */
  selected: ReactNode;
};

/** A map that fills the screen, under a sheet with the rides to choose from. */
export function ChooseRideSheet({ map, backLabel, onBack, resetKey, ...sheet }: ChooseRideSheetProps) {
  const { top } = useSafeAreaInsets();
  const screen = useWindowDimensions();
  const [height, setHeight] = useState(screen.height);
  const [covered, setCovered] = useState(() => rideSheetStops(height).partial);
  return (
    <GestureHandlerRootView
      style={styles.page}
      onLayout={({ nativeEvent }) => setHeight(Math.round(nativeEvent.layout.height))}
    >
      <View style={StyleSheet.absoluteFill}>{map(height, covered)}</View>
      <Sheet key={`${resetKey} ${height}`} height={height} onCovered={setCovered} {...sheet} />
      <BackArrow
        label={backLabel}
        color={tones.plan.accent}
        disabled={sheet.disabled}
        dim={[0.45, 0.65]}
        onPress={onBack}
        style={[styles.back, { top: top + space.xs }]}
      />
    </GestureHandlerRootView>
  );
}

type SheetProps = Pick<ChooseRideSheetProps, 'disabled' | 'footer' | 'children' | 'selected'> & {
  height: number;
  onCovered: (height: number) => void;
};

function Sheet({ height, onCovered, disabled = false, footer, children, selected }: SheetProps) {
  const { top, bottom } = useSafeAreaInsets();
  const short = useShort();
  const [summaryHeight, setSummaryHeight] = useState(0);
  const [footerHeight, setFooterHeight] = useState(0);
  const [listAtTop, setListAtTop] = useState(true);
  const stops = rideSheetStops(height, handleHeight + summaryHeight + footerHeight, top);
  const { position, panel } = usePanel<RideSheetPosition>(short ? 'expanded' : 'partial', {
    stops,
    rest: (released, vy, from) => restingPosition(stops, released, vy, from),
    spring: { damping: 25, stiffness: 230, mass: 0.9 },
  });
  // A fully raised sheet hides the map. The route stays framed as it was for the sheet at half its height.
  const covered = Math.min(stops[position], stops.partial);
  const tell = useEffectEvent(onCovered);
  useEffect(() => tell(covered), [covered]);
  const step = (by: 1 | -1) => () => {
    if (!disabled) panel.settle(rideSheetStep(position, by));
  };
  const whole = position === 'expanded';
  // The list is as long as the raised sheet, so that it shows while it is pulled up. But a browser scrolls to what
  // takes the focus, and there it must be the list that ends with the page, not the page that moves.
  const below = footerHeight + (Platform.OS === 'web' ? stops.expanded - stops[position] : 0);
  const list = useRef<ScrollHandle>(null);
  useEffect(() => {
    if (!whole) list.current?.toTop();
  }, [whole]);
  return (
    <>
      <Slide by={panel.shield} along="x" style={StyleSheet.absoluteFill} />
      <Grip
        panel={panel}
        when={{
          testID: 'choose-ride-pull',
          ...pullOf({
            up: !disabled && !whole,
            down: !disabled && position !== 'collapsed' && (!whole || listAtTop),
          }),
        }}
      >
        <View style={styles.over}>
          <Slide by={panel.offset} style={[styles.sheet, { height: stops.expanded }]}>
            <View
              {...adjustable({
                text: spoken[position],
                at: positions.indexOf(position),
                of: positions.length,
                more: 'Expand ride options',
                less: 'Collapse ride options',
                onMore: step(1),
                onLess: step(-1),
              })}
              aria-label="Choose a ride sheet"
              accessibilityHint="Swipe up to expand ride options or down for immersive map"
              style={styles.handle}
            >
              <View style={styles.grabber} />
            </View>
            {position === 'collapsed' ? (
              <View
                style={styles.summary}
                onLayout={({ nativeEvent }) => setSummaryHeight(nativeEvent.layout.height)}
              >
                {selected}
              </View>
            ) : (
              <>
                <View style={styles.heading}>
                  <Txt as="title" header>
                    Choose a ride
                  </Txt>
                  {short ? null : (
                    <Txt as="small" muted>
                      Estimated fares and pickup times
                    </Txt>
                  )}
                </View>
                <Scroll
                  ref={list}
                  scrollEnabled={whole}
                  bounces={false}
                  keyboardDismissMode="on-drag"
                  onScroll={({ nativeEvent }) => setListAtTop(nativeEvent.contentOffset.y <= 1)}
                  style={[styles.list, { marginBottom: below }, whole && listAtTop && pullable]}
                  contentContainerStyle={styles.rides}
                >
                  {children}
                </Scroll>
              </>
            )}
          </Slide>
          {footer ? (
            <View
              onLayout={({ nativeEvent }) => setFooterHeight(nativeEvent.layout.height)}
              style={[styles.footer, { paddingBottom: bottom + space.m }]}
            >
              {footer}
            </View>
          ) : null}
        </View>
      </Grip>
    </>
  );
}

const positions = ['collapsed', 'partial', 'expanded'] as const;
const spoken = { collapsed: 'Mostly map', partial: 'Halfway', expanded: 'Expanded' };
const handleHeight = 28;

const styles = StyleSheet.create({
  page: { flex: 1, overflow: 'hidden', backgroundColor: shared.white },
  back: {
    position: 'absolute',
    left: space.l,
    width: 48,
    height: 48,
    borderRadius: 24,
    backgroundColor: shared.white,
    ...shadow,
  },
  over: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  sheet: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    backgroundColor: shared.white,
    ...shadow,
  },
  handle: { height: handleHeight, alignItems: 'center', justifyContent: 'center' },
  grabber: { width: 42, height: 4, borderRadius: 2, backgroundColor: '#CBD5E1' },
  summary: { paddingHorizontal: space.l, paddingBottom: space.m },
  heading: { paddingHorizontal: space.l, paddingBottom: space.m },
  list: { flex: 1 },
  rides: { gap: space.m, paddingHorizontal: space.l, paddingBottom: space.l },
  footer: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingHorizontal: space.l,
    paddingTop: space.s,
    borderTopWidth: 1,
    borderTopColor: tones.plan.line,
    backgroundColor: shared.white,
  },
});
