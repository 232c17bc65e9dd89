import type { Browser, Page } from '@playwright/test';
import { pickup } from '../e2e/rides.ts';
import { median, open, type Phone, readyPhone } from './benchPages.ts';

/** What leads from the home to a page with much in it, and the text by which it stands there. */
const pages = [
  { role: 'rider', name: 'plan', way: ['Where to?'], shows: 'Add stop' },
  { role: 'rider', name: 'activity', way: ['Activity'], shows: 'No upcoming rides' },
  { role: 'rider', name: 'wallet', way: ['Wallet'], shows: 'Add business profile' },
  { role: 'rider', name: 'family', way: ['Open menu', 'Family profile'], shows: 'Create family profile' },
  { role: 'driver', name: 'earnings', way: ['Earnings'], shows: 'Today’s recorded earnings' },
  { role: 'driver', name: 'help', way: ['Help'], shows: 'How Can We Help You?' },
  {
    role: 'driver',
    name: 'vehicles',
    way: ['Open Driver menu and settings', 'Vehicle/s'],
    shows: 'My Vehicles',
  },
  {
    role: 'driver',
    name: 'membership',
    way: ['Open Driver menu and settings', 'Membership & Payments'],
    shows: 'Compare plans',
  },
] as const;

/** From the press to the page's text, in milliseconds, with nothing of it fetched or run before. */
export async function openPages(browser: Browser, address: string, runs: number) {
  const figures: { name: string; time: number }[] = [];
  for (const role of ['rider', 'driver'] as const) {
    const phone = await readyPhone(browser, address, role);
    for (const { name, way, shows } of pages.filter((page) => page.role === role)) {
      const times: number[] = [];
      for (let run = 0; run < runs; run += 1)
        times.push(await openPage(browser, `${address}/${role}/`, phone, way, shows));
      figures.push({ name: `${role}, ${name}`, time: median(times) });
    }
  }
  return figures;
}

async function openPage(
  browser: Browser,
  address: string,
  phone: Phone,
  way: readonly string[],
  shows: string,
): Promise<number> {
  const { page, close } = await open(browser, 1, phone);
  // Else the rider's home first asks for the position.
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation({ latitude: pickup.lat, longitude: pickup.lng, accuracy: 8 });
  await page.goto(address);
  // The map takes its time first.
  await page.locator('iframe').filter({ visible: true }).first().waitFor();
  await page.getByText('Loading map…').filter({ visible: true }).waitFor({ state: 'hidden' });
  for (const name of way.slice(0, -1)) await control(page, name).click();
  const last = control(page, way.at(-1) ?? '');
  await last.waitFor();
  await page.evaluate((text) => {
    Object.assign(globalThis, {
      opened: new Promise<number>((done, fail) => {
        setTimeout(() => fail(new Error(`"${text}" doesn’t show.`)), 60_000);
        addEventListener(
          'click',
          ({ timeStamp }) => {
            new MutationObserver((_, observer) => {
              if (!document.body.textContent.includes(text)) return;
              observer.disconnect();
              requestAnimationFrame(() => done(performance.now() - timeStamp));
            }).observe(document, { childList: true, subtree: true, characterData: true });
          },
          { capture: true, once: true },
        );
      }),
    });
  }, shows);
  await last.click();
  const time = await page.evaluate(() => (globalThis as unknown as { opened: Promise<number> }).opened);
  await close();
  return time;
}

const control = (page: Page, name: string) =>
  page
    .getByRole('button', { name })
    .or(page.getByRole('tab', { name }))
    .and(page.locator(':not([inert] *)'))
    .first();
