import type { BrowserContext, Locator, Page } from '@playwright/test';
import { startService } from './fixtures.ts';
import { button, expect, hatfield, nearby, test as phones, planRide, university } from './phones.ts';
import { person } from './rides.ts';

const hour = 3_600_000;
/** From now until eleven in the evening in South Africa. */
const ahead = (21 * hour - (Date.now() % (24 * hour)) + 24 * hour) % (24 * hour);

const test = phones.extend<object, { address: string }>({
  address: [
    async ({}, use) => {
      const service = await startService({ STATE: ':memory:', PATIENCE: '5', AHEAD: String(ahead) });
      await use(service.address);
      await service.stop();
    },
    { scope: 'worker' },
  ],
});

/** The line is there for a few seconds, and gone for a few, until the end of the test. */
function breakLine(context: BrowserContext) {
  let breaks = true;
  const course = (async () => {
    for (let offline = true; breaks; offline = !offline) {
      await context.setOffline(offline);
      await new Promise((resolve) => setTimeout(resolve, offline ? 3000 : 4000));
    }
    await context.setOffline(false);
  })();
  return () => {
    breaks = false;
    return course;
  };
}

type Watched = { sights: Record<string, string>; missed: string[] };

/** From now on, notes each of these that was on the page and is gone, or can't be reached, for however short a moment. */
async function watch(page: Page, sights: Watched['sights']) {
  await page.evaluate((wanted) => {
    const seen = new Set<string>();
    const state: Watched = { sights: wanted, missed: [] };
    const there = (pattern: string) =>
      document.evaluate(pattern, document, null, XPathResult.UNORDERED_NODE_SNAPSHOT_TYPE).snapshotItem(0) !==
      null;
    const look = () => {
      for (const [name, pattern] of Object.entries(state.sights)) {
        if (there(`${pattern}[not(ancestor-or-self::*[@inert])]`)) seen.add(name);
        else if (seen.delete(name)) state.missed.push(`${name}: ${document.body.textContent.slice(0, 300)}`);
      }
    };
    new MutationObserver(look).observe(document.body, {
      subtree: true,
      childList: true,
      characterData: true,
      attributes: true,
      attributeFilter: ['inert', 'aria-label'],
    });
    Object.assign(window, { watched: state });
  }, sights);
  const state = () => page.evaluate(() => (window as unknown as { watched: Watched }).watched);
  return {
    missed: async () => (await state()).missed,
    /** The rider has used it: from now on it may go. */
    release: (name: string) =>
      page.evaluate((served) => {
        delete (window as unknown as { watched: Watched }).watched.sights[served];
      }, name),
  };
}

/** Where a phone says that it is. */
const at = ({ latitude, longitude }: typeof hatfield) => ({
  lat: latitude,
  lng: longitude,
  accuracy_meters: 8,
});

test('at night, on a line that breaks every few seconds, plate, PIN and help stay where they are', async ({
  phone,
  session,
  request,
  look,
}) => {
  test.setTimeout(600_000);
  const { user, ...driving } = await session('driver');
  const driver = person(request, { user, session: driving });
  await driver.call('/v1/driver/go-online', at(nearby));

  const rider = await phone('rider', hatfield);
  const { page } = rider;
  await page.clock.install({ time: Date.now() + ahead });
  await page.reload();
  await planRide(rider);
  const mend = breakLine(page.context());
  // What a broken line refuses is pressed again.
  const press = (name: RegExp, until: Locator) =>
    expect(async () => {
      if (!(await until.isVisible())) await button(page, name).first().click({ timeout: 2000 });
      await expect(until).toBeVisible({ timeout: 3000 });
    }).toPass({ timeout: 180_000 });
  await press(
    /^(Confirm Order|Find my booking|Retry the same saved booking)$/,
    page.getByText(/^Searching for/),
  );

  const offers = async () => (await driver.call('/v1/driver/offers')).offers;
  await expect.poll(offers).toHaveLength(1);
  const { job } = await driver.call(`/v1/driver/offers/${(await offers())[0].id}/accept`, {});
  const step = (name: string, data = {}) => driver.call(`/v1/driver/jobs/${job.id}/${name}`, data);
  await step('en-route');
  const { vehicle } = (await driver.call(`/v1/jobs/${job.id}/live-map`)).driver;
  const plate = page.getByText(vehicle.registration_number).filter({ visible: true });
  const watched = await watch(page, {
    plate: `//*[text()='${vehicle.registration_number}']`,
    PIN: "//*[starts-with(@aria-label,'Pickup PIN')]",
    help: "//*[@aria-label='Trip safety' or @aria-label='Emergency / SOS']",
  });
  await expect(plate).toBeVisible();

  await driver.call('/v1/driver/location', at(hatfield));
  await step('arrived');
  await expect(page.getByRole('heading', { name: 'Your driver has arrived' })).toBeVisible();
  const offline = page.getByText('No internet connection');
  await expect(offline).toBeVisible();
  await look(page, 'ride-arrived-offline');

  // On a small phone the warning leaves little room, and the PIN is what has to stay in it.
  await page.setViewportSize({ width: 320, height: 640 });
  const digits = page.getByRole('img', { name: /^Pickup PIN/ });
  await press(/^(Yes, details match|Reveal trip PIN|Check pickup status|Generate a new PIN)$/, digits);
  await expect(offline).toBeVisible();
  await expect(digits).toBeInViewport({ ratio: 1 });
  await look(page, 'ride-pin-offline');
  await expect(offline).toBeHidden();
  await expect(digits).toBeInViewport({ ratio: 1 });
  expect(await watched.missed()).toEqual([]);
  await watched.release('PIN');

  const pin = ((await digits.getAttribute('aria-label')) ?? '').replaceAll(/\D/g, '');
  await step('verify-pin', { pin });
  await step('start');
  await expect(page.getByRole('heading', { name: 'On your way' })).toBeVisible();
  await expect(offline).toBeVisible();
  await look(page, 'ride-riding-offline');
  await watched.release('help');
  await driver.call('/v1/driver/location', at(university));
  await step('complete');
  await expect(page.getByRole('heading', { name: 'Trip details' })).toBeVisible();
  await expect(plate).toBeVisible();
  expect(await watched.missed()).toEqual([]);
  await mend();
});
