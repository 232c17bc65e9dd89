import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { useStoredPhoto } from '../../ui/pictures/useStoredPhoto';
import { TextLink } from '../../ui/TextLink';
import { ProfileGlyph } from './ProfileGlyph';

/** The selfie that the backend holds. Keyed by its address, so that a new one is tried afresh. */
export function SavedPhoto({
  uri,
  disabled,
  onRetake,
}: {
  uri?: string | null;
  disabled: boolean;
  onRetake: () => void;
}) {
  const [failed, setFailed] = useState(false);
  const fail = () => setFailed(true);
  const shown = useStoredPhoto(uri ?? '', fail);
  return (
    <Box border={tones.rider.line} pad={space.m} style={styles.card}>
      <View>
        {shown && !failed ? (
          <Image
            source={{ uri: shown }}
            accessible
            role="img"
            aria-label="Your saved profile photo"
            onError={fail}
            style={styles.photo}
          />
        ) : (
          <View style={[styles.photo, styles.none]}>
            <ProfileGlyph name="user" size={32} color={tones.rider.muted} />
          </View>
        )}
        <View style={styles.badge}>
          <ProfileGlyph name="check" size={12} color={shared.white} />
        </View>
      </View>
      <View style={styles.text}>
        <Txt as="value">Profile photo added</Txt>
        {failed && (
          <Txt as="small" muted>
            Photo preview unavailable
          </Txt>
        )}
      </View>
      <TextLink testID="retake-saved-photo" title="Retake" disabled={disabled} onPress={onRetake} />
    </Box>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center' },
  photo: { width: 56, height: 56, borderRadius: 28, backgroundColor: shared.page },
  none: { alignItems: 'center', justifyContent: 'center', backgroundColor: shared.disabledFill },
  badge: {
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 2,
    borderColor: shared.white,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: shared.good.ink,
  },
  text: { flex: 1 },
});
