import type { Browser, Page } from '@playwright/test';
import { test as base, expect, signIn } from './fixtures.ts';

export type Place = { latitude: number; longitude: number };
export const hatfield = { latitude: -25.7487, longitude: 28.238 };
export const university = { latitude: -25.7545, longitude: 28.2314 };
export const nearby = { latitude: -25.7461, longitude: 28.2341 };

export type Phone = { page: Page; stand: (place: Place) => Promise<void> };
type Tools = { phone: (role: 'rider' | 'driver', place: Place) => Promise<Phone> };

/** Phones of several people, each with a browser of its own: of two windows, one would always stand still. */
export const test = base.extend<Tools>({
  phone: async ({ playwright, launchOptions, session, extraHTTPHeaders }, use) => {
    const browsers: Browser[] = [];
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
      await signIn(page, role, await session(role));
      await page.goto(`/${role}/`);
      return { page, stand: (at) => context.setGeolocation({ ...at, accuracy: 10 }) };
    });
    await Promise.all(browsers.map((browser) => browser.close()));
  },
});

export const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });

/** Goes on duty. */
export async function drive({ page }: Phone) {
  const duty = page.getByRole('slider', { name: 'Driver availability' });
  await expect(duty).toHaveAttribute('aria-valuetext', 'Offline');
  await duty.press('ArrowRight');
  await expect(duty).toHaveAttribute('aria-valuetext', 'Online');
}

/** Slides the handle that ends a trip all the way to the right. */
export async function slide(page: Page, name: string) {
  const track = await button(page, name).boundingBox();
  if (!track) throw new Error('There is nothing to slide.');
  const y = track.y + track.height / 2;
  await page.mouse.move(track.x + 30, y);
  await page.mouse.down();
  await page.mouse.move(track.x + track.width - 10, y, { steps: 8 });
  await page.mouse.up();
}

export { expect };
