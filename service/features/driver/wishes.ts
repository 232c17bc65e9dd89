import { Refusal } from '../../core/refusal.ts';
import { forDrivers } from '../../sessions.ts';
import {
  chooseDestination,
  destinationRoute,
  destinationSettings,
  dropDestination,
  goHomeByItself,
  removePlace,
  savePlace,
} from '../../trip/destination.ts';
import { chooseVehicle, preferencesOf, savePreferences } from '../../trip/preferences.ts';
import { waitsForReview } from '../../trip/vehicleReviews.ts';
import { garageOf } from '../../trip/vehicles.ts';

// Which rides a driver wants, and where the driver wants to end up.
export const routes = [
  forDrivers('GET', '/v1/driver/preferences/v2', ({ user }) => preferencesOf(user)),
  forDrivers('PUT', '/v1/driver/preferences/v2', ({ user, json }) => {
    savePreferences(user, json);
    return preferencesOf(user);
  }),
  forDrivers('PUT', '/v1/driver/preferences/v2/vehicle', ({ user, json }) => {
    chooseVehicle(user, json.vehicle_id);
    return preferencesOf(user);
  }),
  // Papers of an approved vehicle were all accepted; one that broke down has to be looked at.
  forDrivers('GET', '/v1/driver/vehicles/:id/documents', ({ user, params: { id } }) => {
    if (!garageOf(user).some((vehicle) => vehicle.id === id)) throw new Refusal(404, 'VEHICLE_NOT_FOUND');
    const review = { document_type: 'VEHICLE_INSPECTION', document_status: 'Under review' };
    return { documents: waitsForReview(id) ? [review] : [] };
  }),

  forDrivers('GET', '/v1/driver/destination', ({ user }) => destinationSettings(user)),
  forDrivers('GET', '/v1/driver/destination/route', ({ user }) => destinationRoute(user)),
  forDrivers('PUT', '/v1/driver/destination/active', ({ user, json }) => {
    chooseDestination(user, json);
    return destinationSettings(user);
  }),
  forDrivers('DELETE', '/v1/driver/destination/active', ({ user }) => {
    dropDestination(user);
    return destinationSettings(user);
  }),
  forDrivers('PUT', '/v1/driver/destination/place/:kind', ({ user, params, json }) => {
    savePlace(user, params.kind, json);
    return destinationSettings(user);
  }),
  forDrivers('DELETE', '/v1/driver/destination/place/:kind', ({ user, params, query }) => {
    removePlace(user, params.kind, query.get('id'));
    return destinationSettings(user);
  }),
  forDrivers('PUT', '/v1/driver/destination/automatic-home', ({ user, json }) => {
    goHomeByItself(user, json);
    return destinationSettings(user);
  }),
];
