import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Press } from '../../ui/base/Press';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { MenuGroup, MenuRow, MenuStar, menuColours } from '../../ui/kits/riderMenuKit';
import { Scroll } from '../../ui/page/Scroll';
import { ProfilePhoto } from '../../ui/pictures/ProfilePhoto';
import { type LoadState, menuRatingLabel, type RiderMenuProfile } from './riderMenuProfile';

export const riderMenuRows = [
  { id: 'messages', title: 'Messages', icon: 'message' },
  { id: 'settings', title: 'Settings', icon: 'settings' },
  { id: 'promotions', title: 'Promotions', icon: 'tag' },
  { id: 'family', title: 'Family profile', icon: 'users' },
  { id: 'work', title: 'Work profile', icon: 'work' },
  { id: 'earn', title: 'Earn with Vuro', icon: 'chartBars' },
  { id: 'referrals', title: 'Referral Bonuses', icon: 'gift' },
] as const;
export type RiderMenuId = (typeof riderMenuRows)[number]['id'] | 'help';

type Props = {
  profile: RiderMenuProfile | null;
  state: LoadState;
  onClose: () => void;
  onProfile: () => void;
  onRating: () => void;
  onOpen: (id: RiderMenuId) => void;
  onLogOut: () => void;
  /** Still seen, but out of a screen reader's reach: something lies above it. */
  hidden?: boolean;
};

export function RiderMenuDrawer({ onClose, onOpen, onLogOut, hidden = false, ...person }: Props) {
  const { width } = useWindowDimensions();
  const { top, bottom, left } = useSafeAreaInsets();
  return (
    <ToneProvider value={tones.menu}>
      <View aria-hidden={hidden} style={StyleSheet.absoluteFill}>
        <Press label="Dismiss menu" onPress={onClose} dim={[1, 1]} style={styles.scrim} />
        <View
          style={[
            styles.panel,
            {
              width: Math.min(360, width * 0.83),
              paddingTop: top,
              paddingBottom: bottom,
              paddingLeft: left,
            },
          ]}
        >
          <IconButton
            label="Close menu"
            icon="close"
            size={21}
            color={menuColours.muted}
            onPress={onClose}
            style={styles.close}
          />
          <Scroll testID="rider-menu-scroll" contentContainerStyle={styles.column}>
            <Person {...person} />
            <MenuGroup>
              {riderMenuRows.map(({ id, ...row }) => (
                <MenuRow key={id} {...row} last={id === 'referrals'} onPress={() => onOpen(id)} />
              ))}
            </MenuGroup>
            <View style={styles.help}>
              <MenuGroup>
                <MenuRow title="Help & support" icon="help" last onPress={() => onOpen('help')} />
              </MenuGroup>
            </View>
            <View style={styles.freeSpace} />
            <MenuGroup>
              <MenuRow title="Log out" icon="logout" last chevron={false} onPress={onLogOut} />
            </MenuGroup>
          </Scroll>
        </View>
      </View>
    </ToneProvider>
  );
}

type PersonProps = Pick<Props, 'profile' | 'state' | 'onProfile' | 'onRating'>;
function Person({ profile, state, onProfile, onRating }: PersonProps) {
  const loading = state === 'loading';
  const rating = menuRatingLabel(profile?.rating, loading);
  return (
    <View style={styles.person}>
      <View style={styles.who}>
        <View style={styles.photo}>
          <ProfilePhoto
            key={`${profile?.owner} ${profile?.photo}`}
            address={profile?.photo ?? null}
            size={72}
          >
            <Icon name="user" size={39} color="#7383A0" />
          </ProfilePhoto>
        </View>
        <View style={styles.fill}>
          <Press label="View profile" onPress={onProfile}>
            <Txt as="heading" lines={2}>
              {profile?.name ?? (loading ? 'Loading profile…' : 'Your account')}
            </Txt>
            <View style={styles.line}>
              <Txt as="small" color={menuColours.blue}>
                View profile
              </Txt>
              <Icon name="chevron" size={14} color={menuColours.blue} />
            </View>
          </Press>
          <Press
            label={`Your rider rating, ${rating}`}
            hint="Learn about your rating from completed trips"
            onPress={onRating}
            style={styles.line}
          >
            <MenuStar size={19} />
            <Txt as="small" muted={profile?.rating.state === 'RATED'} style={styles.shrink}>
              {rating}
            </Txt>
            <Icon name="info" size={17} color={menuColours.blue} />
          </Press>
        </View>
      </View>
      {state === 'error' ? (
        <Txt as="small" live color="#A14C30">
          {`Couldn’t refresh your profile. ${
            profile ? 'Last loaded information is shown.' : 'Open your rating to retry.'
          }`}
        </Txt>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  shrink: { flexShrink: 1, minWidth: 0 },
  scrim: { ...StyleSheet.absoluteFill, backgroundColor: shared.scrim },
  panel: { flex: 1, backgroundColor: shared.white },
  close: { alignSelf: 'flex-end', marginRight: space.s },
  column: { flexGrow: 1, paddingHorizontal: space.l, paddingBottom: space.l },
  person: { gap: space.s, marginBottom: space.l },
  who: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  photo: {
    width: 72,
    height: 72,
    borderRadius: 36,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#E7EBF2',
  },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 5 },
  help: { marginTop: 28 },
  freeSpace: { flexGrow: 1, minHeight: 32 },
});
