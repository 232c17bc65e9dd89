/*
 * Keeps what a driver wants: the kinds of ride, the vehicle to drive and the destination to head
 * for. Routes that change something save first and then answer with the whole state read afresh,
 * so the phone needs no second call. `wishes` builds that state for preferences and
 * `destinationSettings` for destinations. The list of vehicles joins those the preferences know
 * with those never approved.
 */
import { findVehicle, needsCorrection, neverApproved, sentBack } from '../../onboarding/ownVehicles.ts';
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
import type { User } from '../../world.ts';

/**
 * Starts from the vehicles in the preferences, changes the status of refused ones, and puts the
 * never approved ones after them. The other preferences pass through untouched.
 */
const wishes = (driver: User) => {
  const { vehicles, ...more } = preferencesOf(driver);
  // The vehicle was approved once. Its driver has changed something since, and that was refused.
  const isRefused = ({ id }: { id: string }) => findVehicle(driver, id).status === 'REJECTED';
  // A refused vehicle is copied before its status changes, so the correction shows in the answer
  // without being written into the preferences.
  const known = vehicles.map((each) => (isRefused(each) ? { ...each, status: needsCorrection } : each));
  return { ...more, vehicles: [...known, ...neverApproved(driver)] };
};

// Which rides a driver wants, and where the driver wants to end up.
export const routes = [
  forDrivers('GET', '/v1/driver/preferences/v2', ({ user }) => wishes(user)),
  forDrivers('PUT', '/v1/driver/preferences/v2', ({ user, json }) => {
    // Saving must come before `wishes`, which would otherwise answer with the old choice. The same
    // holds for each change below.
    savePreferences(user, json);
    return wishes(user);
  }),
  forDrivers('PUT', '/v1/driver/preferences/v2/vehicle', ({ user, json }) => {
    chooseVehicle(user, json.vehicle_id);
    return wishes(user);
  }),
  // A vehicle that broke down is inspected before it drives again.
  forDrivers('GET', '/v1/driver/vehicles/:id/documents', ({ user, params: { id } }) => {
    // This entry isn't a stored paper. It is made up for the answer while the vehicle waits for
    // its review, and stands ahead of the papers that were sent back.
    const review = { document_type: 'VEHICLE_INSPECTION', document_status: 'Under review' };
    return { documents: [...(waitsForReview(id) ? [review] : []), ...sentBack(user, id)] };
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
    // The place's id comes from the query string, and is null when the call leaves it out.
    removePlace(user, params.kind, query.get('id'));
    return destinationSettings(user);
  }),
  forDrivers('PUT', '/v1/driver/destination/automatic-home', ({ user, json }) => {
    goHomeByItself(user, json);
    return destinationSettings(user);
  }),
];
