import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { type ConversationPreference, choices } from '../../core/records/trip';
import { type ButtonLook, type ButtonProps, KitButton, outlined } from '../base/KitButton';
import { Notice } from '../base/Notice';
import { Press } from '../base/Press';
import { Txt } from '../base/Txt';
import { shared, tones } from '../base/tokens';
import { RadioMark } from '../Check';

export const colors = {
  ink: tones.rider.ink,
  muted: tones.rider.muted,
  /** The accent, a blue since the brand changed. */
  green: tones.rider.accent,
  mint: '#EFF5FE',
  paper: shared.white,
  background: shared.page,
  line: tones.rider.line,
  white: shared.white,
  red: shared.danger,
} as const;

export const styles = StyleSheet.create({
  title: { color: colors.ink, fontSize: 30, fontWeight: '700', letterSpacing: -0.7 },
  heading: { color: colors.ink, fontSize: 18, fontWeight: '700', letterSpacing: -0.2 },
  body: { color: colors.ink, fontSize: 15, lineHeight: 23 },
  muted: { color: colors.muted, fontSize: 14, lineHeight: 21 },
  label: { color: colors.ink, fontSize: 14, fontWeight: '600', marginBottom: 6 },
  card: {
    backgroundColor: colors.white,
    borderRadius: 18,
    padding: 18,
    gap: 12,
    shadowColor: colors.ink,
    shadowOffset: { width: 0, height: 2 },
    shadowOpacity: 0.04,
    shadowRadius: 8,
    elevation: 1,
  },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  stack: { gap: 16 },
});

const button: ButtonLook<'large' | 'secondary' | 'danger'> = {
  radius: 14,
  pad: 13,
  plain: { height: 48 },
  flags: {
    large: { height: 88, size: 18 },
    secondary: outlined(shared.edge),
    danger: { fill: colors.red },
  },
};
export const Button = (props: ButtonProps<'large' | 'secondary' | 'danger'>) => (
  <KitButton look={button} {...props} />
);

export const Card = ({ children }: { children: ReactNode }) => <View style={styles.card}>{children}</View>;

export const Heading = ({ children }: { children: ReactNode }) => (
  <Txt as="heading" header style={styles.heading}>
    {children}
  </Txt>
);

export const Copy = ({ muted, children }: { muted?: boolean; children: ReactNode }) => (
  <Txt style={muted ? styles.muted : styles.body}>{children}</Txt>
);

/** Takes the error of an action or a poll as it stands; without one it draws nothing. */
export const ErrorNotice = ({ message }: { message?: string | null }) => <Notice mood="bad" text={message} />;

type ChoicesProps = {
  value: ConversationPreference | (string & {});
  onChange: (code: ConversationPreference) => void;
  disabled?: boolean;
};
export const Choices = ({ value, onChange, disabled = false }: ChoicesProps) => (
  <View role="radiogroup" aria-label="Conversation preference" style={own.choices}>
    {choices.map(({ code, label, description }) => {
      const on = code === value;
      return (
        <Press
          key={code}
          role="radio"
          label={label}
          checked={on}
          disabled={disabled}
          dim={[0.65, 1]}
          onPress={() => onChange(code)}
          style={[own.choice, on && own.chosen]}
        >
          <RadioMark on={on} />
          <View style={own.words}>
            <Txt style={styles.label}>{label}</Txt>
            <Txt style={styles.muted}>{description}</Txt>
          </View>
        </Press>
      );
    })}
  </View>
);

const own = StyleSheet.create({
  choices: { gap: 8 },
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 12,
    borderWidth: 1,
    borderColor: colors.line,
    backgroundColor: colors.white,
    borderRadius: 14,
    padding: 14,
  },
  // The wider edge lies outside, so that nothing moves when another one is chosen.
  chosen: { margin: -1, borderWidth: 2, borderColor: colors.green, backgroundColor: colors.mint },
  words: { flex: 1, gap: 3 },
});
