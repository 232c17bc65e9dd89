import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Circle, G, Path, Svg } from '../../platform/svg';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { shared } from '../../ui/base/tokens';
import type { IconName } from '../../ui/Icon';
import { TextLink } from '../../ui/TextLink';
import { AuthField, type AuthFieldProps, SecretField } from '../AuthField';
import { AuthButton, AuthNotice } from '../authKit';
import { authStyles } from '../authStyles';
import { AUTH_BLUE, countdown } from '../rules';

export const DriverButton = (button: ComponentProps<typeof AuthButton>) => <AuthButton large {...button} />;

export const DriverField = (field: AuthFieldProps) =>
  field.password ? (
    <SecretField icon="lock" secret="password" returnKeyType="done" {...field} />
  ) : (
    <AuthField returnKeyType="next" {...field} />
  );

export const SteeringWheel = () => (
  <View style={styles.wheel} aria-hidden>
    <Svg width={66} height={66} viewBox="0 0 72 72">
      <Circle cx={36} cy={36} r={28} fill="none" stroke={AUTH_BLUE} strokeWidth={6} />
      <Circle cx={36} cy={36} r={6.5} fill={AUTH_BLUE} />
      <G fill="none" stroke={AUTH_BLUE} strokeWidth={5} strokeLinecap="round">
        <Path d="M12 31c8-3 16-4 24-4s16 1 24 4" />
        <Path d="M36 42v21M31 42 19 58M41 42l12 16" />
      </G>
    </Svg>
  </View>
);

export const DriverInfo = ({ icon = 'info', text }: { icon?: IconName; text: string }) => (
  <Notice icon={icon} text={text} />
);

export const ErrorLine = ({ text }: { text: string }) =>
  text ? <AuthNotice error>{text}</AuthNotice> : null;

/** The wait for another code, and then the way to it. */
export const ResendLine = ({
  title,
  label,
  sending,
  seconds,
  disabled,
  onPress,
  children,
}: {
  title: string;
  label?: string;
  /** What it says while the code is being sent. */
  sending: string | false;
  seconds: number;
  disabled: boolean;
  onPress: () => void;
  children?: ReactNode;
}) => (
  <View>
    <View style={[authStyles.center, styles.resend]}>
      {seconds > 0 ? (
        <Txt muted>{`${title} in ${countdown(seconds)}`}</Txt>
      ) : (
        <TextLink title={sending || title} label={label} onPress={onPress} disabled={disabled} />
      )}
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  wheel: {
    width: 96,
    height: 96,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 28,
    backgroundColor: shared.info.fill,
  },
  resend: { minHeight: 44 },
});
