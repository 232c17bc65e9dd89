import { setTimeout as pause } from 'node:timers/promises';
import { type APIRequestContext, type Browser, type Page, request as playwright } from '@playwright/test';
import { destination, nearby, type Person, person, pickup, way } from '../e2e/rides.ts';
import { metric, open, serve, signIn } from './benchPages.ts';

type Service = Awaited<ReturnType<typeof serve>>;
type Day = Awaited<ReturnType<typeof begin>>;
type Held = { heap: number; nodes: number; listeners: number; timers: number };

/** The service's clock goes with the page's. */
const followClock = `data:text/javascript,${encodeURIComponent(
  'const now = Date.now; let ahead = 0; Date.now = () => now() + ahead;' +
    'process.on("message", (at) => { ahead = at - now(); }).on("disconnect", process.exit);',
)}`;

/** Seconds that pass at a time: after twenty without news, the app would warn of it. */
const stride = 15;
/** The same between rides, where a warning that comes and goes does no harm. */
const idle = 45;
/** Seconds in which nothing happens. */
const quiet = 300;

/** A driver's shift and a rider's way, as fast as the answers come; tells whether neither app grew. */
export async function playLongDay(browser: Browser) {
  const [shiftIsFlat, ride] = await Promise.all([playShift(browser), playRide(browser)]);
  return { ...ride, flat: shiftIsFlat && ride.flat };
}

async function playShift(browser: Browser): Promise<boolean> {
  const service = await serve('app', '--import', followClock);
  const request = await playwright.newContext({ baseURL: service.address, ignoreHTTPSErrors: true });
  let rider = someone(request, await signIn(service.address, 'rider', 'shift'));
  const day = await begin(browser, service, 'driver', await signIn(service.address, 'driver', 'shift'));
  await day.page.getByRole('slider', { name: 'Driver availability' }).press('ArrowRight');
  await day.page.locator('[aria-valuetext=Online]').waitFor();
  const held: Held[] = [];
  for (let hour = 1; hour <= 8; hour += 1) {
    await day.pass(1350, idle);
    rider = person(request, await rider.call('/v1/auth/refresh', rider.session));
    await drive(day, rider);
    await day.pass(1350, idle);
    held.push(await day.look(`driver, hour ${hour}`));
  }
  await day.end();
  await request.dispose();
  return isFlat('driver', held.slice(1));
}

/** A ride of a quarter of an hour, from its offer to its receipt, as the driver taps through it. */
async function drive({ page, pass }: Day, rider: Person) {
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const id = await order(rider);
  await pass(5, 5);
  await tap('Accept trip');
  await tap('On my way');
  await pass(300, stride);
  await tap('I’ve arrived');
  await tap('Pickup checks');
  for (const check of ['Vehicle plate matches', 'Booking name confirmed', 'Rider is on board and ready'])
    await page.getByRole('checkbox', { name: check }).click();
  const { start_pin } = await rider.call(`/v1/jobs/${id}/start-pin`, {});
  await page.getByLabel('Rider’s Trip PIN').fill(start_pin);
  await tap('Verify Trip PIN');
  await tap('Start Trip');
  await page.getByText('Trip in progress').first().waitFor();
  await pass(600, stride);
  await page.getByRole('button', { name: 'Slide to Complete Trip' }).press('Enter');
  await tap('Back to Driver Home');
}

/** The rider asks for a ride; gives its id. */
async function order(rider: Person): Promise<string> {
  const { quote } = await rider.call('/v1/quotes', { ...way, vehicle_tier_code: 'ECONOMY' });
  return (await rider.call('/v1/jobs', { quote_id: quote.id, payment_method: 'CASH' })).job.id;
}

