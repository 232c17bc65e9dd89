import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Press } from '../../ui/base/Press';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { BackArrow } from '../../ui/page/BackArrow';
import { KeyboardRoom } from '../../ui/page/keyboard';
import { SafeArea } from '../../ui/page/SafeArea';

type PageProps = { title?: string; message: string; onBack: () => void; children: ReactNode };

/** What is said last stays in sight at the foot, whatever is scrolled above it. */
export const EmergencyPage = ({ title, message, onBack, children }: PageProps) => (
  <ToneProvider value={tones.driver}>
    <View style={styles.page}>
      <SafeArea>
        <KeyboardRoom>
          <View style={styles.bar}>
            <BackArrow size={24} color={tones.driver.ink} onPress={onBack} />
            {title ? (
              <Txt as="title" header grow={1.4} style={styles.grow}>
                {title}
              </Txt>
            ) : null}
          </View>
          {children}
          {message ? (
            <Box pad={14} round={radius.m} fill={shared.warn.fill} style={styles.message}>
              <Txt as="small" alert grow={1.4}>
                {message}
              </Txt>
            </Box>
          ) : null}
        </KeyboardRoom>
      </SafeArea>
    </View>
  </ToneProvider>
);

type RowProps = {
  icon: IconName;
  label: string;
  detail?: string;
  primary?: boolean;
  onPress: () => void;
};

/** Large enough for a hand that shakes. */
export function ActionRow({ icon, label, detail, primary = false, onPress }: RowProps) {
  const ink = primary ? shared.white : undefined;
  return (
    <Press label={label} value={detail} onPress={onPress} style={[styles.row, primary && styles.primary]}>
      <Icon name={icon} size={24} color={ink ?? tones.driver.accent} />
      <View style={styles.grow}>
        <Txt as="value" color={ink}>
          {label}
        </Txt>
        {detail ? (
          <Txt as="small" muted={!primary} color={ink}>
            {detail}
          </Txt>
        ) : null}
      </View>
      {primary ? null : <Icon name="chevron" size={18} color={tones.driver.muted} />}
    </Press>
  );
}

const styles = StyleSheet.create({
  page: { ...StyleSheet.absoluteFill, backgroundColor: shared.white },
  bar: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: space.s },
  message: { marginHorizontal: space.l, marginVertical: space.s },
  grow: { flex: 1 },
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    borderWidth: 1,
    borderColor: shared.edge,
    borderRadius: radius.l,
    backgroundColor: shared.white,
  },
  primary: { borderColor: tones.driver.accent, backgroundColor: tones.driver.accent },
});
