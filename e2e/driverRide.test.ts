/*
 * Plays a driver's rides in the browser: one from acceptance to cash and the next booking, one
 * cancelled, one ended early. Each test gets a fresh page and ride, and `open` accepts the ride
 * over the API before the app loads, so the app starts with an assigned ride. From there the page
 * is worked by roles and labels, while API calls play the rider, who reads out the start PIN or
 * books the next trip. The last test also takes the driver's own steps over the API, to reach the
 * running trip quickly.
 */
import type { Page } from '@playwright/test';
import { reconnect, signIn, tick } from './fixtures.ts';
import { destination, expect, person, pickup, type Ride, test, way } from './rides.ts';

/**
 * Playwright wants `latitude` and `longitude`, while the rides and the API use `lat` and `lng`.
 * The accuracy is in metres.
 */
const at = ({ lat, lng }: { lat: number; lng: number }) => ({ latitude: lat, longitude: lng, accuracy: 8 });

test.use({ permissions: ['geolocation'], geolocation: at(pickup) });

/** Opens the driver's app on the ride that they have just accepted. */
async function open(page: Page, ride: Ride) {
  await ride.step('accept');
  await signIn(page, 'driver', ride.driver.session);
  await page.goto('/driver/');
}

/**
 * Only visible copies of the text count, so a hidden one elsewhere in the page does not hold the
 * test up. It passes at once when no such text is shown: it waits for a placeholder to go, not for
 * a map to come.
 */
const mapLoads = (page: Page) =>
  expect(page.getByText('Loading map…').filter({ visible: true })).toHaveCount(0);
