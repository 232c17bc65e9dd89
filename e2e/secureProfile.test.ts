/*
 * Takes newly registered riders through the profile photo and device security, with uploads that
 * are slow, lose their answer or are turned down by a reviewer. The `rider` fixture prepares the
 * account over HTTP and hands the session on as text, which `open` puts into localStorage. From
 * there everything goes through the page and its camera, except the reviewer's decision. Each test
 * gets a rider of its own, so a photo or a secured device never carries over to another test.
 */
import type { Page } from '@playwright/test';
import { test as base, expect } from './fixtures.ts';

type Rider = { email: string; session: string };

const test = base.extend<{ rider: Rider }>({
  /** Registered and signed in, with everything still to do that makes the profile secure. */
  rider: async ({ account, request }, use) => {
    const { email, password } = await account('rider', 'new');
    const login = await request.post('/v1/auth/login', { data: { email, password } });
    const { user, session } = await login.json();
    // The number ends in the last seven digits of the clock in milliseconds: 1700000123456 gives
    // 0123456 and so +27820123456. Checking the answer stops the test before a half-prepared
    // profile reaches the page.
    const contact = await request.post('/v1/me/contact-number', {
      headers: { authorization: `Bearer ${session.access_token}` },
      data: { mobile_number: `+2782${String(Date.now()).slice(-7)}` },
    });
    expect(contact.ok()).toBe(true);
    await use({ email, session: JSON.stringify({ user, ...session }) });
  },
});

test.use({ permissions: ['camera'] });

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

async function open(page: Page, { session }: Rider) {
  // Playwright dismisses dialogs when nobody listens, so the listener is set before the first page
  // loads.
  page.on('dialog', (dialog) => dialog.accept());
  // localStorage belongs to an origin, so the app's page must be open before the session can be
  // written. The reload then lets the app start with it.
  await page.goto('/rider/');
  await page.evaluate((text) => localStorage.setItem('vuro.rider.session.v1', text), session);
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Secure Your Profile' })).toBeVisible();
}

/**
 * Stops at the review of the photo. Pressing "Use photo" is left to the test, which can set a
 * fault for the upload in between.
 */
async function photograph(page: Page) {
  await button(page, 'Open camera').click();
  await button(page, 'Take profile photo').click();
  await expect(page.getByLabel('Review your captured photo')).toBeVisible();
}

const atHome = (page: Page) => expect(page.getByRole('tab', { name: 'Home' })).toBeVisible();

test('from the first photo to the home map, then on a second phone, which ends the hold of the first', async ({
  page,
  rider,
  mail,
  browser,
  look,
  context,
}) => {
  // Triples the time limit, as this test goes through the whole setup on two phones.
  test.slow();
  await context.grantPermissions(['camera', 'geolocation']);
  await open(page, rider);
  await button(page, 'Open camera').click();
  await expect(button(page, 'Take profile photo')).toBeEnabled();
  await look(page, 'secure-profile-camera');
  await button(page, 'Take profile photo').click();
  await button(page, 'Use photo').click();
  await expect(page.getByLabel('Your saved profile photo')).toBeVisible();
  await look(page, 'secure-profile-device');
  // Last, since the browser never renews a position that a test gave it.
  await context.setGeolocation({ latitude: -25.7545, longitude: 28.2314, accuracy: 12 });
  await button(page, 'Enable device security').click();
  await atHome(page);
  await expect(page.frameLocator('iframe').getByRole('img', { name: 'Pickup' })).toBeVisible();
  await look(page, 'rider-home');

  // A new context has its own storage and so stands for another phone. It gets the same session as
  // the first, yet is still asked to recover the device.
  const phone = await browser.newContext();
  const second = await phone.newPage();
  await open(second, rider);
  await button(second, 'Recover Device').click();
  // Read after "Recover Device" was pressed, since the code belongs to that request.
  const { code } = await mail(rider.email);
  await look(second, 'secure-profile-recovery');
  await second.getByTestId('email-code-0').fill(code);
  await button(second, 'Verify email').click();
  await button(second, 'Enable device security').click();
  await atHome(second);

  // The first phone still has its session; only the reload makes it find out that the device has
  // to be recovered.
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Recover your device' })).toBeVisible();
  await phone.close();
});

test('a photo may take minutes to arrive, and its answer may be lost', async ({ page, rider, fault }) => {
  // Installed before the app loads, so that the app's timers run on the clock the test can move.
  await page.clock.install();
  await open(page, rider);
  await photograph(page);
  await fault({ method: 'POST', path: '/v1/rider/onboarding/photo', kind: 'delay', ms: 1500 });
  await button(page, 'Use photo').click();
  // Makes sure the upload is under way before the clock jumps. The answer is held for 1.5 real
  // seconds while the page's clock gains 100 seconds, so a shorter time limit in the app would run
  // out here.
  await expect(button(page, 'Saving your photo…')).toBeVisible();
  await page.clock.fastForward(100_000);
  await expect(page.getByText('Profile photo added')).toBeVisible();

  // Retaking leads straight to the camera, without "Open camera", so `photograph` doesn't fit
  // here.
  await button(page, 'Retake').click();
  await button(page, 'Take profile photo').click();
  // The service gets this photo but its answer is lost; the app has to reach the same end without
  // showing an alert.
  await fault({ method: 'POST', path: '/v1/rider/onboarding/photo', kind: 'drop-after' });
  await button(page, 'Use photo').click();
  await expect(page.getByText('Profile photo added')).toBeVisible();
  await expect(page.getByRole('alert')).toHaveCount(0);
});

test('a reviewer sends a photo back with a reason', async ({ page, rider, request }) => {
  await open(page, rider);
  await photograph(page);
  await button(page, 'Use photo').click();
  await expect(page.getByText('Profile photo added')).toBeVisible();
  const reason = 'Take off your sunglasses.';
  const review = { email: rider.email, subject: 'photo', decision: 'reject', reason };
  await request.post('/local/reviews', { data: review });
  await page.reload();
  await expect(page.getByText(reason)).toBeVisible();
  await expect(button(page, 'Retake photo')).toBeEnabled();
});
