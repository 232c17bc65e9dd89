import { signIn } from './fixtures.ts';
import { expect, pickup, test } from './rides.ts';

test.use({
  permissions: ['geolocation'],
  geolocation: { latitude: pickup.lat, longitude: pickup.lng, accuracy: 8 },
});

test.fail(
  'a driver who cancelled, and never heard that it worked, is let go',
  async ({ page, ride, fault }) => {
    await ride.step('accept');
    await signIn(page, 'driver', ride.driver.session);
    await page.goto('/driver/');
    const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
    await press('On my way');
    await expect(page.getByRole('button', { name: 'I’ve arrived' })).toBeEnabled();
    for (const name of ['Open ride details and options', 'Cancel my assignment', 'Cancel assignment'])
      await press(name);
    await page.getByRole('radio', { name: 'Vehicle problem' }).click();
    await press('Review cancellation');

    const path = `/v1/driver/jobs/${ride.id}`;
    await fault({ method: 'POST', path: `${path}/cancel`, kind: 'drop-after' });
    await fault({ method: 'GET', path, kind: 'drop-before', times: 4 });
    await press('Confirm cancellation');
    await expect(page.getByText('On the way to pickup')).toBeHidden();
  },
);
