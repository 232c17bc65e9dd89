import type { Page } from '@playwright/test';
import { test as base, expect } from './fixtures.ts';

const test = base.extend<{ ask: () => Promise<void> }>({
  permissions: ['geolocation'],
  geolocation: { latitude: -25.7487, longitude: 28.238, accuracy: 12 },

  /** Has a rider ask for a ride from around the corner. */
  ask: ({ request, session }, use) =>
    use(async () => {
      const headers = { Authorization: `Bearer ${(await session('rider')).access_token}` };
      const send = async (path: string, data: object) => (await request.post(path, { data, headers })).json();
      const { quote } = await send('/v1/quotes', {
        service_code: 'RIDE',
        vehicle_tier_code: 'ECONOMY',
        passenger_count: 2,
        pickup_lat: -25.7461,
        pickup_lng: 28.2341,
        pickup_address: '12 Jan Shoba Street, Hatfield',
        dropoff_lat: -25.7826,
        dropoff_lng: 28.2756,
        dropoff_address: 'Menlyn Park, Atterbury Road',
        conversation_preference: 'QUIET',
      });
      expect(await send('/v1/jobs', { quote_id: quote.id, payment_method: 'CASH' })).toMatchObject({
        ok: true,
      });
    }),
});

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const slider = (page: Page) => page.getByRole('slider', { name: 'Driver availability' });

/** Drags the thumb from one end to the other. */
async function slide(page: Page, to: 'online' | 'offline') {
  const box = await slider(page).boundingBox();
  if (!box) throw new Error('No slider');
  const y = box.y + box.height / 2;
  const ends = [box.x + 26, box.x + box.width - 26];
  const [from = 0, end = 0] = to === 'online' ? ends : ends.toReversed();
  await page.mouse.move(from, y);
  await page.mouse.down();
  await page.mouse.move((from + end) / 2, y, { steps: 5 });
  await page.mouse.move(end, y, { steps: 5 });
  await page.mouse.up();
}

/** Runs in the page: whether this button takes a press in the very moment in which it appears. */
const takesFirstPress = (name: string) =>
  new Promise<boolean>((done) => {
    const look = () => {
      const control = document.querySelector(`[aria-label="${name}"]`);
      if (!control) return requestAnimationFrame(look);
      const { left, top, width, height } = control.getBoundingClientRect();
      const pressed = document.elementFromPoint(left + width / 2, top + height / 2);
      done(!pressed || control.contains(pressed));
    };
    look();
  });

test('a driver goes online with a slide, lets one ride pass and takes the next', async ({
  page,
  enter,
  ask,
  look,
}) => {
  await enter('driver');
  await expect(slider(page)).toHaveAttribute('aria-valuetext', 'Offline');
  await slide(page, 'online');
  await expect(slider(page)).toHaveAttribute('aria-valuetext', 'Online');
  await look(page, 'driver-home-online');

  const offer = page.getByRole('dialog', { name: 'New trip request' });
  await page.getByRole('tab', { name: 'Earnings' }).click();
  // No offer waits behind the question whether to log out.
  await button(page, 'Open Driver menu and settings').click();
  await button(page, 'Log Out').click();
  await expect(page.getByRole('dialog', { name: 'Log Out?' })).toBeVisible();
  await ask();
  await expect(offer.getByText('12 Jan Shoba Street, Hatfield')).toBeVisible();
  await button(page, 'Minimise trip request').click();
  await expect(offer).toHaveCount(0);
  await button(page, 'View ride request').click();
  await button(page, 'Decline trip').click();
  await expect(offer).toHaveCount(0);
  await expect(button(page, 'View ride request')).toHaveCount(0);

  // An offer that passes takes nothing from a page that is being filled in.
  await button(page, 'Open Driver menu and settings').click();
  await button(page, 'Vehicle/s').click();
  await button(page, '+ Add Vehicle').click();
  await page.getByLabel('Registration Number').fill('ZZ 77 ZZ GP');
  const takesPress = page.evaluate(takesFirstPress, 'Accept trip');
  await ask();
  expect(await takesPress, 'nobody accepts with a press that was meant for the page').toBe(false);
  await button(page, 'Decline trip').click();
  await expect(page.getByLabel('Registration Number')).toHaveValue('ZZ 77 ZZ GP');

  await ask();
  await button(page, 'Accept trip').click();
  await expect(button(page, 'On my way')).toBeVisible();
  await expect(offer).toHaveCount(0);
  await page.keyboard.press('Escape');
  await page.getByRole('tab', { name: 'Trips' }).click();
  await button(page, 'Open active ride').click();
  await expect(button(page, 'On my way')).toBeVisible();
});

