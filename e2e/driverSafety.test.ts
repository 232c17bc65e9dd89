/*
 * Checks what protects a driver on a trip: safety PINs, trusted contacts, check-ins and the panic
 * alert. `startRide` takes a ride to the running state over the API, so that the page is needed
 * only for the safety screens. Requests under `/local/` play the service's side: they ask for a
 * check-in, answer an alert and show what the service has learned. The first test depends on its
 * order, since the PINs must be saved before the check-in that uses them.
 */
import type { Page } from '@playwright/test';
import { signIn } from './fixtures.ts';
import { expect, pickup, type Ride, test } from './rides.ts';

test.use({
  permissions: ['geolocation'],
  geolocation: { latitude: pickup.lat, longitude: pickup.lng, accuracy: 8 },
});

/**
 * Playwright ignores `exact` when the name is a pattern, so a pattern has to carry its own
 * anchors, as `/^Back/` does.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

/**
 * Expects a ride that nobody has accepted yet. The order is fixed: accept, report the position at
 * the pickup, go and arrive, then verify the rider's PIN and start. `step` is taken out of the
 * ride and called on its own, so it must work without `this`.
 */
async function startRide({ id, rider, driver, step }: Ride) {
  await step('accept');
  await driver.call('/v1/driver/location', { ...pickup, accuracy_meters: 8 });
  for (const name of ['en-route', 'arrived']) await step(name);
  const { start_pin: pin } = await rider.call(`/v1/jobs/${id}/start-pin`, {});
  await step('verify-pin', { pin });
  await step('start');
}

test('a driver prepares for danger, calls help with the duress PIN unseen, and with the panic button on a bad line', async ({
  page,
  request,
  ride,
  look,
  fault,
}) => {
  test.slow();
  const { driver } = ride;
  await signIn(page, 'driver', driver.session);
  await page.goto('/driver/');
  await button(page, 'Open Driver menu and settings').click();
  await button(page, 'Safety').click();

  await button(page, 'Manage Safety PIN').click();
  await page.getByLabel('Account Password').fill(driver.password);
  // The two loops fill four fields: enter and confirm for the normal PIN, then the same for the
  // duress PIN. The two PINs must differ, or the check-in below could not tell them apart.
  for (const [name, pin] of [
    ['Normal', '1234'],
    ['Duress', '9876'],
  ] as const)
    for (const field of [`Enter ${name} PIN`, `Confirm ${name} PIN`])
      await page.getByLabel(field, { exact: true }).fill(pin);
  await button(page, 'Save Changes').click();
  await expect(page.getByText('Safety PINs updated.')).toBeVisible();
  await look(page, 'safety-pins');
  await expect(button(page, /^Back/)).toHaveCount(1);
  await button(page, 'Back to Safety').click();

  await button(page, '+ Add Trusted Contact').click();
  await page.getByLabel('First Name').fill('Thabo');
  await page.getByLabel('Last Name').fill('Mokoena');
  await page.getByRole('radio', { name: 'Friend' }).click();
  await page.getByLabel('Phone Number').fill('072 123 4567');
  await button(page, 'Save Contact').click();
  await expect(page.getByText('Contact saved.')).toBeVisible();
  // The number was typed in full, but only its last four digits may be shown again.
  await expect(page.getByText('Phone: ••• ••• 4567')).toBeVisible();
  await button(page, 'Back to Safety').click();
  await look(page, 'safety-hub');

  await button(page, 'Manage DezoRuvov').click();
  await page.getByRole('switch').click();
  await expect(page.getByText('Setting saved.')).toBeVisible();

  // Somebody in the car watches the phone.
  await button(page, 'Back to Safety').click();
  await button(page, 'Back to Home').click();
  await startRide(ride);
  await request.post('/local/checkins', { data: { email: driver.email } });
  const checkin = page.getByRole('dialog', { name: 'Safety Check-In' });
  // The keys typed below go to whatever has the focus, so the dialog must have put it in the PIN
  // field by itself.
  await expect(checkin.getByLabel('Safety PIN')).toBeFocused();
  await look(page, 'safety-check-in');
  await page.keyboard.type('9876');
  await button(page, "Confirm I'm Safe").click();
  await expect(checkin.getByText('Response received')).toBeVisible();
  await look(page, 'safety-response');
  await button(page, 'Return to Trip').click();
  await expect(checkin).toHaveCount(0);
  // After the duress PIN, the driver's own session reports no incident, and the dialog above gave
  // only a neutral answer. The service's page must show the duress all the same, so the phone
  // gives nothing away to somebody watching.
  expect(await driver.call('/v1/driver/safety/panic')).toMatchObject({ incident: null });
  expect(await (await request.get('/local/')).text()).toContain('typed the duress PIN');

  // The click and the check both run inside the page, because Playwright's round trips and retries
  // would hide a delay. The answer is taken in the next animation frame, and the plain `expect`
  // below does not retry it.
  const stands = await button(page, /SOS|emergency actions/)
    .first()
    .evaluate((control: HTMLElement) => {
      control.click();
      const isThere = () => document.querySelector('[aria-label^="Panic button"]') !== null;
      return new Promise((done) => requestAnimationFrame(() => done(isThere())));
    });
  expect(stands, 'the emergency page stands with the next frame').toBe(true);
  const emergency = page.getByRole('dialog', { name: 'Emergency' });
  await expect(emergency.getByText('0 of 3 taps')).toBeVisible();
  await look(page, 'emergency');
  await fault({ method: 'POST', path: '/v1/driver/safety/panic', kind: 'drop-before' });
  // Only the start of the name is matched, so the locator still finds the button if the rest of
  // its label changes between taps.
  const panic = emergency.getByRole('button', { name: /^Panic button/ });
  for (const _ of [1, 2, 3]) await panic.click({ delay: 5 });
  await expect(
    emergency.getByText('Alert not delivered. Try again or call emergency services.'),
  ).toBeVisible();
  await look(page, 'emergency-failed');
  // On a busy machine, the app has sent it again by itself by now.
  const again = button(page, 'Try sending the alert again');
  // Takes whichever of the two is there: the button, or the text shown once the app's own attempt
  // got through, on which a click does no harm.
  await again.or(emergency.getByText('Waiting for a safety agent')).click({ timeout: 20_000 });
  await expect(emergency.getByText('Waiting for a safety agent')).toBeVisible();
  await expect(emergency.getByText('Shared with Vuro')).toHaveCount(2);
  const answer = { email: driver.email, text: 'We are on our way.', status: 'ACKNOWLEDGED' };
  await request.post('/local/support', { data: answer });
  await expect(emergency.getByText('Safety agent has acknowledged your alert')).toBeVisible();
  await look(page, 'emergency-received');
});

