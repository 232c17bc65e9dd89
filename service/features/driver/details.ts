import { vehicleOptions } from '../../onboarding/catalogue.ts';
import { changeDocument, saveLicence, savePayout, saveVehicle } from '../../onboarding/details.ts';
import { findDocument } from '../../onboarding/documents.ts';
import { forDrivers } from '../../sessions.ts';

const path = '/v1/driver/onboarding';

export const routes = [
  forDrivers('PATCH', `${path}/documents/:id/metadata`, ({ user, params, json }) => {
    changeDocument(user, findDocument(user, 'DRIVER_DOCUMENT', params.id), json);
    return {};
  }),
  forDrivers('PATCH', `${path}/vehicle-documents/:id/metadata`, ({ user, params, json }) => {
    changeDocument(user, findDocument(user, 'VEHICLE_DOCUMENT', params.id), json);
    return {};
  }),
  forDrivers('PUT', `${path}/licence-details`, ({ user, json }) => {
    saveLicence(user, json);
    return {};
  }),
  forDrivers('GET', `${path}/options`, () => vehicleOptions),
  forDrivers('PUT', `${path}/vehicle`, ({ user, json }) => saveVehicle(user, json)),
  forDrivers('PUT', `${path}/payout-invoicing`, ({ user, json }) => {
    savePayout(user, json);
    return {};
  }),
];
