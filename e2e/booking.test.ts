import { test as base, expect, signIn, tick } from './fixtures.ts';

const here = { latitude: -25.7402, longitude: 28.212, accuracy: 10 };
const test = base.extend<{ order: (family?: string) => Promise<void> }>({
  permissions: ['geolocation'],
  geolocation: here,

  /** Opens the app as a rider who has signed in before, with a driver around, and orders a ride, maybe a family's. */
  order: ({ page, request, session }, use) =>
    use(async (family) => {
      const driver = await session('driver');
      await request.post('/v1/driver/go-online', {
        headers: { Authorization: `Bearer ${driver.access_token}` },
        data: { lat: here.latitude, lng: here.longitude, accuracy_meters: 8 },
      });
      const rider = await session('rider');
      const data = { email: rider.user.email, label: family };
      if (family) await request.post('/local/families', { data });
      await signIn(page, 'rider', rider);
      await page.goto('/rider/');
      await page.getByRole('button', { name: /^Where to\?/ }).click();
      await page.getByRole('textbox', { name: /Destination/ }).pressSequentially('university of pre');
      await page
        .getByRole('button', { name: /^Choose University of Pretoria/ })
        .first()
        .click();
      await page.getByRole('button', { name: 'Confirm' }).click();
      await page.getByRole('radio', { name: '1 passenger' }).click();
      if (family) {
        await page.getByRole('radio', { name: `Book with ${family}` }).click();
        await tick(page, /^Agree to share/);
      }
      await page.getByRole('button', { name: 'Confirm Order' }).click();
    }),
});

test('a ride is there by itself when the answer to its request was lost', async ({ page, order, fault }) => {
  await fault({ kind: 'drop-after', method: 'POST', path: '/v1/jobs' });
  await order();
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();
});

test('a request that never arrived outlives the app, and is sent once more', async ({
  page,
  order,
  fault,
  look,
}) => {
  await fault({ kind: 'drop-before', method: 'POST', path: '/v1/jobs' });
  await order();
  await expect(page.getByRole('heading', { name: 'Check your saved request' })).toBeVisible();
  await look(page, 'booking-recovery');
  await page.reload();
  await page.getByRole('button', { name: 'Find my booking' }).click();
  await expect(page.getByText(/^No ride for this request was found/).filter({ visible: true })).toBeVisible();
  await page.getByRole('button', { name: 'Retry the same saved booking' }).click();
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();

  // The rider opens the app again, and finds the search on the home.
  await page.reload();
  await page.getByRole('button', { name: /^University of Pretoria.* · / }).click();
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();
});

test('a family’s request that never arrived is closed for good, and one that did is found', async ({
  page,
  order,
  fault,
  look,
}) => {
  test.setTimeout(300_000);
  const path = '/v1/me/family/ride-bookings';
  const button = (name: string | RegExp) =>
    page.getByRole('button', { name }).filter({ visible: true }).first();
  await fault({ kind: 'drop-before', method: 'POST', path });
  await order('Mokoena');
  await button('Review closing the saved Family request').click();
  await button('Check saved Family booking').click();
  await expect(page.getByText(/^No completed request outcome is recorded yet/)).toBeVisible();
  await look(page, 'family-request-close');
  await button('Confirm close uncreated Family request').click();
  await expect(page.getByText(/^Saved Family request closed\./).filter({ visible: true })).toBeVisible();

  await button(/^Where to\?/).click();
  await page.getByRole('textbox', { name: /Destination/ }).pressSequentially('union buil');
  await button(/^Choose Union Buildings/).click();
  await button('Confirm').click();
  await page.getByRole('radio', { name: '1 passenger' }).click();
  await page.getByRole('radio', { name: 'Book with Mokoena' }).click();
  await tick(page, /^Agree to share/);
  await look(page, 'family-ride-review');
  await page.getByRole('radio', { name: 'Family wallet' }).click();
  await expect(page.getByText(/^Final fare permission is unavailable for this trip/)).toBeVisible();
  await look(page, 'family-funding');
  await button('Choose cash instead').click();
  await fault({ kind: 'drop-after', method: 'POST', path });
  await button('Confirm Order').click();
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();
});

test('who is no longer in the family while they order keeps the plan, and rides on their own', async ({
  page,
  order,
  fault,
  look,
}) => {
  const gone = { kind: 'status', status: 404, error: 'FAMILY_NOT_FOUND' } as const;
  await fault({ method: 'POST', path: '/v1/me/family/ride-bookings', ...gone });
  await order('Mokoena');
  await expect(
    page.getByText(/^This Family is no longer available to you, and no ride was requested/),
  ).toBeVisible();
  await look(page, 'family-gone');
  await expect(page.getByRole('radio', { name: 'Book with Personal' })).toBeChecked();
  await page.getByRole('button', { name: 'Confirm Order' }).click();
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();
});
