import {
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { Platform, Pressable, StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { adjustable } from '../../ui/base/adjustable';
import { shut } from '../../ui/base/shut';
import { radius, shared, space } from '../../ui/base/tokens';
import { PickupButton } from '../../ui/kits/pickupKit';
import { shadow } from '../../ui/page/layout';
import type { ScrollHandle } from '../../ui/page/Scroll';
import { Grip, onHandle } from '../../ui/panel/Grip';
import { PulledList } from '../../ui/panel/PulledList';
import { Slide } from '../../ui/panel/Slide';
import { usePanel } from '../../ui/panel/usePanel';
import { nearestStop, type SheetPosition } from '../../ui/sheetStops';
import { helpRoom, MapButtons, StageHeader, type StageHeaderProps } from './StageHeader';
import { stageStops } from './stageStops';

export type StageHandle = {
  /** Lets a panel that is fully open fall back; says whether there was anything to do. */
  collapseExpanded: () => boolean;
  /** Opens the panel fully, at the top of its content. */
  reveal: () => void;
};

export type RiderPickupStageProps = StageHeaderProps & {
  ref?: Ref<StageHandle>;
  /**
   * What the rider has to look at now, such as "the driver is there". For each, a panel that isn't open opens; after the
   * last it goes back, unless the rider has moved it.
   */
  opensFor?: string | false;
  /** Booked ahead: the pickup time, and where to change it, stand below the route. */
  scheduled?: boolean;
  onRecenter: () => void;
  /** Draws the map for the height of the stage, of which the panel covers the second height, and the header the third. */
  map: (height: number, inset: number, head: number) => ReactNode;
  /** Stands for the content while the panel is down. */
  compact?: ReactNode;
  footer?: ReactNode;
  /** The first of the content: halfway, the panel is high enough to show all of it. */
  lead?: ReactNode;
  children?: ReactNode;
};

const order = ['map', 'half', 'full'] as const;
const nextOnTap = { half: 'full', map: 'half', full: 'map' } as const;
const handleHeight = 24;
/** The strip is lower than a thumb needs, so a drag may also begin just beside it. */
const onStrip = {
  ...onHandle,
  hitSlop: { left: -28, right: -28, top: 10, bottom: 10 },
  testID: 'panel handle',
};

/** The screen of a live ride: a map that fills it, under a panel that is dragged between three positions. */
export function RiderPickupStage({
  ref,
  map,
  compact,
  footer,
  lead,
  children,
  opensFor = false,
  scheduled = false,
  ...stage
}: RiderPickupStageProps) {
  const { title, assigned = false, activeRide = false } = stage;
  const [height, setHeight] = useState(720);
  const [headerHeight, setHeaderHeight] = useState(title ? 90 : 56);
  const [summaryHeight, setSummaryHeight] = useState(0);
  const [leadHeight, setLeadHeight] = useState(0);
  const [footerHeight, setFooterHeight] = useState(64);
  const scroll = useRef<ScrollHandle>(null);

  const headerSpace = headerHeight + 16;
  const least = activeRide ? 338 : assigned || scheduled ? 450 : 376;
  const stops = stageStops(height, headerSpace, {
    // While no driver is known, the map has more to tell than the panel.
    half: assigned ? Math.max(least, handleHeight + leadHeight + footerHeight) : least,
    map: handleHeight + summaryHeight,
  });
  const { position, panel } = usePanel<SheetPosition>('half', {
    stops,
    rest: (released, velocity) => nearestStop(stops, released, velocity),
    spring: { tension: 105, friction: 21 },
  });
  const full = position === 'full';
  const visible = stops[position];
  const gap = assigned ? 9 : 16;
  const room = height - visible - headerSpace;

  /** Where the panel stood before it opened by itself. */
  const before = useRef<SheetPosition>(null);
  useEffect(() => {
    if (full) return;
    scroll.current?.toTop();
    before.current = null;
  }, [full]);
  const openFor = useEffectEvent((wanted: string | false) => {
    if (wanted) before.current ??= position;
    const to = wanted ? 'full' : before.current;
    if (to) panel.settle(to);
  });
  useEffect(() => openFor(opensFor), [opensFor]);
  useImperativeHandle(ref, () => ({
    collapseExpanded() {
      if (full) panel.settle('half');
      return full;
    },
    reveal() {
      panel.settle('full');
      scroll.current?.toTop();
    },
  }));

  const step = (by: number) => () => {
    const to = order[order.indexOf(position) + by];
    if (to) panel.settle(to);
  };
  return (
    <GestureHandlerRootView
      style={styles.stage}
      onLayout={({ nativeEvent: { layout } }) => {
        // While another tab shows, the stage has no size.
        if (layout.height > 0) setHeight(layout.height);
      }}
    >
      <View {...shut(full)} style={[styles.fill, full && styles.covered]}>
        {map(height, visible, headerHeight)}
      </View>
      <Slide by={panel.shield} along="x" style={styles.fill} />

      <StageHeader
        {...stage}
        helpHere={room < helpRoom}
        onHeight={(tall) => setHeaderHeight(Math.ceil(tall))}
      />
      {full ? null : <MapButtons {...stage} above={visible} room={room} />}

      <Slide by={panel.offset} style={[styles.panel, { height: stops.full }]}>
        <Grip panel={panel} when={onStrip}>
          <View style={styles.strip}>
            <Pressable
              {...adjustable({
                text: position,
                at: order.indexOf(position),
                of: order.length,
                more: 'Expand panel',
                less: 'Show more map',
                onMore: step(1),
                onLess: step(-1),
              })}
              aria-label="Pickup panel. Tap to change panel height"
              hitSlop={{ top: 10, bottom: 10, left: 20, right: 20 }}
              onPress={panel.tap(() => panel.settle(nextOnTap[position]))}
              style={styles.handle}
            >
              <View style={styles.grabber} />
            </Pressable>
          </View>
        </Grip>
        {position === 'map' ? (
          <View style={{ minHeight: visible - handleHeight }}>
            <View
              onLayout={({ nativeEvent }) => setSummaryHeight(nativeEvent.layout.height)}
              style={styles.summary}
            >
              {compact}
              <PickupButton title="Expand trip panel" onPress={() => panel.settle('half')} />
            </View>
          </View>
        ) : (
          <View style={{ height: visible - handleHeight }}>
            <PulledList
              panel={panel}
              pulls={full}
              ref={scroll}
              // In the browser, this lets the keyboard scroll a panel that holds no button.
              tabIndex={Platform.OS === 'web' ? 0 : undefined}
              contentContainerStyle={[styles.content, { gap }]}
            >
              <View
                onLayout={({ nativeEvent }) => setLeadHeight(Math.ceil(nativeEvent.layout.height) + gap)}
                style={{ gap }}
              >
                {lead}
              </View>
              {children}
            </PulledList>
            <View
              onLayout={({ nativeEvent }) => setFooterHeight(Math.ceil(nativeEvent.layout.height))}
              style={styles.footer}
            >
              {footer}
            </View>
          </View>
        )}
      </Slide>
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({
  stage: { flex: 1, overflow: 'hidden', backgroundColor: shared.white },
  fill: StyleSheet.absoluteFill,
  covered: { pointerEvents: 'none' },
  panel: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    backgroundColor: shared.white,
    ...shadow,
  },
  strip: { height: handleHeight },
  handle: {
    minWidth: 112,
    height: handleHeight,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
  },
  grabber: { width: 37, height: 4, borderRadius: 2, backgroundColor: '#CBD5E1' },
  summary: { gap: space.s, paddingHorizontal: space.l, paddingBottom: space.m },
  content: { paddingHorizontal: space.l, paddingBottom: space.l },
  footer: {
    minHeight: 64,
    justifyContent: 'center',
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    backgroundColor: shared.white,
  },
});
