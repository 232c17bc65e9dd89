import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { parseDate } from '../../core/typedDate';
import { Box } from '../../ui/base/Box';
import { Field, type FieldProps } from '../../ui/base/Field';
import { type ButtonLook, type ButtonProps, KitButton, outlined } from '../../ui/base/KitButton';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { type Mood, shared, space, tones } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { Pill } from '../../ui/Pill';
import { SearchPicker } from '../../ui/SearchPicker';
import { type StatusWord, statusLabel } from './steps';

const look: ButtonLook<'secondary'> = {
  radius: 14,
  plain: { height: 52, size: 16 },
  flags: { secondary: outlined(tones.rider.accent) },
};
type Button = Omit<ButtonProps<never>, 'selected'>;

/** The one that leads on; it stands alone at the foot of its page. */
export const PrimaryButton = (button: Button) => <KitButton look={look} {...button} />;
export const SecondaryButton = (button: Button) => <KitButton look={look} secondary {...button} />;

export const FormField = ({ style, ...field }: FieldProps) => (
  <Field autoCorrect={false} {...field} style={[field.multiline && styles.lines, style]} />
);

type DateFieldProps = { label: string; value: string; onChange: (value: string) => void };
export const DateField = ({ onChange, ...field }: DateFieldProps) => (
  <FormField
    {...field}
    placeholder="DD / MM / YYYY"
    keyboardType="number-pad"
    onChangeText={(text) => onChange(parseDate(text).display)}
  />
);

const moods: Readonly<Record<StatusWord, Mood>> = {
  Approved: 'good',
  Uploaded: 'info',
  'Under review': 'info',
  'Needs correction': 'warn',
  Declined: 'bad',
  Missing: 'bad',
};

/** Nobody has to send an optional document, so one that isn't there is not missing. */
export function StatusPill({ status, optional = false }: { status: unknown; optional?: boolean }) {
  const word = statusLabel(status);
  if (optional && word === 'Missing') return <Pill text="Optional" />;
  return <Pill mood={moods[word]} text={word} />;
}

type PickerProps<T extends string> = {
  visible: boolean;
  title: string;
  values: readonly { value: T; label: string }[];
  selected?: T | null;
  onClose: () => void;
  onSelect: (value: T) => void;
  searchable?: boolean;
};
export const PickerModal = <T extends string>(props: PickerProps<T>) => (
  <SearchPicker
    open={props.visible}
    title={props.title}
    search={props.searchable ? 'Search' : undefined}
    none="No matching options."
    options={props.values.map(({ value, label }) => ({ id: value, title: label }))}
    value={props.selected}
    onClose={props.onClose}
    onSelect={(value) => {
      props.onSelect(value);
      props.onClose();
    }}
  />
);

type ChecklistRowProps = {
  icon: IconName;
  title: string;
  subtitle?: string;
  status: unknown;
  optional?: boolean;
  /** What a reviewer wrote about a document that was sent back. */
  note?: string | null;
  last?: boolean;
  onPress: () => void;
};
export function ChecklistRow({ icon, title, subtitle, note, last, onPress, ...status }: ChecklistRowProps) {
  const { fontScale } = useWindowDimensions();
  const word = statusLabel(status.status);
  const shown = status.optional && word === 'Missing' ? 'Optional' : word;
  return (
    <Press
      label={title}
      value={[shown, subtitle, note].filter(Boolean).join(', ')}
      dim={[0.72, 0.72]}
      onPress={onPress}
      style={[styles.row, !last && styles.line]}
    >
      <Icon name={icon} color={tones.rider.accent} />
      <View style={styles.rowTexts}>
        <View style={[styles.rowTitle, { flexBasis: 150 * fontScale }]}>
          <Txt style={{ fontWeight: '600' }}>{title}</Txt>
          {subtitle ? (
            <Txt as="small" muted>
              {subtitle}
            </Txt>
          ) : null}
        </View>
        <StatusPill {...status} />
        {note ? (
          <Txt as="small" color={shared.warn.ink} style={styles.note}>
            {note}
          </Txt>
        ) : null}
      </View>
      <Icon
        name={word === 'Missing' || word === 'Needs correction' ? 'plusCircle' : 'chevron'}
        size={18}
        color={tones.rider.muted}
      />
    </Press>
  );
}

export const InfoBox = ({ children }: { children: string }) => <Notice icon="info" text={children} />;

/** What is wrong with a document that a reviewer sent back. */
export const ReviewerNote = ({ note }: { note: string | null | undefined }) =>
  note ? <Notice mood="warn" icon="alert" text={`Reviewer note: ${note}`} /> : null;

export const SummaryCard = ({ title, children }: { title: string; children: ReactNode }) => (
  <Box border={tones.rider.line} gap={0} style={{ paddingBottom: space.xs }}>
    <Txt as="heading" header style={{ paddingBottom: space.m }}>
      {title}
    </Txt>
    {children}
  </Box>
);

export const SummaryLine = ({ label, value }: { label: string; value: string | null | undefined }) => (
  <View style={styles.summary}>
    <Txt muted style={styles.label}>
      {label}
    </Txt>
    <Txt style={styles.value}>{value}</Txt>
  </View>
);

const safetyIcons: Readonly<Record<number, IconName>> = { 2: 'pin', 3: 'car', 4: 'wallet', 5: 'banknote' };
export const SafetyIllustration = ({ card }: { card: number }) => (
  <View style={{ alignItems: 'center' }}>
    <IconTile icon={safetyIcons[card] ?? 'shield'} size={132} iconSize={70} />
  </View>
);

const styles = StyleSheet.create({
  lines: { minHeight: 96, paddingVertical: space.m, textAlignVertical: 'top' },
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    paddingVertical: space.m,
  },
  line: { borderBottomWidth: 1, borderBottomColor: tones.rider.line },
  rowTexts: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: space.m,
    rowGap: space.xs,
  },
  rowTitle: { flexGrow: 1, flexShrink: 1 },
  note: { flexBasis: '100%' },
  summary: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: space.m,
    paddingVertical: space.m,
    borderTopWidth: 1,
    borderTopColor: tones.rider.line,
  },
  label: { flexGrow: 1, textTransform: 'capitalize' },
  value: { flexShrink: 1, fontWeight: '600' },
});
