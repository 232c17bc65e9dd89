import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

type Alert = { title: string; body: string };
declare global {
  interface Window {
    alerts: Alert[];
  }
}

// The browser shows its notifications outside the page, so the page's own calls are written down.
test.beforeEach(async ({ page }) => {
  await page.addInitScript(() => {
    window.alerts = [];
    const Shown = window.Notification;
    window.Notification = class extends Shown {
      constructor(title: string, options: NotificationOptions = {}) {
        super(title, options);
        window.alerts.push({ title, body: options.body ?? '' });
      }
    };
  });
});

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const alerts = (page: Page) => page.evaluate(() => window.alerts.map(({ title }) => title));

/** Opens the app as somebody who signed in earlier. */
async function open(page: Page, role: 'rider' | 'driver', session: object) {
  await page.goto(`/${role}/`);
  const saved = [`vuro.${role}.session.v1`, JSON.stringify(session)] as const;
  await page.evaluate(([key, text]) => localStorage.setItem(key, text), saved);
  await page.reload();
}

test('a rider turns on alerts, gets one and signs out without them', async ({
  page,
  context,
  account,
  request,
}) => {
  await context.grantPermissions(['notifications']);
  const { email, password, user_id } = await account('rider');
  const { user, session } = await (
    await request.post('/v1/auth/login', { data: { email, password } })
  ).json();
  await open(page, 'rider', { user, ...session });
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByRole('button', { name: /^Notifications & permissions/ }).click();
  await button(page, 'Enable notifications').click();
  await expect(page.getByText('This phone is registered for ride alerts.')).toBeVisible();

  const push = (title: string) =>
    request.post('/local/pushes', { data: { user_id, title, body: 'Your driver is here.' } });
  await push('Outside');
  await expect.poll(() => alerts(page)).toEqual(['Outside']);

  await button(page, 'Back to Account').click();
  await button(page, 'Sign out').click();
  await button(page, 'Confirm sign out').click();
  await expect(page.getByTestId(/^auth-/)).toBeVisible();
  await push('Too late');
  const installed = await (await request.get('/local/')).text();
  expect(installed).not.toContain(user_id);
});

test('an online driver lets the position run on, and it ends with the sign-out', async ({
  page,
  context,
  account,
  request,
  mail,
}) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: -25.75, longitude: 28.23, accuracy: 10 });
  const { email, password } = await account('driver');
  const start = await request.post('/v1/auth/driver/login/start', { data: { email, password } });
  const { challenge_token } = await start.json();
  const { code } = await mail(email);
  const login = await request.post('/v1/auth/driver/login/verify', { data: { challenge_token, code } });
  const { user, session } = await login.json();
  const headers = { authorization: `Bearer ${session.access_token}` };
  const here = { lat: -25.7, lng: 28.2, accuracy_meters: 20 };
  expect((await request.post('/v1/driver/go-online', { headers, data: here })).ok()).toBe(true);
  const position = async () => {
    const { location } = await (await request.get('/v1/driver/duty', { headers })).json();
    return location.lat;
  };

  await open(page, 'driver', { user, ...session });
  await button(page, 'Open Driver menu and settings').click();
  await page
    .getByRole('button', { name: /^Notifications/ })
    .last()
    .click();
  await page.getByRole('button', { name: /^Notification settings/ }).click();
  expect(await position()).toBe(-25.7);
  await button(page, 'Enable background location').click();
  await expect(page.getByText('Background location is running.')).toBeVisible();
  await expect.poll(position).toBe(-25.75);

  await button(page, 'Back to Home').click();
  await button(page, 'Back to Home').click();
  await button(page, 'Open Driver menu and settings').click();
  await button(page, 'Log Out').click();
  await button(page, 'Confirm Log Out').click();
  const saved = (name: string) => page.evaluate((key) => localStorage.getItem(key), `vuro.driver.${name}.v1`);
  await expect.poll(() => saved('session'), { timeout: 15_000 }).toBeNull();
  expect(JSON.parse((await saved('background')) ?? '')).toMatchObject({ enabled: true, sessionId: null });
});
