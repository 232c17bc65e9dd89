import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Press } from '../../ui/base/Press';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { VURO_BLUE, VURO_LINE, VURO_MUTED, VURO_PALE } from '../../ui/kits/driverKit';
import { CountBadge } from '../../ui/Pill';
import { Avatar } from '../../ui/page/layout';
import { Scroll } from '../../ui/page/Scroll';
import { ProfilePhoto } from '../../ui/pictures/ProfilePhoto';
import type { Figure } from './driverMenuFigures';

export const DRIVER_MENU_ITEMS = [
  { id: 'portal', label: 'Driver Portal', icon: 'speedometer' },
  { id: 'profile', label: 'Personal Profile', icon: 'user' },
  { id: 'membership', label: 'Membership & Payments', icon: 'wallet' },
  { id: 'vehicles', label: 'Vehicle/s', icon: 'car' },
  { id: 'safety', label: 'Safety', icon: 'shield' },
  { id: 'notifications', label: 'Notifications', icon: 'bell' },
  { id: 'permissions', label: 'Permissions', icon: 'key' },
  { id: 'support', label: 'Support', icon: 'headset' },
  { id: 'settings', label: 'Settings', icon: 'settings' },
  { id: 'about', label: 'About Vuro', icon: 'info' },
] as const;
type Item = (typeof DRIVER_MENU_ITEMS)[number];
export type DriverMenuItem = Item['id'];
const startsGroup: readonly DriverMenuItem[] = ['safety', 'support'];

type Props = {
  name: string;
  photo: string | null;
  /** Another number loads the photo again. */
  photoTry: number;
  figures: readonly Figure[];
  unread: number;
  onClose: () => void;
  onItem: (id: DriverMenuItem) => void;
  onLogOut: () => void;
};

export function DriverMenuView({ name, photo, photoTry, figures, unread, onClose, onItem, onLogOut }: Props) {
  const { top, bottom, left } = useSafeAreaInsets();
  return (
    <ToneProvider value={tones.driver}>
      <Scroll contentContainerStyle={[styles.page, { paddingTop: top + space.s, paddingLeft: left }]}>
        <View style={styles.card}>
          <View style={styles.person}>
            <ProfilePhoto key={photoTry} address={photo} size={60}>
              <Avatar name={name} size={60} />
            </ProfilePhoto>
            <View style={styles.fill}>
              <Txt as="heading" header lines={2}>
                {name}
              </Txt>
              <Txt as="small" muted>
                Driver account
              </Txt>
            </View>
            <IconButton
              testID="vuro-driver-menu-close"
              label="Close menu"
              icon="close"
              color={tones.driver.ink}
              onPress={onClose}
              style={styles.close}
            />
          </View>
          <View style={styles.figures}>
            {figures.map(({ value, caption, spoken }) => (
              <View key={caption} accessible role="img" aria-label={spoken} style={styles.figure}>
                <Txt as="heading" center>
                  {value}
                </Txt>
                {/* A word a line keeps the three side by side, down to the smallest phone. */}
                <Txt as="caption" muted center>
                  {caption.replace(' ', '\n')}
                </Txt>
              </View>
            ))}
          </View>
        </View>

        {DRIVER_MENU_ITEMS.map((item) => (
          <View key={item.id} style={startsGroup.includes(item.id) && styles.group}>
            <Entry item={item} onPress={() => onItem(item.id)}>
              {item.id === 'notifications' ? <CountBadge count={unread} /> : null}
            </Entry>
          </View>
        ))}

        <View style={styles.freeSpace} />
        <View style={[styles.group, { paddingBottom: bottom + space.s }]}>
          <Press testID="vuro-driver-menu-logout" label="Log Out" onPress={onLogOut} style={styles.entry}>
            <Icon name="logout" color={shared.danger} />
            <Txt as="value" style={styles.fill}>
              Log Out
            </Txt>
          </Press>
        </View>
      </Scroll>
    </ToneProvider>
  );
}

type EntryProps = { item: Item; onPress: () => void; children: React.ReactNode };
function Entry({ item: { id, label, icon }, onPress, children }: EntryProps) {
  const featured = id === 'portal';
  return (
    <Press
      testID={`vuro-driver-menu-${id}`}
      label={label}
      onPress={onPress}
      style={[styles.entry, featured && styles.featured]}
    >
      <Icon name={icon} color={featured ? VURO_BLUE : tones.driver.ink} />
      <View style={styles.fill}>
        <Txt as={featured ? 'title' : 'body'} color={featured ? VURO_BLUE : undefined}>
          {label}
        </Txt>
        {featured ? (
          <Txt as="small" muted>
            Manage your driver account
          </Txt>
        ) : null}
      </View>
      {children}
      <Icon name="chevron" size={17} color={featured ? VURO_BLUE : VURO_MUTED} />
    </Press>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { flexGrow: 1 },
  card: {
    margin: space.m,
    marginTop: 0,
    padding: space.m,
    gap: space.m,
    borderRadius: radius.l,
    borderWidth: 1,
    borderColor: VURO_LINE,
  },
  person: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  close: { minWidth: 48, minHeight: 48, alignSelf: 'flex-start', marginRight: -space.m },
  figures: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  figure: { flexGrow: 1 },
  entry: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.xl,
    paddingVertical: space.s,
  },
  featured: {
    minHeight: 68,
    marginHorizontal: space.m,
    marginBottom: space.xs,
    paddingHorizontal: space.m,
    borderRadius: radius.m,
    backgroundColor: VURO_PALE,
  },
  group: { marginTop: space.xs, paddingTop: space.xs, borderTopWidth: 1, borderTopColor: VURO_LINE },
  freeSpace: { flexGrow: 1 },
});