/** A ride on its way, with its driver at the wheel; both sides by calls. */
async function setOut(service: Service) {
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
    report,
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

async function playRide(browser: Browser) {
  const service = await serve('app', '--import', followClock);
  const ride = await setOut(service);
  const day = await begin(browser, service, 'rider', ride.session);
  await day.page.getByText('Ride in progress').first().click();
  await day.page.getByRole('heading', { name: 'On your way' }).waitFor();
  const held: Held[] = [];
  for (let hour = 1; hour <= 4; hour += 1) {
    for (let part = 0; part < 3; part += 1) {
      await ride.renew();
      await day.pass(1200, stride, ride.drive);
    }
    held.push(await day.look(`rider on the road, hour ${hour}`));
  }
  // The car stands, and its last move is drawn.
  await day.pass(quiet, 5, ride.report);
  const asked: string[] = [];
  day.page.on('request', (call) => asked.push(call.url().slice(service.address.length)));
  const app = await day.pass(quiet, 5, ride.report);
  await day.end();
  await ride.end();
  const empty = await playEmpty(browser, asked, ride.id);
  return {
    flat: isFlat('rider', held.slice(1)),
    poll: app.spent / app.calls,
    emptyPoll: empty.spent / empty.calls,
  };
}

/** The empty app on the same clock, which asks for the same things of a ride of its own and shows nothing. */
async function playEmpty(browser: Browser, asked: string[], known: string) {
  const service = await serve('empty', '--import', followClock);
  const ride = await setOut(service);
  const day = await begin(browser, service, 'rider', '');
  await day.page.getByText('Ready').waitFor();
  const paths = asked.map((path) => path.replace(known, ride.id));
  const authorization = `Bearer ${JSON.parse(ride.session).access_token}`;
  await day.page.evaluate(
    ({ paths, authorization, atOnce }) => {
      const { poll } = globalThis as unknown as { poll: (path?: string, more?: object) => Promise<void> };
      let next = 0;
      setInterval(() => {
        for (let each = 0; each < atOnce; each += 1)
          void poll(paths[next++ % paths.length], { authorization });
      }, 5000);
    },
    { paths, authorization, atOnce: Math.round((paths.length * 5) / quiet) },
  );
  await day.pass(quiet, 5, ride.report);
  const spent = await day.pass(quiet, 5, ride.report);
  await day.end();
  await ride.end();
  return spent;
}

function someone(request: APIRequestContext, saved: string) {
  const { user, ...session } = JSON.parse(saved);
  return person(request, { user, session });
}

async function begin(browser: Browser, service: Service, role: 'rider' | 'driver', session: string) {
  const { page, cdp, close } = await open(browser, 1);
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation({ latitude: pickup.lat, longitude: pickup.lng, accuracy: 8 });
  await page.addInitScript(([key, saved]) => localStorage.getItem(key) ?? localStorage.setItem(key, saved), [
    `vuro.${role}.session.v1`,
    session,
  ] as const);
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
    /** Each answer arrives before time goes on: the app gives up on those that take 20 seconds of its clock. */
    async pass(seconds: number, step: number, each = async () => {}) {
      const before = { calls, spent: await metric(cdp, 'TaskDuration') };
      for (let passed = 0; passed < seconds; passed += step) {
        service.tell(await page.evaluate((ahead) => Date.now() + ahead, step * 1000));
        await each();
        await page.clock.fastForward(step * 1000);
        for (let wait = 0; waiting.size && wait < 1000; wait += 1) await pause(2);
      }
      const spent = (await metric(cdp, 'TaskDuration')) - before.spent;
      return { spent: spent * 1000, calls: calls - before.calls };
    },
    async look(name: string): Promise<Held> {
      const held = await heldBy(page);
      console.log(
        `${name}: ${held.heap.toFixed(1)} MB, ${held.nodes} nodes, ${held.listeners} listeners, ${held.timers} timers, ${calls} calls`,
      );
      return held;
    },
    async end() {
      await close();
      service.stop();
    },
  };
}

/**
 * What the page and the maps in it hold after a clean-up. The heap rises a little in the first hours, as the browser
 * compiles what runs often.
 */
async function heldBy(page: Page): Promise<Held> {
  const held = { heap: 0, nodes: 0, listeners: 0, timers: 0 };
  for (const frame of page.frames()) {
    held.timers += await frame.evaluate(
      () => (globalThis as unknown as Clocked).__pwClock.controller._timers.size,
    );
    // A frame that shares the page's process is counted with it.
    const cdp = await page
      .context()
      .newCDPSession(frame)
      .catch(() => null);
    if (!cdp) continue;
    await cdp.send('HeapProfiler.collectGarbage');
    const { nodes, jsEventListeners } = await cdp.send('Memory.getDOMCounters');
    held.heap += (await cdp.send('Runtime.getHeapUsage')).usedSize / 1e6;
    held.nodes += nodes;
    held.listeners += jsEventListeners;
    await cdp.detach();
  }
  return held;
}
type Clocked = { __pwClock: { controller: { _timers: Map<number, unknown> } } };

function isFlat(name: string, held: Held[]): boolean {
  const [first, last] = [held[0], held.at(-1)];
  if (!first || !last) return false;
  // Two runs of the same app differ by up to a tenth.
  const grown = (['heap', 'nodes', 'listeners', 'timers'] as const).filter(
    (what) => !(last[what] <= first[what] * 1.1),
  );
  if (grown.length) console.log(`${name}: GROWS (${grown.join(', ')})`);
  return grown.length === 0;
}
