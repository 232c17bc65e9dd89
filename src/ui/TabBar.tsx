import { View } from 'react-native';
import type { Role } from '../core/buildConfig';
import { Press } from './base/Press';
import { Txt } from './base/Txt';
import { tones } from './base/tokens';

export type Tab = 'home' | 'history' | 'money' | 'account' | 'inbox' | 'help';

const titles: Record<Role, [Tab, string][]> = {
  rider: [
    ['home', 'Home'],
    ['history', 'Activity'],
    ['money', 'Wallet'],
    ['account', 'Profile'],
  ],
  driver: [
    ['home', 'Home'],
    ['history', 'Trips'],
    ['money', 'Earnings'],
    ['inbox', 'Inbox'],
    ['help', 'Help'],
  ],
};

type Props = { role: Role; value: Tab; onChange: (tab: Tab) => void; unreadCount?: number };
export const TabBar = ({ role, value, onChange }: Props) => (
  <View role="tablist" style={{ flexDirection: 'row' }}>
    {titles[role].map(([id, title]) => (
      <Press
        key={id}
        role="tab"
        label={title}
        selected={id === value}
        onPress={() => onChange(id)}
        style={{ flex: 1, alignItems: 'center' }}
      >
        <Txt as="caption" color={id === value ? tones.rider.accent : undefined}>
          {title}
        </Txt>
      </Press>
    ))}
  </View>
);
