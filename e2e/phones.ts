import type { Browser, Page } from '@playwright/test';
import { test as base, expect, signIn, tick } from './fixtures.ts';

export type Place = { latitude: number; longitude: number };
export const hatfield = { latitude: -25.7487, longitude: 28.238 };
export const university = { latitude: -25.7545, longitude: 28.2314 };
export const nearby = { latitude: -25.7461, longitude: 28.2341 };
const stadium = { latitude: -25.7535, longitude: 28.2229 };

export type Phone = { page: Page; email: string; token: string; stand: (place: Place) => Promise<void> };
type Tools = { phone: (role: 'rider' | 'driver', place: Place) => Promise<Phone> };

/** Phones of several people, each with a browser of its own: of two windows, one would always stand still. */
export const test = base.extend<Tools>({
  phone: async ({ playwright, launchOptions, session, extraHTTPHeaders }, use, test) => {
    const browsers: Browser[] = [];
    const pages: Page[] = [];
    await use(async (role, place) => {
      const browser = await playwright.chromium.launch(launchOptions);
      browsers.push(browser);
      const context = await browser.newContext({
        extraHTTPHeaders,
        baseURL: 'https://vuro.test',
        ignoreHTTPSErrors: true,
        viewport: { width: 390, height: 844 },
        reducedMotion: 'reduce',
        permissions: ['geolocation'],
        geolocation: { ...place, accuracy: 10 },
      });
      // What never comes is told by its name, not by the end of the test's time.
      context.setDefaultTimeout(60_000);
      const page = await context.newPage();
      pages.push(page);
      const saved = await session(role);
      await signIn(page, role, saved);
      await page.goto(`/${role}/`);
      return {
        page,
        email: saved.user.email,
        token: saved.access_token,
        stand: (at) => context.setGeolocation({ ...at, accuracy: 10 }),
      };
    });
    if (test.status !== test.expectedStatus)
      for (const [at, page] of pages.entries())
        await page.screenshot({ path: test.outputPath(`phone ${at + 1}.png`) });
    await Promise.all(browsers.map((browser) => browser.close()));
  },
});

export const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });

/** Goes on duty. */
export async function drive({ page }: Pick<Phone, 'page'>) {
  const duty = page.getByRole('slider', { name: 'Driver availability' });
  await expect(duty).toHaveAttribute('aria-valuetext', 'Offline');
  await expect(duty).toBeEnabled();
  await duty.press('ArrowRight');
  await expect(duty).toHaveAttribute('aria-valuetext', 'Online');
}

/** From the rider's home to the review of a ride across Hatfield, with one of the filters if that is named. */
export async function planRide({ page }: Phone, filter?: string) {
  await button(page, /^Where to\?/).click();
  await page.getByRole('textbox', { name: /Destination/ }).pressSequentially('university of pre');
  await button(page, /^Choose University of Pretoria/)
    .first()
    .click();
  if (filter) await button(page, filter).click();
  await button(page, 'Confirm').click();
  await page.getByRole('radio', { name: '1 passenger' }).click();
}

/** Rider and driver, who stand at the same door, check each other, and the ride begins. */
export async function meet(driver: Phone, rider: Phone) {
  await button(rider.page, 'Yes, details match').click();
  await button(rider.page, 'Reveal trip PIN').click();
  const digits = rider.page.getByRole('img', { name: /^Pickup PIN/ });
  const pin = ((await digits.getAttribute('aria-label')) ?? '').replaceAll(/\D/g, '');
  await button(driver.page, 'Pickup checks').click();
  for (const check of ['Vehicle plate matches', 'Booking name confirmed', 'Rider is on board and ready'])
    await tick(driver.page, check);
  await driver.page.getByLabel('Rider’s Trip PIN').fill(pin);
  await button(driver.page, 'Verify Trip PIN').click();
  await expect(driver.page.getByText('PIN verified by Vuro')).toBeVisible();
  await button(driver.page, 'Start Trip').click();
}

/** The rider wants to stop at the stadium on the way. */
export async function chooseStop(rider: Phone) {
  await button(rider.page, 'Trip tools').click();
  await button(rider.page, 'Add stop').click();
  await rider.page.getByRole('textbox', { name: 'Additional stop' }).pressSequentially('loftus');
  await button(rider.page, /^Select .*Loftus/)
    .first()
    .click();
}

/** Both agree to the stop that the rider has chosen, and go there. Gives the price on which they agreed. */
export async function agreeOnStop(driver: Phone, rider: Phone): Promise<string> {
  await button(rider.page, 'Review route and fare').click();
  const proposed = rider.page.getByText('Proposed estimate').locator('..');
  const fare = ((await proposed.innerText()).match(/R\d+\.\d\d/) ?? [''])[0];
  await button(rider.page, 'Agree to fare and send request').click();
  await button(driver.page, 'Rider requested a change').click();
  await expect(driver.page.getByText(fare, { exact: true })).toBeVisible();
  await button(driver.page, 'Confirm Stop').click();
  // The price counts from where the car is now.
  await expect(button(driver.page, 'Confirm Stop')).toBeHidden();
  for (const { page } of [driver, rider])
    await expect(page.getByText(`The stop is agreed. The new fare is ${fare}.`).last()).toBeVisible();
  await driver.stand(stadium);
  await button(driver.page, 'Arrived at next stop').click();
  await button(driver.page, 'Leave this stop').click();
  return fare;
}

/** Slides the handle that ends a trip all the way to the right. */
export async function slide(page: Page, name: string) {
  const slider = button(page, name);
  await expect(slider).toBeEnabled();
  // Waits until it stands still, and nothing lies above it.
  await slider.hover({ position: { x: 30, y: 30 } });
  const track = await slider.boundingBox();
  if (!track) throw new Error('There is nothing to slide.');
  const y = track.y + track.height / 2;
  await page.mouse.down();
  await page.mouse.move(track.x + track.width - 10, y, { steps: 8 });
  await page.mouse.up();
}

/** Turns the wheels to a pickup in the night after tomorrow. */
export async function chooseNight(page: Page) {
  await page.getByRole('slider', { name: 'Pickup date' }).press('ArrowUp');
  await page.getByRole('slider', { name: 'Pickup date' }).press('ArrowUp');
  const hour = page.getByRole('slider', { name: 'Pickup hour' });
  for (;;) {
    const now = Number(await hour.getAttribute('aria-valuetext'));
    if (now < 6 || now >= 18) break;
    await hour.press('ArrowDown');
    await expect(hour).toHaveAttribute('aria-valuetext', String(now - 1).padStart(2, '0'));
  }
  await button(page, 'Continue').click();
}

export { expect, tick };
