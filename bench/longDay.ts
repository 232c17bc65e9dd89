import { type Browser, chromium, type Page, request as playwright } from '@playwright/test';
import { type Held, heldBy } from '../e2e/heldBy.ts';
import { drive as goOnline } from '../e2e/phones.ts';
import { destination, type Person, person, pickup } from '../e2e/rides.ts';
import { findBrowser, withoutCompiler } from '../scripts/browser.ts';
import { signIn } from './benchPages.ts';
import { type FastPage, openFast, openRide, order, serveFast, someone } from './fastPages.ts';

/** Seconds that pass at a time: after twenty without news, the app would warn of it. */
const stride = 15;
/** The same between rides: there, a warning that comes and goes does no harm. */
const idle = 45;

/** A driver's shift and a rider's way, as fast as the answers come; tells whether neither app grew. */
export async function playLongDay(): Promise<boolean> {
  const browser = await chromium.launch({ executablePath: findBrowser(), args: [withoutCompiler] });
  const flat = await Promise.all([playShift(browser), playWay(browser)]);
  await browser.close();
  return flat.every(Boolean);
}

async function playShift(browser: Browser): Promise<boolean> {
  const service = await serveFast('app');
  const request = await playwright.newContext({ baseURL: service.address, ignoreHTTPSErrors: true });
  let rider = someone(request, await signIn(service.address, 'rider', 'shift'));
  const day = await openFast(browser, service, 'driver', await signIn(service.address, 'driver', 'shift'));
  await goOnline(day);
  await day.mapDrawn();
  const held: Held[] = [];
  for (let hour = 1; hour <= 8; hour += 1) {
    await day.pass(1350, idle);
    rider = person(request, await rider.call('/v1/auth/refresh', rider.session));
    await drive(day, rider);
    await day.pass(1350, idle);
    held.push(await look(day.page, `driver, hour ${hour}`));
  }
  await day.end();
  await request.dispose();
  return isFlat('driver', held);
}

const stand = (page: Page, { lat, lng }: typeof pickup) =>
  page.context().setGeolocation({ latitude: lat, longitude: lng, accuracy: 8 });

/** A ride of a quarter of an hour, from its offer to its receipt, as the driver taps through it. */
async function drive({ page, mapDrawn, pass }: FastPage, rider: Person) {
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await stand(page, pickup);
  const id = await order(rider);
  await pass(5, 5);
  await tap('Accept trip');
  await tap('On my way');
  await mapDrawn();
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
  await mapDrawn();
  await stand(page, destination);
  await pass(600, stride);
  await page.getByRole('button', { name: 'Slide to Complete Trip' }).press('Enter');
  await tap('Back to Driver Home');
}

async function playWay(browser: Browser): Promise<boolean> {
  const { page, pass, ride, end } = await openRide(browser);
  const held: Held[] = [];
  for (let hour = 1; hour <= 4; hour += 1) {
    for (let part = 0; part < 3; part += 1) {
      await ride.renew();
      await pass(1200, stride, ride.drive);
    }
    held.push(await look(page, `rider on the road, hour ${hour}`));
  }
  await end();
  return isFlat('rider', held);
}

async function look(page: Page, name: string): Promise<Held> {
  const held = await heldBy(page);
  const { heap, objects, nodes, listeners, timers } = held;
  console.log(
    `${name}: ${heap.toFixed(1)} MB, ${objects} objects, ${nodes} nodes, ${listeners} listeners, ${timers} timers`,
  );
  return held;
}

/**
 * How much more the second half may hold than the first, each where it held least: an hour that ends while a page closes
 * holds more for a moment. A screen that listens on after its ride has ended keeps some 400 objects a ride, 5 % by then;
 * without any such mistake, the halves differ by half a percent. The other limits leave room for later hours that all end
 * while a small page closes, and for two timers that happen to run.
 */
const mostGrown = { objects: 1.02, nodes: 1.08, listeners: 1.05, timers: 1.5 };

function isFlat(name: string, held: Held[]): boolean {
  const half = held.length / 2;
  const measures = Object.keys(mostGrown) as (keyof typeof mostGrown)[];
  const grown = measures.filter((what) => {
    const least = (part: Held[]) => Math.min(...part.map((hour) => hour[what]));
    return !(least(held.slice(half)) <= least(held.slice(0, half)) * mostGrown[what]);
  });
  if (grown.length) console.log(`${name}: GROWS (${grown.join(', ')})`);
  return grown.length === 0;
}
