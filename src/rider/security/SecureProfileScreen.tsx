import { useEffect, useEffectEvent, useRef } from 'react';
import { Linking } from 'react-native';
import { supportEmail } from '../../core/support';
import { openAppSettings } from '../../platform/settings';
import { useBack } from '../../ui/layers/useBack';
import { LiveSelfie } from '../../ui/pictures/LiveSelfie';
import { DeviceEmailRecoveryScreen } from './DeviceEmailRecoveryScreen';
import { ProfileDialog } from './ProfileDialog';
import { SecureProfileView } from './SecureProfileView';
import { type SecureProfileProps, useSecureProfile } from './useSecureProfile';

type Props = SecureProfileProps & {
  onSignOut: () => void;
  onExistingTrips?: () => void;
  /** Gets the screen's answer to a back press, for a host with a back button of its own. */
  onBackHandler?: (handler: (() => boolean) | null) => void;
};

/** What stands between a new rider and the first ride: a live selfie, and a phone that is linked to the account. */
export function SecureProfileScreen({ onSignOut, onExistingTrips, onBackHandler, ...props }: Props) {
  const profile = useSecureProfile(props);
  const { page, showDialog } = profile;
  const recoveryBusy = useRef(false);

  const back = () => profile.goBack(recoveryBusy.current);
  useBack(back);
  const answerBack = useEffectEvent(back);
  const offerBack = useEffectEvent((handler: (() => boolean) | null) => onBackHandler?.(handler));
  useEffect(() => {
    offerBack(() => answerBack());
    return () => offerBack(null);
  }, []);

  if (page.recovering) {
    return (
      <DeviceEmailRecoveryScreen
        api={props.api}
        onVerified={profile.recovered}
        onBack={profile.endRecovery}
        onBusy={(busy) => {
          recoveryBusy.current = busy;
        }}
      />
    );
  }
  const { photo, device } = page.setup;
  const close = () => showDialog(null);
  return (
    <>
      <SecureProfileView
        state={page.state}
        photoUri={photo.url}
        photoSaved={photo.status === 'SAVED'}
        reviewUri={page.capture?.picture.uri}
        reason={page.reason}
        busy={page.busy}
        recoveryRequired={device.recovery_required}
        onCamera={profile.openCamera}
        onRetake={profile.openCamera}
        onUsePhoto={profile.savePhoto}
        onDevice={profile.enableDevice}
        onSettings={profile.openSettings}
        onRecovery={profile.recoverDevice}
        onRefresh={profile.refresh}
        onHelp={() => showDialog('help')}
        onSignOut={onSignOut}
        onExistingTrips={onExistingTrips}
      />
      {page.cameraOpen && (
        <LiveSelfie
          quality={0.55}
          onTaken={profile.pictureTaken}
          onClose={profile.closeCamera}
          onFail={profile.noPicture}
        />
      )}
      {page.dialog === 'help' && (
        <ProfileDialog
          title="Help with profile setup"
          text={`Contact ${supportEmail}.\n\nKeep passwords, codes and phone passcodes private.`}
          close="Close"
          action="Write an email"
          onClose={close}
          onAction={() => {
            close();
            Linking.openURL(`mailto:${supportEmail}`).catch(() => {});
          }}
        />
      )}
      {page.dialog === 'camera' && (
        <ProfileDialog
          title="Camera access is off"
          text="Allow camera access in phone settings to retake your photo."
          close="Keep saved photo"
          action="Open settings"
          onClose={close}
          onAction={() => {
            close();
            openAppSettings().catch(() => {});
          }}
        />
      )}
    </>
  );
}
