import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { Press } from '../../ui/base/Press';
import { shut } from '../../ui/base/shut';
import { radius, shared } from '../../ui/base/tokens';
import { shadow } from '../../ui/page/layout';
import { Scroll } from '../../ui/page/Scroll';
import { Grip, onHandle } from '../../ui/panel/Grip';
import { Slide } from '../../ui/panel/Slide';
import { usePanel } from '../../ui/panel/usePanel';
import { type HomeSheetPosition, homeSnap, homeStops, nextPosition } from './homeSheet';

type Props = {
  /** Draws the map for the height of the home, of which the sheet covers the second height. */
  map: (height: number, covered: number) => ReactNode;
  header: ReactNode;
  /** Stands on the map just above the sheet, for as long as that leaves room. */
  onMap: (position: HomeSheetPosition) => ReactNode;
  /** Stands on the map at its top. */
  belowHeader?: ReactNode;
  /** The row that is always there. */
  controls: ReactNode;
  /** What the sheet shows below them. */
  children: (position: Exclude<HomeSheetPosition, 'immersive'>) => ReactNode;
  /** Collapsed, it shows all that stands in it. */
  whole?: boolean;
  onImmersive: (immersive: boolean) => void;
  initialPosition?: HomeSheetPosition;
};

const strip = 31;
/** The handle takes a finger that is a little off. */
const reach = 9;

/** The driver's map with the dashboard over it, dragged or tapped between three stops. */
export function HomeSheet({
  map,
  header,
  onMap,
  belowHeader,
  controls,
  children,
  whole = false,
  onImmersive,
  initialPosition = 'collapsed',
}: Props) {
  const [height, setHeight] = useState(700);
  const [headerHeight, setHeaderHeight] = useState(74);
  const [content, setContent] = useState(0);
  const stops = homeStops(height, headerHeight, whole ? content : 0);
  const { position, panel } = usePanel<HomeSheetPosition>(initialPosition, {
    stops,
    rest: (released, vy, from) => homeSnap(stops, from, stops[from] - released, vy),
    spring: { tension: 92, friction: 18 },
  });

  const immersive = position === 'immersive';
  const tell = useEffectEvent(onImmersive);
  useEffect(() => tell(immersive), [immersive]);
  useEffect(() => () => tell(false), []);

  const covered = position === 'expanded';
  return (
    <GestureHandlerRootView style={styles.stage} onLayout={measure(setHeight)}>
      <View {...shut(covered)} style={StyleSheet.absoluteFill}>
        {map(height, stops[position])}
      </View>
      <Slide by={panel.shield} along="x" style={StyleSheet.absoluteFill} />
      <View style={styles.header} onLayout={measure(setHeaderHeight)}>
        {header}
      </View>
      {covered ? null : (
        <View style={[styles.onMap, { bottom: stops[position] + 15 }]}>{onMap(position)}</View>
      )}
      <View style={[styles.top, { top: headerHeight + 10 }]}>{covered ? null : belowHeader}</View>
      <Slide
        by={panel.offset}
        testID="vuro-driver-dashboard"
        style={[styles.sheet, { height: stops.expanded + reach }]}
      >
        <View style={styles.ground} />
        <Grip panel={panel} when={{ ...onHandle, testID: 'dashboard' }}>
          <View style={styles.strip}>
            <Press
              label="Expand or collapse dashboard"
              hint="Swipe the handle up or down to move the dashboard"
              expanded={covered}
              onPress={panel.tap(() => panel.settle(nextPosition[position]))}
              style={styles.handle}
            >
              <View style={styles.bar} />
            </Press>
          </View>
        </Grip>
        <View style={styles.controls}>{controls}</View>
        {immersive ? null : (
          <View style={{ height: stops[position] - stops.immersive }}>
            <Scroll>
              <View style={styles.content} onLayout={covered ? undefined : measure(setContent)}>
                {children(position)}
              </View>
            </Scroll>
          </View>
        )}
      </Slide>
    </GestureHandlerRootView>
  );
}

/** A page that hides has no size; it keeps the one that it had. */
const measure =
  (keep: (height: number) => void) =>
  ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    const height = Math.round(layout.height);
    if (height > 0) keep(height);
  };

const styles = StyleSheet.create({
  stage: { flex: 1, overflow: 'hidden', backgroundColor: shared.page },
  header: { position: 'absolute', top: 0, left: 0, right: 0, backgroundColor: '#FFFFFFF7' },
  onMap: { position: 'absolute', left: 14, right: 17, gap: 12, pointerEvents: 'box-none' },
  top: { position: 'absolute', left: 14, right: 14, gap: 8, pointerEvents: 'box-none' },
  sheet: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  ground: {
    ...StyleSheet.absoluteFill,
    top: reach,
    backgroundColor: shared.white,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    ...shadow,
  },
  // As tall as a thumb needs, into the empty edge of the controls.
  strip: { height: strip + 2 * reach, marginBottom: -reach, alignItems: 'center' },
  handle: { width: 120, flex: 1, alignItems: 'center' },
  bar: { width: 44, height: 5, borderRadius: 3, backgroundColor: '#B8C4D9' },
  controls: {
    height: 73,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    paddingHorizontal: 16,
    pointerEvents: 'box-none',
  },
  content: { gap: 12, paddingHorizontal: 16, paddingBottom: 16 },
});
