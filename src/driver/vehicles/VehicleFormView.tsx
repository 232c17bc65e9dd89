import type { ReactNode } from 'react';
import { Image, StyleSheet } from 'react-native';
import { Locked } from '../../ui/base/Locked';
import { Notice } from '../../ui/base/Notice';
import { Progress } from '../../ui/base/Progress';
import { Txt } from '../../ui/base/Txt';
import { radius, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { DriverAction, DriverPanel } from '../../ui/kits/driverKit';
import { useStoredPhoto } from '../../ui/pictures/useStoredPhoto';
import type { VehicleOptions } from '../onboarding/papers/vehicleDetails';
import type { VehicleFormState } from './useVehicleForm';
import { VehicleFormFields } from './VehicleFormFields';

type Props = {
  entered: Pick<
    VehicleFormState,
    'form' | 'errors' | 'vehicle' | 'picture' | 'busy' | 'preparing' | 'sent' | 'uncertain' | 'onChange'
  > & { choosePhoto: () => void };
  options: VehicleOptions;
  /** What keeps it from being saved, and the way on. */
  problem?: ReactNode;
  onSave: () => void;
  onDraft: () => void;
};

export function VehicleFormView({ entered, options, problem, onSave, onDraft }: Props) {
  const { busy, preparing, sent, uncertain, vehicle } = entered;
  const picture = useStoredPhoto(entered.picture);
  return (
    <>
      <DriverPanel blue>
        <Txt as="heading" header>
          Add a Vehicle
        </Txt>
        <Txt muted>
          Enter your vehicle details to register it on your Vuro driver account. Approval is required before
          the vehicle can be used for trips.
        </Txt>
      </DriverPanel>
      <Txt as="value">Step 1 · Vehicle details</Txt>
      <Locked on={busy || uncertain}>
        <VehicleFormFields
          form={entered.form}
          errors={entered.errors}
          options={options}
          onChange={entered.onChange}
        />
        <Txt as="small" muted>
          Passenger capacity excludes the driver.
        </Txt>
        <DriverPanel>
          <Txt as="value">Vehicle image (optional)</Txt>
          {picture ? (
            <Image source={{ uri: picture }} resizeMode="contain" aria-hidden style={styles.picture} />
          ) : (
            <Icon name="car" size={64} color={tones.driver.accent} />
          )}
          <DriverAction
            title={preparing ? 'Preparing…' : 'Choose representative photo'}
            secondary
            busy={preparing}
            onPress={entered.choosePhoto}
          />
          <Txt as="small" muted>
            This representative photo is saved privately with your vehicle. Formal approval photos are
            collected separately during vehicle documentation.
          </Txt>
        </DriverPanel>
      </Locked>
      <Notice icon="info" text="Next step: Upload your vehicle documents for approval." />
      {sent === null ? null : <Progress part={sent} label="Sent" />}
      {problem}
      <DriverAction
        title={busy ? 'Saving…' : 'Continue to Vehicle Documents'}
        busy={busy}
        disabled={uncertain || preparing}
        onPress={onSave}
      />
      <DriverAction
        title="Save as Draft"
        secondary
        disabled={busy || uncertain || preparing || vehicle !== null}
        onPress={onDraft}
      />
    </>
  );
}

const styles = StyleSheet.create({
  picture: { width: '100%', height: 170, borderRadius: radius.m },
});
