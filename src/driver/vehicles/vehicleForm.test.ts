import { vehicleOptions } from '../onboarding/papers/vehicleDetails';
import {
  choicesFor,
  normalise,
  type VehicleField,
  type VehicleForm,
  validate,
  withField,
} from './vehicleForm';

const polo: VehicleForm = {
  make: 'Volkswagen',
  model: ' Polo ',
  colour: 'White',
  registration_number: ' gp  ab 123',
  model_year: '2024',
  vehicle_style: 'Hatchback',
  passenger_capacity: '4',
};
const nextYear = new Date().getFullYear() + 1;

test.each<[VehicleField, string[], string[]]>([
  ['make', ['Other'], ['', ' ']],
  [
    'registration_number',
    ['ab12', 'AB-12 CD GP', 'AB  12  CD  123'],
    ['AB1', 'AB  12  CD  1234', 'AB.12', 'AB_12'],
  ],
  ['model_year', ['1950', `${nextYear}`], ['', '1949', `${nextYear + 1}`, '2020.5']],
  ['passenger_capacity', ['1', '20'], ['0', '21', '05', ' 5', '']],
])('%s takes %j and not %j', (field, good, bad) => {
  for (const value of good) expect(validate({ ...polo, [field]: value })).toEqual({});
  for (const value of bad) expect(Object.keys(validate({ ...polo, [field]: value }))).toEqual([field]);
});

test('what is sent is tidy, and holds nothing else that a draft carried', () => {
  expect(normalise({ ...polo, vin: '1' } as VehicleForm)).toEqual({
    make: 'Volkswagen',
    model: 'Polo',
    colour: 'White',
    registration_number: 'GP AB 123',
    model_year: 2024,
    vehicle_style: 'Hatchback',
    passenger_capacity: 4,
  });
});

test('the catalogue adds makes and styles, and its models fit the make in any letters', () => {
  const catalogue = vehicleOptions({
    vehicle_models: [
      { make: 'TOYOTA', model: 'Yaris' },
      { make: 'Toyota', model: 'Corolla' },
      { make: 'Toyota', model: 'Yaris' },
      { make: 'Honda', model: 'Jazz' },
    ],
    vehicle_styles: [{ style_label: 'SUV' }, { style_label: 'Panel Van' }],
  });
  const { make, model, vehicle_style } = choicesFor(catalogue, 'Toyota');
  expect(make.slice(-3)).toEqual(['Other', 'TOYOTA', 'Honda']);
  expect(model).toEqual(['Corolla', 'Yaris']);
  expect(vehicle_style.slice(-2)).toEqual(['Other', 'Panel Van']);
});

test('another make, even the same one again, asks for the model anew', () => {
  expect(withField(polo, 'make', 'Volkswagen').model).toBe('');
});
