import * as v from 'valibot';
import { listOf } from '../../../core/answers';
import type { Answer } from '../../../core/apiClient';
import type { OnboardingState } from '../onboardingState';
import { FALLBACK_VEHICLE_STYLES } from './vehicleStyles';

const schema = v.looseObject({
  vehicle_models: listOf(v.looseObject({ make: v.string(), model: v.string() })),
  vehicle_styles: listOf(v.looseObject({ style_label: v.string() })),
});
export type VehicleOptions = v.InferOutput<typeof schema>;
export const vehicleOptions = (answer: Answer): VehicleOptions => v.parse(schema, answer);
export const noOptions = vehicleOptions({});

/** A vehicle as it is being typed. */
export type VehicleForm = {
  make: string;
  model: string;
  year: string;
  seats: string;
  colour: string;
  plate: string;
  style: string;
};
export const vehicleForm = ({ vehicle }: OnboardingState): VehicleForm => ({
  make: vehicle?.make ?? '',
  model: vehicle?.model ?? '',
  year: String(vehicle?.model_year ?? ''),
  seats: String(vehicle?.passenger_capacity ?? ''),
  colour: vehicle?.colour ?? '',
  plate: vehicle?.registration_number ?? '',
  style: vehicle?.vehicle_style ?? '',
});

/** What can be chosen for each field; the driver types where nothing can. */
export const choicesFor = (
  { vehicle_models, vehicle_styles }: VehicleOptions,
  make: string,
  year = new Date().getFullYear(),
) => ({
  make: once(vehicle_models.map((each) => each.make)).sort(),
  model: once(vehicle_models.filter((each) => !make || each.make === make).map(({ model }) => model)),
  year: Array.from({ length: 31 }, (_, at) => String(year + 1 - at)),
  seats: Array.from({ length: 12 }, (_, at) => String(at + 1)),
  style: once(
    vehicle_styles.length > 0
      ? vehicle_styles.map(({ style_label }) => style_label)
      : [...FALLBACK_VEHICLE_STYLES],
  ),
});
const once = (values: string[]) => [...new Set(values)];

/** As it is sent, or null while something is missing. */
export function vehicleBody(form: VehicleForm) {
  const { year, seats, ...texts } = form;
  const [make, model, colour, plate, style] = [
    texts.make,
    texts.model,
    texts.colour,
    texts.plate,
    texts.style,
  ].map((text) => text.trim());
  if (!make || !model || !colour || !plate || !style || !/^\d{4}$/.test(year) || !seats) return null;
  return {
    make,
    model,
    model_year: Number(year),
    passenger_seats: Number(seats),
    colour,
    registration_plate: plate,
    vehicle_style: style,
  };
}
