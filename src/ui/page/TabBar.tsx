import { StyleSheet, View, type ViewStyle } from 'react-native';
import type { Role } from '../../core/buildConfig';
import { Press } from '../base/Press';
import { Txt } from '../base/Txt';
import { shared, tones } from '../base/tokens';
import { Icon, type IconName } from '../Icon';
import { CountBadge, upTo99 } from '../Pill';

export type Tab = 'home' | 'history' | 'money' | 'account' | 'inbox' | 'help';
export type TabBarProps = {
  role: Role;
  value: Tab;
  onChange: (tab: Tab) => void;
  /** Of the driver's inbox. */
  unreadCount?: number;
};

type Look = {
  tabs: readonly (readonly [Tab, title: string, IconName])[];
  testID?: string;
  bar: ViewStyle;
  tab: ViewStyle;
  iconSize: number;
  icon: string;
  title: string;
  chosen: string;
  text: { fontSize: number; lineHeight: number };
  weights: readonly [plain: '400' | '500', chosen: '400' | '700'];
  pressed: number;
};

const rider = (trips: IconName) =>
  [
    ['home', 'Home', 'home'],
    ['history', 'Activity', trips],
    ['money', 'Wallet', 'wallet'],
    ['account', 'Profile', 'user'],
  ] as const;

const wallet: Look = {
  tabs: rider('calendar'),
  bar: { borderTopColor: '#E4EAF4', backgroundColor: shared.white, paddingTop: 4, paddingBottom: 3 },
  tab: { minHeight: 53, gap: 3 },
  iconSize: 22,
  icon: '#60779E',
  title: '#60779E',
  chosen: '#056BF6',
  text: { fontSize: 11, lineHeight: 15 },
  weights: ['400', '400'],
  pressed: 0.6,
};
const activity: Look = {
  ...wallet,
  bar: { ...wallet.bar, borderTopColor: '#E7ECF4' },
  chosen: '#0068FE',
};
const riderHome: Look = {
  tabs: rider('trips'),
  bar: { borderTopColor: tones.rider.line, backgroundColor: shared.white, paddingTop: 8, paddingBottom: 6 },
  tab: { minHeight: 58, gap: 5 },
  iconSize: 22,
  icon: '#94A3B8',
  title: '#64748B',
  chosen: tones.rider.accent,
  text: { fontSize: 12, lineHeight: 16 },
  weights: ['500', '700'],
  pressed: 0.6,
};
const driver: Look = {
  tabs: [
    ['home', 'Home', 'home'],
    ['history', 'Trips', 'calendar'],
    ['money', 'Earnings', 'chartBars'],
    ['inbox', 'Inbox', 'email'],
    ['help', 'Help', 'help'],
  ],
  testID: 'vuro-driver-bottom-tabs',
  bar: { borderTopColor: '#E6EDF8', backgroundColor: shared.white, minHeight: 64 },
  tab: { gap: 3 },
  iconSize: 23,
  icon: '#6678A3',
  title: '#6678A3',
  chosen: '#056BF6',
  text: { fontSize: 11, lineHeight: 15 },
  weights: ['500', '700'],
  pressed: 1,
};

export function TabBar({ role, value, onChange, unreadCount = 0 }: TabBarProps) {
  const look =
    role === 'driver' ? driver : value === 'money' ? wallet : value === 'history' ? activity : riderHome;
  return (
    <View role="tablist" testID={look.testID} style={[styles.bar, look.bar]}>
      {look.tabs.map(([id, title, icon]) => {
        const chosen = id === value;
        const unread = id === 'inbox' && unreadCount > 0 ? upTo99(unreadCount) : '';
        return (
          <Press
            key={id}
            role="tab"
            label={title}
            value={unread && `${unread} unread`}
            selected={chosen}
            dim={[1, look.pressed]}
            // The button of an offer or a page lay here a moment ago.
            final
            onPress={() => onChange(id)}
            style={[styles.tab, look.tab]}
          >
            <View>
              <Icon name={icon} size={look.iconSize} color={chosen ? look.chosen : look.icon} />
              {unread ? (
                <View style={styles.badge}>
                  <CountBadge small count={unreadCount} />
                </View>
              ) : null}
            </View>
            {/* Five titles side by side have no room to double. */}
            <Txt
              lines={1}
              grow={1.4}
              color={chosen ? look.chosen : look.title}
              style={[look.text, { fontWeight: look.weights[chosen ? 1 : 0] }]}
            >
              {title}
            </Txt>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', width: '100%', maxWidth: 640, alignSelf: 'center', borderTopWidth: 1 },
  tab: { flex: 1, alignItems: 'center' },
  badge: { position: 'absolute', top: -8, right: -13 },
});
