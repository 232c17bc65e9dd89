import { type ComponentRef, type Ref, useId, useState } from 'react';
import { Platform, StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { Press } from '../ui/base/Press';
import { Txt } from '../ui/base/Txt';
import { shared, space, tones } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { authColors } from './authStyles';
import { AUTH_BLUE } from './rules';

export type AuthInput = ComponentRef<typeof TextInput>;

export type AuthFieldProps = TextInputProps & {
  label: string;
  error?: string;
  helper?: string;
  /** A mobile number: the country code stands before it. */
  mobile?: boolean;
  onCountry?: () => void;
  /** A password: its text is hidden unless `visible`, and an eye asks for the other. */
  password?: boolean;
  visible?: boolean;
  onVisibility?: () => void;
  inputRef?: Ref<AuthInput>;
};

export function AuthField({
  label,
  error,
  helper,
  mobile = false,
  onCountry,
  password = false,
  visible = false,
  onVisibility,
  inputRef,
  onFocus,
  onBlur,
  style,
  ...input
}: AuthFieldProps) {
  const [focused, setFocused] = useState(false);
  const id = useId();
  const locked = input.editable === false;
  return (
    <View style={styles.field}>
      <Txt style={styles.label}>{label}</Txt>
      <View style={[styles.frame, frameState(focused, Boolean(error))]}>
        {mobile ? (
          <Press
            label="Country code: South Africa +27"
            hint="Choose a supported country code"
            onPress={onCountry ?? ignore}
            disabled={locked}
            style={styles.country}
          >
            <Txt style={styles.code}>+27</Txt>
            <View style={styles.down}>
              <Icon name="chevron" size={14} />
            </View>
          </Press>
        ) : null}
        <TextInput
          autoCapitalize="none"
          placeholderTextColor={tones.rider.muted}
          selectionColor={AUTH_BLUE}
          {...input}
          {...describedBy(id, error, helper)}
          ref={inputRef}
          aria-label={label}
          accessibilityHint={error || helper}
          autoCorrect={false}
          secureTextEntry={password && !visible}
          onFocus={(event) => {
            setFocused(true);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            onBlur?.(event);
          }}
          style={[styles.input, bare, style]}
        />
        {password ? (
          <Press
            label={`${visible ? 'Hide' : 'Show'} ${label.toLowerCase()}`}
            expanded={visible}
            onPress={onVisibility ?? ignore}
            disabled={locked}
            style={styles.eye}
          >
            <Icon name={visible ? 'eyeOff' : 'eye'} color={tones.rider.muted} />
          </Press>
        ) : null}
      </View>
      {helper ? (
        <View id={`${id}-help`}>
          <Txt as="small" muted>
            {helper}
          </Txt>
        </View>
      ) : null}
      <FieldError id={`${id}-error`} text={error} />
    </View>
  );
}

/** The text of what is wrong with a field. Its place is there before it, so that a screen reader hears it come. */
export const FieldError = ({ id, text }: { id: string; text?: string }) => (
  <View id={id} aria-live="polite" style={text ? null : styles.silent}>
    {text ? (
      <Txt as="small" color={authColors.error}>
        {text}
      </Txt>
    ) : null}
  </View>
);

/** Browsers know no hints: there a field points at its texts. */
export const describedBy = (id: string, error?: string, helper?: string) =>
  Platform.OS === 'web'
    ? {
        'aria-invalid': Boolean(error),
        'aria-describedby': [error && `${id}-error`, helper && `${id}-help`].filter(Boolean).join(' '),
      }
    : null;

/** Red wins over the focus's blue; the ring alone still tells where the focus is. */
export const frameState = (focused: boolean, wrong: boolean) => ({
  borderColor: wrong ? authColors.error : focused ? AUTH_BLUE : authColors.edge,
  boxShadow: focused ? (wrong ? authColors.errorRing : authColors.ring) : undefined,
});

/** The frame shows the focus, so the browser's own ring is left out. */
export const bare = Platform.OS === 'web' ? ({ outlineWidth: 0, outlineStyle: 'solid' } as const) : null;

const ignore = () => {};

const styles = StyleSheet.create({
  field: { gap: 6 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  frame: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    backgroundColor: shared.white,
    borderRadius: 14,
    borderWidth: 1,
  },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 50,
    paddingHorizontal: 14,
    fontSize: 16,
    color: tones.rider.ink,
  },
  country: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingLeft: 14,
    paddingRight: space.s,
    borderRightWidth: 1,
    borderRightColor: tones.rider.line,
  },
  code: { fontSize: 16, fontWeight: '600' },
  down: { transform: [{ rotate: '90deg' }] },
  eye: { width: 48, alignItems: 'center' },
  silent: { marginTop: -6 },
});