test('a check-in that was never answered keeps no driver from being asked on the next trip', async ({
  request,
  ride,
}) => {
  // Asked once before the trip, with no answer given, and again while it runs. The active check-in
  // must then belong to this trip.
  const ask = () => request.post('/local/checkins', { data: { email: ride.driver.email } });
  await ask();
  await startRide(ride);
  await ask();
  const { checkin } = await ride.driver.call('/v1/driver/dezoruvov/checkin/active');
  expect(checkin.trip).toMatchObject({ id: ride.id, status: 'IN_PROGRESS' });
});

test('whom the service signs out on the way still finds the people they trust when the phone has ended the app', async ({
  page,
  ride,
}) => {
  const { driver } = ride;
  const thabo = { contact_name: 'Thabo', relationship: 'Friend', phone: '+27721234567', email: null };
  await driver.call('/v1/me/trusted-contacts', thabo);
  await startRide(ride);
  // Local storage belongs to an origin, so the app's page has to be open before the session can be
  // written. The reload then starts the app signed in.
  await page.goto('/driver/');
  await page.evaluate(
    (saved) => localStorage.setItem('vuro.driver.session.v1', saved),
    JSON.stringify(driver.session),
  );
  await page.reload();
  await expect(page.getByText(/^Trip in progress$/i).first()).toBeVisible();
  // From here on each API request of this page is refused, also after the reload. The contact
  // shown at the end can therefore come only from what the phone has kept.
  await page.route(/\/v1\//, (route) =>
    route.fulfill({ status: 401, json: { ok: false, error: 'SIGN_IN_REQUIRED' } }),
  );
  // Nothing is pressed here: the app learns of the refusal from a request of its own, hence the
  // longer wait.
  await expect(page.getByText(/^You were signed out during a ride/)).toBeVisible({ timeout: 30_000 });
  await page.reload();
  await button(page, 'Open SOS safety help').click();
  await button(page, /^Alert Trusted Contacts/).click();
  await expect(page.getByText('Thabo')).toBeVisible();
});
