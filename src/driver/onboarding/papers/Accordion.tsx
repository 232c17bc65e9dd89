import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Box } from '../../../ui/base/Box';
import { Press } from '../../../ui/base/Press';
import { Txt } from '../../../ui/base/Txt';
import { space, tones } from '../../../ui/base/tokens';
import { FoldArrow } from '../../../ui/FoldArrow';
import { Icon } from '../../../ui/Icon';
import { Pill } from '../../../ui/Pill';

type Props = { title: string; badge: string; open: boolean; onPress: () => void; children: ReactNode };

/** A part of a long form, of which only the head shows while it is closed. */
export const Accordion = ({ title, badge, open, onPress, children }: Props) => (
  <Box border={tones.rider.line} pad={0} gap={0}>
    <Press label={`${title}, ${badge}`} expanded={open} onPress={onPress} style={styles.head}>
      <Icon name="document" color={tones.rider.accent} />
      <View style={styles.texts}>
        <Txt as="value" style={styles.title}>
          {title}
        </Txt>
        <Pill mood={badge === 'Optional' ? 'info' : 'bad'} text={badge} />
      </View>
      <FoldArrow open={open} color={tones.rider.muted} />
    </Press>
    {open ? <View style={styles.content}>{children}</View> : null}
  </Box>
);

const styles = StyleSheet.create({
  head: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    padding: space.l,
  },
  texts: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
  title: { flexGrow: 1 },
  content: { gap: space.l, padding: space.l, paddingTop: 0 },
});
