import { View } from 'react-native';
import { Press } from './Press';
import { Txt, useTone } from './Txt';
import { radius, shared, space } from './tokens';

export type SegmentsLook = 'pill' | 'underline' | 'filled';
export function Segments<T extends string | number>({
  options,
  value,
  onChange,
  look = 'filled',
  edge = shared.edge,
  role = 'tab',
  disabled,
}: {
  options: readonly { id: T; title: string; label?: string }[];
  value: T;
  onChange: (id: T) => void;
  look?: SegmentsLook;
  /** Around the pills that are not chosen. */
  edge?: string;
  role?: 'tab' | 'radio' | 'button';
  disabled?: boolean;
}) {
  const tone = useTone();
  return (
    <View
      role={role === 'tab' ? 'tablist' : role === 'radio' ? 'radiogroup' : undefined}
      // With large text they take a second line.
      style={{ flexDirection: 'row', flexWrap: 'wrap', gap: look === 'pill' ? space.s : 0 }}
    >
      {options.map((o) => {
        const on = o.id === value,
          filled = on && look !== 'underline';
        return (
          <Press
            key={o.id}
            role={role}
            label={o.label ?? o.title}
            disabled={disabled}
            onPress={() => onChange(o.id)}
            selected={role === 'radio' ? undefined : on}
            checked={role === 'radio' ? on : undefined}
            style={{
              flexGrow: 1,
              paddingHorizontal: space.m,
              alignItems: 'center',
              borderRadius: look === 'underline' ? 0 : radius.pill,
              borderWidth: look === 'pill' ? 1 : 0,
              borderColor: filled ? tone.accent : edge,
              ...(look === 'underline'
                ? { borderBottomWidth: 2, borderBottomColor: on ? tone.accent : tone.line }
                : null),
              backgroundColor: filled ? tone.accent : look === 'pill' ? shared.white : undefined,
            }}
          >
            <Txt as="value" center color={filled ? shared.white : on ? tone.accent : undefined}>
              {o.title}
            </Txt>
          </Press>
        );
      })}
    </View>
  );
}
