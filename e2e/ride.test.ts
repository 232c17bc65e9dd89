import type { Page } from '@playwright/test';
import { expect, nearby, pickup, type Ride, test } from './rides.ts';

/** Opens the rider's app on the ride. */
async function open(page: Page, { rider }: Ride) {
  await page.addInitScript(
    (saved) => localStorage.setItem('vuro.rider.session.v1', saved),
    JSON.stringify(rider.session),
  );
  await page.goto('/rider/');
}

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('from the request to the ride PIN', async ({ page, ride, look }) => {
  await open(page, ride);
  await page.getByRole('button', { name: /^12 Jorissen Street/ }).click();
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();
  await expect(page.getByText('Loading map…').filter({ visible: true })).toHaveCount(0);
  await look(page, 'ride-searching');

  await ride.step('accept');
  await expect(page.getByRole('heading', { name: 'Booking confirmed' })).toBeVisible();
  await ride.step('en-route');
  await ride.driver.call('/v1/driver/location', nearby);
  await expect(page.getByText(/^Arriving in about/)).toBeVisible();
  await look(page, 'ride-assigned');

  await ride.driver.call('/v1/driver/location', { ...nearby, ...pickup });
  await ride.step('arrived');
  await expect(page.getByRole('heading', { name: 'Your driver has arrived' })).toBeVisible();
  await look(page, 'ride-arrived');
  await button(page, 'Yes, details match').click();
  await button(page, 'Reveal trip PIN').click();
  const digits = page.getByRole('img', { name: /^Pickup PIN/ });
  await expect(digits).toBeInViewport();
  await look(page, 'ride-pin');

  const pin = ((await digits.getAttribute('aria-label')) ?? '').replaceAll(/\D/g, '');
  await ride.step('verify-pin', { pin });
  await expect(page.getByRole('heading', { name: 'Pickup PIN verified' })).toBeVisible();
  await expect(digits).toBeHidden();
  await look(page, 'ride-verified');
});
