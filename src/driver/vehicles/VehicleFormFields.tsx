import { useState } from 'react';
import { Field } from '../../ui/base/Field';
import { Layer } from '../../ui/layers/Layer';
import { SelectField } from '../../ui/SelectField';
import { SheetHead } from '../../ui/SheetHead';
import type { VehicleOptions } from '../onboarding/papers/vehicleDetails';
import { VehicleChoices } from './VehicleChoices';
import {
  type ChosenField,
  choicesFor,
  type VehicleErrors,
  type VehicleField,
  type VehicleForm,
} from './vehicleForm';

const labels = {
  make: 'Vehicle Make',
  model: 'Vehicle Model',
  colour: 'Vehicle Colour',
  registration_number: 'Registration Number',
  model_year: 'Model Year',
  vehicle_style: 'Vehicle Style',
  passenger_capacity: 'Passenger Seats',
} satisfies Record<VehicleField, string>;

type Props = {
  form: VehicleForm;
  errors: VehicleErrors;
  options: VehicleOptions;
  /** What was entered for one field, whose error is over; `withField` puts it into the form. */
  onChange: (field: VehicleField, value: string) => void;
};

export function VehicleFormFields({ form, errors, options, onChange }: Props) {
  const [sheet, setSheet] = useState<{ of: ChosenField; open: boolean; turn: number }>({
    of: 'make',
    open: false,
    turn: 0,
  });
  const close = () => setSheet({ ...sheet, open: false });
  const title = `Select ${sheet.of.replaceAll('_', ' ')}`;

  const chosen = (of: ChosenField) => (
    <SelectField
      required
      label={labels[of]}
      spoken={`Select ${labels[of]}`}
      value={form[of]}
      placeholder={`Select ${labels[of].toLowerCase()}`}
      error={errors[of]}
      onPress={() => setSheet({ of, open: true, turn: sheet.turn + 1 })}
    />
  );
  return (
    <>
      {chosen('make')}
      {chosen('model')}
      {chosen('colour')}
      <Field
        required
        label={labels.registration_number}
        value={form.registration_number}
        placeholder="e.g. GP XX 123 GP"
        error={errors.registration_number}
        autoCapitalize="characters"
        autoCorrect={false}
        onChangeText={(text) => onChange('registration_number', text)}
      />
      {chosen('model_year')}
      {chosen('vehicle_style')}
      {chosen('passenger_capacity')}
      <Layer kind="sheet" label={title} open={sheet.open} onClose={close}>
        <SheetHead title={title} closeLabel="Close choices" onClose={close} />
        <VehicleChoices
          key={sheet.turn}
          of={sheet.of}
          entries={choicesFor(options, form.make)[sheet.of]}
          value={form[sheet.of]}
          onChoose={(value) => {
            onChange(sheet.of, value);
            close();
          }}
        />
      </Layer>
    </>
  );
}
