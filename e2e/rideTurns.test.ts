import { randomUUID } from 'node:crypto';
import type { Page } from '@playwright/test';
import { signIn } from './fixtures.ts';
import { destination, expect, nearby, pickup, pushesTo, type Ride, test } from './rides.ts';

const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });

/** Opens the rider's app on the ride. */
async function open(page: Page, { rider }: Ride) {
  await signIn(page, 'rider', rider.session);
  await page.goto('/rider/');
  await page.getByRole('button', { name: /^12 Jorissen Street/ }).click();
}

async function arrive(ride: Ride) {
  for (const step of ['accept', 'en-route']) await ride.step(step);
  await ride.driver.call('/v1/driver/location', { ...nearby, ...pickup });
  await ride.step('arrived');
}

test('a driver who gives the ride up leaves the rider with a new search', async ({ page, ride }) => {
  await ride.step('accept');
  await open(page, ride);
  await expect(page.getByRole('heading', { name: 'Booking confirmed' })).toBeVisible();
  await ride.step('cancel', { reason_code: 'VEHICLE_ISSUE' });
  await expect(page.getByText('Searching for available drivers…')).toBeVisible();
  await expect(page.getByText('No longer your driver')).toBeVisible();
  // The rider has had enough and cancels, but still finds whose car it was: the police would ask for that.
  await ride.rider.call(`/v1/jobs/${ride.id}/cancel`, {
    reason_code: 'SAFETY_CONCERN',
    expected_fee_cents: 0,
  });
  await expect(page.getByRole('heading', { name: 'Trip details' })).toBeVisible();
  await expect(page.getByText('No longer your driver')).toBeVisible();
});

test('whom the service signs out on the way keeps help and the plate, and finds the ride again', async ({
  page,
  ride,
  look,
}) => {
  await arrive(ride);
  await open(page, ride);
  const plate = page.getByText(/^[A-Z]{2} \d\d [A-Z]{2} GP$/).filter({ visible: true });
  await expect(plate).toBeVisible();
  await page.route(/\/v1\//, (route) =>
    route.fulfill({ status: 401, json: { ok: false, error: 'SIGN_IN_REQUIRED' } }),
  );
  await expect(page.getByText(/^You were signed out during a ride/)).toBeVisible({ timeout: 30_000 });
  await expect(plate).toBeVisible();
  await page.setViewportSize({ width: 320, height: 640 });
  await look(page, 'ride-signed-out');
  await button(page, 'Emergency / SOS').click();
  await expect(page.getByText('Call emergency services · 112')).toBeVisible();
});

test('whom the service signed out on the way keeps help and the plate when the phone ends the app, too', async ({
  page,
  ride,
}) => {
  await arrive(ride);
  await page.goto('/rider/');
  await page.evaluate(
    (saved) => localStorage.setItem('vuro.rider.session.v1', saved),
    JSON.stringify(ride.rider.session),
  );
  await page.reload();
  await page.getByRole('button', { name: /^12 Jorissen Street/ }).click();
  const plate = page.getByText(/^[A-Z]{2} \d\d [A-Z]{2} GP$/).filter({ visible: true });
  await expect(plate).toBeVisible();
  await page.route(/\/v1\//, (route) =>
    route.fulfill({ status: 401, json: { ok: false, error: 'SIGN_IN_REQUIRED' } }),
  );
  const help = page.getByRole('button', { name: 'Emergency / SOS', exact: true }).filter({ visible: true });
  await expect(page.getByText(/^You were signed out during a ride/)).toBeVisible({ timeout: 30_000 });
  await expect(help).toBeVisible();
  await page.reload();
  await expect(page.getByRole('button', { name: 'Log in', exact: true })).toBeVisible();
  await expect(help).toBeVisible({ timeout: 10_000 });
  await expect(plate).toBeVisible();

  // The way to help and the plate also stay in a dead zone.
  await page.unrouteAll();
  await page.route(/\/(v1|health)\b/, (route) => route.abort());
  await page.reload();
  await expect(page.getByText('No internet connection')).toBeVisible();
  await expect(plate).toBeVisible();
  await expect(help).toHaveCount(1);
});

