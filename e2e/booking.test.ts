import { test as base, expect, signIn } from './fixtures.ts';

const here = { latitude: -25.7402, longitude: 28.212, accuracy: 10 };
const test = base.extend<{ order: () => Promise<void> }>({
  permissions: ['geolocation'],
  geolocation: here,

  /** Opens the app as a rider who has signed in before, with a driver around, and orders a ride. */
  order: ({ page, request, session }, use) =>
    use(async () => {
      const driver = await session('driver');
      await request.post('/v1/driver/go-online', {
        headers: { Authorization: `Bearer ${driver.access_token}` },
        data: { lat: here.latitude, lng: here.longitude, accuracy_meters: 8 },
      });
      await signIn(page, 'rider', await session('rider'));
      await page.goto('/rider/');
      await page.getByRole('button', { name: /^Where to\?/ }).click();
      await page.getByRole('textbox', { name: /Destination/ }).pressSequentially('university of pre');
      await page
        .getByRole('button', { name: /^Choose University of Pretoria/ })
        .first()
        .click();
      await page.getByRole('button', { name: 'Confirm' }).click();
      await page.getByRole('radio', { name: '1 passenger' }).click();
      await page.getByRole('button', { name: 'Confirm Order' }).click();
    }),
});

test('a ride is found again when the answer to its request was lost', async ({
  page,
  order,
  fault,
  look,
}) => {
  await fault({ kind: 'drop-after', method: 'POST', path: '/v1/jobs' });
  await order();
  await expect(page.getByRole('heading', { name: 'Check your saved request' })).toBeVisible();
  await look(page, 'booking-recovery');
  await page.getByRole('button', { name: 'Find my booking' }).click();
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();
});

test('a request that never arrived outlives the app, and is sent once more', async ({
  page,
  order,
  fault,
}) => {
  await fault({ kind: 'drop-before', method: 'POST', path: '/v1/jobs' });
  await order();
  await expect(page.getByRole('heading', { name: 'Check your saved request' })).toBeVisible();
  await page.reload();
  await page.getByRole('button', { name: 'Find my booking' }).click();
  await expect(page.getByText(/^No ride for this request was found/).filter({ visible: true })).toBeVisible();
  await page.getByRole('button', { name: 'Retry the same saved booking' }).click();
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();

  // What runs is on the home of whoever opens the app next.
  await page.reload();
  await page.getByRole('button', { name: /^University of Pretoria.* · / }).click();
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();
});
