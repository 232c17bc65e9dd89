import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View, type ViewStyle } from 'react-native';
import { shared, tones } from '../../ui/base/tokens';
import { useNativeDriver, useStill } from '../../ui/motion';

/** Moves for as long as a driver is being looked for. */
export function MatchingPulse({ small = false }: { small?: boolean }) {
  const [breath] = useState(() => new Animated.Value(0));
  const still = useStill();
  useEffect(() => {
    if (still) return;
    const to = (toValue: number) => Animated.timing(breath, { toValue, duration: 1800, useNativeDriver });
    const loop = Animated.loop(Animated.sequence([to(1), to(0)]));
    loop.start();
    return () => {
      loop.stop();
      breath.setValue(0);
    };
  }, [breath, still]);

  const between = (...outputRange: number[]) => breath.interpolate({ inputRange: [0, 1], outputRange });
  return (
    <View
      accessible
      role="img"
      aria-label="Driver search in progress"
      style={[styles.figure, disc(small ? 100 : 224)]}
    >
      <Animated.View
        style={[styles.ring, { opacity: between(0.7, 1), transform: [{ scale: between(0.93, 1.04) }] }]}
      />
      <View style={[styles.middle, disc(small ? 58 : 144)]} />
      <View style={[styles.dot, disc(28)]} />
    </View>
  );
}

const disc = (size: number): ViewStyle => ({ width: size, height: size, borderRadius: size / 2 });
const { accent } = tones.journey;

const styles = StyleSheet.create({
  figure: { alignSelf: 'center', alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  ring: {
    ...StyleSheet.absoluteFill,
    borderRadius: 112,
    borderWidth: 1,
    borderColor: `${accent}40`,
    backgroundColor: `${accent}1F`,
  },
  middle: { position: 'absolute', backgroundColor: `${accent}17` },
  dot: {
    borderWidth: 3,
    borderColor: shared.white,
    backgroundColor: accent,
    shadowColor: accent,
    shadowOffset: { width: 0, height: 0 },
    shadowOpacity: 0.35,
    shadowRadius: 6,
  },
});
