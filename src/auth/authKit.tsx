import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Box } from '../ui/base/Box';
import { type ButtonLook, KitButton } from '../ui/base/KitButton';
import { Notice } from '../ui/base/Notice';
import { Txt } from '../ui/base/Txt';
import { radius, shared, space } from '../ui/base/tokens';
import { IconTile } from '../ui/IconTile';
import { TextLink } from '../ui/TextLink';
import { authColors, authStyles } from './authStyles';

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
      <TextLink title="Change email" onPress={onChange} disabled={disabled} />
    </View>
  </View>
);

const look: ButtonLook<never> = {
  plain: { size: 16 },
  radius: 14,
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

export const AuthNotice = ({
  children,
  error = false,
  wait = 0,
}: {
  children: string;
  error?: boolean;
  /** Seconds until the next try. They change all the time, so a screen reader doesn't announce them. */
  wait?: number;
}) => (
  <Notice mood={error ? 'bad' : 'info'} text={children}>
    {wait > 0 ? <Txt as="small">{`Try again in ${wait}s.`}</Txt> : null}
  </Notice>
);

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
  help: { flexDirection: 'row', alignItems: 'center' },
  helpText: { flex: 1 },
});
