import { useWindowDimensions, View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { IconTile } from '../../ui/IconTile';
import { walletColours } from '../../ui/kits/walletKit';
import { Pill } from '../../ui/Pill';
import { Fact, Ticked } from './factsKit';
import { profilePermissionLabels, type RideProfile } from './rideProfile';

export const SelectedBadge = () => (
  <View>
    <Pill icon="check" text="Selected" />
  </View>
);

export const profileIcon = ({ kind }: RideProfile) => (kind === 'BUSINESS' ? 'work' : 'user');

/** Who travels, who pays, and what a profile allows. */
export function RideProfileSummary({ profile, selected }: { profile: RideProfile; selected?: boolean }) {
  const { fontScale } = useWindowDimensions();
  return (
    <Box border={walletColours.line}>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.m }}>
        <IconTile icon={profileIcon(profile)} size={44} />
        <View style={{ flexGrow: 1, flexShrink: 1, flexBasis: 130 * fontScale }}>
          <Txt as="heading" header>
            {profile.name}
          </Txt>
          <Txt as="small" muted>
            {profile.kind === 'BUSINESS' ? 'Existing business profile' : 'Your original rider profile'}
          </Txt>
        </View>
        {selected ? <SelectedBadge /> : null}
      </View>
      <Fact name="Travelling" value="You" />
      <Fact name="Paying profile" value={profile.name} />
      <Txt as="small" muted>
        Permissions
      </Txt>
      <Ticked texts={profile.permissions.map((permission) => profilePermissionLabels[permission])} />
      {profile.permissions.length === 0 ? <Txt>No ride permissions are available.</Txt> : null}
    </Box>
  );
}
