import { type ReactNode, useEffect, useRef } from 'react';
import { type LayoutChangeEvent, Pressable, StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { adjustable } from '../../ui/base/adjustable';
import { shut } from '../../ui/base/shut';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { IconButton } from '../../ui/IconButton';
import { RoundButton, shadow } from '../../ui/page/layout';
import type { ScrollHandle } from '../../ui/page/Scroll';
import { Grip, onHandle } from '../../ui/panel/Grip';
import { PulledList } from '../../ui/panel/PulledList';
import type { Panel } from '../../ui/panel/panel';
import { Slide } from '../../ui/panel/Slide';
import { type HomePosition, type HomeStops, homeHandle, moveHome } from './homeSheet';
import { TopFade } from './TopFade';

type Props = {
  position: HomePosition;
  stops: HomeStops;
  panel: Panel<HomePosition>;
  onPosition: (to: HomePosition) => void;
  onSize: (event: LayoutChangeEvent) => void;
  onHeaderSize: (event: LayoutChangeEvent) => void;
  /** Leaves the map alone on the screen, under a menu. */
  chromeHidden: boolean;
  map: ReactNode;
  header?: ReactNode;
  /** Stands at the top while the sheet is down. */
  bar: ReactNode;
  locating: boolean;
  disabled: boolean;
  onLocate: () => void;
  children: ReactNode;
};

const handles = {
  map: { text: 'Map', label: 'Map panel. Tap to open Home', tap: 'home', collapse: null },
  home: { text: 'Home', label: 'Home panel. Tap to open Explore', tap: 'explore', collapse: 'Show full map' },
  explore: {
    text: 'Explore',
    label: 'Explore panel. Tap to return to Home',
    tap: 'home',
    collapse: 'Return to Home panel',
  },
} as const;

/** The rider's home at one position of its sheet. */
export function RiderHomeView({ position, stops, panel, chromeHidden, ...props }: Props) {
  const { onPosition } = props;
  const scroll = useRef<ScrollHandle>(null);
  useEffect(() => {
    if (position !== 'explore') scroll.current?.toTop();
  }, [position]);
  const handle = handles[position];
  const onMap = position === 'map';
  const exploring = position === 'explore';
  const chrome = [styles.clear, chromeHidden && styles.gone];
  return (
    <GestureHandlerRootView style={styles.home} onLayout={props.onSize}>
      <View
        {...shut(exploring && !chromeHidden)}
        style={[
          styles.fill,
          exploring && !chromeHidden && styles.gone,
          chromeHidden && { pointerEvents: 'none' },
        ]}
      >
        {props.map}
      </View>
      <Slide by={panel.shield} along="x" style={styles.fill} />

      <View {...shut(chromeHidden)} style={[styles.top, chrome]}>
        {onMap ? (
          <View style={styles.bar}>{props.bar}</View>
        ) : (
          <>
            <TopFade />
            <View onLayout={props.onHeaderSize}>{props.header}</View>
          </>
        )}
      </View>

      {exploring ? null : (
        <View
          style={[styles.locate, { bottom: stops[position] + space.l }, props.locating && styles.locating]}
        >
          <RoundButton
            label="Set pickup using my location, or choose manually"
            icon="locate"
            disabled={props.locating || props.disabled}
            onPress={props.onLocate}
          />
        </View>
      )}

      <View {...shut(chromeHidden)} style={[styles.fill, chrome]}>
        <Slide by={panel.offset} style={[styles.sheet, { height: stops.explore }]}>
          <Grip panel={panel} when={onHandle}>
            <View style={styles.strip}>
              <Pressable
                {...adjustable({
                  text: handle.text,
                  at: ['map', 'home', 'explore'].indexOf(position),
                  of: 3,
                  more: 'Show more content',
                  less: 'Show more map',
                  onMore: () => onPosition(moveHome(position, 'up')),
                  onLess: () => onPosition(moveHome(position, 'down')),
                })}
                aria-label={handle.label}
                onPress={panel.tap(() => onPosition(handle.tap))}
                style={styles.handle}
              >
                <View style={styles.grabber} />
              </Pressable>
              {handle.collapse ? (
                <IconButton
                  label={handle.collapse}
                  icon="chevron"
                  size={20}
                  color={tones.rider.muted}
                  onPress={() => onPosition(moveHome(position, 'down'))}
                  style={styles.collapse}
                />
              ) : null}
            </View>
          </Grip>
          {onMap ? null : (
            <View style={{ height: stops[position] - homeHandle }}>
              <PulledList panel={panel} pulls={exploring} ref={scroll} contentContainerStyle={styles.content}>
                {props.children}
              </PulledList>
            </View>
          )}
        </Slide>
      </View>
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({
  home: { flex: 1, overflow: 'hidden', backgroundColor: shared.page },
  fill: StyleSheet.absoluteFill,
  clear: { pointerEvents: 'box-none' },
  gone: { opacity: 0, pointerEvents: 'none' },
  top: { position: 'absolute', top: 0, left: 0, right: 0 },
  bar: {
    gap: space.s,
    margin: space.l,
    padding: 6,
    borderRadius: radius.sheet,
    backgroundColor: shared.white,
    ...shadow,
  },
  locate: { position: 'absolute', right: space.l },
  locating: { opacity: 0.5 },
  sheet: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    backgroundColor: shared.white,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    ...shadow,
  },
  strip: { height: homeHandle, justifyContent: 'center' },
  handle: { height: homeHandle, alignItems: 'center', justifyContent: 'center' },
  grabber: { width: 42, height: 4, borderRadius: 2, backgroundColor: '#CBD5E1' },
  collapse: { position: 'absolute', right: space.s, transform: [{ rotate: '90deg' }] },
  content: { gap: space.m, paddingHorizontal: space.l, paddingBottom: space.xl },
});
