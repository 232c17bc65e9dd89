import type { ReactNode } from 'react';
import { ActivityIndicator, type TextStyle } from 'react-native';
import { Press, type PressProps } from './Press';
import { Txt } from './Txt';
import { shared, space, tones } from './tokens';

export type Face = {
  fill: string;
  ink: string;
  border?: string;
  height?: number;
  size?: number;
  weight?: TextStyle['fontWeight'];
};
const filled: Face = { fill: tones.rider.accent, ink: shared.white };
/** The face of a kit's second button. */
export const outlined = (border: string): Face => ({
  fill: shared.white,
  ink: tones.rider.accent,
  border,
});
export type ButtonLook<K extends string> = {
  /** What differs from white on the accent. */
  plain?: Partial<Face>;
  flags?: Record<K, Partial<Face>>;
  off?: Partial<Face>;
  radius: number;
  /** Above and below the title. */
  pad?: number;
  dim?: PressProps['dim'];
};
export type ButtonProps<K extends string> = {
  title: string;
  onPress: () => void;
  label?: string;
  hint?: string;
  icon?: (color: string) => ReactNode;
  disabled?: boolean;
  busy?: boolean;
  final?: boolean;
  /** Of buttons among which one is chosen. */
  selected?: boolean;
  testID?: string;
} & { [flag in K]?: boolean };
/** A kit's button is its look: the faces of the set flags are laid over `plain` in the order written. */
export function KitButton<const K extends string = never>({
  look,
  title,
  onPress,
  label = title,
  hint,
  icon,
  disabled = false,
  busy,
  final,
  selected,
  testID,
  ...flags
}: ButtonProps<K> & { look: ButtonLook<K> }) {
  const off = disabled || busy;
  const set = Object.entries<Partial<Face>>(look.flags ?? {})
    .filter(([flag]) => (flags as Record<string, unknown>)[flag])
    .map(([, face]) => face);
  const face: Face = Object.assign({}, filled, look.plain, ...set, disabled ? look.off : undefined);
  return (
    <Press
      label={label}
      hint={hint}
      onPress={onPress}
      disabled={off}
      busy={busy}
      final={final}
      selected={selected}
      // A busy button isn't dimmed as much: people still read what it is doing.
      dim={disabled ? look.dim : [0.8, look.dim?.[1] ?? 0.75]}
      testID={testID}
      style={{
        minHeight: face.height ?? 50,
        borderRadius: look.radius,
        backgroundColor: face.fill,
        borderWidth: face.border ? 1 : 0,
        borderColor: face.border,
        paddingHorizontal: 18,
        paddingVertical: look.pad ?? 10,
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.s,
      }}
    >
      {busy ? <ActivityIndicator color={face.ink} aria-hidden /> : icon?.(face.ink)}
      <Txt
        color={face.ink}
        center
        style={{ fontSize: face.size ?? 15, fontWeight: face.weight ?? '700', flexShrink: 1, minWidth: 0 }}
      >
        {title}
      </Txt>
    </Press>
  );
}
