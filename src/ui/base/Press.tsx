import { type ReactNode, use, useRef } from 'react';
import {
  type HostInstance,
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  View,
  type ViewStyle,
} from 'react-native';
import { PlaceContext } from '../layers/stack';
import { useSettled } from '../layers/useSettled';
import { useLocked } from './Locked';

export type PressState = {
  disabled?: boolean;
  busy?: boolean;
  selected?: boolean;
  checked?: boolean;
  expanded?: boolean;
};
export type PressProps = PressState & {
  label: string;
  onPress?: () => void;
  role?: 'button' | 'radio' | 'checkbox' | 'switch' | 'tab' | 'link';
  hint?: string;
  /** What a phone's screen reader says after the label. */
  value?: string;
  /** It can't be taken back: a press that was meant for what stood there a moment ago does nothing. */
  final?: boolean;
  dim?: readonly [disabled: number, pressed: number];
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children?: ReactNode;
};
/** The only pressable of the app: label, role, states, 44-point target and dimming in one place. */
export function Press({
  label,
  onPress,
  role = 'button',
  hint,
  value,
  final = false,
  disabled: off = false,
  busy,
  selected,
  checked,
  expanded,
  dim = [0.65, 0.75],
  style,
  testID,
  children,
}: PressProps) {
  const place = use(PlaceContext);
  const disabled = useLocked() || off;
  const settled = useSettled(final ? label : undefined);
  /** What the button was when a finger came down on it. */
  const meant = useRef<string>(undefined);
  const box = [{ minHeight: 44, minWidth: 44, justifyContent: 'center' as const }, style];
  if (!onPress)
    return (
      <View style={box} testID={testID}>
        {children}
      </View>
    );
  const press = (control: unknown) => {
    // Where the focus comes back to when what this opens is closed.
    place.remember((control ?? null) as HostInstance | null);
    onPress();
  };
  // A browser knows "selected" of tabs only; a button there is pressed or not.
  const chosen = Platform.OS === 'web' && role === 'button' ? 'aria-pressed' : 'aria-selected';
  return (
    <Pressable
      role={role}
      aria-label={label}
      accessibilityHint={hint}
      aria-disabled={disabled}
      aria-busy={busy}
      {...{ [chosen]: selected }}
      aria-valuetext={Platform.OS === 'web' ? undefined : value || undefined}
      aria-checked={checked}
      aria-expanded={expanded}
      disabled={disabled}
      onPressIn={() => {
        meant.current = label;
      }}
      onPress={(event) => {
        const touched = meant.current ?? label;
        meant.current = undefined;
        // However long a finger rests there, it doesn't mean what the button has become meanwhile.
        if (!final || touched === label) press(event?.currentTarget);
      }}
      {...(Platform.OS === 'web' && role !== 'button' && role !== 'link' ? onSpace(press) : null)}
      testID={testID}
      style={({ pressed }) => [
        box,
        !settled && untouched,
        { opacity: disabled ? dim[0] : pressed ? dim[1] : 1 },
      ]}
    >
      {children}
    </Pressable>
  );
}

/**
 * A `final` button that has only just come takes no finger yet. Unlike a disabled one, it looks as ever, keeps the focus
 * and answers the keyboard.
 */
const untouched = { pointerEvents: 'none' } as const;

/** The browser's library answers the space bar on buttons only. */
const onSpace = (press: (control: unknown) => void): Pick<PressableProps, 'onKeyDown'> => ({
  onKeyDown(event) {
    if (event.nativeEvent.key !== ' ') return;
    event.preventDefault();
    press(event.currentTarget);
  },
});
