import * as v from 'valibot';
import { flag, itemsOf, listOf, readAnswer, text } from '../../core/answers';

const vehicleSchema = v.looseObject({
  id: v.string(),
  make: text,
  model: text,
  plate: text,
  /** Shown as the backend words it. With "Needs correction", the driver is led to the vehicle's papers. */
  status: text,
  selectable: flag,
  illustration_tier_code: text,
});
export type PreferenceVehicle = v.InferOutput<typeof vehicleSchema>;

const preferencesSchema = v.looseObject({
  /** The one that the driver drives now. */
  vehicle_id: text,
  vehicles: v.pipe(v.array(v.unknown()), itemsOf(vehicleSchema)),
  /** The categories that it is approved for. */
  tiers: listOf(v.looseObject({ code: v.string(), name: text })),
  /** May hold categories of other vehicles, which stay as they are. */
  disabled_tiers: v.array(v.string()),
  pet_friendly_enabled: v.fallback(v.boolean(), false),
  auto_accept_enabled: v.fallback(v.boolean(), false),
  can_change_vehicle: flag,
  destination_filter_active: flag,
});
export type DriverPreferences = v.InferOutput<typeof preferencesSchema>;
export type PreferenceTier = DriverPreferences['tiers'][number];
/** What the driver changes on the page, until it is saved. */
export type PreferenceChoices = Pick<
  DriverPreferences,
  'disabled_tiers' | 'pet_friendly_enabled' | 'auto_accept_enabled'
>;

export const readPreferences = (answer: unknown) => readAnswer(preferencesSchema, answer);

const documentSchema = v.looseObject({
  document_type: v.string(),
  document_status: text,
  expires_at: text,
  rejection_reason: text,
});
export type VehicleDocumentEntry = v.InferOutput<typeof documentSchema>;
export const readDocuments = (answer: unknown) =>
  readAnswer(v.looseObject({ documents: listOf(documentSchema) }), answer).documents;

export const fromData = (data: DriverPreferences): PreferenceChoices => ({
  disabled_tiers: data.disabled_tiers,
  pet_friendly_enabled: data.pet_friendly_enabled,
  auto_accept_enabled: data.auto_accept_enabled,
});

const sorted = ({ disabled_tiers, ...rest }: PreferenceChoices) =>
  JSON.stringify([[...disabled_tiers].sort(), rest.pet_friendly_enabled, rest.auto_accept_enabled]);
export const isEdited = (saved: PreferenceChoices, choices: PreferenceChoices) =>
  sorted(saved) !== sorted(choices);

export const isOn = ({ disabled_tiers }: PreferenceChoices, { code }: PreferenceTier) =>
  !disabled_tiers.includes(code);

export const withTier = (choices: PreferenceChoices, code: string, on: boolean): PreferenceChoices => {
  const others = choices.disabled_tiers.filter((each) => each !== code);
  return { ...choices, disabled_tiers: on ? others : [...others, code] };
};

const names: Partial<Record<string, string>> = {
  PREMIUM: 'Luxury',
  XL_LUXURY: 'XL Luxury',
  XXL_LUXURY: 'XXL Luxury',
};
export const tierLabel = ({ code, name }: PreferenceTier) => names[code] ?? name ?? code;

export const vehicleName = (vehicle: PreferenceVehicle | undefined) =>
  [vehicle?.make, vehicle?.model].filter(Boolean).join(' ');
