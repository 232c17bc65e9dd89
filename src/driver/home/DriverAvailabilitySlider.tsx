import { useEffect, useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector, usePanGesture } from 'react-native-gesture-handler';
import { adjustable } from '../../ui/base/adjustable';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, tones } from '../../ui/base/tokens';
import { useStill } from '../../ui/motion';
import { Slide } from '../../ui/panel/Slide';
import { createThumb, thumb } from './availability';

export type AvailabilityProps = {
  online: boolean;
  /** Whether `online` is known yet. */
  confirmed: boolean;
  /** Whether what is known is fresh enough to act on. */
  canToggle: boolean;
  busy: boolean;
  /** Goes to the other state; settles when the attempt is over, whatever came of it. */
  onToggle: () => Promise<unknown>;
};

/** Takes the driver on duty and off again, by a slide that no stray touch makes. */
export function DriverAvailabilitySlider({
  online,
  confirmed,
  canToggle,
  busy,
  onToggle,
}: AvailabilityProps) {
  /** Whether the driver is just going online (true) or offline (false). */
  const [wanted, setWanted] = useState<boolean | null>(null);
  const changing = wanted !== null;
  const usable = confirmed && canToggle && !busy && !changing;
  const change = (to: boolean) => {
    if (!usable || to === online) return;
    setWanted(to);
    void onToggle().finally(() => setWanted(null));
  };

  const [taps, setTaps] = useState(0);
  useEffect(() => {
    const timer = taps > 0 ? setTimeout(() => setTaps(0), 3000) : undefined;
    return () => clearTimeout(timer);
  }, [taps]);

  const now = {
    online: wanted ?? online,
    usable,
    still: useStill(),
    onChange: change,
    onTap: () => setTaps((count) => count + 1),
  };
  const [handle] = useState(() => createThumb(now));
  useLayoutEffect(() => handle.update(now));
  const gesture = usePanGesture({
    activeOffsetX: [-5, 5],
    failOffsetY: [-10, 10],
    testID: 'availability',
    ...handle.drag,
  });

  const word = wordFor(online, confirmed, wanted);
  return (
    <View style={styles.slider}>
      {taps > 0 && usable ? (
        <View style={styles.above}>
          <View style={styles.hint}>
            <Txt as="small" live color={shared.white}>
              {online ? 'Slide left to go offline' : 'Slide right to go online'}
            </Txt>
          </View>
        </View>
      ) : null}
      <GestureDetector gesture={gesture}>
        <View
          {...adjustable({
            text: word,
            at: online ? 1 : 0,
            of: 2,
            more: 'Go online',
            less: 'Go offline',
            onMore: () => change(true),
            onLess: () => change(false),
          })}
          aria-label="Driver availability"
          accessibilityHint="Drag from left to right to go online, or from right to left to go offline"
          aria-disabled={!usable}
          aria-busy={busy || changing}
          onLayout={({ nativeEvent }) => handle.measure(nativeEvent.layout.width)}
          style={[styles.track, online && styles.online]}
        >
          <Txt
            color={shared.white}
            center
            grow={1.2}
            style={[
              styles.word,
              (changing || !confirmed) && [styles.longWord, now.online ? styles.toLeft : styles.toRight],
            ]}
          >
            {word}
          </Txt>
          <Slide by={handle.offset} along="x" style={[styles.thumb, !usable && styles.off]} />
        </View>
      </GestureDetector>
    </View>
  );
}

function wordFor(online: boolean, confirmed: boolean, wanted: boolean | null) {
  if (!confirmed) return 'Checking status…';
  if (wanted !== null) return wanted ? 'Going online…' : 'Going offline…';
  return online ? 'Online' : 'Offline';
}

const styles = StyleSheet.create({
  slider: { flexGrow: 1, flexShrink: 1, maxWidth: 200 },
  // Over the sheet's edge, and wider than the slider itself.
  above: {
    position: 'absolute',
    bottom: 60,
    left: -50,
    right: -50,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  hint: {
    paddingVertical: 8,
    paddingHorizontal: 12,
    borderRadius: radius.m,
    backgroundColor: tones.driver.ink,
  },
  track: {
    height: 53,
    justifyContent: 'center',
    paddingHorizontal: thumb.inset + thumb.size,
    borderRadius: radius.pill,
    backgroundColor: '#647694',
  },
  online: { backgroundColor: tones.driver.accent },
  // The word stays as it is: it tells what the driver waits for.
  off: { opacity: 0.5 },
  word: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  longWord: { fontSize: 13, lineHeight: 17 },
  // While nobody can slide, the words also have the room on the far side.
  toLeft: { marginLeft: 16 - thumb.inset - thumb.size },
  toRight: { marginRight: 16 - thumb.inset - thumb.size },
  thumb: {
    position: 'absolute',
    top: thumb.inset,
    left: thumb.inset,
    width: thumb.size,
    height: thumb.size,
    borderRadius: thumb.size / 2,
    backgroundColor: shared.white,
  },
});
