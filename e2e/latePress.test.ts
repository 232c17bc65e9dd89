import type { Locator, Page } from '@playwright/test';
import { signIn } from './fixtures.ts';
import { chooseNight } from './phones.ts';
import { expect, nearby, person, pickup, type Ride, signedInDriver, test, way } from './rides.ts';

// A finger that is on its way to one button, and comes down on what has taken its place.

test.use({
  permissions: ['geolocation'],
  geolocation: { latitude: pickup.lat, longitude: pickup.lng, accuracy: 8 },
});

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true, disabled: false }).filter({ visible: true }).first();

// Half a second after the change, a press is meant, and a busy machine may take longer for it. So the page's own clock is
// held before the change, and goes on only until that has come.
test.beforeEach(({ page }) => page.clock.install());

/** The page can only be told to stop at a later moment. If it is told too late, it has stopped by the second time. */
const holdClock = (page: Page) => expect(() => page.clock.pauseAt(Date.now() + 1000)).toPass();

/** Presses as soon as the next button is there: time goes on in steps that are too short to mean it. */
async function pressLate(page: Page, x: number, y: number, next: Locator) {
  const isThere = async () => {
    await page.clock.runFor(250);
    return next.isVisible();
  };
  await expect.poll(isThere, { intervals: [250] }).toBe(true);
  await page.mouse.click(x, y);
  await page.clock.resume();
  await page.waitForTimeout(2000);
}

/** Presses the button, and the same place again as soon as the next one is there. */
async function pressTwice(page: Page, name: string, next: Locator) {
  await button(page, name).click({ trial: true });
  const { x, y, width } = (await button(page, name).boundingBox()) ?? { x: 0, y: 0, width: 0 };
  await holdClock(page);
  await page.mouse.click(x + width / 2, y + 20);
  await pressLate(page, x + width / 2, y + 20, next);
}

async function start({ id, rider, driver, step }: Ride) {
  for (const name of ['accept', 'en-route']) await step(name);
  await driver.call('/v1/driver/location', { ...nearby, ...pickup });
  await step('arrived');
  const { start_pin: pin } = await rider.call(`/v1/jobs/${id}/start-pin`, {});
  await step('verify-pin', { pin });
  await step('start');
}

/** The ride is under way, and its driver's app open. */
async function drive(page: Page, ride: Ride) {
  await start(ride);
  await signIn(page, 'driver', ride.driver.session);
  await page.goto('/driver/');
  await expect(button(page, 'Trip options: end trip early')).toBeVisible();
}

test('a driver who presses once too often on the way to the fare ends no ride', async ({ page, ride }) => {
  await drive(page, ride);
  await button(page, 'Trip options: end trip early').click();
  await button(page, 'End ride early').click();
  await page.getByRole('radio', { name: 'Rider wants to finish here' }).click();
  await pressTwice(page, 'Review early-ending fare', button(page, 'Confirm early ending'));
  const { job } = await ride.driver.call(`/v1/driver/jobs/${ride.id}`);
  expect(job.job_status).toBe('IN_PROGRESS');
});

test('second presses on the way to another stop don’t withdraw the request for it', async ({
  page,
  ride,
}) => {
  await start(ride);
  await signIn(page, 'rider', ride.rider.session);
  await page.goto('/rider/');
  for (const name of [/^12 Jorissen Street/, 'Trip tools', 'Add stop']) await button(page, name).click();
  await page.getByRole('textbox', { name: 'Additional stop' }).pressSequentially('loftus');
  await button(page, /^Select .*Loftus/).click();
  const withdraw = button(page, 'Withdraw route request');
  await pressTwice(page, 'Review route and fare', withdraw);
  await pressTwice(page, 'Agree to fare and send request', withdraw);
  await expect(page.getByRole('heading', { name: 'Waiting for your driver' })).toBeVisible({ timeout: 1000 });
});

