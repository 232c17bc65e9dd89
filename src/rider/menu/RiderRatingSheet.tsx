import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Press } from '../../ui/base/Press';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { FundingButton } from '../../ui/kits/FundingButton';
import { MenuNotice, MenuStar, menuColours, RiderMenuHeader } from '../../ui/kits/riderMenuKit';
import { Scroll } from '../../ui/page/Scroll';
import {
  type LoadState,
  menuRatingLabel,
  type RiderMenuProfile,
  type RiderMenuRating,
} from './riderMenuProfile';

type Props = {
  profile: RiderMenuProfile | null;
  state: LoadState;
  onClose: () => void;
  onRetry: () => void;
};

export function RiderRatingSheet({ profile, state, onClose, onRetry }: Props) {
  const { bottom } = useSafeAreaInsets();
  const unavailable = profile?.rating.state === 'UNAVAILABLE';
  const missing = state === 'error' || unavailable;
  const count = countLine(profile?.rating);
  return (
    <ToneProvider value={tones.menu}>
      <View style={styles.layer}>
        <Press label="Dismiss rider rating" onPress={onClose} dim={[1, 1]} style={styles.scrim} />
        <View style={[styles.sheet, { paddingBottom: bottom }]}>
          <View style={styles.grabber} />
          <RiderMenuHeader title="Your rider rating" onBack={onClose} />
          <Scroll
            tabIndex={0}
            testID="rider-rating-scroll"
            style={styles.scroll}
            contentContainerStyle={styles.column}
          >
            <MenuStar size={43} />
            {state === 'loading' && !profile ? (
              <>
                <ActivityIndicator aria-label="Loading" color={menuColours.blue} />
                <Txt muted>Loading your rider rating…</Txt>
              </>
            ) : (
              <>
                <Txt as="display" header center>
                  {menuRatingLabel(profile?.rating)}
                </Txt>
                {count ? (
                  <Txt muted center>
                    {count}
                  </Txt>
                ) : null}
              </>
            )}
            {state === 'error' ? (
              <Txt alert center color="#A14C30">
                {`We couldn’t refresh your rating. ${
                  profile ? 'The last loaded information is shown.' : 'Try again when connected.'
                }`}
              </Txt>
            ) : null}
            {state === 'ready' && unavailable ? (
              <Txt center>Your rating isn’t available right now. Try refreshing it.</Txt>
            ) : null}
            <Txt muted center>
              Drivers rate passengers after completed trips. Your overall score and rating count are shown
              when available.
            </Txt>
            <MenuNotice text="Your rider rating is separate from identity verification. Individual drivers and their ratings are not shown here." />
          </Scroll>
          <View style={styles.foot}>
            {missing ? (
              <FundingButton title="Retry rating" disabled={state === 'loading'} onPress={onRetry} />
            ) : null}
            <FundingButton title="Done" secondary={missing} onPress={onClose} />
          </View>
        </View>
      </View>
    </ToneProvider>
  );
}

function countLine(rating: RiderMenuRating | undefined) {
  if (rating?.state === 'UNRATED') return 'No driver ratings yet';
  if (rating?.state !== 'RATED') return '';
  if (rating.count === undefined) return 'Rating count unavailable';
  return `Based on ${rating.count} ${rating.count === 1 ? 'rating' : 'ratings'}`;
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, justifyContent: 'flex-end' },
  scrim: { ...StyleSheet.absoluteFill, backgroundColor: shared.scrim },
  sheet: {
    maxHeight: '88%',
    width: '100%',
    maxWidth: 640,
    alignSelf: 'center',
    backgroundColor: shared.white,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    overflow: 'hidden',
  },
  grabber: {
    width: 42,
    height: 4,
    marginTop: space.s,
    borderRadius: 2,
    alignSelf: 'center',
    backgroundColor: '#CFD7E5',
  },
  scroll: { flexGrow: 0, flexShrink: 1 },
  column: { alignItems: 'center', gap: space.m, padding: space.l },
  foot: { gap: space.s, padding: space.l, paddingTop: space.s },
});
