import type { Page } from '@playwright/test';
import { signIn, tick } from './fixtures.ts';
import { destination, expect, nearby, pickup, type Ride, test } from './rides.ts';

/** Opens the rider's app on the ride. */
async function open(page: Page, { rider }: Ride) {
  await signIn(page, 'rider', rider.session);
  await page.goto('/rider/');
}

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** Whether the driver's car shows on the map, between the head of the screen and the panel. */
async function carIsAbovePanel(page: Page) {
  const map = page.frameLocator('iframe').last();
  const car = await map
    .getByRole('img', { name: 'Your assigned driver' })
    .boundingBox({ timeout: 100 })
    .catch(() => null);
  const panel = await page.getByRole('slider', { name: /^Pickup panel/ }).boundingBox();
  return Boolean(car && panel && car.y > 60 && car.y + car.height < panel.y);
}

test.setTimeout(300_000);

test('from the request to the receipt', async ({ page, ride, look }) => {
  await open(page, ride);
  await page.getByRole('button', { name: /^12 Jorissen Street/ }).click();
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();
  await look(page, 'ride-searching');

  await ride.step('accept');
  await expect(page.getByRole('heading', { name: 'Booking confirmed' })).toBeVisible();
  await ride.step('en-route');
  await ride.driver.call('/v1/driver/location', nearby);
  await expect(page.getByText(/^Arriving in about/)).toBeVisible();
  const drives = async () => {
    // A phone tells its place again and again; after half a minute without, the car is gone.
    await ride.driver.call('/v1/driver/location', nearby);
    return carIsAbovePanel(page);
  };
  await expect.poll(drives, { timeout: 60_000 }).toBe(true);
  await look(page, 'ride-assigned');

  await ride.driver.call('/v1/driver/location', { ...nearby, ...pickup });
  await ride.step('arrived');
  await expect(page.getByRole('heading', { name: 'Your driver has arrived' })).toBeVisible();
  await look(page, 'ride-arrived');
  // Also on a small phone, plate and both answers are in sight at once.
  const usual = page.viewportSize() ?? { width: 390, height: 844 };
  const small = { width: 320, height: 640 };
  await page.setViewportSize(small);
  for (const name of ['Yes, details match', 'Mismatch? Report & cancel'])
    await expect(button(page, name)).toBeInViewport({ ratio: 1 });
  await page.setViewportSize(usual);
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

  await ride.step('start');
  await ride.driver.call('/v1/driver/location', { ...nearby, ...pickup });
  await expect(page.getByRole('heading', { name: 'On your way' })).toBeVisible();
  await expect(page.getByText(/^Arriving \d\d:\d\d/)).toBeVisible();
  await look(page, 'ride-riding');
  await button(page, 'Trip tools').click();
  await button(page, 'End ride early').click();
  await look(page, 'ride-tools');

  await button(page, 'Emergency / SOS').click();
  const help = page.getByRole('heading', { name: 'Trip safety' });
  await expect(help).toBeVisible();
  // Whoever can't be found reads so without scrolling.
  await page.setViewportSize({ width: 320, height: 568 });
  await button(page, 'Share current location').click();
  await expect(page.getByText('Allow location access in phone settings')).toBeInViewport({ ratio: 1 });
  await page.setViewportSize(usual);
  await ride.driver.call('/v1/driver/location', { ...nearby, ...destination });
  await ride.step('complete');
  await expect(page.getByText('Completed')).toBeAttached();
  // Help stays until the rider has done with it, whatever the driver does.
  await expect(help).toBeVisible();
  await button(page, 'Back to trip').click();
  await expect(page.getByRole('heading', { name: 'Trip details' })).toBeVisible();
  await look(page, 'ride-receipt');
  await page.setViewportSize(small);
  await expect(page.getByText('Total fare')).toBeInViewport({ ratio: 1 });
  await page.setViewportSize(usual);

  await button(page, 'Rate your ride').click();
  await page.getByRole('radio', { name: '5 stars' }).click();
  await tick(page, 'Smooth ride');
  await button(page, 'Submit feedback').click();
  await expect(page.getByText('Your 5-star rating has been saved.')).toBeVisible();
  await expect(page.getByText('Smooth ride', { exact: true })).toBeVisible();
  await look(page, 'ride-rated');
  await page.getByRole('button', { name: 'Back to trip summary' }).last().click();
  await expect(button(page, 'View your feedback')).toBeVisible();
});

test('the wrong car: one press cancels the ride and reports it', async ({ page, ride, look, fault }) => {
  for (const step of ['accept', 'en-route']) await ride.step(step);
  await ride.driver.call('/v1/driver/location', { ...nearby, ...pickup });
  await ride.step('arrived');
  await open(page, ride);
  await page.getByRole('button', { name: /^12 Jorissen Street/ }).click();
  // On a bad line, the rider reads that it isn't reported yet right where another press does it.
  await fault({ method: 'POST', path: '/v1/jobs/*/pickup-safety/report-mismatch', kind: 'drop-before' });
  const report = button(page, 'Mismatch? Report & cancel');
  await page.setViewportSize({ width: 320, height: 640 });
  await report.click();
  await expect(page.getByText(/do not enter the vehicle/)).toBeInViewport({ ratio: 1 });
  await expect(report).toBeInViewport({ ratio: 1 });
  await report.click();
  await expect(page.getByRole('heading', { name: 'Trip cancelled' })).toBeVisible();
  await expect(page.getByText(/^Report reference: VS-/)).toBeVisible();
  await look(page, 'ride-mismatch');
  await button(page, 'Find another ride').click();
  await expect(page.getByRole('heading', { name: 'Trip cancelled' })).toBeHidden();
});

test('when nobody comes, the same ride can be asked for again', async ({ page, ride, request }) => {
  await open(page, ride);
  await page.getByRole('button', { name: /^12 Jorissen Street/ }).click();
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();
  await request.post('/local/hurry', { data: { email: ride.rider.email, what: 'search' } });
  await expect(page.getByText('No driver accepted')).toBeVisible();
  await button(page, 'Retry request').click();
  await expect(page.getByText('No driver accepted')).toBeHidden();
});
