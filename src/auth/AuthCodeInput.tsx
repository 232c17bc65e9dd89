import { useId, useRef, useState } from 'react';
import { Platform, StyleSheet, TextInput, View } from 'react-native';
import { shared, space, tones } from '../ui/base/tokens';
import { type AuthInput, bare, describedBy, FieldError, frameState } from './AuthField';
import { cleanCode, editEmailCode } from './emailCode';
import { AUTH_BLUE } from './rules';

const places = [0, 1, 2, 3, 4, 5];

/** Six boxes for an e-mailed code. A code that is pasted or filled in by the phone fills them all. */
export function AuthCodeInput({
  value,
  onChange,
  disabled,
  error,
}: {
  value: string;
  onChange: (code: string) => void;
  disabled?: boolean;
  error?: string;
}) {
  const boxes = useRef<(AuthInput | null)[]>([]);
  const [focused, setFocused] = useState<number | null>(null);
  const id = useId();

  // In the next frame, when the new code stands in the boxes.
  const moveTo = (place: number) => requestAnimationFrame(() => boxes.current[Math.min(5, place)]?.focus());

  function edit(place: number, text: string) {
    const digits = text.replace(/[^0-9]/g, '');
    if (text && !digits) return;
    const next = value.slice(0, place) + digits + value.slice(place + 1);
    const edited = editEmailCode(value, next, { start: place, end: Math.min(place + 1, value.length) });
    onChange(edited.value);
    if (digits) moveTo(edited.cursor);
  }

  return (
    <View style={styles.code}>
      <View style={styles.row}>
        {places.map((place) => (
          <TextInput
            key={place}
            ref={(box) => {
              boxes.current[place] = box;
            }}
            testID={`email-code-${place}`}
            aria-label={`Verification code digit ${place + 1} of 6`}
            accessibilityHint={
              place === 0 ? error || 'Enter or paste the complete six-digit code from your email.' : undefined
            }
            {...describedBy(id, error)}
            {...(Platform.OS === 'web' ? { tabIndex: place > value.length ? -1 : 0 } : null)}
            value={value[place] ?? ''}
            onChangeText={(text) => edit(place, text)}
            onKeyPress={({ nativeEvent }) => {
              if (nativeEvent.key !== 'Backspace' || place === 0 || value[place] || disabled) return;
              onChange(cleanCode(value.slice(0, place - 1)));
              moveTo(place - 1);
            }}
            onFocus={() => (place > value.length ? moveTo(value.length) : setFocused(place))}
            onBlur={() => setFocused((now) => (now === place ? null : now))}
            editable={!disabled}
            keyboardType="number-pad"
            autoComplete={place === 0 ? 'one-time-code' : 'off'}
            maxLength={16}
            selectTextOnFocus
            selectionColor={AUTH_BLUE}
            style={[
              styles.box,
              bare,
              frameState(focused === place, Boolean(error)),
              disabled && styles.disabled,
            ]}
          />
        ))}
      </View>
      <FieldError id={`${id}-error`} text={error} />
    </View>
  );
}

const styles = StyleSheet.create({
  code: { gap: 6 },
  row: { flexDirection: 'row', gap: space.s },
  box: {
    flex: 1,
    minWidth: 0,
    minHeight: 58,
    padding: 0,
    textAlign: 'center',
    fontSize: 24,
    fontWeight: '700',
    color: tones.rider.ink,
    backgroundColor: shared.white,
    borderRadius: 14,
    borderWidth: 1,
  },
  disabled: { opacity: 0.6 },
});
