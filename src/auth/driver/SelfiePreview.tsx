import { Image, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Txt } from '../../ui/base/Txt';
import { radius, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { Layer } from '../../ui/layers/Layer';
import { Scroll } from '../../ui/page/Scroll';
import { TextLink } from '../../ui/TextLink';
import { AuthButton } from '../authKit';
import { authStyles } from '../authStyles';
import { AUTH_BLUE } from '../rules';
import type { Selfie } from './driverSelfie';

type Props = { selfie: Selfie | null; onRetake: () => void; onUse: () => void; onCancel: () => void };

export const SelfiePreview = ({ selfie, onRetake, onUse, onCancel }: Props) =>
  selfie ? (
    <Layer label="Preview your selfie" onClose={onCancel}>
      <Preview uri={selfie.uri} onRetake={onRetake} onUse={onUse} />
    </Layer>
  ) : null;

function Preview({ uri, onRetake, onUse }: { uri: string; onRetake: () => void; onUse: () => void }) {
  const { top, bottom } = useSafeAreaInsets();
  return (
    <Scroll
      contentContainerStyle={[styles.page, { paddingTop: top + space.xxl, paddingBottom: bottom + space.xl }]}
    >
      <Txt as="title" header center>
        Preview your selfie
      </Txt>
      <Txt muted center>
        Make sure your face is clear and well lit.
      </Txt>
      <Image source={{ uri }} alt="The photo you took" style={styles.photo} />
      <View style={styles.actions}>
        <AuthButton large title="Use Photo" onPress={onUse} />
        <View style={authStyles.center}>
          <TextLink title="Retake" onPress={onRetake} />
        </View>
      </View>
    </Scroll>
  );
}

/** Why the photo is asked for. */
export const SelfieNote = ({ open, onClose }: { open: boolean; onClose: () => void }) => (
  <Layer kind="dialog" label="Why we need a selfie" open={open} onClose={onClose}>
    <View style={styles.note}>
      <Icon name="info" size={32} color={AUTH_BLUE} />
      <Txt center>A smile is always welcome! This will be your permanent profile display image.</Txt>
      <View style={styles.actions}>
        <AuthButton title="Got it" onPress={onClose} />
      </View>
    </View>
  </Layer>
);

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', paddingHorizontal: 20, gap: space.s },
  photo: { width: '100%', maxWidth: 420, aspectRatio: 1, marginTop: space.m, borderRadius: radius.sheet },
  actions: { alignSelf: 'stretch', marginTop: space.m, gap: space.s },
  note: { alignItems: 'center', padding: space.xl, gap: space.m },
});