test('on other pages, too, the car and help stay in reach, and a ride that ends meanwhile shows what it came to', async ({
  page,
  request,
  ride,
  look,
}) => {
  await arrive(ride);
  await open(page, ride);
  const { start_pin } = await ride.rider.call(`/v1/jobs/${ride.id}/start-pin`, {});
  await ride.step('verify-pin', { pin: start_pin });
  await ride.step('start');
  await expect(page.getByRole('heading', { name: 'On your way' })).toBeVisible();
  await button(page, 'Back to my rides').click();
  await button(page, 'Open menu').click();
  await button(page, 'Family profile').click();
  await button(page, 'Create family profile').click();
  await page.getByLabel('Family name').fill('Ours');
  const bar = page.getByRole('region', { name: 'Your ride' });
  await expect(bar.getByText(/^[A-Z]{2} \d\d [A-Z]{2} GP$/)).toBeVisible();
  await look(page, 'ride-elsewhere');
  await bar.getByRole('button', { name: 'Emergency / SOS' }).click();
  await expect(page.getByText('Call emergency services · 112')).toBeVisible();
  await button(page, 'Back to trip').click();
  await expect(page.getByLabel('Family name')).toHaveValue('Ours');
  const stop = { address: 'Loftus Versfeld Stadium', lat: -25.7535, lng: 28.2229 };
  const changes = `/v1/jobs/${ride.id}/route-change`;
  const toRider = await pushesTo(request, ride.rider, 'rider');
  const { route_change } = await ride.driver.call(`${changes}-preview`, { add_stop: stop });
  await ride.driver.call(`${changes}s/${route_change.id}/submit`, {});
  const news = 'Your driver requested a change';
  expect(await toRider()).toMatchObject([{ title: news }]);
  await expect(bar.getByText(news)).toBeVisible({ timeout: 20_000 });
  await bar.getByRole('button', { name: 'Open your ride' }).click();
  await expect(page.getByRole('heading', { name: 'On your way' })).toBeVisible();
  await button(page, 'Review route request').click();
  await button(page, 'Reject route request').click();
  await button(page, 'Got it').click();
  await expect(bar).toBeHidden();

  await button(page, 'Back to my rides').click();
  await ride.driver.call('/v1/driver/location', { ...nearby, ...destination });
  await ride.step('complete');
  await expect(page.getByRole('heading', { name: 'Trip details' })).toBeVisible({ timeout: 20_000 });
  await button(page, 'Back to my rides').click();
  await expect(page.getByRole('heading', { name: 'Let’s find your pickup' })).toBeVisible();
});

test('whoever has the app closed hears what the other one does and writes', async ({
  request,
  ride: { id, rider, driver, step },
}) => {
  const [toRider, toDriver] = [
    await pushesTo(request, rider, 'rider'),
    await pushesTo(request, driver, 'driver'),
  ];
  await step('accept');
  await toDriver();
  expect(await toRider()).toMatchObject([{ title: 'A driver has accepted', data: { job_id: id } }]);
  await step('en-route');
  await driver.call('/v1/driver/location', { ...nearby, ...pickup });
  await step('arrived');
  const { driver: car } = await rider.call(`/v1/jobs/${id}/live-map`);
  const plate = car.vehicle.registration_number;
  expect(await toRider()).toMatchObject([
    { title: 'Your driver has arrived', body: expect.stringContaining(plate) },
  ]);

  const body = 'I wait at the back gate';
  const message = { client_id: randomUUID(), assignment_driver_id: driver.id, body };
  await rider.call(`/v1/jobs/${id}/messages`, message);
  expect(await toDriver()).toMatchObject([{ body }]);
  await rider.call(`/v1/jobs/${id}/cancel`, { reason_code: 'CHANGE_OF_PLANS', expected_fee_cents: 2500 });
  expect(await toDriver()).toMatchObject([{ title: 'Your rider cancelled', data: { job_id: id } }]);
});

