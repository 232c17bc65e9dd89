import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import type { Picture } from '../../platform/files/picture';
import { askPermission } from '../../platform/permissions';
import { openAppSettings } from '../../platform/settings';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { useAsk } from '../../ui/layers/useAsk';
import { LiveSelfie } from '../../ui/pictures/LiveSelfie';
import { useStoredPhoto } from '../../ui/pictures/useStoredPhoto';
import { previewAddress } from '../files/documents';
import type { HeldFile } from '../files/fileDesk';
import { AccountDetails } from './AccountDetails';
import { InfoBox, PrimaryButton, SecondaryButton } from './kit';
import type { OnboardingState } from './onboardingState';
import type { DocumentStepProps } from './papers/stepProps';
import { ScreenShell } from './ScreenShell';
import { useLoad } from './useLoad';
import { useStep } from './useStep';

type Props = DocumentStepProps & { onSignOut?: () => void };

/** The driver's photo has to be taken anew. */
export function AccountCorrectionScreen({ api, state, onBack, onDone, onSignOut }: Props) {
  const [selfie, setSelfie] = useState<HeldFile | null>(null);
  const [camera, setCamera] = useState(false);
  const step = useStep(api, 'ACCOUNT');
  const { run, setError } = step;
  const ask = useAsk();

  // Without it, the place of the photo stays empty.
  const current = useLoad(async () =>
    previewAddress(await api.request('/v1/driver/onboarding/selfie/preview', 'POST', {})),
  );

  async function takeSelfie() {
    const permission = await askPermission('camera').catch(() => null);
    if (permission?.status === 'granted') return setCamera(true);
    const answer = await ask({
      title: 'Camera access is off',
      text: 'Enable camera access in your device settings to take your profile photo. Your application details will stay saved.',
      answers: [
        { id: 'settings', title: 'Open Settings' },
        { id: 'later', title: 'Not now' },
      ],
    });
    if (answer === 'settings') await openAppSettings();
  }

  const keep = (picture: Picture) => {
    setCamera(false);
    setError('');
    setSelfie({ ...picture, fileName: `driver-selfie-${Date.now()}.jpg` });
  };

  const save = () =>
    run(async () => {
      if (!selfie) return;
      await step.sendDocument('SELFIE', 'SELFIE', selfie);
      await onDone();
    });

  return (
    <>
      <AccountCorrectionView
        state={state}
        photo={useStoredPhoto(selfie?.uri ?? current.data ?? '')}
        taken={selfie !== null}
        busy={step.busy}
        error={step.error}
        onBack={onBack}
        onTake={() => void takeSelfie()}
        onSave={() => void save()}
        onSignOut={onSignOut}
      />
      {camera ? (
        <LiveSelfie
          quality={0.92}
          onTaken={keep}
          onClose={() => setCamera(false)}
          onFail={(reason) => {
            setCamera(false);
            setError(reason);
          }}
        />
      ) : null}
    </>
  );
}

type ViewProps = {
  state: OnboardingState;
  photo: string;
  taken: boolean;
  busy: boolean;
  error: string;
  onBack: () => void;
  onTake: () => void;
  onSave: () => void;
  onSignOut?: () => void;
};

export function AccountCorrectionView({ state, photo, taken, busy, error, ...press }: ViewProps) {
  const { onboarding_profile } = state;
  const note = onboarding_profile?.selfie_review_note;
  return (
    <ScreenShell
      title="Profile Photo"
      subtitle="Update your permanent Driver profile photo when Vuro has requested a change."
      onBack={press.onBack}
      logsOut={Boolean(press.onSignOut)}
      error={error}
      saving={busy}
      footer={
        <PrimaryButton
          title={busy ? 'Saving…' : 'Save new selfie'}
          busy={busy}
          disabled={!taken}
          onPress={press.onSave}
        />
      }
    >
      {note ? (
        <Notice mood="warn" icon="alert">
          <Txt as="value" color={shared.warn.ink}>
            Change requested
          </Txt>
          <Txt as="small" color={shared.warn.ink}>
            {note}
          </Txt>
        </Notice>
      ) : null}
      <View style={styles.photo}>
        <View>
          <View style={styles.frame}>
            {photo ? (
              <Image
                source={{ uri: photo }}
                accessible
                role="img"
                aria-label="Your profile photo"
                style={styles.picture}
              />
            ) : (
              <Icon name="user" size={60} color={tones.rider.muted} />
            )}
          </View>
          <View style={styles.badge}>
            <Icon name="camera" size={18} color={shared.white} />
          </View>
        </View>
        <SecondaryButton
          title={taken ? 'Retake selfie' : 'Take selfie'}
          disabled={busy}
          onPress={press.onTake}
        />
      </View>
      <InfoBox>A smile is always welcome! This will be your permanent profile display image.</InfoBox>
      <AccountDetails profile={state.profile} city={onboarding_profile?.primary_operating_city_label} />
      {press.onSignOut ? <SecondaryButton title="Log out" onPress={press.onSignOut} /> : null}
    </ScreenShell>
  );
}

const styles = StyleSheet.create({
  photo: { alignItems: 'center', gap: space.m },
  frame: {
    width: 148,
    height: 148,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 74,
    backgroundColor: shared.info.fill,
    overflow: 'hidden',
  },
  picture: { width: '100%', height: '100%' },
  badge: {
    position: 'absolute',
    right: 4,
    bottom: 4,
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
    borderWidth: 2,
    borderColor: shared.white,
    backgroundColor: tones.rider.accent,
  },
});
