import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Phase7Permission } from '../../device/driverPermissions';
import { Box } from '../../ui/base/Box';
import { Txt } from '../../ui/base/Txt';
import { type Mood, radius, shared, space } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { DriverAction, VURO_BLUE, VURO_PALE } from '../../ui/kits/driverKit';
import { Loading } from '../../ui/Loading';
import { Pill } from '../../ui/Pill';
import { useInHead } from '../../ui/page/BackLink';
import { InSight } from '../../ui/page/InSight';
import { TextLink } from '../../ui/TextLink';
import type { SavedChoices } from './useSavedChoices';

// What a driver's account pages are made of.

export const Screen = ({ onBack, children }: { onBack: () => void; children: ReactNode }) => (
  <>
    {useInHead() ? null : (
      <View style={styles.back}>
        <TextLink icon="back" title="Back to Settings" onPress={onBack} />
      </View>
    )}
    {children}
  </>
);

export const Intro = ({ icon, title, text }: { icon: IconName; title?: string; text: string }) => (
  <View style={styles.intro}>
    <IconTile icon={icon} size={64} iconSize={32} color={VURO_BLUE} fill={VURO_PALE} />
    <View style={styles.grow}>
      {title ? <Txt as="value">{title}</Txt> : null}
      <Txt>{text}</Txt>
    </View>
  </View>
);

type TipProps = { mood: Mood; label: string; text: string };
/** Says how it stands, and why. */
export const Tip = ({ mood, label, text }: TipProps) => (
  <Box pad={14} round={radius.m} fill={shared[mood].fill} style={styles.intro}>
    <Icon name={icons[mood]} size={20} color={shared[mood].ink} />
    <View style={styles.grow}>
      <Txt as="value" live={mood !== 'bad'} alert={mood === 'bad'}>
        {label}
      </Txt>
      <Txt as="small">{text}</Txt>
    </View>
  </Box>
);
const icons = { info: 'info', good: 'check', warn: 'alert', bad: 'alert' } as const;

type FeedbackProps = Pick<SavedChoices<unknown>, 'busy' | 'saved' | 'error'>;
/** The outcome of the last save. Only a failure is brought into sight: otherwise the switch itself has moved. */
export const Feedback = ({ busy, saved, error }: FeedbackProps) => {
  if (busy) return <Loading text="Saving…" />;
  if (error)
    return (
      <InSight key={error}>
        <Tip mood="bad" label="Unable to Save Preferences" text={error} />
      </InSight>
    );
  return saved ? <Tip mood="good" label={saved.title} text={saved.text} /> : null;
};

/** Until the record is there: that it comes, or how to ask for it again. */
export const Coming = ({
  value,
  loading,
  retry,
}: Pick<SavedChoices<unknown>, 'value' | 'loading' | 'retry'>) => {
  if (value) return null;
  return loading ? <Loading /> : <DriverAction title="Retry Loading Preferences" secondary onPress={retry} />;
};

const moods = {
  Allowed: 'good',
  'Limited Access': 'warn',
  'Not Requested': 'info',
  Blocked: 'bad',
} as const;
export const PermissionStatus = ({ status }: Pick<Phase7Permission, 'status'>) => (
  <Pill mood={moods[status]} text={status} />
);

export const FootNote = ({ text }: { text: string }) => (
  <Txt as="small" muted>
    {text}
  </Txt>
);

const styles = StyleSheet.create({
  back: { alignItems: 'flex-start' },
  intro: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  grow: { flex: 1 },
});
