import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, space, tones } from '../../ui/base/tokens';
import type { IconName } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { Pill } from '../../ui/Pill';

type HeadProps = { icon: IconName; standing: string; family: string; children: ReactNode };

/** Which family a page is about, and how its reader stands to it. */
export const FamilyHead = ({ icon, standing, family, children }: HeadProps) => (
  <Box border={tones.menu.line}>
    <View style={styles.head}>
      <IconTile icon={icon} size={48} />
      <View>
        <Pill text={standing} />
      </View>
    </View>
    <Txt as="heading" header>
      {family}
    </Txt>
    {children}
  </Box>
);

type CardProps = { label: string; onPress: () => void; children: ReactNode };

/** A ride in a list, which leads to more about it. */
export const RideCard = (card: CardProps) => <Press {...card} style={styles.card} />;

/** Two things at the ends of a line; with large text the second goes below. */
export const Ends = ({ children }: { children: ReactNode }) => <View style={styles.ends}>{children}</View>;

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  card: {
    gap: space.m,
    padding: space.l,
    borderWidth: 1,
    borderColor: tones.menu.line,
    borderRadius: radius.l,
  },
  ends: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.s,
  },
});
