import { useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { SelectField } from '../../../ui/SelectField';
import { TextLink } from '../../../ui/TextLink';
import { FormField, PickerModal } from '../kit';
import { useLoad } from '../useLoad';
import {
  choicesFor,
  noOptions,
  type VehicleForm,
  type VehicleOptions,
  vehicleOptions,
} from './vehicleDetails';

const pickers = {
  make: 'Make',
  model: 'Model',
  year: 'Year Model',
  seats: 'Passenger seats',
  style: 'Vehicle style',
};
type Choice = keyof typeof pickers;

type Props = { api: ApiClient; form: VehicleForm; onChange: (change: Partial<VehicleForm>) => void };

/** The details of a vehicle: chosen from the catalogue, or typed where it has none. */
export function VehicleFields({ api, form, onChange }: Props) {
  const loaded = useLoad(async () => vehicleOptions(await api.request('/v1/driver/onboarding/options')));
  // A list that arrives late takes no field away from somebody who is typing in it.
  const [kept, setKept] = useState<VehicleOptions | null>(null);
  const options = kept ?? loaded.data ?? noOptions;
  const choices = choicesFor(options, form.make);
  const [manualStyle, setManualStyle] = useState(false);
  const [picker, setPicker] = useState<{ of: Choice; open: boolean }>({ of: 'make', open: false });

  const chosen = (of: Choice, label: string, placeholder: string, helper?: string) => (
    <SelectField
      label={label}
      value={form[of]}
      placeholder={placeholder}
      helper={helper}
      onPress={() => setPicker({ of, open: true })}
    />
  );
  const typed = (of: keyof VehicleForm, label: string, placeholder: string) => (
    <FormField
      label={label}
      value={form[of]}
      placeholder={placeholder}
      autoCapitalize={of === 'plate' ? 'characters' : 'words'}
      onChangeText={(text) => {
        if (of === 'make' || of === 'model') setKept(options);
        onChange({ [of]: text });
      }}
    />
  );

  return (
    <>
      {choices.make.length > 0 ? chosen('make', 'Make', 'Select make') : typed('make', 'Make', 'Enter make')}
      {choices.model.length > 0
        ? chosen('model', 'Model', 'Select model')
        : typed('model', 'Model', 'Enter model')}
      {chosen('year', 'Year Model', 'Select year', 'Eligible years depend on category.')}
      {chosen('seats', 'Passenger seats (excluding driver)', 'Select number')}
      {typed('colour', 'Colour', 'Enter colour')}
      {typed('plate', 'Registration plate', 'e.g. ABC 123 GP')}
      {manualStyle
        ? typed('style', 'Vehicle style', 'Enter vehicle style')
        : chosen('style', 'Vehicle style', 'Select vehicle style')}
      {manualStyle ? null : (
        <TextLink
          title="Other style? Enter manually"
          onPress={() => {
            setManualStyle(true);
            onChange({ style: '' });
          }}
        />
      )}
      <PickerModal
        visible={picker.open}
        title={pickers[picker.of]}
        searchable={picker.of !== 'year' && picker.of !== 'seats'}
        values={choices[picker.of].map((value) => ({ value, label: value }))}
        selected={form[picker.of]}
        onClose={() => setPicker({ ...picker, open: false })}
        onSelect={(value) =>
          onChange(picker.of === 'make' ? { make: value, model: '' } : { [picker.of]: value })
        }
      />
    </>
  );
}
