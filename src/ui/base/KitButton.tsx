import type { ReactNode } from 'react';
import { ActivityIndicator, type TextStyle } from 'react-native';
import { useLocked } from './Locked';
import { Press } from './Press';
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
const greyFill: Partial<Face> = { ...shared.off, border: undefined };
const greyLine: Partial<Face> = { ink: shared.off.ink, border: shared.off.fill };
export type ButtonLook<K extends string> = {
  /** What differs from white on the accent. */
  plain?: Partial<Face>;
  flags?: Record<K, Partial<Face>>;
  radius: number;
  /** Above and below the title. */
  pad?: number;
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
/**
 * A kit's button is its look: the faces of the set flags are laid over `plain` in the order written. One that can't be
 * pressed turns grey, unless it is at work: "Accepting…" is the news that its person waits for.
 */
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
  const off = useLocked() || disabled;
  // Many pages shut their button while it works, and say so in its title.
  const working = busy || (off && title.endsWith('…'));
  const set = Object.entries<Partial<Face>>(look.flags ?? {})
    .filter(([flag]) => (flags as Record<string, unknown>)[flag])
    .map(([, face]) => face);
  const face: Face = Object.assign({}, filled, look.plain, ...set);
  if (off && !working) Object.assign(face, face.fill === shared.white ? greyLine : greyFill);
  return (
    <Press
      label={label}
      hint={hint}
      onPress={onPress}
      disabled={off || working}
      busy={working}
      final={final}
      selected={selected}
      dim={[1, 0.7]}
      testID={testID}
      style={{
        minHeight: face.height ?? 50,
        borderRadius: look.radius,
        backgroundColor: face.fill,
        borderWidth: face.border ? 1 : 0,
        borderColor: face.border,
        // The spinner takes its room from the sides, not from the words.
        paddingHorizontal: working ? 10 : 18,
        paddingVertical: look.pad ?? 10,
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.s,
      }}
    >
      {working ? <ActivityIndicator color={face.ink} aria-hidden /> : icon?.(face.ink)}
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
