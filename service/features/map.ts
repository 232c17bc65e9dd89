import { maxValue, minValue, number, object, optional, picklist, pipe, string } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { Content, route } from '../core/router.ts';
import { carsAround } from '../map/cars.ts';
import { library, stylesheet } from '../map/library.ts';
import { mapStyle } from '../map/style.ts';
import { tile } from '../map/tiles.ts';
import { checkToken, token } from '../map/token.ts';
import { forRiders, forUsers } from '../sessions.ts';
import { fixOf, isFree } from '../trip/duty.ts';
import { makeTrip, setTripSpeed } from '../trip/made.ts';
import { type User, users } from '../world.ts';

const degrees = (most: number) => pipe(number(), minValue(-most), maxValue(most));
const place = object({ lat: degrees(90), lng: degrees(180), address: optional(string(), 'Made-up address') });
const Trip = object({
  rider_user_id: string(),
  driver_user_id: string(),
  pickup: place,
  destination: place,
  job_status: optional(
    picklist([
      'DRIVER_ASSIGNED',
      'DRIVER_EN_ROUTE',
      'DRIVER_ARRIVED',
      'WAITING_FOR_VERIFICATION',
      'IN_PROGRESS',
    ]),
    'DRIVER_EN_ROUTE',
  ),
  speed: optional(pipe(number(), minValue(0)), 1),
});

/** Who could take a ride now, as roughly as riders may know. */
const freeCars = ({ area }: User) =>
  [...users.values()].flatMap((driver) => {
    const free = driver.role === 'DRIVER' && !driver.local && driver.area === area && isFree(driver);
    const fix = free && fixOf(driver);
    const rough = (degrees: number) => Math.round(degrees * 2000) / 2000;
    return fix ? [{ lat: rough(fix.lat), lng: rough(fix.lng), count: 1 }] : [];
  });

export const routes = [
  forUsers('GET', '/v1/mobile/map-config', () => ({ available: true, public_token: token })),

  forRiders('GET', '/v1/rider/nearby-drivers', ({ user, query }) => {
    const [lat, lng] = [Number(query.get('lat') ?? Number.NaN), Number(query.get('lng') ?? Number.NaN)];
    const around = read(place, { lat, lng }, 'INVALID_LOCATION');
    const expires_at = timestamp(now() + 45_000);
    // The service's own drivers come to riders who are alone; those of a test meet only each other.
    const cars = [...freeCars(user), ...(user.area ? [] : carsAround(around, now()))];
    return { positions: cars.map((car) => ({ ...car, expires_at })) };
  }),

  // For trying the map: a trip that is under way, and how fast its car goes. A parked car has speed 0.
  route('POST', '/local/trips', ({ json }) => ({ job: makeTrip(read(Trip, json, 'INVALID_TRIP')) })),
  route('POST', '/local/trips/:id/speed', ({ params, json }) => {
    setTripSpeed(params.id, read(Trip.entries.speed, json.speed));
    return {};
  }),

  // From here on the service stands in for the map vendor, under the vendor's paths.
  route('GET', '/mapbox-gl-js/:version/mapbox-gl.js', () => new Content('text/javascript', library())),
  route('GET', '/mapbox-gl-js/:version/mapbox-gl.css', () => new Content('text/css', stylesheet())),
  route('GET', '/styles/v1/mapbox/:style', ({ params, query, origin }) => {
    checkToken(query);
    const style = mapStyle(params.style, origin, token);
    if (!style) throw new Refusal(404, 'NOT_FOUND');
    return new Content('application/json', JSON.stringify(style));
  }),
  route('GET', '/v4/vuro.streets/:z/:x/:file', ({ params, query }) => {
    checkToken(query);
    const [z, x, y] = [Number(params.z), Number(params.x), Number.parseInt(params.file, 10)];
    if (!(z >= 0 && z <= 14 && x >= 0 && x < 2 ** z && y >= 0 && y < 2 ** z))
      throw new Refusal(404, 'NOT_FOUND');
    return new Content('application/x-protobuf', tile(z, x, y), 'public, max-age=3600');
  }),
];
