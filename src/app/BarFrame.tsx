import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { space } from '../ui/base/tokens';

type Props = {
  label: string;
  fill: string;
  /** Above and below what it holds. */
  pad?: number;
  testID?: string;
  /** Side by side. */
  children: ReactNode;
  /** Stands beneath the children. */
  foot?: ReactNode;
};

/** What every bar above the pages stands in, clear of the phone's notch. */
export function BarFrame({ label, fill, pad = space.s, testID, children, foot }: Props) {
  const { top, left, right } = useSafeAreaInsets();
  const clear = { paddingTop: top + pad, paddingBottom: pad, marginLeft: left, marginRight: right };
  return (
    <View
      testID={testID}
      role="region"
      aria-label={label}
      style={[styles.bar, clear, { backgroundColor: fill }]}
    >
      <View style={styles.row}>{children}</View>
      {foot}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { gap: space.xs, paddingHorizontal: space.l },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
});
