import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { Box } from './base/Box';
import { Press } from './base/Press';
import { Row } from './base/Row';
import { Txt } from './base/Txt';
import { shared, tones } from './base/tokens';
import { Icon, type IconName } from './Icon';

export const RoundButton = ({
  label,
  icon,
  onPress,
}: {
  label: string;
  icon: IconName;
  onPress: () => void;
}) => (
  <Press label={label} onPress={onPress} style={{ alignItems: 'center' }}>
    <Icon name={icon} />
  </Press>
);

export const Avatar = ({ name, size = 44 }: { name?: string; size?: number }) => (
  <View
    style={{
      width: size,
      height: size,
      borderRadius: size / 2,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: tones.rider.accent,
    }}
  >
    <Txt color={shared.white}>{name?.trim()[0]?.toUpperCase() ?? 'V'}</Txt>
  </View>
);

export const ListRow = (props: {
  title: string;
  subtitle?: string;
  icon?: IconName;
  onPress?: () => void;
}) => (
  <Row
    title={props.title}
    detail={props.subtitle}
    onPress={props.onPress}
    lead={<Icon name={props.icon ?? 'chevron'} />}
  />
);

export const Page = ({ header, children }: { header?: ReactNode; children: ReactNode }) => (
  <View style={{ flex: 1, backgroundColor: shared.page }}>
    {header}
    <ScrollView contentContainerStyle={{ padding: 16, gap: 16 }} keyboardShouldPersistTaps="handled">
      {children}
    </ScrollView>
  </View>
);

export const Group = ({ children }: { children: ReactNode }) => <Box pad={16}>{children}</Box>;
export const SectionLabel = ({ children }: { children: ReactNode }) => (
  <Txt as="caption" muted>
    {children}
  </Txt>
);
