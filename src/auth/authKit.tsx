import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Box } from '../ui/base/Box';
import { type ButtonLook, KitButton } from '../ui/base/KitButton';
import { Press } from '../ui/base/Press';
import { Txt } from '../ui/base/Txt';
import { radius, shared, space } from '../ui/base/tokens';
import { IconTile } from '../ui/IconTile';
import { authColors, authStyles } from './authStyles';
import { AUTH_BLUE } from './rules';

export const AuthHeading = ({ heading, children }: { heading: string; children?: ReactNode }) => (
  <View style={styles.heading}>
    <Txt as="display" header>
      {heading}
    </Txt>
    {children}
  </View>
);

/** Where the code went, and the way to another address. */
export const CodeHeading = ({
  email,
  onChange,
  disabled,
}: {
  email: string;
  onChange: () => void;
  disabled: boolean;
}) => (
  <View>
    <AuthHeading heading="Verify your email">
      <Text style={authStyles.verifyCopy}>Enter the 6-digit code sent to</Text>
      <Text style={authStyles.email} selectable>
        {email}
      </Text>
    </AuthHeading>
    <View style={authStyles.changeEmail}>
      <AuthLink onPress={onChange} disabled={disabled}>
        Change email
      </AuthLink>
    </View>
  </View>
);

const look: ButtonLook<never> = {
  plain: { size: 16 },
  radius: 14,
  dim: [0.48, 0.85],
  busyDisables: true,
};
const largeLook: ButtonLook<never> = { ...look, plain: { ...look.plain, height: 60, size: 17 }, radius: 18 };

export const AuthButton = ({
  large = false,
  ...button
}: {
  title: string;
  busy?: boolean;
  disabled?: boolean;
  onPress: () => void;
  large?: boolean;
}) => <KitButton look={large ? largeLook : look} {...button} />;

/** A text button; `label` names it when its text alone doesn't. */
export const AuthLink = ({
  children,
  onPress,
  disabled = false,
  label,
}: {
  onPress: () => void;
  disabled?: boolean;
} & ({ children: string; label?: string } | { children: ReactNode; label: string })) => (
  <Press
    label={label ?? String(children)}
    onPress={onPress}
    disabled={disabled}
    dim={[0.48, 0.65]}
    style={styles.linkRoom}
  >
    {typeof children === 'string' ? <Txt style={styles.link}>{children}</Txt> : children}
  </Press>
);

export const AuthNotice = ({
  children,
  error = false,
  wait = 0,
}: {
  children: string;
  error?: boolean;
  /** Seconds until the next try. They change all the time, so a screen reader doesn't announce them. */
  wait?: number;
}) => {
  const color = error ? authColors.error : undefined;
  return (
    <Box pad={14} gap={0} round={radius.m} fill={error ? authColors.errorFill : authColors.pale}>
      <Txt as="small" alert={error} live color={color}>
        {children}
      </Txt>
      {wait > 0 ? <Txt as="small" color={color}>{`Try again in ${wait}s.`}</Txt> : null}
    </Box>
  );
};

export const AuthEmailHelp = () => (
  <Box pad={14} round={radius.m} fill={authColors.pale} style={styles.help}>
    <IconTile icon="email" size={40} iconSize={22} fill={shared.white} />
    <Txt as="small" style={styles.helpText}>
      Verify your email to finish creating your account.
    </Txt>
  </Box>
);

const styles = StyleSheet.create({
  heading: { gap: space.xs },
  linkRoom: { flexShrink: 1 },
  link: { fontSize: 15, lineHeight: 21, fontWeight: '600', color: AUTH_BLUE },
  help: { flexDirection: 'row', alignItems: 'center' },
  helpText: { flex: 1 },
});
