import type { APIRequestContext, Page } from '@playwright/test';
import { signIn } from './fixtures.ts';
import { destination, expect, nearby, pickup, type Ride, test, way } from './rides.ts';

/** The ride is driven to its end. */
async function finish(ride: Ride) {
  const stand = (place: object) => ride.driver.call('/v1/driver/location', { ...nearby, ...place });
  await ride.step('accept');
  await ride.step('en-route');
  await stand(pickup);
  await ride.step('arrived');
  const { start_pin: pin } = await ride.rider.call(`/v1/jobs/${ride.id}/start-pin`, {});
  await ride.step('verify-pin', { pin });
  await ride.step('start');
  await stand(destination);
  await ride.step('complete');
}

async function local(request: APIRequestContext, { driver }: Ride, what: string, data = {}) {
  const answer = await request.post(`/local/${what}`, { data: { email: driver.email, ...data } });
  expect(answer.ok(), await answer.text()).toBe(true);
  return answer.json();
}

const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name }).filter({ visible: true }).last().click();

test('what a ride brought stands everywhere with the same amount, down to the payout', async ({
  page,
  ride,
  request,
  look,
}) => {
  await finish(ride);
  await local(request, ride, 'tips', { amount_cents: 5000 });
  await local(request, ride, 'payouts');

  const { job } = await ride.driver.call(`/v1/driver/jobs/${ride.id}`);
  const earned = job.final_driver_earnings_cents + 5000;
  const amount = new RegExp(`R${(earned / 100).toFixed(2).replace('.', '[.,]')}`);
  const shown = () => page.getByText(amount).filter({ visible: true }).first();
  const tab = (name: string) => page.getByRole('tab', { name }).click();

  await signIn(page, 'driver', ride.driver.session);
  await page.goto('/driver/');
  await expect(shown()).toBeVisible();

  await tab('Trips');
  await expect(shown()).toBeVisible();
  await look(page, 'driver-trips');
  await press(page, /^Open trip Church Square/);
  await expect(shown()).toBeVisible();
  await look(page, 'driver-past-trip');
  await press(page, 'View earnings breakdown');
  await look(page, 'driver-trip-earnings');
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');

  await tab('Earnings');
  await expect(shown()).toBeVisible();
  await look(page, 'driver-earnings');
  await press(page, 'Payouts');
  await look(page, 'driver-payouts');
  await press(page, /^R\d/);
  await expect(page.getByText('2 linked settlements')).toBeVisible();

  // A message leads to the same payout.
  await tab('Inbox');
  await look(page, 'driver-inbox');
  await press(page, 'Open message Your earnings were paid out');
  await press(page, 'View payout details');
  await expect(page.getByText('2 linked settlements')).toBeVisible();
});

test('the figures of the home lead to what stands behind them, and back', async ({
  page,
  ride,
  request,
  look,
}) => {
  await finish(ride);
  const liked = { score: 5, tags: ['Friendly driver', 'Clean car'] };
  await ride.rider.call(`/v1/jobs/${ride.id}/rating`, liked);
  const offer = '6f0d5a52-5b0e-4c39-9d6a-0c3b1c9e7a01';
  const about = { text: 'Wash your car.', title: 'A new offer', target_kind: 'OFFER', target_id: offer };
  await local(request, ride, 'inbox', about);

  await signIn(page, 'driver', ride.driver.session);
  await page.goto('/driver/');
  const text = (words: string) => page.getByText(words).filter({ visible: true }).first();
  const home = page.getByRole('button', { name: 'Expand or collapse dashboard' });
  await home.click();
  await look(page, 'driver-home-figures');

  await press(page, 'View driver rating and passenger feedback');
  await expect(text('Based on 1 rated trip')).toBeVisible();
  await look(page, 'driver-rating');
  await press(page, 'Recent compliments');
  await expect(text('Compliments received')).toBeVisible();
  await look(page, 'driver-compliments');
  await page.keyboard.press('Escape');
  await expect(text('Based on 1 rated trip')).toBeVisible();
  await page.keyboard.press('Escape');

  for (const [figure, shows] of [
    ['View scheduled rides', 'No upcoming scheduled rides'],
    ['Referral Bonuses', 'Bring a driver along'],
    ["Today's trip activity", 'Church Square'],
    ['View online time since last qualifying rest', 'Driving allowance remaining'],
  ] as const) {
    await press(page, figure);
    await expect(text(shows)).toBeVisible();
    await look(page, `driver-${shows.toLowerCase().replaceAll(' ', '-')}`);
    await press(page, /^Back$/);
    await expect(home).toBeVisible();
  }

  await page.getByRole('tab', { name: 'Inbox' }).click();
  await press(page, 'Open message A new offer');
  await press(page, 'View offer');
  await press(page, 'Get voucher');
  await expect(text('Voucher ready')).toBeVisible();
  await look(page, 'driver-voucher');

  // The next ride comes over the page, and doesn't find it there again.
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation({ latitude: pickup.lat, longitude: pickup.lng, accuracy: 8 });
  const { quote } = await ride.rider.call('/v1/quotes', { ...way, vehicle_tier_code: 'ECONOMY' });
  await ride.rider.call('/v1/jobs', { quote_id: quote.id, payment_method: 'CASH' });
  await press(page, 'Accept trip');
  await expect(page.getByRole('button', { name: 'On my way' })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(home).toBeVisible();
  await expect(page.getByText('Voucher ready').filter({ visible: true })).toHaveCount(0);
});
