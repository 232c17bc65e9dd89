import { type Ref, useState } from 'react';
import { StyleSheet, type TextInputInstance, type TextInputProps, View } from 'react-native';
import { useForeground } from '../core/useForeground';
import { Field } from '../ui/base/Field';
import { Press } from '../ui/base/Press';
import { Txt } from '../ui/base/Txt';
import { space, tones } from '../ui/base/tokens';
import { Icon, type IconName } from '../ui/Icon';
import { AuthCountryPicker } from './AuthCountryPicker';
import { authColors } from './authStyles';
import { AUTH_BLUE } from './rules';

export type AuthFieldProps = TextInputProps & {
  label: string;
  error?: string;
  helper?: string;
  icon?: IconName;
  /** A mobile number: the country code stands before it. */
  mobile?: boolean;
  flag?: string;
  onCountry?: () => void;
  /** A password: hidden unless `visible`, with an eye beside it that asks to show or hide it. */
  password?: boolean;
  visible?: boolean;
  /** The eye's name for it, as in "Show password"; else the label. */
  secret?: string;
  onVisibility?: () => void;
  inputRef?: Ref<TextInputInstance>;
};

export function AuthField({
  label,
  icon,
  mobile = false,
  flag,
  onCountry = ignore,
  password = false,
  visible = false,
  secret = label.toLowerCase(),
  onVisibility = ignore,
  inputRef,
  ...input
}: AuthFieldProps) {
  const locked = input.editable === false;
  return (
    <Field
      autoCapitalize="none"
      selectionColor={AUTH_BLUE}
      {...input}
      ref={inputRef}
      label={label}
      red={authColors.error}
      autoCorrect={false}
      secureTextEntry={password && !visible}
      before={
        mobile ? (
          <Press
            label="Country code: South Africa +27"
            hint="Choose a supported country code"
            onPress={onCountry}
            disabled={locked}
            style={styles.country}
          >
            {flag ? <Txt style={styles.code}>{flag}</Txt> : null}
            <Txt style={styles.code}>+27</Txt>
            <View style={styles.down}>
              <Icon name="chevron" size={14} />
            </View>
          </Press>
        ) : (
          icon && <Icon name={icon} color={tones.rider.muted} />
        )
      }
      after={
        password && (
          <Press
            label={`${visible ? 'Hide' : 'Show'} ${secret}`}
            expanded={visible}
            onPress={onVisibility}
            disabled={locked}
            style={styles.eye}
          >
            <Icon name={visible ? 'eyeOff' : 'eye'} color={tones.rider.muted} />
          </Press>
        )
      }
    />
  );
}

/** A password, which shows its text only while asked to, and never on the next step or after the app was left. */
export function SecretField(field: AuthFieldProps) {
  const [passwordShown, setPasswordShown] = useState(false);
  useForeground(ignore, () => setPasswordShown(false));
  return (
    <AuthField
      {...field}
      password
      visible={passwordShown}
      onVisibility={() => setPasswordShown(!passwordShown)}
    />
  );
}

export function MobileField(field: AuthFieldProps) {
  const [choosingCountry, setChoosingCountry] = useState(false);
  return (
    <>
      <AuthField keyboardType="phone-pad" {...field} mobile onCountry={() => setChoosingCountry(true)} />
      <AuthCountryPicker visible={choosingCountry} onClose={() => setChoosingCountry(false)} />
    </>
  );
}

const ignore = () => {};

const styles = StyleSheet.create({
  country: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingRight: space.m,
    borderRightWidth: 1,
    borderRightColor: tones.rider.line,
  },
  code: { fontSize: 16, fontWeight: '600' },
  down: { transform: [{ rotate: '90deg' }] },
  eye: { alignItems: 'center', marginRight: -10 },
});