test('a press that was meant for the ride doesn’t close what is to be collected for it', async ({
  page,
  ride,
}) => {
  await drive(page, ride);
  const reason = { reason_code: 'RIDER_REQUEST' };
  const { preview } = await ride.rider.call(`/v1/jobs/${ride.id}/ending-preview`, reason);
  await holdClock(page);
  await ride.rider.call(`/v1/jobs/${ride.id}/end-early`, { preview_id: preview.id });
  await pressLate(page, 195, 804, button(page, 'Back to Driver Home'));
  const ended = page.getByRole('heading', { name: 'Trip ended early' }).first();
  await expect(ended).toBeVisible({ timeout: 1000 });
});

test('a second press on "Accept trip" doesn’t lead away from the new ride', async ({ page, ride }) => {
  await ride.driver.call('/v1/driver/go-online', nearby);
  await signIn(page, 'driver', ride.driver.session);
  await page.goto('/driver/');
  // For as long as the ride isn't known, the tabs lie where the button was.
  const pressed = Promise.withResolvers<void>();
  await page.route(`**/v1/driver/jobs/${ride.id}`, (route) => pressed.promise.then(() => route.continue()));
  await pressTwice(page, 'Accept trip', page.getByRole('tab', { name: 'Inbox' }));
  pressed.resolve();
  await expect(button(page, 'On my way')).toBeVisible();
});

test('a second press on "I’ve arrived" says of nobody that they got in', async ({
  page,
  request,
  account,
  mail,
}) => {
  const driver = await signedInDriver({ request, account, mail });
  await driver.call('/v1/driver/go-online', nearby);
  for (const _ of ['one', 'other']) {
    const login = await request.post('/v1/auth/login', { data: await account('rider') });
    const rider = person(request, await login.json());
    const wishes = { passenger_count: 1, ride_share: true, vehicle_tier_code: 'ECONOMY' };
    const { quote } = await rider.call('/v1/quotes', { ...way, ...wishes });
    await rider.call('/v1/ride-share/requests', { quote_id: quote.id });
  }
  const offers = async () => (await driver.call('/v1/driver/ride-share/offers')).offers;
  await expect.poll(offers).toHaveLength(1);
  await driver.call(`/v1/driver/ride-share/offers/${(await offers())[0].id}/accept`, {});
  await signIn(page, 'driver', driver.session);
  await page.goto('/driver/');
  await pressTwice(page, 'I’ve arrived', button(page, 'Complete pickup'));
  await expect(page.getByText('0 onboard', { exact: true })).toBeVisible({ timeout: 1000 });
});

test('a review that comes back by itself takes no press that was meant for the home', async ({
  page,
  request,
  scope,
}) => {
  const post = async (path: string, data: object) => (await request.post(path, { data })).json();
  const { email, password } = await post('/local/accounts', { role: 'rider', area: scope });
  const { user, session } = await post('/v1/auth/login', { email, password });
  await signIn(page, 'rider', { user, ...session });
  await page.goto('/rider/');
  await button(page, /^Where to\?/).click();
  await page.getByRole('textbox', { name: /Destination/ }).pressSequentially('university of pre');
  await button(page, /^Choose University of Pretoria/).click();
  await button(page, /^(Later|Leave now)/).click();
  await chooseNight(page);
  await button(page, 'Confirm').click();
  await page.getByRole('radio', { name: '1 passenger' }).click();
  await button(page, 'Confirm Order').click();
  // At night VURO first looks at the rider's identity.
  await button(page, 'Close Security Check').click();

  const tab = await page.getByRole('tab', { name: 'Activity' }).boundingBox();
  let ordered = false;
  page.on('request', (sent) => {
    ordered ||= sent.method() === 'POST' && sent.url().endsWith('/v1/jobs');
  });
  await holdClock(page);
  await post('/local/reviews', { email, subject: 'identity', decision: 'approve' });
  await pressLate(page, (tab?.x ?? 0) + 40, (tab?.y ?? 0) + 20, button(page, 'Confirm Order'));
  expect(ordered).toBe(false);
});
