import type { Ref } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { FieldTexts } from '../../ui/base/Field';
import { Press } from '../../ui/base/Press';
import { shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { TextLink } from '../../ui/TextLink';
import { authColors } from '../authStyles';
import type { Input } from '../inputs';
import { RevealBox } from '../RevealBox';
import { AUTH_BLUE } from '../rules';
import type { Selfie } from './driverSelfie';

type Props = {
  boxRef: Ref<Input>;
  selfie: Selfie | null;
  error?: string;
  disabled: boolean;
  onTake: () => void;
  onWhy: () => void;
};

export function SelfieBox({ boxRef, selfie, error, disabled, onTake, onWhy }: Props) {
  return (
    <RevealBox ref={boxRef} style={styles.box}>
      <View>
        <View style={[styles.frame, error ? styles.wrong : null]}>
          {selfie ? (
            <Image source={{ uri: selfie.uri }} alt="Your selfie" style={styles.photo} />
          ) : (
            <Icon name="user" size={52} color={tones.rider.muted} />
          )}
        </View>
        <View style={styles.badge}>
          <Icon name="camera" size={18} color={shared.white} />
        </View>
      </View>
      <View style={styles.row}>
        <TextLink title={selfie ? 'Retake Selfie' : 'Take Selfie'} onPress={onTake} disabled={disabled} />
        <Press label="Why we need a selfie" onPress={onWhy} style={styles.why}>
          <Icon name="info" color={AUTH_BLUE} />
        </Press>
      </View>
      <FieldTexts error={error} red={authColors.error} />
    </RevealBox>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', gap: space.xs },
  frame: {
    width: 116,
    height: 116,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 58,
    borderWidth: 2,
    borderColor: AUTH_BLUE,
    backgroundColor: authColors.pale,
    overflow: 'hidden',
  },
  wrong: { borderColor: authColors.error },
  photo: { width: '100%', height: '100%' },
  badge: {
    position: 'absolute',
    right: 0,
    bottom: 2,
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
    borderWidth: 2,
    borderColor: shared.white,
    backgroundColor: AUTH_BLUE,
  },
  // The info button hangs over, so that the link stands in the middle under the photo.
  row: { flexDirection: 'row', alignItems: 'center', marginLeft: 44 },
  why: { alignItems: 'center' },
});
