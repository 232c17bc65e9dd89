/*
 * Plays a rider who changes settings and collects codes while answers from the server get lost,
 * and checks that the change still comes through. Both tests are one long visit to the menu: a
 * step starts on the page where the last one ended, so a missing Back press breaks what follows. A
 * fault is armed before the press that sends its request; the page then offers a retry or a check,
 * and a text on the page confirms the outcome.
 */
import type { Page } from '@playwright/test';
import { expect, signIn, test } from './fixtures.ts';

test.use({ permissions: ['geolocation'], geolocation: { latitude: -25.74, longitude: 28.21 } });

/**
 * Pages below the open one can still be in the document, so a name alone could match two buttons,
 * and Playwright refuses to click when there are two. The added selector leaves out whatever has
 * an inert ancestor. The exact option counts for strings only; a RegExp is matched as written.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).and(page.locator(':not([inert] *)')).click();
const toggle = (page: Page, name: string) =>
  page.getByRole('switch', { name, exact: true }).and(page.locator(':not([inert] *)'));

test('settings outlast lost answers: a choice, and a new password with which the rider stays signed in', async ({
  page,
  account,
  request,
  fault,
  look,
}) => {
  const { email, password } = await account('rider');
  // Asks the API directly, past the page, and does not look at the status, so a refused log-in
  // shows up only in what is read from the JSON.
  const login = async (typed: string) =>
    (await request.post('/v1/auth/login', { data: { email, password: typed } })).json();
  const { user, session } = await login(password);
  await signIn(page, 'rider', { user, ...session });
  await page.goto('/rider/');
  await press(page, 'Open menu');
  await press(page, 'Settings');
  await look(page, 'rider-settings');

  await press(page, 'Communication preferences');
  await expect(toggle(page, 'Partner Offers, Email')).toBeEnabled();
  await fault({ method: 'PATCH', path: '/v1/me/message-preferences', kind: 'drop-after' });
  await toggle(page, 'Partner Offers, Email').click();
  await press(page, 'Retry preferences');
  await expect(page.getByText('Changes saved')).toBeVisible();
  await look(page, 'rider-communication');
  await press(page, 'Manage marketing email');
  await expect(toggle(page, 'Third-Party Ads')).toBeChecked();
  await page.keyboard.press('Escape');
  await press(page, 'Back to Settings');

  await press(page, 'Tracking preferences');
  await toggle(page, 'Analytical tracking').click();
  await expect(page.getByText('Changes saved')).toBeVisible();
  await press(page, 'Privacy Notice');
  await press(page, 'Return to Tracking preferences');
  await expect(toggle(page, 'Analytical tracking')).toBeChecked();
  await look(page, 'rider-tracking');
  await press(page, 'Back to Settings');

  await press(page, 'Change password');
  await page.getByLabel('Current password', { exact: true }).fill(password);
  for (const field of ['New password', 'Confirm new password'])
    await page.getByLabel(field, { exact: true }).fill('a new one');
  await fault({ method: 'POST', path: '/v1/me/password/change', kind: 'drop-after' });
  await press(page, 'Save password');
  await press(page, 'Check new password');
  await expect(page.getByRole('heading', { name: 'Your password has been updated' })).toBeVisible();
  await look(page, 'rider-password');
  // Done without press, since this name can match more than one button here; last() settles on the
  // final one in document order.
  await page.getByRole('button', { name: 'Back to Settings' }).last().click();
  // After a lost answer the page's word is not enough: the new password has to open the account
  // over the API, and the user must equal the one from the first log-in.
  expect((await login('a new one')).user).toEqual(user);

  await press(page, 'Device security');
  await expect(page.getByText('Linked to this phone')).toBeVisible();
  await look(page, 'rider-device');
  await press(page, 'Back to Settings');

  await press(page, 'Acknowledgements');
  await page.getByRole('textbox', { name: 'Search software notices' }).fill('mit react-dom');
  await expect(page.getByText('1 result')).toBeVisible();
  await press(page, 'Read react-dom licence');
  await expect(page.getByText('Permission is hereby granted, free of charge')).toBeVisible();
  await look(page, 'rider-licence');
  await press(page, 'Back to Acknowledgements');
  await expect(page.getByRole('textbox', { name: 'Search software notices' })).toHaveValue('mit react-dom');
  await press(page, 'Back to Settings');

  await press(page, 'Notifications & permissions');
  await expect(page.getByText('Manage how VURO alerts you about rides on this phone.')).toBeVisible();
  // This page leads back to Profile and not to Settings, where it was opened, so the menu is two
  // steps away.
  await press(page, 'Back to Profile');
  await press(page, 'Back to menu');
  await expect(page.getByRole('button', { name: 'Settings', exact: true })).toBeVisible();
});

test('a promo code and a referral code are got once each, whatever answer is lost', async ({
  page,
  enter,
  fault,
  look,
}) => {
  await enter('rider');
  await press(page, 'Open menu');
  await press(page, 'Promotions');
  const field = page.getByRole('textbox', { name: 'Enter promo code' });
  for (const [code, text] of [
    ['VURO11', 'That promo code is not valid. Check it and try again.'],
    ['ENDED10', 'This promo code has expired.'],
    ['GONE10', 'You have already used this promo code.'],
  ] as const) {
    await field.fill(code);
    await press(page, 'Apply promo code');
    await expect(page.getByText(text)).toBeVisible();
  }

  await page.getByRole('tab', { name: 'Offers' }).click();
  await press(page, /^View terms for VURO10/);
  await look(page, 'rider-offer');
  // This has to put VURO10 into the field: the loop left GONE10 there, and nothing else is typed
  // before the code is applied.
  await press(page, 'Enter this promo code');
  await fault({ method: 'POST', path: '/v1/me/promotion-codes/activate', kind: 'drop-after' });
  await press(page, 'Apply promo code');
  await press(page, 'Check code activation status');
  await expect(page.getByText('Code added to your active codes.')).toBeVisible();
  // The expectation is strict: two matching buttons would fail it, so a code listed twice would be
  // noticed.
  await expect(page.getByRole('button', { name: /^View terms for VURO10/ })).toBeVisible();
  await look(page, 'rider-promotions');

  // What is typed stays, while another page lies over it and after the menu was closed.
  await field.fill('friend');
  await press(page, 'Referral Bonuses');
  // Here, unlike with the promo code above, a check does not settle the matter: the saved request
  // has to be sent again before the referral code is ready.
  await fault({ method: 'POST', path: '/v1/me/referrals/code', kind: 'drop-before' });
  await press(page, 'Get my referral code');
  await press(page, 'Check referral request status');
  await press(page, 'Retry saved referral request');
  await expect(page.getByText('Your referral code is ready.')).toBeVisible();
  await expect(page.getByText(/^https:\/\/api\.vuro\.example\/r\/VURO-[\dA-F]{12}$/)).toBeVisible();
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await press(page, 'Copy referral code');
  await expect(page.getByText('Referral code copied.')).toBeVisible();
  // Anchored at both ends, so the clipboard must hold the bare code, such as VURO-0123456789AB,
  // and not the link that ends in it.
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/^VURO-[\dA-F]{12}$/);
  await look(page, 'rider-referrals');
  await press(page, 'Back to Promotions');
  await expect(field).toHaveValue('friend');
  for (const _ of ['page', 'menu']) await page.keyboard.press('Escape');
  await press(page, 'Open menu');
  await press(page, 'Promotions');
  await expect(field).toHaveValue('friend');
});
