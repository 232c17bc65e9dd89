import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { type LayoutChangeEvent, Platform, StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { useWish } from '../core/useWish';
import { adjustable } from './base/adjustable';
import { shut } from './base/shut';
import { shared } from './base/tokens';
import { shadow } from './page/layout';
import { Scroll, type ScrollHandle } from './page/Scroll';
import { Grip } from './panel/Grip';
import { Slide } from './panel/Slide';
import { usePanel } from './panel/usePanel';
import { nearestSheet, type SheetPosition, sheetStops } from './sheetStops';

export type MapStageProps = {
  /** Draws the map for the height of the stage, of which the sheet covers the second height. */
  map: (stageHeight: number, sheetHeight: number) => ReactNode;
  header?: ReactNode;
  /** The header is a bar along the whole top instead of floating on the map. */
  headerBar?: boolean;
  children?: ReactNode;
  /** Stands in for the content while the sheet is down, which is as high then as this and its foot need. */
  collapsedContent?: ReactNode;
  /** A change scrolls the content back to its top. */
  scrollResetKey?: unknown;
  initialPosition?: SheetPosition;
  /** Where the sheet is to move; `onMoved` hears that it does. */
  moveTo?: SheetPosition | null;
  onMoved?: () => void;
  sheetFooter?: ReactNode;
  sheetToolbar?: ReactNode;
};

const order = ['map', 'half', 'full'] as const;
const spoken = { map: 'Mostly map', half: 'Halfway', full: 'Expanded' };
const handleHeight = 36;
const heightTo =
  (set: (height: number) => void) =>
  ({ nativeEvent }: LayoutChangeEvent) =>
    set(Math.ceil(nativeEvent.layout.height));
const atOnce = { minDistance: 0, testID: 'sheet' };

/** A map that fills the screen, under a sheet that is dragged between three stops. */
export function MapStage({
  map,
  header,
  headerBar = false,
  children,
  collapsedContent,
  scrollResetKey,
  initialPosition = 'half',
  moveTo,
  onMoved,
  sheetFooter,
  sheetToolbar,
}: MapStageProps) {
  const [height, setHeight] = useState(700);
  const [headerSpace, setHeaderSpace] = useState(72);
  const [collapsed, setCollapsed] = useState(0);
  const [foot, setFoot] = useState(0);
  const scroll = useRef<ScrollHandle>(null);

  const collapsedHeight = Math.max(120, handleHeight + collapsed + foot);
  const stops = sheetStops(height, collapsedHeight, headerSpace);
  const { position, panel } = usePanel<SheetPosition>(initialPosition, {
    stops,
    rest: (released, velocity) => nearestSheet(height, released, velocity, collapsedHeight, headerSpace),
    takenRests: true,
    spring: { tension: 100, friction: 18 },
    jumps: true,
  });

  useWish(moveTo, (to) => {
    panel.settle(to);
    onMoved?.();
  });

  const toTop = useEffectEvent((..._changed: unknown[]) => scroll.current?.toTop());
  useEffect(() => toTop(position, scrollResetKey), [position, scrollResetKey]);

  const step = (by: number) => () => {
    const to = order[order.indexOf(position) + by];
    if (to) panel.settle(to);
  };
  const covered = position === 'full';
  const lowered = position === 'map' && Boolean(collapsedContent);
  return (
    <GestureHandlerRootView
      style={styles.stage}
      onLayout={({ nativeEvent }) => {
        const measured = Math.round(nativeEvent.layout.height);
        if (measured > 0) setHeight(measured);
      }}
    >
      <View {...shut(covered)} style={[styles.fill, covered && styles.covered]}>
        {map(height, stops[position])}
      </View>
      <Slide by={panel.shield} along="x" style={styles.fill} />
      {header ? (
        <View
          style={headerBar ? styles.bar : styles.header}
          onLayout={({ nativeEvent }) =>
            setHeaderSpace(Math.max(72, Math.ceil(nativeEvent.layout.height) + 24))
          }
        >
          {header}
        </View>
      ) : null}
      <Slide by={panel.offset} testID="vuro-home-sheet" style={[styles.sheet, { height: stops.full }]}>
        <Grip panel={panel} when={atOnce}>
          <View
            {...adjustable({
              text: spoken[position],
              at: order.indexOf(position),
              of: order.length,
              more: 'Expand panel',
              less: 'Show more map',
              onMore: step(1),
              onLess: step(-1),
            })}
            aria-label="Map and trip details panel"
            accessibilityHint="Drag up or down to change the panel height."
            style={styles.handle}
          >
            <View style={styles.grabber} />
          </View>
        </Grip>
        {/* Down, it may be higher than its stop, which follows: phones cut texts to a set height before they measure them. */}
        <View
          style={[
            styles.body,
            { [lowered ? 'minHeight' : 'height']: Math.max(48, stops[position] - handleHeight) },
          ]}
        >
          {sheetToolbar && position !== 'map' ? (
            <View testID="driver-trip-fixed-tabs-area">{sheetToolbar}</View>
          ) : null}
          {lowered ? <View onLayout={heightTo(setCollapsed)}>{collapsedContent}</View> : null}
          {/* Only hidden meanwhile: a look at the map costs nobody what they have filled in. */}
          <Scroll
            ref={scroll}
            style={lowered ? styles.away : styles.scroll}
            contentContainerStyle={styles.content}
          >
            {children}
          </Scroll>
          {sheetFooter ? (
            <View testID="vuro-trip-pinned-action" onLayout={heightTo(setFoot)} style={styles.footer}>
              {sheetFooter}
            </View>
          ) : null}
        </View>
      </Slide>
    </GestureHandlerRootView>
  );
}

// A browser scrolls what is merely hidden, when something below the edge takes the focus.
const overflow = Platform.OS === 'web' ? ('clip' as 'hidden') : 'hidden';

const styles = StyleSheet.create({
  stage: { flex: 1, overflow, backgroundColor: shared.white },
  fill: StyleSheet.absoluteFill,
  covered: { opacity: 0, pointerEvents: 'none' },
  header: { position: 'absolute', top: 12, left: 16, right: 16, pointerEvents: 'box-none' },
  bar: { position: 'absolute', top: 0, left: 0, right: 0, pointerEvents: 'box-none' },
  sheet: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    backgroundColor: shared.white,
    borderTopLeftRadius: 28,
    borderTopRightRadius: 28,
    ...shadow,
  },
  handle: { height: handleHeight, alignItems: 'center', justifyContent: 'center' },
  grabber: { width: 42, height: 4, borderRadius: 2, backgroundColor: '#CBD5E1' },
  body: { overflow: 'hidden' },
  scroll: { flex: 1 },
  away: { display: 'none' },
  content: { gap: 14, paddingHorizontal: 18, paddingBottom: 24 },
  footer: { borderTopWidth: 1, borderTopColor: '#EDF1F6' },
});
