import { signIn } from './fixtures.ts';
import { expect, pickup, test } from './rides.ts';

test.use({
  permissions: ['geolocation'],
  geolocation: { latitude: pickup.lat, longitude: pickup.lng, accuracy: 8 },
});

test.fail(
  'a reason that a driver has typed is still there after a look at the map',
  async ({ page, ride }) => {
    await ride.step('accept');
    await signIn(page, 'driver', ride.driver.session);
    await page.goto('/driver/');
    await expect(page.getByRole('button', { name: 'On my way', exact: true })).toBeEnabled();
    await ride.driver.call('/v1/driver/location', { ...pickup, accuracy_meters: 8 });
    for (const step of ['en-route', 'arrived']) await ride.step(step);
    const { start_pin: pin } = await ride.rider.call(`/v1/jobs/${ride.id}/start-pin`, {});
    await ride.step('verify-pin', { pin });
    await ride.step('start');

    await page.getByRole('button', { name: 'Trip options: end trip early' }).click();
    await page.getByRole('button', { name: 'End ride early' }).click();
    await page.getByRole('radio', { name: 'Other reason' }).click();
    const reason = page.getByLabel('Reason details (required)');
    await reason.fill('The rider feels unwell');
    const sheet = page.getByLabel('Map and trip details panel');
    for (const key of ['ArrowDown', 'ArrowDown', 'ArrowUp', 'ArrowUp']) await sheet.press(key);
    await expect(reason).toHaveValue('The rider feels unwell', { timeout: 10_000 });
  },
);
