import type { Ref } from 'react';
import { SearchPicker } from '../../ui/SearchPicker';
import { SelectField } from '../../ui/SelectField';
import { authColors } from '../authStyles';
import type { Input } from '../inputs';
import { RevealBox } from '../RevealBox';
import { DRIVER_OPERATING_CITIES } from './operatingCities';

const title = 'Choose Primary Operating City';

type BoxProps = { boxRef: Ref<Input>; city: string; error?: string; disabled: boolean; onPress: () => void };

export const CityBox = ({ boxRef, city, ...field }: BoxProps) => (
  <RevealBox ref={boxRef}>
    <SelectField
      {...field}
      label={title}
      value={DRIVER_OPERATING_CITIES.find(({ code }) => code === city)?.label ?? ''}
      placeholder={title}
      red={authColors.error}
    />
  </RevealBox>
);

type PickerProps = {
  visible: boolean;
  selected: string;
  onClose: () => void;
  onSelect: (code: string) => void;
};

export const CityPicker = ({ visible, selected, onClose, onSelect }: PickerProps) => (
  <SearchPicker
    open={visible}
    title="Primary Operating City"
    search="Search supported cities"
    options={DRIVER_OPERATING_CITIES.map(({ code, label }) => ({ id: code, title: label }))}
    value={selected}
    onSelect={onSelect}
    onClose={onClose}
  />
);
