import * as v from 'valibot';
import { flag, listOf, number, readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { isStoredPhoto } from '../../core/photoAddress';

const vehicleEntries = {
  id: v.string(),
  /** Only the owner may change it. */
  owner_user_id: text,
  make: text,
  model: text,
  colour: text,
  registration_number: text,
  model_year: number,
  /** The driver's own seat not counted. */
  passenger_capacity: number,
  vehicle_style: text,
  /** An older name of the style. */
  vehicle_class: text,
  image_url: text,
  vehicle_status: text,
  /** Between the vehicle and this driver. */
  link_status: text,
  can_go_online: flag,
};
const vehicle = v.looseObject(vehicleEntries);
export type PortalVehicle = v.InferOutput<typeof vehicle>;

const draft = v.looseObject({
  id: v.string(),
  details: v.fallback(v.record(v.string(), v.unknown()), {}),
  image_url: text,
  image_path: text,
});
export type VehicleDraft = v.InferOutput<typeof draft>;

const list = v.looseObject({ vehicles: listOf(vehicle), drafts: listOf(draft) });
export type VehicleList = v.InferOutput<typeof list>;
export const vehiclesPath = '/v1/driver/portal/phase/vehicles';
export const readVehicles = async (api: ApiClient): Promise<VehicleList> =>
  readAnswer(list, await api.request(vehiclesPath));

const document = v.looseObject({
  id: v.string(),
  document_type: text,
  photo_view: text,
  provider: text,
  document_status: text,
  expires_at: text,
  file_available: flag,
  file_name: text,
  mime_type: text,
  rejection_reason: text,
  created_at: text,
  uploaded_at: text,
});
export type VehicleDocument = v.InferOutput<typeof document>;

const review = v.looseObject({
  vehicle: v.fallback(v.nullish(v.looseObject({ ...vehicleEntries, vin: text })), undefined),
  documents: listOf(document),
  /** What the service counts as missing, by names of its own; absent where it doesn't say. */
  missing: v.fallback(v.nullish(v.array(v.string())), undefined),
  last_submission: v.optional(v.unknown()),
});
export type VehicleReview = v.InferOutput<typeof review>;
export const reviewPath = (id: string) => `/v1/driver/portal/vehicle-review/${encodeURIComponent(id)}`;
export const readVehicleReview = async (api: ApiClient, id: string): Promise<VehicleReview> =>
  readAnswer(review, await api.request(reviewPath(id)));

export const vehicleName = ({ make, model }: Pick<PortalVehicle, 'make' | 'model'>) =>
  [make, model].filter(Boolean).join(' ');
export const vehicleStyle = ({ vehicle_style, vehicle_class }: PortalVehicle) =>
  vehicle_style || vehicle_class || '';
/** Only the company's own pictures are loaded. */
export const vehiclePicture = ({ image_url }: Pick<PortalVehicle, 'image_url'>) =>
  isStoredPhoto(image_url) ? (image_url ?? '') : '';