test('who cancels after the arrival sees the fee first, and pays no other', async ({ page, ride, look }) => {
  await arrive(ride);
  await open(page, ride);
  const plate = (await page.getByText(/^[A-Z]{2} \d\d [A-Z]{2} GP$/).textContent()) ?? '';
  await button(page, 'View details').click();
  await button(page, 'Cancel ride').click();
  await button(page, 'Cancel ride').last().click();
  await page.getByRole('radio', { name: /plans/i }).click();
  await button(page, 'Review cancellation').click();
  await expect(page.getByText('Cancellation fee: R25.00')).toBeVisible();
  await look(page, 'ride-cancelling');
  await button(page, 'Confirm cancellation').click();
  await expect(
    page
      .getByText(/cancelled/i)
      .filter({ visible: true })
      .first(),
  ).toBeVisible();
  // The driver still stands at the door, and this is all that the rider could tell the police.
  await expect(page.getByText(plate, { exact: true }).filter({ visible: true })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Emergency / SOS' })).toBeVisible();
  const { job } = await ride.rider.call(`/v1/jobs/${ride.id}`);
  expect(job).toMatchObject({ job_status: 'CANCELLED', cancellation_fee_cents: 2500 });
  await button(page, 'Back to my rides').click();
  await button(page, 'Not now').click();
  // The rider doesn't take this plate for that of the next car.
  await expect(page.getByRole('region', { name: 'Your ride' })).toContainText('Your last rideRide cancelled');
  await page.getByRole('tab', { name: 'Wallet' }).click();
  await expect(page.getByRole('img', { name: 'Current wallet balance −R25.00' })).toBeVisible();
  await look(page, 'wallet-fee');
  expect((await ride.driver.call('/v1/driver/duty')).duty.active_job_id).toBeNull();
});

test('a connection lost in the middle hides no help, and the ride is there again after it', async ({
  page,
  ride,
  context,
  look,
}) => {
  await arrive(ride);
  const { start_pin } = await ride.rider.call(`/v1/jobs/${ride.id}/start-pin`, {});
  await ride.step('verify-pin', { pin: start_pin });
  await ride.step('start');
  await open(page, ride);
  await expect(page.getByRole('heading', { name: 'On your way' })).toBeVisible();
  await context.setOffline(true);
  await expect(page.getByRole('heading', { name: 'No internet connection' })).toBeVisible({
    timeout: 60_000,
  });
  await expect(page.getByRole('button', { name: /SOS|emergency/i }).last()).toBeInViewport();
  await context.setOffline(false);
  await expect(page.getByRole('heading', { name: 'No internet connection' })).toBeHidden({ timeout: 60_000 });
  await expect(page.getByRole('heading', { name: 'On your way' })).toBeVisible();

  // An app that starts in a dead zone can't ask who is signed in, and still shows the car's plate.
  const plate = page.getByText(/^[A-Z]{2} \d\d [A-Z]{2} GP$/).filter({ visible: true });
  await expect(plate).toBeVisible();
  // On a line that hardly works, the plate doesn't wait for the list of rides either.
  await page.route(/\/v1\/rider\/jobs\b/, () => undefined);
  await page.reload();
  await expect(page.getByText('Loading your existing rides…')).toBeVisible();
  await expect(plate).toBeVisible();
  await expect(page.getByRole('button', { name: 'Emergency / SOS' }).first()).toBeInViewport();
  await look(page, 'slow-start-on-a-ride');
  await page.unrouteAll();
  await page.route(/\/(v1|health)\b/, (route) => route.abort());
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Reconnect your account' })).toBeVisible();
  await expect(plate).toBeVisible();
  await expect(page.getByRole('button', { name: 'Emergency / SOS' }).first()).toBeInViewport();
  await look(page, 'reconnect-on-a-ride');
  await page.unrouteAll();
  await expect(page.getByRole('button', { name: /^12 Jorissen Street/ })).toBeVisible();
  await page.route(/\/(v1|health)\b/, (route) => route.abort());
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Reconnect your account' })).toBeVisible();

  // By the time that the app finds a connection, the ride is over.
  await ride.driver.call('/v1/driver/location', { ...nearby, ...destination });
  await ride.step('complete');
  await page.unrouteAll();
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Trip details' })).toBeVisible();
  // The phone may end the app before anybody has read what to hand over.
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Trip details' })).toBeVisible();
});
