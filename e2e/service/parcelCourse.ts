import './inMemory.ts';
import { randomUUID } from 'node:crypto';
import { routes as bookerRoutes } from '../../service/features/courier.ts';
import { routes as deskRoutes } from '../../service/features/desk/parcels.ts';
import { routes as accountRoutes } from '../../service/features/driver/accountDeletion.ts';
import { routes as driverRoutes } from '../../service/features/driver/parcels.ts';
import { routes as registrationRoutes } from '../../service/features/driver/registration.ts';
import { routes as driverSupportRoutes } from '../../service/features/driver/support.ts';
import { routes as jobRoutes } from '../../service/features/jobs.ts';
import { routes as pushRoutes } from '../../service/features/push.ts';
import { routes as riderSupportRoutes } from '../../service/features/riderSupport.ts';
import { routes as shareRoutes } from '../../service/features/rideShare.ts';
import { nextPushes } from '../../service/pushes.ts';
import { openSession } from '../../service/sessions.ts';
import { report } from '../../service/trip/duty.ts';
import { type Job, jobs, type User } from '../../service/world.ts';
import { courierFormBody } from '../../src/courier/form.ts';
import { door, driverAt, goOn, person } from './rideCourse.ts';

// Whole deliveries by the service's calls, with the amounts that both people would see.

const routes = [
  ...bookerRoutes,
  ...driverRoutes,
  ...accountRoutes,
  ...deskRoutes,
  ...shareRoutes,
  ...jobRoutes,
  ...pushRoutes,
  ...riderSupportRoutes,
  ...driverSupportRoutes,
  ...registrationRoutes,
];
// biome-ignore lint/suspicious/noExplicitAny: Each call has its own answer, and the app's readers check them.
type Answer = any;

/** What the service answers this person, without a network in between. */
export function ask(user: User, call: string, id = '', json: object = {}): Answer {
  const [method, path] = call.split(' ');
  const paths = [`/v1/courier/${path}`, `/v1/${path}`, `/local/${path}`];
  const found = routes.find((each) => each.method === method && paths.includes(each.path));
  if (!found) throw new Error(`Nobody answers ${call}.`);
  return found.handle({
    params: { id },
    query: new URLSearchParams(),
    headers: { authorization: `Bearer ${openSession(user).session.access_token}` },
    origin: '',
    bytes: Buffer.from(''),
    json: { ...json },
  });
}

/** Registers a phone of this person; gives what has come for it since it was last asked. */
export function pushesTo(user: User) {
  const expoPushToken = `phone of ${user.id}`;
  ask(user, 'POST mobile/push-installations', '', {
    installationId: randomUUID(),
    installationSecret: randomUUID(),
    appRole: 'rider',
    projectId: 'vuro',
    expoPushToken,
    platform: 'android',
    appVersion: '1',
  });
  return () => nextPushes(expoPushToken);
}

export const parcel = (payer: 'SENDER' | 'RECIPIENT') =>
  courierFormBody(
    {
      tier: 'CAR_COURIER',
      payer,
      passengers: 0,
      pickup: { ...door, address: 'Church Square' },
      destination: { lat: -25.7477, lng: 28.1948, address: 'State Theatre' },
      sender: 'Thandi Mokoena',
      senderPhone: '+27 82 555 0101',
      recipient: 'Jo Nkosi',
      recipientPhone: '+27 82 555 0102',
      description: 'A box of books',
      weight: '900',
    },
    randomUUID(),
  );

/** The booker accepts the price, and a courier is looked for. */
export function book(booker: User, payer: 'SENDER' | 'RECIPIENT') {
  const { preview } = ask(booker, 'POST previews', '', parcel(payer));
  const { quote } = ask(booker, 'POST fixed-quotes', '', {
    request_id: randomUUID(),
    preview_id: preview.id,
    expected_amount_cents: preview.fare.total_cents,
    expected_return_fee_cents: preview.fare.return_terms.return_fee_cents,
    consent_version: acceptedTerms,
  });
  const body = {
    fixed_quote_id: quote.id,
    request_id: randomUUID(),
    consent_version: 'VURO_COURIER_CASH_TEST_BOOKING_V1',
  };
  const { job } = ask(booker, 'POST bookings', '', body);
  return { preview, quote, body, job: jobs.get(job.id) as Job };
}
const acceptedTerms = 'VURO_COURIER_FIXED_FARE_RETURN_V1';

/** A parcel that its driver has just been given, or carries already. */
export function carried(payer: 'SENDER' | 'RECIPIENT') {
  const area = randomUUID();
  const driver = driverAt(area, 1);
  const booker = person('RIDER', area);
  const { job } = book(booker, payer);
  while (!job.start_pin_verified_at) goOn(job);
  const to = (name: string, json: object = {}) =>
    ask(driver, `POST driver/jobs/:id/${name}`, job.id, { request_id: randomUUID(), ...json });
  if (payer === 'SENDER') to('confirm-cash', cash(job.quoted_total_cents));
  goOn(job);
  report(driver, { lat: job.dropoff_lat, lng: job.dropoff_lng, accuracy_meters: 5 });
  return { driver, booker, job, to, status: () => ask(driver, 'GET jobs/:id/cash-status', job.id) };
}

export const cash = (expected_amount_cents: number) => ({
  expected_amount_cents,
  cash_received: true,
  confirmation_version: 'VURO_COURIER_CASH_RECEIPT_V1',
});
