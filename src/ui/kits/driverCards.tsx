import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Notice } from '../base/Notice';
import { Txt } from '../base/Txt';
import { space } from '../base/tokens';
import type { IconName } from '../Icon';
import { IconTile } from '../IconTile';
import { DriverPanel, VURO_BLUE, VURO_PALE } from './driverKit';

// What a driver's longer pages are made of: cards with a heading, and what stands between them.

export const H = ({ text }: { text: string }) => (
  <Txt as="heading" header>
    {text}
  </Txt>
);

type CardProps = { title: string; icon: IconName; children?: ReactNode };
export const TitledCard = ({ title, icon, children }: CardProps) => (
  <DriverPanel>
    <View style={styles.row}>
      <IconTile icon={icon} size={38} color={VURO_BLUE} fill={VURO_PALE} />
      <Txt as="heading" header grow={1.6} style={styles.grow}>
        {title}
      </Txt>
    </View>
    {children}
  </DriverPanel>
);

export const Info = ({ text }: { text: string }) => <Notice icon="info" text={text} />;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  grow: { flex: 1 },
});
