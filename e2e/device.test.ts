import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

type Alert = { title: string; body: string };
declare global {
  interface Window {
    alerts: Alert[];
    questions: number;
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

test('a rider whose phone allows alerts gets one, and signs out without them', async ({
  page,
  context,
  enter,
  request,
}) => {
  await context.grantPermissions(['notifications']);
  const { id: user_id } = (await enter('rider')).user;
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByRole('button', { name: /^Notifications & permissions/ }).click();
  await expect(page.getByText('This phone is registered for ride alerts.')).toBeVisible();

  const push = (title: string) =>
    request.post('/local/pushes', { data: { user_id, title, body: 'Your driver is here.' } });
  await push('Outside');
  await expect.poll(() => alerts(page)).toEqual(['Outside']);

  await button(page, 'Back to Profile').click();
  await button(page, 'Sign out').click();
  await button(page, 'Confirm sign out').click();
  await expect(page.getByTestId(/^auth-/)).toBeVisible();
  await push('Too late');
  const installed = await (await request.get('/local/')).text();
  expect(installed).not.toContain(user_id);
});

test('a driver who goes online is asked once whether alerts may come, also after a restart', async ({
  page,
  context,
  enter,
}) => {
  await page.addInitScript(() => {
    window.questions = 0;
    const { permissions } = navigator;
    const query = permissions.query.bind(permissions);
    // Closed without an answer, the phone's question could be put again.
    permissions.query = async (wanted) =>
      Object.assign(await query(wanted), wanted.name === 'notifications' && { undecided: true });
    Object.defineProperty(PermissionStatus.prototype, 'state', {
      get() {
        return this.undecided ? 'prompt' : 'granted';
      },
    });
    window.Notification.requestPermission = async () => {
      window.questions += 1;
      return 'default';
    };
  });
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: -25.75, longitude: 28.23, accuracy: 10 });
  await enter('driver');
  const slider = page.getByRole('slider', { name: 'Driver availability' });
  const goOnline = async () => {
    await expect(slider).toHaveAttribute('aria-valuetext', 'Offline');
    await slider.press('ArrowRight');
    await expect(slider).toHaveAttribute('aria-valuetext', 'Online');
  };
  const questions = () => page.evaluate(() => window.questions);
  await goOnline();
  await expect.poll(questions).toBe(1);
  await slider.press('ArrowLeft');
  await expect(slider).toHaveAttribute('aria-valuetext', 'Offline');
  await page.reload();
  await goOnline();
  expect(await questions()).toBe(0);
});

test('an online driver lets the position run on, and it ends with the sign-out', async ({
  page,
  context,
  enter,
}) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: -25.75, longitude: 28.23, accuracy: 10 });
  await enter('driver');
  const slider = page.getByRole('slider', { name: 'Driver availability' });
  await expect(slider).toHaveAttribute('aria-valuetext', 'Offline');
  await slider.press('ArrowRight');
  await expect(slider).toHaveAttribute('aria-valuetext', 'Online');
  await button(page, 'Open Driver menu and settings').click();
  await page
    .getByRole('button', { name: /^Notifications/ })
    .last()
    .click();
  await button(page, 'Notification Settings').click();
  // Only what runs on in the background says when a position was taken.
  const report = page.waitForRequest((request) => {
    if (!request.url().endsWith('/v1/driver/location')) return false;
    const { recorded_at, lat } = request.postDataJSON();
    return Boolean(recorded_at) && lat === -25.76;
  });
  await button(page, 'Enable background location').click();
  await expect(page.getByText('Background location is running.')).toBeVisible();
  await context.setGeolocation({ latitude: -25.76, longitude: 28.23, accuracy: 10 });
  await report;

  await button(page, 'Back to Notifications').click();
  await button(page, 'Back to Home').click();
  await button(page, 'Open Driver menu and settings').click();
  await button(page, 'Log Out').click();
  await button(page, 'Confirm Log Out').click();
  const saved = (name: string) => page.evaluate((key) => localStorage.getItem(key), `vuro.driver.${name}.v1`);
  await expect.poll(() => saved('session'), { timeout: 15_000 }).toBeNull();
  expect(JSON.parse((await saved('background')) ?? '')).toMatchObject({ enabled: true, sessionId: null });
});
