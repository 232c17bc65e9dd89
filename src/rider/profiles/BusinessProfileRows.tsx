import { View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { RadioMark } from '../../ui/Check';
import { Icon } from '../../ui/Icon';
import { walletColours } from '../../ui/kits/walletKit';
import { profileBookable, type RideProfile } from './rideProfile';
import type { RideProfilesProps } from './rideProfilesProps';

type Props = Pick<RideProfilesProps, 'snapshot' | 'choice' | 'canChoose' | 'onChoice'> & {
  profiles: readonly RideProfile[];
};

/** The businesses that can pay for the rider, to choose one of them. */
export const BusinessProfileRows = ({ profiles, snapshot, choice, canChoose, onChoice }: Props) =>
  profiles.length === 0 ? null : (
    <View role="radiogroup" aria-label="Business profiles">
      <Box border={walletColours.line} pad={0} gap={0} round={14} style={{ overflow: 'hidden' }}>
        {profiles.map((profile, at) => {
          const paysNow = profile.id === snapshot.selectedId;
          return (
            <Press
              key={profile.id}
              role="radio"
              label={`Choose business profile ${profile.name}`}
              value={`${allowed(profile)}${paysNow ? ', selected profile' : ''}`}
              checked={profile.id === choice}
              disabled={!canChoose || !profileBookable(profile)}
              onPress={() => onChoice(profile.id)}
              style={{
                flexDirection: 'row',
                alignItems: 'center',
                justifyContent: 'flex-start',
                gap: space.m,
                padding: 14,
                borderTopWidth: at === 0 ? 0 : 1,
                borderTopColor: walletColours.line,
                backgroundColor: profile.id === choice ? '#F8FBFF' : undefined,
              }}
            >
              <RadioMark on={profile.id === choice} />
              <Icon name="work" size={22} color={walletColours.blue} />
              <View style={{ flex: 1 }}>
                <Txt style={{ fontWeight: '600' }}>{profile.name}</Txt>
                <Txt as="small" muted>
                  {allowed(profile)}
                </Txt>
                {paysNow ? (
                  <Txt as="small" color={walletColours.blue}>
                    Selected profile
                  </Txt>
                ) : null}
              </View>
            </Press>
          );
        })}
      </Box>
    </View>
  );

function allowed(profile: RideProfile) {
  if (!profileBookable(profile)) return 'Booking unavailable';
  const [now, later] = [profile.permissions.includes('BOOK_NOW'), profile.permissions.includes('SCHEDULE')];
  if (now && later) return 'Immediate and scheduled rides for you';
  return now ? 'Immediate rides for you' : 'Scheduled rides for you';
}
