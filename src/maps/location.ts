import { AppState } from 'react-native';
import { type Point, validPoint } from '../core/records/trip';
import { positionTime, serviceNow } from '../core/serviceTime';
import { within } from '../core/within';
import { geocode, type PhoneAddress, readPosition, reverseGeocode } from '../platform/location';
import { askPermission, type Permission, readPermission } from '../platform/permissions';
import { type MapPoint, ownPosition } from './mapPoint';

/** One good position; sent to the backend as it is. */
export type LocationFix = MapPoint & {
  accuracy_meters: number;
  heading_degrees: number | null;
  speed_mps: number | null;
};

export type NamedPlace = { point: Point; name: string; subtitle: string };

const longestWait = 18_000;
const oldest = 20_000;
const roughest = 100;

/** Asks people to let the app see where they are; `quietly`, not again once they have refused. */
async function permission(quietly = false): Promise<Permission> {
  const known = quietly ? await readPermission('location') : null;
  const now = known?.status === 'denied' ? known : await askPermission('location');
  if (now.status !== 'granted') {
    throw new Error('Allow location access in phone settings to use this feature.');
  }
  return now;
}

/**
 * Where the phone is now. Every failure's message is the sentence for the user. What nobody pressed a button for, such
 * as the reports of a driver's position, asks `quietly`.
 */
export async function currentFix({ quietly = false } = {}): Promise<LocationFix> {
  const { precise } = await permission(quietly);
  const { lat, lng, accuracy, heading, speed, takenAt } = await inTime(phonePosition(quietly));
  if (serviceNow() - positionTime(takenAt) > oldest || AppState.currentState !== 'active') {
    throw new Error('A fresh location is needed while this app is open.');
  }
  if (accuracy === null || !(accuracy <= roughest)) {
    if (!precise)
      throw new Error('VURO has only your approximate position. Allow precise location in phone settings.');
    throw new Error('GPS accuracy is too low. Move to a clearer area and refresh your location.');
  }
  const known = (value: number | null) => (value !== null && value >= 0 ? value : null);
  return {
    lat,
    lng,
    accuracy_meters: accuracy,
    heading_degrees: known(heading),
    speed_mps: known(speed),
  };
}

/** Where exact positions are off, Android would ask for them at every reading, all through a ride: once will do. */
let asked = false;

/** Somebody who says no to exact positions is still found, only less exactly. */
function phonePosition(quietly: boolean) {
  const asks = !quietly && !asked;
  asked ||= asks;
  return readPosition({ quietly: !asks })
    .catch(() => readPosition({ quietly: true }))
    .catch(() => {
      // The phone's own words are for developers.
      throw new Error(
        'Your phone can’t tell where you are. Make sure that its location services are on, then try again.',
      );
    });
}

const inTime = <T>(reading: Promise<T>) =>
  within(longestWait, reading, () => {
    throw new Error('A fresh GPS position is taking too long. Move outside and try again.');
  });

/** On some phones a geocoder that fails never says so. */
const lookupTime = 6000;
const addressesAt = (point: MapPoint) => within<PhoneAddress[]>(lookupTime, reverseGeocode(point), () => []);
const placesCalled = (text: string) => within<MapPoint[]>(lookupTime, geocode(text), () => []);

export async function reversePlace(point: MapPoint): Promise<string> {
  const [found] = await addressesAt(point);
  if (!found) throw new Error('No address was found for this place.');
  const line = joined([streetLine(found) || found.name, found.district, found.city, found.region]);
  if (!line) throw new Error('Name this place or add a landmark.');
  return line;
}

const namingTime = 1800;

/** A name for the phone's own position, never late and never missing. */
export const reverseAddress = (fix: MapPoint): Promise<string> =>
  within(namingTime, reversePlace(fix), () => ownPosition).catch(() => ownPosition);

/** The search worked and found no place. Its text is for people; those of other failures are the phone's own. */
export class NothingFound extends Error {}

export async function findPlaces(text: string): Promise<Point[]> {
  const query = text.trim();
  if (query.length < 3) return [];
  const found = await placesCalled(query);
  if (!found.length) throw new NothingFound('No matching location was found. Try a more complete address.');
  return named(found, query);
}

/** Phones find the same place several times, a few steps apart. */
async function named(found: MapPoint[], query: string): Promise<Point[]> {
  const places = await Promise.all(
    found.slice(0, 5).map(async ({ lat, lng }) => {
      const address = await reversePlace({ lat, lng }).catch(() => query);
      return { lat, lng, address };
    }),
  );
  return places.filter(({ address }, at) => places.findIndex((other) => other.address === address) === at);
}

/** For a rider who changes the way during the ride. Each failure says how to go on. */
export async function suggestPlaces(text: string): Promise<Point[]> {
  const query = text.trim();
  const found = await placesCalled(query);
  if (!found.length) {
    throw new Error('No matching address was found. Try a suburb and street, or choose a map pin.');
  }
  const places = (await named(found, query)).filter(validPoint);
  if (!places.length) throw new Error('These places could not be located. Choose a map pin instead.');
  return places;
}

export async function findNamedPlaces(text: string): Promise<NamedPlace[]> {
  const query = text.trim();
  if (query.length < 3) return [];
  const found = await placesCalled(query);
  if (!found.length) {
    throw new Error('No matching place was found. Try a more complete place or address name.');
  }
  const places = await Promise.all(found.slice(0, 6).map((point) => nameOf(point, query)));
  const byPosition = new Map<string, NamedPlace>();
  for (const place of places) {
    const key = `${place.point.lat.toFixed(5)}:${place.point.lng.toFixed(5)}`;
    if (!byPosition.has(key)) byPosition.set(key, place);
  }
  return [...byPosition.values()];
}

async function nameOf({ lat, lng }: MapPoint, query: string): Promise<NamedPlace> {
  const [found] = await addressesAt({ lat, lng }).catch(() => []);
  const street = found ? streetLine(found) : '';
  const name = found?.name?.trim() || street || query;
  const ownStreet = street.toLowerCase() === name.toLowerCase() ? '' : street;
  const details = joined([ownStreet, found?.district, found?.city, found?.region]);
  const address = details ? `${name}, ${details}` : name;
  return { point: { lat, lng, address }, name, subtitle: details || address };
}

const streetLine = ({ streetNumber, street }: PhoneAddress) =>
  [streetNumber, street].filter(Boolean).join(' ').trim();

/** One line without gaps and repetitions. */
const joined = (parts: (string | null | undefined)[]) =>
  [...new Set(parts.filter((part) => part?.trim()))].join(', ');
