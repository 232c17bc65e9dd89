import { View } from 'react-native';
import type { Role } from '../core/buildConfig';
import type { MeProfile } from '../core/meProfile';
import { Txt } from '../ui/base/Txt';
import { RoundButton } from '../ui/layoutKit';

const row = {
  flexDirection: 'row',
  alignItems: 'center',
  gap: 8,
  minHeight: 64,
  paddingHorizontal: 16,
} as const;

type PageHeaderProps = { title: string; onNotifications: () => void; onSafety: () => void };
export const PageHeader = ({ title, onNotifications, onSafety }: PageHeaderProps) => (
  <View style={row}>
    <Txt as="title" header style={{ flex: 1 }}>
      {title}
    </Txt>
    <RoundButton label="Notifications" icon="bell" onPress={onNotifications} />
    <RoundButton label="Safety" icon="shield" onPress={onSafety} />
  </View>
);

export type HomeHeaderProps = {
  role: Role;
  profile?: MeProfile | null;
  onProfile: () => void;
  onMenu?: () => void;
  onSafety?: () => void;
  onNotifications?: () => void;
  completedRides?: number;
  hidden?: boolean;
};
export const HomeHeader = ({ role, profile, onProfile, onMenu, onSafety, hidden }: HomeHeaderProps) => (
  <View style={[row, hidden && { display: 'none' }]}>
    <RoundButton
      label={role === 'rider' ? 'Open menu' : 'Open Driver menu and settings'}
      icon="menu"
      onPress={onMenu ?? onProfile}
    />
    <Txt as="title" style={{ flex: 1 }}>
      {profile?.profile.first_name}
    </Txt>
    {role === 'driver' && onSafety ? (
      <RoundButton label="Open emergency actions" icon="shield" onPress={onSafety} />
    ) : null}
    <RoundButton
      label={role === 'rider' ? 'Open my profile' : 'Open driver profile'}
      icon="user"
      onPress={onProfile}
    />
  </View>
);
