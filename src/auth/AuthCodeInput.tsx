import { useEffect, useId, useLayoutEffect, useRef, useState } from 'react';
import { Platform, StyleSheet, TextInput, type TextInputInstance, View } from 'react-native';
import { FieldTexts } from '../ui/base/Field';
import { FocusBox } from '../ui/base/FocusBox';
import { noRing } from '../ui/base/noRing';
import { shared, space, tones } from '../ui/base/tokens';
import { authColors } from './authStyles';
import { cleanCode, editEmailCode } from './emailCode';
import { AUTH_BLUE } from './rules';

const places = [0, 1, 2, 3, 4, 5];

/** Six boxes for an e-mailed code. A code that is pasted or filled in by the phone fills them all. */
export function AuthCodeInput({
  value,
  onChange,
  disabled,
  error,
  refused = Boolean(error),
}: {
  value: string;
  onChange: (code: string) => void;
  disabled?: boolean;
  error?: string;
  /** For pages that say elsewhere what is wrong with the code. */
  refused?: boolean;
}) {
  const boxes = useRef<(TextInputInstance | null)[]>([]);
  const emptiedAt = useRef(0);
  const [focused, setFocused] = useState<number | null>(null);
  const id = useId();

  // biome-ignore lint/correctness/useExhaustiveDependencies: it counts from the drawing, which takes slow phones a while
  useLayoutEffect(() => {
    if (emptiedAt.current) emptiedAt.current = Date.now();
  }, [value]);

  // In the next frame, when the new code stands in the boxes, unless the person has gone on to another field by then.
  const moveTo = (place: number) =>
    requestAnimationFrame(() => {
      if (boxes.current.some((box) => box?.isFocused())) boxes.current[Math.min(5, place)]?.focus();
    });

  // A refused code is typed anew.
  useEffect(() => {
    if (refused && !disabled) boxes.current[0]?.focus();
  }, [refused, disabled]);

  function edit(place: number, text: string) {
    const digits = text.replace(/[^0-9]/g, '');
    if (text && !digits) return;
    const next = value.slice(0, place) + digits + value.slice(place + 1);
    const edited = editEmailCode(value, next, { start: place, end: Math.min(place + 1, value.length) });
    onChange(edited.value);
    if (digits) moveTo(edited.cursor);
  }

  return (
    <FocusBox error={error} style={styles.code}>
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
            {...(Platform.OS === 'web' && {
              // The tab key skips the boxes after the first empty one: they send the focus back, and it would never get past.
              tabIndex: place > value.length ? -1 : 0,
              'aria-describedby': error ? id : undefined,
              'aria-invalid': Boolean(error),
            })}
            value={value[place] ?? ''}
            onChangeText={(text) => {
              emptiedAt.current = text ? 0 : Date.now();
              edit(place, text);
            }}
            onKeyPress={({ nativeEvent }) => {
              if (nativeEvent.key !== 'Backspace' || place === 0 || value[place] || disabled) return;
              // Android reports the key only after it has deleted a digit: this press has done its work already.
              if (Date.now() - emptiedAt.current < 50) return;
              emptiedAt.current = 0;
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
              noRing,
              focused === place && styles.focused,
              error ? styles.wrong : null,
              disabled && styles.disabled,
            ]}
          />
        ))}
      </View>
      <FieldTexts id={id} error={error} red={authColors.error} />
    </FocusBox>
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
    borderColor: shared.edge,
  },
  focused: { borderColor: AUTH_BLUE, boxShadow: `0 0 0 1px ${AUTH_BLUE}` },
  wrong: { borderColor: authColors.error },
  disabled: { opacity: 0.6 },
});
