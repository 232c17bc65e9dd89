import { Image, StyleSheet, View } from 'react-native';
import { shared, tones } from '../../ui/base/tokens';
import { ProfileGlyph } from './ProfileGlyph';

/** What the step is about: the place for a face, the face itself, or this phone. */
export function ProfilePicture({
  stage,
  reviewUri,
  size,
}: {
  stage: 'photo' | 'review' | 'device';
  reviewUri?: string;
  size: number;
}) {
  // Large enough to judge whether the face is clear.
  const side = stage === 'review' ? size * 1.4 : size;
  const circle = [styles.circle, { width: side, height: side, borderRadius: side / 2 }];
  if (stage === 'review') {
    return (
      <Image
        source={{ uri: reviewUri }}
        accessible
        role="img"
        aria-label="Review your captured photo"
        style={[styles.photo, circle]}
      />
    );
  }
  if (stage === 'device') {
    return (
      <View style={[circle, { backgroundColor: shared.info.fill }]}>
        <ProfileGlyph name="fingerprint" size={size * 0.66} />
      </View>
    );
  }
  return (
    <View style={[circle, styles.place]}>
      <ProfileGlyph name="user" size={size * 0.7} />
      <View style={styles.badge}>
        <ProfileGlyph name="camera" size={20} color={shared.white} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  circle: { alignSelf: 'center', alignItems: 'center', justifyContent: 'center' },
  photo: { backgroundColor: shared.page },
  place: { borderWidth: 2, borderStyle: 'dashed', borderColor: tones.rider.accent },
  badge: {
    position: 'absolute',
    right: 2,
    bottom: 2,
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: tones.rider.accent,
  },
});
