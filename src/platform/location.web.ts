import type { PhoneAddress, PhonePosition } from './location';
import { readPermission } from './permissions.web';

export type { PhoneAddress, PhonePosition };

type Point = { lat: number; lng: number };

const denied = 1;
const churchSquare = { lat: -25.7463, lng: 28.1881 };

/** The local service knows streets around Pretoria only: a desk elsewhere, or one without a position, moves there. */
export async function readPosition(_options?: { quietly?: boolean }): Promise<PhonePosition> {
  const driven = await readDrivenPosition().catch(() => null);
  if (driven) return driven;
  const { coords } = await ask().catch((error: GeolocationPositionError) => {
    if (error.code === denied || knowsItsPlace) throw error;
    return { coords: { latitude: 0, longitude: 0, accuracy: 20, heading: null, speed: null } };
  });
  const { latitude: lat, longitude: lng, accuracy, heading, speed } = coords;
  const far = Math.hypot(lat - churchSquare.lat, lng - churchSquare.lng) > 1;
  return { ...(far ? churchSquare : { lat, lng }), accuracy, heading, speed, takenAt: Date.now() };
}

/** Browsers keep no last position, but find a new one quickly. People who haven't allowed that are not asked now. */
export async function lastPosition(_maxAge: number, _accuracy: number): Promise<PhonePosition | null> {
  return (await readPermission('location')).status === 'granted' ? readPosition() : null;
}

/** A driver at a desk sits in a car that the local service drives. */
async function readDrivenPosition(): Promise<PhonePosition | null> {
  const session = localStorage.getItem('vuro.driver.session.v1');
  if (!session || !location.pathname.startsWith('/driver')) return null;
  return (await call('/local/phone', { user: JSON.parse(session).user.id })).position;
}

/** Whether this browser has ever told where it is; then it will again, however busy it is. */
let knowsItsPlace = false;

/** The browser looks anew each time; only a position that is set by hand bears the time at which it was set. */
function ask(): Promise<{
  coords: Omit<GeolocationCoordinates, 'toJSON' | 'altitude' | 'altitudeAccuracy'>;
}> {
  return new Promise((done, fail) => {
    const found = (position: GeolocationPosition) => {
      knowsItsPlace = true;
      done(position);
    };
    const timeout = knowsItsPlace ? 15_000 : 4000;
    navigator.geolocation.getCurrentPosition(found, fail, { enableHighAccuracy: true, timeout });
  });
}

export const locationIsOn = async () => true;

// Browsers have no geocoder; the local service knows its own streets.
export async function geocode(text: string): Promise<Point[]> {
  return (await call('/local/geocoder', { text })).positions;
}

export async function reverseGeocode({ lat, lng }: Point): Promise<PhoneAddress[]> {
  return (await call('/local/geocoder/reverse', { lat: String(lat), lng: String(lng) })).addresses;
}

async function call(path: string, query: Record<string, string>) {
  const answer = await fetch(`${path}?${new URLSearchParams(query)}`);
  if (!answer.ok) throw new Error('The geocoder does not answer.');
  return answer.json();
}
