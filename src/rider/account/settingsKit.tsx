import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { Row } from '../../ui/base/Row';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { SwitchMark } from '../../ui/Check';
import { Icon, type IconName } from '../../ui/Icon';
import { MenuPage, menuColours } from '../../ui/kits/riderMenuKit';
import { TextLink } from '../../ui/TextLink';
import { type RiderSettingsPage, settingsTitles } from './settingsPages';
import type { SaveNews } from './useChoices';

// What a rider's settings are made of.

type FrameProps = {
  page: RiderSettingsPage;
  /** Leaves the page, once no step of its own is left to go back. */
  onBack: () => void;
  backLabel?: string;
  title?: string;
  footer?: ReactNode;
  readOnly?: boolean;
  children: ReactNode;
};
export function RiderSettingsFrame({ page, onBack, footer, readOnly, children, ...header }: FrameProps) {
  return (
    <MenuPage
      title={header.title || settingsTitles[page]}
      backLabel={header.backLabel || (page === 'hub' ? 'Back to menu' : 'Back to Settings')}
      onBack={onBack}
      footer={footer}
      readOnly={readOnly}
    >
      {children}
    </MenuPage>
  );
}

type SwitchProps = {
  title: string;
  label: string;
  icon: IconName;
  value: boolean;
  disabled: boolean;
  onPress: () => void;
  last?: boolean;
};
export const PreferenceSwitch = ({ icon, value, ...row }: SwitchProps) => (
  <Row
    {...row}
    role="switch"
    checked={value}
    lead={<Icon name={icon} size={25} color={menuColours.ink} />}
    end={<SwitchMark on={value} />}
  />
);

/** Why the saved choices don't show, and the way to them. */
export const NotLoaded = ({ text, label, onRetry }: { text: string; label: string; onRetry: () => void }) => (
  <Notice mood="bad" text={text}>
    <View style={styles.start}>
      <TextLink title="Retry" label={label} color={shared.bad.ink} onPress={onRetry} />
    </View>
  </Notice>
);

const moods = { saving: 'info', checking: 'info', saved: 'good', error: 'warn', conflict: 'warn' } as const;

/** What became of the last choice. */
export function SaveStatus({ state, message, onRetry }: SaveNews & { onRetry: () => void }) {
  if (state === 'idle') return null;
  const mood = moods[state];
  const { ink, fill } = shared[mood];
  const open = mood === 'warn';
  return (
    <Box pad={space.m} round={radius.m} fill={fill} style={styles.status}>
      {mood === 'info' ? (
        <ActivityIndicator color={ink} aria-hidden />
      ) : (
        <Icon name={open ? 'info' : 'check'} size={20} color={ink} />
      )}
      <Txt as="small" alert={open} live={!open} style={styles.text}>
        {message}
      </Txt>
      {open ? <TextLink title="Retry" label="Retry preferences" color={ink} onPress={onRetry} /> : null}
    </Box>
  );
}

const styles = StyleSheet.create({
  start: { alignItems: 'flex-start' },
  // With large text the way on takes a line of its own.
  status: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  text: { flexGrow: 1, flexShrink: 1, flexBasis: 180 },
});
