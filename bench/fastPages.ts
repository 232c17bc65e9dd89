import { setTimeout as pause } from 'node:timers/promises';
import { type APIRequestContext, type Browser, request as playwright } from '@playwright/test';
import { destination, nearby, type Person, person, pickup, way } from '../e2e/rides.ts';
import { metric, open, serve, signIn } from './benchPages.ts';

export type Service = Awaited<ReturnType<typeof serveFast>>;
export type FastPage = Awaited<ReturnType<typeof openFast>>;

/** A service whose clock goes with a page's. */
export const serveFast = (app: 'app' | 'empty') => serve(app, '--import', followClock);

const followClock = `data:text/javascript,${encodeURIComponent(
  'const now = Date.now; let ahead = 0; Date.now = () => now() + ahead;' +
    'process.on("message", (at) => { ahead = at - now(); }).on("disconnect", process.exit);',
)}`;

/** A page whose time passes as fast as its answers come. */
export async function openFast(
  browser: Browser,
  service: Service,
  role: 'rider' | 'driver',
  session: string,
) {
  const { page, cdp, close } = await open(browser, 1);
  // A busy machine takes its time to draw the first map.
  page.setDefaultTimeout(120_000);
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation({ latitude: pickup.lat, longitude: pickup.lng, accuracy: 8 });
  await page.addInitScript(([key, saved]) => localStorage.getItem(key) ?? localStorage.setItem(key, saved), [
    `vuro.${role}.session.v1`,
    session,
  ] as const);
  // The browser notes for each request the calls that led to it, which takes time. After `await null` there is only
  // one.
  await page.addInitScript(() => {
    const send = fetch;
    globalThis.fetch = async (...call) => {
      await null;
      return send(...call);
    };
  });
  let calls = 0;
  const waiting = new Set<object>();
  page.on('request', (call) => waiting.add(call));
  const over = (call: object) => {
    calls += 1;
    waiting.delete(call);
  };
  page.on('requestfinished', over).on('requestfailed', over);
  await page.clock.install();
  await page.goto(`${service.address}/${role}/`);

  return {
    page,
    /** The app gives up on a map that takes 20 seconds of its clock to load, so time goes on only once it is drawn. */
    async mapDrawn() {
      await page.locator('iframe').filter({ visible: true }).first().waitFor();
      await page.getByText('Loading map…').filter({ visible: true }).waitFor({ state: 'hidden' });
      if (await page.getByText('Retry map').filter({ visible: true }).count()) throw new Error('No map');
    },
    /** From here on, time passes in `pass` alone: a busy machine gives the app no more to do than an idle one. */
    async holdClock() {
      await page.clock.pauseAt(await page.evaluate(() => Date.now() + 600_000));
    },
    /** Each answer arrives before time goes on: the app gives up on those that take 20 seconds of its clock. */
    async pass(seconds: number, step: number, each = async () => {}) {
      const before = calls;
      const spent = await metric(cdp, 'TaskDuration');
      const drawn = await metric(cdp, 'LayoutCount');
      for (let passed = 0; passed < seconds; passed += step) {
        service.tell(await page.evaluate((ahead) => Date.now() + ahead, step * 1000));
        await each();
        await page.clock.fastForward(step * 1000);
        for (let wait = 0; waiting.size && wait < 1000; wait += 1) await pause(2);
      }
      return {
        spent: ((await metric(cdp, 'TaskDuration')) - spent) * 1000,
        calls: calls - before,
        drawn: (await metric(cdp, 'LayoutCount')) - drawn,
      };
    },
    async end() {
      await close();
      service.stop();
    },
  };
}

/** A rider's app on the road, with the map on show. */
export async function openRide(browser: Browser) {
  const service = await serveFast('app');
  const ride = await setOut(service);
  const { page, pass, mapDrawn, holdClock, end } = await openFast(browser, service, 'rider', ride.session);
  // By then, the home has found its place on the screen.
  await mapDrawn();
  await page.getByText('Ride in progress').first().click();
  await page.getByRole('heading', { name: 'On your way' }).waitFor();
  await mapDrawn();
  await holdClock();
  return { page, pass, ride, end: () => Promise.all([end(), ride.end()]) };
}

/** A ride on its way, with its driver at the wheel; both sides by calls. */
export async function setOut(service: Service) {
  const request = await playwright.newContext({ baseURL: service.address, ignoreHTTPSErrors: true });
  const session = await signIn(service.address, 'rider', 'ride');
  const rider = someone(request, session);
  let driver = someone(request, await signIn(service.address, 'driver', 'ride'));

  const id = await order(rider);
  await driver.call('/v1/driver/go-online', nearby);
  let offer: { id: string } | undefined;
  while (!offer) [offer] = (await driver.call('/v1/driver/offers')).offers;
  await driver.call(`/v1/driver/offers/${offer.id}/accept`, {});
  const step = (name: string, data = {}) => driver.call(`/v1/driver/jobs/${id}/${name}`, data);
  let driven = 0;
  let stood = 0;
  const report = () =>
    driver.call('/v1/driver/location', {
      lat: pickup.lat + (destination.lat - pickup.lat) * driven,
      lng: pickup.lng + (destination.lng - pickup.lng) * driven,
      accuracy_meters: 8,
    });
  await report();
  for (const name of ['en-route', 'arrived']) await step(name);
  const { start_pin } = await rider.call(`/v1/jobs/${id}/start-pin`, {});
  await step('verify-pin', { pin: start_pin });
  await step('start');
  return {
    id,
    session,
    /** Five seconds at one place: the driver's phone tells it every 15. */
    async stand() {
      if (stood++ % 3 === 0) await report();
    },
    async drive() {
      driven += 1 / 1000;
      await report();
    },
    /** Sessions of hours need renewing. */
    async renew() {
      driver = person(request, await driver.call('/v1/auth/refresh', driver.session));
    },
    end: () => request.dispose(),
  };
}

/** The rider asks for a ride; gives its id. */
export async function order(rider: Person): Promise<string> {
  const { quote } = await rider.call('/v1/quotes', { ...way, vehicle_tier_code: 'ECONOMY' });
  return (await rider.call('/v1/jobs', { quote_id: quote.id, payment_method: 'CASH' })).job.id;
}

export function someone(request: APIRequestContext, saved: string) {
  const { user, ...session } = JSON.parse(saved);
  return person(request, { user, session });
}
