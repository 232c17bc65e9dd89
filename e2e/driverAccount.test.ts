import type { Page } from '@playwright/test';
import { signIn, test } from './fixtures.ts';
import { expect, signedInDriver } from './rides.ts';

const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });
async function menu(page: Page, item: string) {
  await button(page, 'Open Driver menu and settings').click();
  await page.getByRole('button', { name: new RegExp(`^${item}`) }).click();
}

test('a driver reads what happened, chooses, changes the password on a bad line, links the phone and asks to leave', async ({
  page,
  request,
  account,
  mail,
  look,
  fault,
}) => {
  test.slow();
  const driver = await signedInDriver({ request, account, mail });
  // The service makes a demo driver's papers when they are first asked for.
  await driver.call('/v1/driver/phase10/deletion/review');
  await request.post('/local/reviews', {
    data: {
      email: driver.email,
      subject: 'DRIVER_LICENCE',
      decision: 'reject',
      reason: 'The photo is blurred.',
    },
  });
  await signIn(page, 'driver', driver.session);
  await page.goto('/driver/');
  await menu(page, 'Notifications');
  await button(page, 'Open notification Needs your attention: driver licence').click();
  await expect(page.getByText('The photo is blurred.')).toBeVisible();
  await button(page, 'Back to Notifications').click();
  await look(page, 'driver-notifications');
  await button(page, 'Back to Home').click();

  await menu(page, 'Settings');
  const widget = page.getByRole('switch', { name: 'Active Trip Widget' });
  await fault({ method: 'PUT', path: '/v1/driver/phase7/preferences', kind: 'drop-before' });
  await widget.click();
  await expect(page.getByText('Preferences could not be saved. Please try again.')).toBeVisible();
  await expect(widget).toBeChecked();
  await widget.click();
  await expect(page.getByText('Your app experience preferences have been saved.')).toBeVisible();
  await expect(widget).not.toBeChecked();
  await look(page, 'driver-settings');

  await button(page, 'Marketing Preferences').click();
  await page.getByRole('switch', { name: 'Optional marketing email subscription' }).click();
  await expect(page.getByText('Marketing Preferences Saved')).toBeVisible();
  await button(page, 'Back to Settings').click();

  await button(page, 'Change Password').click();
  await page.getByLabel('Current Password', { exact: true }).fill(driver.password);
  for (const field of ['New Password', 'Confirm New Password'])
    await page.getByLabel(field, { exact: true }).fill('a-new-password');
  await fault({ method: 'POST', path: '/v1/driver/phase8/password/change', kind: 'drop-after' });
  await button(page, 'Save Password').click();
  await button(page, 'Confirm Updated Password').click();
  await expect(page.getByText('Password Changed Successfully')).toBeVisible();
  await button(page, 'Done').click();

  await button(page, 'Device Security').click();
  await button(page, 'Check Device Status').click();
  await expect(page.getByText('Device Status Checked')).toBeVisible();
  await button(page, 'View Recovery Reference').click();
  await page.getByLabel('Password to verify recovery reference').fill('a-new-password');
  await button(page, 'Verify and Reveal').click();
  await expect(page.getByText(/^VURO-[\dA-F]{16}$/)).toBeVisible();
  await look(page, 'driver-device');
  await button(page, 'Back to Settings').click();

  await button(page, 'Acknowledgements').click();
  await button(page, 'Open-source licences').click();
  await expect(page.getByText(/^\d+ projects$/)).toBeVisible();
  await look(page, 'driver-licences');
  await button(page, 'Read react-dom licence').click();
  await expect(page.getByText('Permission is hereby granted, free of charge')).toBeVisible();
  await button(page, 'Back to Open-source licences').click();
  await button(page, 'Back to Acknowledgements').click();
  await button(page, 'Back to Settings').first().click();
  await button(page, 'Back to Home').click();

  await menu(page, 'About Vuro');
  await button(page, 'Delete Account').click();
  await page.getByRole('checkbox').click();
  await look(page, 'driver-deletion');
  await button(page, 'Continue to Identity Verification').click();
  await page.getByLabel('Current account password').fill('a-new-password');
  await button(page, 'Continue to Final Confirmation').click();
  await button(page, 'Confirm Account Deletion').click();
  await expect(page.getByText('Deletion Request Submitted')).toBeVisible();
  await expect(page.getByText('Under review', { exact: true })).toBeVisible();
});

test('above an inner page stands one arrow, named after the page to which it leads', async ({
  page,
  enter,
}) => {
  await enter('driver');
  const arrow = page.getByRole('button', { name: /^Back/ }).filter({ visible: true });

  await menu(page, 'Vehicle/s');
  await page.getByRole('button', { name: /^Mercedes-Benz/ }).click();
  await expect(arrow).toHaveAccessibleName('Back to My Vehicles');
  await arrow.click();
  await expect(page.getByRole('heading', { name: 'My Vehicles' })).toBeVisible();
  await expect(arrow).toHaveAccessibleName('Back to Home');
  await arrow.click();

  await button(page, 'Open driver profile').click();
  await page.getByRole('button', { name: /^Guides & FAQ/ }).click();
  await page.getByRole('button', { name: /^Understanding payouts/ }).click();
  await expect(arrow).toHaveAccessibleName('Back to results');
  // The phone's own button does the same.
  await page.keyboard.press('Escape');
  await expect(page.getByText('How can we help you?')).toBeVisible();
  await expect(arrow).toHaveAccessibleName('Back to Driver Portal');
  await arrow.click();
  await arrow.click();

  await menu(page, 'Settings');
  await page.getByRole('button', { name: /^Change Password/ }).click();
  await button(page, 'Forgot your current password?').click();
  await expect(arrow.first()).toHaveAccessibleName('Back to Change Password');
  await arrow.first().click();
  await expect(arrow).toHaveAccessibleName('Back to Settings');
});