test('an acceptance whose answer is lost still opens the trip, and what was being typed is kept', async ({
  page,
  enter,
  ask,
  fault,
}) => {
  await enter('driver');
  await expect(slider(page)).toHaveAttribute('aria-valuetext', 'Offline');
  await slider(page).press('ArrowRight');
  await expect(slider(page)).toHaveAttribute('aria-valuetext', 'Online');
  await button(page, 'Open driver profile').click();
  await button(page, 'Account. View Account').click();
  await button(page, 'Edit Personal Profile').click();
  await page.getByLabel('Display name').fill('Half a na');
  await ask();
  await fault({ method: 'POST', path: '/v1/driver/offers/*/accept', kind: 'drop-after' });
  // A small phone has little more room than this between its bars.
  await page.setViewportSize({ width: 360, height: 568 });
  await expect(button(page, 'Accept trip')).toBeInViewport({ ratio: 1 });
  await button(page, 'Accept trip').click();
  await button(page, 'On my way').click({ trial: true });
  await button(page, 'Back to Driver Home').click();
  await button(page, 'Open driver profile').click();
  await expect(page.getByLabel('Display name')).toHaveValue('Half a na');
});

test('a driver whose hands are full has rides accepted, of the chosen kinds only', async ({
  page,
  enter,
  ask,
  fault,
  look,
}) => {
  await enter('driver');
  await button(page, 'Driver preferences').click();
  await page.getByRole('switch', { name: 'Automatically accept trips' }).click();
  await page.getByRole('switch', { name: 'Comfort category' }).click();
  await button(page, 'Save Preferences').click();
  await expect(page.getByText('Preferences saved.')).toBeVisible();
  await look(page, 'driver-preferences');
  await button(page, 'Back').click();
  await slider(page).click();
  await expect(page.getByText('Slide right to go online')).toBeVisible();
  await look(page, 'driver-slide-hint');
  await slide(page, 'online');
  await expect(slider(page)).toHaveAttribute('aria-valuetext', 'Online');

  await button(page, 'Trips towards destination').click();
  await page.getByRole('textbox', { name: 'Where are you heading?' }).pressSequentially('menlyn');
  await page
    .getByRole('button', { name: /^Menlyn/ })
    .first()
    .click();
  await look(page, 'driver-destination');
  await button(page, 'Set Destination').click();
  await expect(button(page, 'Turn off destination filter')).toBeVisible();
  // A trip that begins by itself never lies beneath the menu.
  await button(page, 'Open Driver menu and settings').click();
  await ask();
  await button(page, 'On my way').click({ trial: true });

  // A file that is on its way neither keeps its driver from the ride nor stops for it.
  await button(page, 'Back to Driver Home').click();
  await button(page, 'Open driver profile').click();
  await button(page, 'My Documents. View Documents').click();
  await button(page, 'Upload New PrDP').click();
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Choose file').click();
  await (await choosing).setFiles('assets/icon-driver.png');
  await page.getByLabel('Document expiry date').pressSequentially('20320630');
  await fault({ method: 'PUT', path: '/uploads/*/*', kind: 'delay', ms: 10_000 });
  await button(page, 'Submit for review').click();
  await expect(button(page, 'Uploading…')).toBeVisible();
  await look(page, 'driver-upload-on-ride');
  await button(page, 'Open active ride').click();
  await button(page, 'Back to Driver Home').click();
  await expect(page.getByText(/^Submitted for review\./)).toBeVisible();
});
