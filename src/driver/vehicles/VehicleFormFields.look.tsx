import { useState } from 'react';
import { View } from 'react-native';
import { ToneProvider } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import type { Looks } from '../../ui/look/Stage';
import { Page } from '../../ui/page/layout';
import { noOptions } from '../onboarding/papers/vehicleDetails';
import { VehicleChoices } from './VehicleChoices';
import { VehicleFormFields } from './VehicleFormFields';
import { emptyVehicle, type VehicleErrors, validate, withField } from './vehicleForm';

function Form({ errors }: { errors: VehicleErrors }) {
  const [form, setForm] = useState({ ...emptyVehicle, make: 'Toyota' });
  return (
    <ToneProvider value={tones.driver}>
      <Page>
        <VehicleFormFields
          form={form}
          errors={errors}
          options={noOptions}
          onChange={(field, value) => setForm(withField(form, field, value))}
        />
      </Page>
    </ToneProvider>
  );
}
const choices = { value: '', onChoose: () => undefined };

export default {
  begun: <Form errors={{}} />,
  refused: <Form errors={validate({ ...emptyVehicle, make: 'Toyota' })} />,
  'no models': (
    <View style={{ flex: 1 }}>
      <VehicleChoices {...choices} of="model" entries={[]} />
    </View>
  ),
  colours: (
    <View style={{ flex: 1 }}>
      <VehicleChoices {...choices} of="colour" entries={['White', 'Black', 'Silver']} value="Black" />
    </View>
  ),
} satisfies Looks;
