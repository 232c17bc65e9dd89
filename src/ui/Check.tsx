import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press, type PressProps } from './base/Press';
import { Txt, useTone } from './base/Txt';
import { radius, shared, space } from './base/tokens';
import { Icon } from './Icon';

type Props = {
  label: string;
  /** What a screen reader says in place of the label. */
  spoken?: string;
  detail?: string;
  value: boolean;
  onChange: (value: boolean) => void;
  disabled?: boolean;
  testID?: string;
};

/** Takes effect at once. */
export const Switch = (props: Props) => (
  <Line {...props} role="switch" last>
    <SwitchMark on={props.value} />
  </Line>
);

/** Waits for the form's button. */
export const CheckBox = (props: Props) => (
  <Line {...props} role="checkbox">
    <BoxMark on={props.value} />
  </Line>
);

/** `onAgain` hears of a press on the one that is chosen already. */
type RadioProps = Props & { onAgain?: () => void };

/** One of several, which stand in a view with the role `radiogroup`. */
export const Radio = ({ onAgain, ...props }: RadioProps) => (
  <Line {...props} role="radio" onChange={() => (props.value ? onAgain?.() : props.onChange(true))}>
    <RadioMark on={props.value} />
  </Line>
);

type LineProps = Props & { role: PressProps['role']; last?: boolean; children: ReactNode };
const Line = ({ label, spoken = label, detail, value, onChange, last, children, ...press }: LineProps) => (
  <Press
    {...press}
    label={spoken}
    value={detail}
    checked={value}
    onPress={() => onChange(!value)}
    style={[styles.line, last && styles.markLast]}
  >
    {children}
    <View style={styles.texts}>
      <Txt>{label}</Txt>
      {detail ? (
        <Txt as="small" muted>
          {detail}
        </Txt>
      ) : null}
    </View>
  </Press>
);

export function RadioMark({ on }: { on: boolean }) {
  const { accent } = useTone();
  return (
    <View style={[styles.ring, { borderColor: on ? accent : shared.edge }]}>
      {on ? <View style={[styles.dot, { backgroundColor: accent }]} /> : null}
    </View>
  );
}

export function BoxMark({ on }: { on: boolean }) {
  const { accent } = useTone();
  return (
    <View style={[styles.box, on ? { borderColor: accent, backgroundColor: accent } : null]}>
      {on ? <Icon name="check" size={16} color={shared.white} /> : null}
    </View>
  );
}

export function SwitchMark({ on }: { on: boolean }) {
  const { accent } = useTone();
  return (
    <View style={[styles.track, { backgroundColor: on ? accent : shared.edge }]}>
      <View style={[styles.knob, on && styles.knobOn]} />
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    paddingVertical: space.s,
  },
  markLast: { flexDirection: 'row-reverse' },
  texts: { flex: 1 },
  ring: {
    width: 22,
    height: 22,
    borderRadius: 11,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: { width: 10, height: 10, borderRadius: 5 },
  box: {
    width: 22,
    height: 22,
    borderRadius: 6,
    borderWidth: 2,
    borderColor: shared.edge,
    alignItems: 'center',
    justifyContent: 'center',
  },
  track: { width: 50, height: 30, padding: 3, borderRadius: radius.pill },
  knob: { width: 24, height: 24, borderRadius: 12, backgroundColor: shared.white },
  knobOn: { alignSelf: 'flex-end' },
});