/**
 * Without `exact`, Playwright would also accept a longer name that contains this one, in any
 * letter case.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('a driver picks a rider up, completes the ride and collects the cash before the next one', async ({
  page,
  ride,
  look,
  context,
  request,
  account,
}) => {
  // A whole ride and the next offer, with three maps on the way.
  test.slow();
  await open(page, ride);
  await expect(button(page, 'On my way')).toBeEnabled();
  const photo = page.getByAltText('Rider profile photo for recognition only');
  // An image that fails to load is still found by its alt text, but has a natural width of 0. The
  // width proves that the photo itself arrived.
  await expect(photo).toHaveJSProperty('naturalWidth', 256);
  await mapLoads(page);
  await look(page, 'drive-assigned');
  await button(page, 'On my way').click();
  await context.setOffline(true);
  const offline = page.getByRole('region', { name: 'No internet connection' });
  await expect(offline).toBeVisible();
  await expect(button(page, 'Open SOS safety help').filter({ visible: true })).toHaveCount(1);
  // A dead zone takes away neither the address nor the way there.
  await expect(page.getByText('Church Square').filter({ visible: true }).first()).toBeVisible();
  // A trial click checks that the button is visible, enabled and not covered, but does not press
  // it, so the test stays on this page.
  await button(page, 'Open pickup directions in Maps').click({ trial: true });
  await look(page, 'drive-offline');
  await reconnect(page);
  await expect(offline).toBeHidden();
  await button(page, 'I’ve arrived').click();
  await expect(page.getByRole('heading', { name: 'At your rider’s pickup' })).toBeVisible();

  await button(page, 'Pickup checks').click();
  for (const check of ['Vehicle plate matches', 'Booking name confirmed', 'Rider is on board and ready'])
    await tick(page, check);
  // The checks are all ticked by now, so only the PIN can still hold “Start Trip” back. The test
  // relies on the ride having a PIN other than 0000.
  await page.getByLabel('Rider’s Trip PIN').fill('0000');
  await button(page, 'Verify Trip PIN').click();
  await expect(page.getByRole('alert').filter({ visible: true }).first()).toContainText('PIN');
  await expect(button(page, 'Start Trip')).toBeDisabled();
  await look(page, 'drive-checks');
  const { start_pin } = await ride.rider.call(`/v1/jobs/${ride.id}/start-pin`, {});
  await page.getByLabel('Rider’s Trip PIN').fill(start_pin);
  await button(page, 'Verify Trip PIN').click();
  await expect(page.getByText('PIN verified by Vuro')).toBeVisible();
  await button(page, 'Start Trip').click();

  const slider = button(page, 'Slide to Complete Trip');
  await expect(slider).toBeEnabled();
  await mapLoads(page);
  await look(page, 'drive-running');
  // The tabs make room for the map: help is under the options, and means this ride.
  await button(page, 'Trip options: end trip early').click();
  await button(page, 'Get help').click();
  await expect(page.getByText('Selected Trip', { exact: true })).toBeVisible();
  await button(page, 'Open active ride').click();
  await button(page, 'Back to trip details').click();
  await expect(slider).toBeEnabled();
  // The phone has stood at the pickup until here. It has to be moved before the slide, so that the
  // trip is completed from its destination.
  await context.setGeolocation(at(destination));
  const track = await slider.boundingBox();
  if (!track) throw new Error('There is nothing to slide.');
  const y = track.y + track.height / 2;
  // The drag starts 30 pixels inside the left edge and stops 10 short of the right one. For a
  // track at x = 20 that is 300 wide, it runs from 50 to 310, in eight moves of 32.5 pixels;
  // without `steps` the page would see a single jump.
  await page.mouse.move(track.x + 30, y);
  await page.mouse.down();
  await page.mouse.move(track.x + track.width - 10, y, { steps: 8 });
  await page.mouse.up();
  await expect(page.getByRole('heading', { name: 'Trip completed' }).first()).toBeVisible();
  const cash = page.getByText('CASH TO COLLECT FROM RIDER');
  await expect(cash).toBeVisible();
  await look(page, 'drive-completed');

  // A second rider books over the API while the page still shows the completed trip, so the offer
  // has to reach the driver there.
  const login = await request.post('/v1/auth/login', { data: await account('rider') });
  const next = person(request, await login.json());
  const { quote } = await next.call('/v1/quotes', { ...way, vehicle_tier_code: 'ECONOMY' });
  await next.call('/v1/jobs', { quote_id: quote.id, payment_method: 'CASH' });
  await expect(page.getByText(/^Collect R[\d.]+ in cash from your last rider first\.$/)).toBeVisible();
  await look(page, 'drive-next-offer');
  await button(page, 'Accept trip').click();
  // The cash is still owed after the next trip is accepted. The trial click proves that its
  // reminder is not only in the page but also not covered by anything.
  await cash.click({ trial: true });
  await look(page, 'drive-cash-and-next');
  await button(page, 'Open active ride').click();
  await expect(button(page, 'On my way')).toBeEnabled();
});

test('a driver finds back to the ride from everywhere, and is let go after a cancellation whose answer got lost', async ({
  page,
  ride,
  fault,
  look,
}) => {
  await open(page, ride);
  await button(page, 'Back to Driver Home').click();
  await button(page, 'Open driver profile').click();
  await expect(button(page, 'Back to Home')).toBeVisible();
  await look(page, 'drive-account');
  await button(page, 'Open active ride').click();
  await button(page, 'On my way').click();
  await expect(button(page, 'I’ve arrived')).toBeEnabled();
  for (const name of ['Open ride details and options', 'Cancel my assignment', 'Cancel assignment'])
    await button(page, name).click();
  await page.getByRole('radio', { name: 'Vehicle problem' }).click();
  await button(page, 'Review cancellation').click();

  // Both faults are set only now, so the steps before them run undisturbed. The cancellation takes
  // effect but its answer is lost, and the next four reads of the job fail too, so the app cannot
  // find out at once how it ended.
  const path = `/v1/driver/jobs/${ride.id}`;
  await fault({ method: 'POST', path: `${path}/cancel`, kind: 'drop-after' });
  await fault({ method: 'GET', path, kind: 'drop-before', times: 4 });
  await button(page, 'Confirm cancellation').click();
  await expect(page.getByRole('heading', { name: 'Assignment released' })).toBeVisible();
});

test('a driver ends a ride before its destination', async ({ page, ride, look }) => {
  await open(page, ride);
  for (const step of ['en-route', 'arrived']) {
    // The position is reported again before each of the two steps, as the driver standing at the
    // pickup.
    await ride.driver.call('/v1/driver/location', { ...pickup, accuracy_meters: 8 });
    await ride.step(step);
  }
  const { start_pin } = await ride.rider.call(`/v1/jobs/${ride.id}/start-pin`, {});
  await ride.step('verify-pin', { pin: start_pin });
  await ride.step('start');

  // The page was open while the API moved the ride on. This click waits until the app has noticed
  // that the trip is running.
  await button(page, 'Trip options: end trip early').click();
  await button(page, 'End ride early').click();
  await page.getByRole('radio', { name: 'Other reason' }).click();
  const reason = page.getByLabel('Reason details (required)');
  await reason.fill('The rider feels unwell');
  // A look at the map costs nobody what is typed.
  const sheet = page.getByLabel('Map and trip details panel');
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowUp', 'ArrowUp']) await sheet.press(key);
  await expect(reason).toHaveValue('The rider feels unwell');
  // The reason changes after the details were typed, and the review has to open without any more
  // text.
  await page.getByRole('radio', { name: 'Vehicle problem' }).click();
  await button(page, 'Review early-ending fare').click();
  await expect(button(page, 'Confirm early ending')).toBeVisible();
  await look(page, 'drive-ending');
  await button(page, 'Confirm early ending').click();
  await expect(page.getByRole('heading', { name: 'Fare under review' })).toBeVisible();
  await look(page, 'drive-ended');
});
