import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { DriverAction, VURO_BLUE, VURO_LINE } from '../../ui/kits/driverKit';
import { Layer } from '../../ui/layers/Layer';
import { Scroll } from '../../ui/page/Scroll';

export const IconHead = ({ icon, title }: { icon: IconName; title: string }) => (
  <View style={styles.head}>
    <Icon name={icon} color={VURO_BLUE} />
    <Txt as="heading" header style={styles.fill}>
      {title}
    </Txt>
  </View>
);

/** The value goes below where both don't fit side by side. */
export const Fact = ({ label, value }: { label: string; value: string }) => (
  <View style={styles.fact}>
    <Txt as="value" style={styles.label}>
      {label}
    </Txt>
    <Txt style={styles.value}>{value}</Txt>
  </View>
);

export const Price = ({ amount, unit }: { amount: string; unit: string }) => (
  <Txt as="display">
    {amount}
    <Txt muted>{` ${unit}`}</Txt>
  </Txt>
);

export const Failure = ({ label, onRetry }: { label: string; onRetry: () => void }) => (
  <Notice mood="warn" icon="alert">
    <Txt as="small">
      {`${label} Please try again. No payment has been taken or membership status changed by viewing this page.`}
    </Txt>
    <DriverAction secondary title="Retry" onPress={onRetry} />
  </Notice>
);

type ConfirmProps = {
  title: string;
  text: string;
  /** What the answer does. */
  positive: string;
  danger?: boolean;
  busy: boolean;
  error: string;
  onCancel: () => void;
  onConfirm: () => void;
};

/** A question that stays until its answer has taken effect, and says so when it hasn't. */
export const Confirm = ({
  title,
  text,
  positive,
  danger,
  busy,
  error,
  onCancel,
  onConfirm,
}: ConfirmProps) => (
  <Layer kind="dialog" label={title} onClose={onCancel}>
    <Scroll style={styles.dialog} contentContainerStyle={styles.content}>
      <Txt as="title" header>
        {title}
      </Txt>
      <Txt>{text}</Txt>
      <Notice mood="bad" text={error} />
      <DriverAction secondary={!danger} title="Keep Current Settings" disabled={busy} onPress={onCancel} />
      <DriverAction
        secondary={danger}
        danger={danger}
        title={busy ? 'Please wait…' : positive}
        busy={busy}
        final
        onPress={onConfirm}
      />
    </Scroll>
  </Layer>
);

export const Stack = ({ testID, children }: { testID?: string; children: ReactNode }) => (
  <View testID={testID} style={styles.stack}>
    {children}
  </View>
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  stack: { gap: space.l },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  fact: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: space.m,
    paddingVertical: space.s,
    borderBottomWidth: 1,
    borderBottomColor: VURO_LINE,
  },
  label: { flexGrow: 1 },
  value: { flexShrink: 1 },
  dialog: { flexGrow: 0 },
  content: { padding: space.xl, gap: space.m },
});
