/*
 * Supplies the `ride` fixture: a cash job that a rider has booked and a driver who can carry it,
 * both acting through HTTP calls with their own token and without a page. The rider logs in with a
 * password, the driver also needs a mailed code; then a quote is turned into a job before the test
 * body runs. The job is handed over unaccepted, and the test moves it on with `step`. Signing in a
 * driver, wrapping a person and reading pushes are exported for use without a ride.
 */
import { randomUUID } from 'node:crypto';
import type { APIRequestContext } from '@playwright/test';
import { test as base, expect } from './fixtures.ts';

export type Person = {
  id: string;
  email: string;
  session: object;
  /**
   * Posts when `data` is given and gets otherwise. An empty object counts as given, so `{}` makes
   * a POST without fields.
   */
  call: (path: string, data?: object) => Promise<Answer>;
};
// biome-ignore lint/suspicious/noExplicitAny: the service's answers as they come
type Answer = any;
export type Ride = {
  id: string;
  rider: Person;
  driver: Person & { password: string };
  step: (name: string, data?: object) => Promise<Answer>;
};

export const pickup = { lat: -25.7479, lng: 28.1881 };
export const destination = { lat: -25.7579, lng: 28.2081 };
export const nearby = {
  lat: -25.7399,
  lng: 28.1801,
  accuracy_meters: 8,
  heading_degrees: null,
  speed_mps: null,
};
/**
 * The ordered places reuse `pickup` and `destination`, so a driver who reports those points stands
 * exactly where the job expects it.
 */
export const way = {
  service_code: 'RIDE',
  passenger_count: 2,
  pickup_lat: pickup.lat,
  pickup_lng: pickup.lng,
  pickup_address: 'Church Square · Pretoria Central',
  dropoff_lat: destination.lat,
  dropoff_lng: destination.lng,
  dropoff_address: '12 Jorissen Street · Sunnyside',
};

/** A ride that a rider has asked for, and a driver who takes it. */
export const test = base.extend<{ ride: Ride }>({
  ride: async ({ request, account, mail }, use) => {
    const rider = person(
      request,
      await (await request.post('/v1/auth/login', { data: await account('rider') })).json(),
    );
    const driver = await signedInDriver({ request, account, mail });

    // The job refers to its quote by id, so the quote has to come first.
    const { quote } = await rider.call('/v1/quotes', { ...way, vehicle_tier_code: 'ECONOMY' });
    const { job } = await rider.call('/v1/jobs', { quote_id: quote.id, payment_method: 'CASH' });
    await use({
      id: job.id,
      rider,
      driver,
      async step(name, data = {}) {
        // Any name but `accept` becomes the last part of the job's path. The default `{}` keeps it
        // a POST.
        if (name !== 'accept') return driver.call(`/v1/driver/jobs/${job.id}/${name}`, data);
        // Going online near the pickup comes before asking for offers. The poll waits until
        // exactly one offer is there, then the list is read once more for its id: accepting goes
        // by the offer's id, not the job's.
        await driver.call('/v1/driver/go-online', nearby);
        const offers = async () => (await driver.call('/v1/driver/offers')).offers;
        await expect.poll(offers).toHaveLength(1);
        return driver.call(`/v1/driver/offers/${(await offers())[0].id}/accept`, data);
      },
    });
  },
});

/**
 * Digs the fixtures' type out of `base`: the third parameter of the test function is the body, and
 * the body's first parameter holds the fixtures.
 */
type Tools = Parameters<Parameters<typeof base>[2]>[0];
/** A driver who has signed in, with the password. */
export async function signedInDriver({
  request,
  account,
  mail,
}: Pick<Tools, 'request' | 'account' | 'mail'>) {
  const { email, password } = await account('driver');
  const start = await request.post('/v1/auth/driver/login/start', { data: { email, password } });
  // The challenge token ties the mailed code to this login, so both go into the second call. The
  // mail is read only after the start call.
  const { challenge_token } = await start.json();
  const { code } = await mail(email);
  const login = await request.post('/v1/auth/driver/login/verify', { data: { challenge_token, code } });
  return { ...person(request, await login.json()), password };
}

/** Somebody who has signed in, without an app. */
export function person(request: APIRequestContext, { user, session }: Answer): Person {
  const headers = { authorization: `Bearer ${session.access_token}` };
  return {
    id: user.id,
    email: user.email,
    session: { user, ...session },
    // The token is fixed when the person is made, and a call never renews it. A failed answer ends
    // the test with the path and the body in the message.
    async call(path, data) {
      const answer = await (data ? request.post(path, { headers, data }) : request.get(path, { headers }));
      expect(answer.ok(), `${path}: ${await answer.text()}`).toBe(true);
      return answer.json();
    },
  };
}

/** Registers a phone with the app closed; gives what has come for it since it was last asked. */
export async function pushesTo(request: APIRequestContext, person: Person, appRole: 'rider' | 'driver') {
  // The token is built from the person's id, so two people never read each other's pushes, while
  // two registrations of one person share a token.
  const expoPushToken = `ExponentPushToken[${person.id}]`;
  await person.call('/v1/mobile/push-installations', {
    installationId: randomUUID(),
    installationSecret: randomUUID(),
    appRole,
    projectId: 'vuro',
    expoPushToken,
    platform: 'android',
    appVersion: '1',
  });
  return async () =>
    (await (await request.get('/local/pushes/next', { params: { token: expoPushToken } })).json()).pushes;
}

export { expect };
