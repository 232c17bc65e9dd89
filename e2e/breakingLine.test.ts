import type { BrowserContext, Page } from '@playwright/test';
import { signIn, startService } from './fixtures.ts';
import { destination, expect, nearby, pickup, test as rides } from './rides.ts';

const hour = 3_600_000;
/** From now until eleven in the evening in South Africa. */
const ahead = (21 * hour - (Date.now() % (24 * hour)) + 24 * hour) % (24 * hour);

const test = rides.extend<object, { address: string }>({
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
    /** It has served, and may go. */
    release: (name: string) =>
      page.evaluate((served) => {
        delete (window as unknown as { watched: Watched }).watched.sights[served];
      }, name),
  };
}

test('at night, on a line that breaks every few seconds, plate, PIN and help stay where they are', async ({
  page,
  context,
  ride,
  look,
}) => {
  await page.clock.install({ time: Date.now() + ahead });
  await signIn(page, 'rider', ride.rider.session);
  await page.goto('/rider/');
  await page.getByRole('button', { name: /^12 Jorissen Street/ }).click();
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();
  const mend = breakLine(context);

  await ride.step('accept');
  await ride.step('en-route');
  const map = await ride.rider.call(`/v1/jobs/${ride.id}/live-map`);
  const plate: string = map.driver.vehicle.registration_number;
  const watched = await watch(page, {
    plate: `//*[text()='${plate}']`,
    PIN: "//*[starts-with(@aria-label,'Pickup PIN')]",
    help: "//*[@aria-label='Trip safety' or @aria-label='Emergency / SOS']",
  });
  await expect(page.getByText(plate)).toBeVisible();

  await ride.driver.call('/v1/driver/location', { ...nearby, ...pickup });
  await ride.step('arrived');
  await expect(page.getByRole('heading', { name: 'Your driver has arrived' })).toBeVisible();
  await expect(page.getByText('No internet connection')).toBeVisible();
  await look(page, 'ride-arrived-offline');

  // What a broken line refuses is pressed again.
  const digits = page.getByRole('img', { name: /^Pickup PIN/ });
  const next = page.getByRole('button', {
    name: /^(Yes, details match|Reveal trip PIN|Check pickup status|Generate a new PIN)$/,
  });
  await expect(async () => {
    if (!(await digits.isVisible())) await next.first().click({ timeout: 2000 });
    await expect(digits).toBeVisible({ timeout: 3000 });
  }).toPass({ timeout: 120_000 });
  await expect(page.getByText('No internet connection')).toBeVisible();
  await expect(page.getByText('No internet connection')).toBeHidden();
  await expect(digits).toBeVisible();
  expect(await watched.missed()).toEqual([]);
  await watched.release('PIN');

  const pin = ((await digits.getAttribute('aria-label')) ?? '').replaceAll(/\D/g, '');
  await ride.step('verify-pin', { pin });
  await ride.step('start');
  await expect(page.getByRole('heading', { name: 'On your way' })).toBeVisible();
  await expect(page.getByText('No internet connection')).toBeVisible();
  await look(page, 'ride-riding-offline');
  await watched.release('help');
  await ride.driver.call('/v1/driver/location', { ...nearby, ...destination });
  await ride.step('complete');
  await expect(page.getByRole('heading', { name: 'Trip details' })).toBeVisible();
  await expect(page.getByText(plate)).toBeVisible();
  expect(await watched.missed()).toEqual([]);
  await mend();
});
