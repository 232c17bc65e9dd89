import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { zar } from '../../ui/formats/money';
import { Icon, type IconName } from '../../ui/Icon';
import { DriverPanel, VURO_BLUE, VURO_PALE } from '../../ui/kits/driverKit';

type TotalProps = { title: string; figure?: string; note?: string; icon?: IconName; children?: ReactNode };

/** The one amount that a page is about. */
export const Total = ({ title, figure, note, icon, children }: TotalProps) => (
  <DriverPanel blue>
    {icon ? <Icon name={icon} size={28} color={VURO_BLUE} /> : null}
    <Txt as={figure ? 'small' : 'heading'}>{title}</Txt>
    {/* An amount never breaks in its middle. */}
    {figure ? (
      <Txt as="display" grow={1.4}>
        {figure}
      </Txt>
    ) : null}
    {note ? <Txt as="small">{note}</Txt> : null}
    {children}
  </DriverPanel>
);

/** What is taken off. */
export const minus = (cents: unknown) => (Number.isSafeInteger(cents) ? `−${zar(cents)}` : 'Unavailable');

/** A sentence that says what the amounts beside it mean. */
export const Hint = ({ text }: { text: string }) => (
  <Txt as="small" muted>
    {text}
  </Txt>
);

type ShareProps = { parts: readonly { label: string; cents: number | null | undefined; color: string }[] };

/** Where the money went, as one bar; nothing where there is nothing to divide. */
export function ShareBar({ parts }: ShareProps) {
  const shown = parts.flatMap(({ cents, ...part }) => (cents && cents > 0 ? [{ ...part, cents }] : []));
  if (shown.length < 2) return null;
  return (
    <View style={styles.share} aria-hidden>
      <View style={styles.bar}>
        {shown.map(({ label, cents, color }) => (
          <View key={label} style={{ flexGrow: cents, minWidth: 3, backgroundColor: color }} />
        ))}
      </View>
      <Legend parts={shown} />
    </View>
  );
}

type LegendProps = { parts: readonly { label: string; color: string }[] };
/** What the colours of a bar mean. */
export const Legend = ({ parts }: LegendProps) => (
  <View style={styles.legend}>
    {parts.map(({ label, color }) => (
      <View key={label} style={styles.entry}>
        <View style={[styles.dot, { backgroundColor: color }]} />
        <Txt as="caption" muted>
          {label}
        </Txt>
      </View>
    ))}
  </View>
);

export const shareColors = {
  net: VURO_BLUE,
  fee: '#8FA3C8',
  booking: '#C9D4E8',
  tips: shared.good.ink,
  bonuses: '#7A4FD0',
};

const styles = StyleSheet.create({
  share: { gap: space.s },
  bar: {
    height: 12,
    flexDirection: 'row',
    gap: 2,
    overflow: 'hidden',
    borderRadius: radius.pill,
    backgroundColor: VURO_PALE,
  },
  legend: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.l, rowGap: space.xs },
  entry: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  dot: { width: 10, height: 10, borderRadius: 5 },
});
