import { StyleSheet, View } from 'react-native';
import { useTone } from './Txt';

/** How much of something is done, from 0 to 1. */
export function Progress({ part, label }: { part: number; label: string }) {
  const { accent, line } = useTone();
  return (
    <View
      accessible
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(part * 100)}
      style={[styles.track, { backgroundColor: line }]}
    >
      <View style={[styles.done, { width: `${part * 100}%`, backgroundColor: accent }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { height: 5, borderRadius: 3, overflow: 'hidden' },
  done: { height: 5 },
});
