import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import { Defs, LinearGradient, Rect, Stop, Svg } from '../../platform/svg';
import { shared } from '../../ui/base/tokens';

/** Lets a header without an edge end softly over the map. */
export function TopFade() {
  const id = useId();
  return (
    <View aria-hidden style={styles.strip}>
      <Svg width="100%" height="100%">
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0.6" stopColor={shared.white} stopOpacity="0.95" />
            <Stop offset="1" stopColor={shared.white} stopOpacity="0" />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${id})`} />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { position: 'absolute', top: 0, left: 0, right: 0, height: 90, pointerEvents: 'none' },
});
