import { useBack } from '../../ui/layers/useBack';
import { LiveSelfie } from '../../ui/pictures/LiveSelfie';
import { CityPicker } from './CityPicker';
import { DriverEmailStep } from './DriverEmailStep';
import { DriverFormStep } from './DriverFormStep';
import { SelfieNote, SelfiePreview } from './SelfiePreview';
import {
  type DriverRegistration,
  type DriverRegistrationScreenProps,
  useDriverRegistration,
} from './useDriverRegistration';

/** Where a new driver's account begins; another address to verify begins anew. */
export const DriverRegistrationScreen = (props: DriverRegistrationScreenProps) => (
  <Registration key={props.initialVerificationEmail} {...props} />
);

function Registration(props: DriverRegistrationScreenProps) {
  const registration = useDriverRegistration(props);
  useBack(() => {
    if (!registration.busy || registration.state.step === 'verify') props.onBackToLogin();
  });
  return <DriverRegistrationView registration={registration} />;
}

export function DriverRegistrationView({ registration }: { registration: DriverRegistration }) {
  const { state, update, type } = registration;
  const close = () => update({ open: null });
  return (
    <>
      {state.step === 'form' ? (
        <DriverFormStep registration={registration} />
      ) : (
        <DriverEmailStep registration={registration} />
      )}
      {state.open === 'camera' ? (
        <LiveSelfie
          quality={0.9}
          onTaken={registration.keepPicture}
          onClose={close}
          onFail={registration.noPicture}
        />
      ) : null}
      <SelfiePreview
        selfie={state.captured}
        onRetake={() => void registration.takeSelfie()}
        onUse={registration.chooseSelfie}
        onCancel={() => update({ captured: null })}
      />
      <SelfieNote open={state.open === 'selfieNote'} onClose={close} />
      <CityPicker
        visible={state.open === 'cities'}
        selected={state.form.city}
        onClose={close}
        onSelect={(city) => {
          type({ city }, 'city');
          close();
        }}
      />
    </>
  );
}
