import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { LayerHost } from '../../ui/layers/LayerHost';
import { vehicleOptions } from '../onboarding/papers/vehicleDetails';
import { VehicleFormFields } from './VehicleFormFields';
import { emptyVehicle, withField } from './vehicleForm';

const options = vehicleOptions({ vehicle_models: [{ make: 'Toyota', model: 'Corolla' }] });
function Form() {
  const [form, setForm] = useState({ ...emptyVehicle, make: 'Toyota' });
  return (
    <VehicleFormFields
      form={form}
      errors={{}}
      options={options}
      onChange={(field, value) => setForm(withField(form, field, value))}
    />
  );
}
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

test('a model that the catalogue lacks is typed, and no search outlives its list', async () => {
  await render(
    <LayerHost>
      <Form />
    </LayerHost>,
  );
  await press('Select Vehicle Model');
  await fireEvent.changeText(screen.getByLabelText('Search choices'), 'GR 86 ');
  expect(screen.queryByText('Corolla')).toBeNull();
  await press('Use this model');
  expect(screen.getByText('GR 86')).toBeVisible();

  await press('Select Vehicle Make');
  await fireEvent.changeText(screen.getByLabelText('Search choices'), 'ford');
  await press('Close choices');
  await press('Select Vehicle Colour');
  await press('Silver');
  await press('Select Vehicle Model');
  await press('Other model…');
  expect(screen.queryByLabelText('Search choices')).toBeNull();
  expect(screen.getByRole('button', { name: 'Use this model' })).toBeDisabled();
});
