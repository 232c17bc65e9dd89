import type { VehicleOptions } from '../onboarding/papers/vehicleDetails';

/** A vehicle as it is being entered. One that continues a draft may carry more, which goes back with the draft. */
export type VehicleForm = {
  make: string;
  model: string;
  colour: string;
  registration_number: string;
  model_year: string;
  vehicle_style: string;
  passenger_capacity: string;
};
export type VehicleField = keyof VehicleForm;
export type VehicleErrors = Partial<Record<VehicleField, string>>;

export const emptyVehicle: VehicleForm = {
  make: '',
  model: '',
  colour: '',
  registration_number: '',
  model_year: '',
  vehicle_style: '',
  passenger_capacity: '',
};

/** A model belongs to its make. */
export const withField = (form: VehicleForm, field: VehicleField, value: string): VehicleForm => ({
  ...form,
  ...(field === 'make' && { model: '' }),
  [field]: value,
});

const makes = [
  'Toyota',
  'Volkswagen',
  'Hyundai',
  'Suzuki',
  'Kia',
  'Nissan',
  'Ford',
  'Mercedes-Benz',
  'BMW',
  'Other',
];
const colours = ['White', 'Black', 'Silver', 'Grey', 'Blue', 'Red', 'Other'];
const styles = ['Sedan', 'Hatchback', 'SUV', 'Bakkie / Pickup', 'MPV', 'Minivan', 'Station Wagon', 'Other'];
const oldest = 1950;
const newest = () => new Date().getFullYear() + 1;
const years = Array.from({ length: newest() - oldest + 1 }, (_, at) => `${newest() - at}`);
const seats = Array.from({ length: 20 }, (_, at) => `${at + 1}`);

const once = (values: string[]) => [...new Set(values)];

/** What can be chosen: the catalogue adds to what is always there. Models are the catalogue's alone. */
export const choicesFor = ({ vehicle_models, vehicle_styles }: VehicleOptions, make: string) => ({
  make: once([...makes, ...vehicle_models.map((each) => each.make)]),
  model: once(
    vehicle_models
      .filter((each) => each.make.toLowerCase() === make.toLowerCase())
      .map(({ model }) => model)
      .sort((one, other) => one.localeCompare(other)),
  ),
  colour: colours,
  model_year: years,
  vehicle_style: once([...styles, ...vehicle_styles.map(({ style_label }) => style_label)]),
  passenger_capacity: seats,
});
export type ChosenField = keyof ReturnType<typeof choicesFor>;

const rules: Record<VehicleField, [passes: (value: string) => boolean, message: string]> = {
  make: [(make) => make.trim() !== '', 'Select a make.'],
  model: [(model) => model.trim() !== '', 'Select a model.'],
  colour: [(colour) => colour.trim() !== '', 'Select a colour.'],
  registration_number: [
    (plate) => /^[A-Z0-9 -]{4,15}$/.test(plate.trim().toUpperCase()),
    'Enter a valid registration number.',
  ],
  model_year: [
    (year) => Number.isInteger(Number(year)) && Number(year) >= oldest && Number(year) <= newest(),
    'Select a valid model year.',
  ],
  vehicle_style: [(style) => style !== '', 'Select a vehicle style.'],
  passenger_capacity: [(count) => seats.includes(count), 'Select passenger capacity (excluding the driver).'],
};

/** A message for each field that can't be sent as it is. */
export const validate = (form: VehicleForm): VehicleErrors =>
  Object.fromEntries(
    Object.entries(rules)
      .filter(([field, [passes]]) => !passes(form[field as VehicleField]))
      .map(([field, [, message]]) => [field, message]),
  );

/** As it is sent. */
export const normalise = (form: VehicleForm) => ({
  make: form.make.trim(),
  model: form.model.trim(),
  colour: form.colour.trim(),
  registration_number: form.registration_number.trim().replace(/\s+/g, ' ').toUpperCase(),
  model_year: Number(form.model_year),
  vehicle_style: form.vehicle_style,
  passenger_capacity: Number(form.passenger_capacity),
});
