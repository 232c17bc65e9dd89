import { use, useEffect, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import type { Role } from '../../core/buildConfig';
import { riderGreeting } from '../../core/greeting';
import type { MeProfile } from '../../core/records/meProfile';
import { serviceNow } from '../../core/serviceTime';
import { useForeground } from '../../core/useForeground';
import { Path, Svg } from '../../platform/svg';
import { Press } from '../base/Press';
import { Txt } from '../base/Txt';
import { radius, shared, space, tones } from '../base/tokens';
import { Icon } from '../Icon';
import { IconButton } from '../IconButton';
import { ProfilePhoto } from '../pictures/ProfilePhoto';
import { Avatar, RoundButton } from './layout';
import { HelpContext } from './PageBoundary';

type PageHeaderProps = { title: string; onNotifications: () => void; onSafety: () => void };
export const PageHeader = ({ title, onNotifications, onSafety }: PageHeaderProps) => (
  <View style={[styles.row, styles.page]}>
    <Txt as="title" header style={styles.pageTitle}>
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
  /** A rider's header that keeps its place unseen, while the side menu is open. */
  hidden?: boolean;
};

export const HomeHeader = ({ role, ...props }: HomeHeaderProps) =>
  role === 'rider' ? <RiderHeader {...props} /> : <DriverHeader {...props} />;

type Props = Omit<HomeHeaderProps, 'role'>;

function RiderHeader({ profile, onProfile, onMenu, completedRides, hidden = false }: Props) {
  const name = displayName(profile);
  const shown = profile?.profile.profile_photo_added || profile?.verification.profile_photo_verified;
  return (
    <View aria-hidden={hidden} style={[styles.row, styles.rider, hidden && styles.hidden]}>
      <IconButton
        label={onMenu ? 'Open menu' : 'Open account and profile'}
        icon="menu"
        size={25}
        onPress={onMenu ?? onProfile}
        style={styles.menu}
      />
      <View style={styles.names}>
        <View style={styles.shrink}>
          <Greeting />
          <Txt lines={2} grow={1.5} style={styles.riderName}>
            {firstName(name) || 'Welcome'}
          </Txt>
        </View>
        <NewcomerChip completedRides={completedRides} />
      </View>
      <Press label="Open my profile" onPress={onProfile} style={styles.center}>
        <Photo profile={profile} size={43} shown={Boolean(shown)}>
          {name ? <Avatar name={name} size={43} /> : <Icon name="user" size={30} />}
        </Photo>
      </Press>
    </View>
  );
}

const greetingNow = () => riderGreeting(serviceNow());

/** Follows the time of day while the home screen stays open. */
function Greeting() {
  const [greeting, setGreeting] = useState(greetingNow);
  useForeground(() => setGreeting(greetingNow()));
  useEffect(() => {
    const timer = setInterval(() => setGreeting(greetingNow()), 15_000);
    return () => clearInterval(timer);
  }, []);
  return (
    <Txt as="small" muted>
      {`${greeting},`}
    </Txt>
  );
}

function NewcomerChip({ completedRides = -1 }: { completedRides?: number }) {
  if (!Number.isInteger(completedRides) || completedRides < 0 || completedRides > 9) return null;
  return (
    <View style={styles.chip}>
      <Txt style={styles.chipText}>{completedRides === 0 ? '● New rider' : '● Introductory'}</Txt>
    </View>
  );
}

const shield =
  'M20 .5c4.5 3.5 10.5 5.5 17 5.8 1.6.1 2.5 1 2.5 2.6V20c0 11.5-7.7 19.7-19.5 23.5C8.2 39.7.5 31.5.5 20V8.9c0-1.6.9-2.5 2.5-2.6C9.5 6 15.5 4 20 .5z';
// An exclamation mark
const alarm = 'M17.3 10.5h5.4l-.9 13.5h-3.6zM20 26.3a2.7 2.7 0 1 1 0 5.4a2.7 2.7 0 1 1 0-5.4z';

function DriverHeader({ profile, onProfile, onMenu, onSafety }: Props) {
  const name = displayName(profile);
  const helped = use(HelpContext) === null;
  return (
    <View testID="vuro-driver-home-header" style={[styles.row, styles.driver]}>
      <IconButton
        label="Open Driver menu and settings"
        icon="menu"
        size={25}
        color={tones.driver.ink}
        onPress={onMenu ?? onProfile}
        style={styles.menu}
      />
      <Press label="Open driver profile" onPress={onProfile} style={styles.driverProfile}>
        <Photo profile={profile} size={48} shown>
          <Avatar name={name} size={48} />
        </Photo>
        <Txt lines={1} style={styles.driverName}>
          {firstName(name) || 'Driver'}
        </Txt>
      </Press>
      {helped ? null : (
        <Press label="Open emergency actions" onPress={() => onSafety?.()} style={styles.center}>
          <Svg width={40} height={43} viewBox="0 0 40 44" aria-hidden>
            <Path d={shield} fill="#FF292B" />
            <Path d={alarm} fill={shared.white} />
          </Svg>
        </Press>
      )}
    </View>
  );
}

type PhotoProps = {
  profile: MeProfile | null | undefined;
  size: number;
  shown: boolean;
  children: React.ReactNode;
};
function Photo({ profile, size, shown, children }: PhotoProps) {
  const { profile_photo_url: url, profile_photo_path: path } = profile?.profile ?? {};
  const address = url || path;
  return (
    <ProfilePhoto key={`${url} ${path}`} address={(shown && address) || null} size={size}>
      {children}
    </ProfilePhoto>
  );
}

function displayName(account: MeProfile | null | undefined) {
  const { display_name, first_name, last_name } = account?.profile ?? {};
  return display_name || [first_name, last_name].filter(Boolean).join(' ');
}
const firstName = (name: string) => name.split(' ')[0];

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s, paddingHorizontal: space.l },
  page: {
    minHeight: 64,
    paddingVertical: space.s,
    backgroundColor: shared.white,
    borderBottomWidth: 1,
    borderBottomColor: tones.rider.line,
  },
  pageTitle: { flex: 1, fontSize: 22, lineHeight: 28, letterSpacing: -0.4 },
  rider: { minHeight: 64, paddingVertical: space.xs, backgroundColor: '#FFFEFCF5' },
  // The browser keeps what can't be seen from the keyboard only this way.
  hidden: { opacity: 0, pointerEvents: 'none', ...Platform.select({ web: { visibility: 'hidden' } }) },
  center: { alignItems: 'center' },
  // The icon, not the room around it, begins where the page's content does.
  menu: { marginLeft: -12 },
  // With large text or a long name the chip goes under the name.
  names: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: space.s,
  },
  shrink: { flexShrink: 1 },
  riderName: { fontSize: 23, lineHeight: 28, fontWeight: '600' },
  chip: {
    paddingHorizontal: 10,
    paddingVertical: space.xs,
    borderRadius: radius.pill,
    backgroundColor: '#EDF5FF',
  },
  chipText: { fontSize: 11, lineHeight: 16, fontWeight: '500', color: tones.rider.accent },
  driver: { minHeight: 74, paddingVertical: space.s, backgroundColor: '#FFFFFFF7' },
  driverProfile: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 10,
  },
  driverName: {
    flexShrink: 1,
    fontSize: 19,
    lineHeight: 25,
    fontWeight: '700',
    color: tones.driver.ink,
  },
});
