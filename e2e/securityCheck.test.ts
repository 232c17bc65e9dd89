/*
 * Books a night ride for a rider whose identity is unconfirmed and follows it through a rejected
 * document, a second upload and the approval to the scheduled trip. The `stranger` fixture signs
 * the rider in and gives only the e-mail address, with which `decide` plays the reviewer while the
 * page stays open. `review` is run before and after the wait and returns the pickup time as shown;
 * equal texts prove that the plan was kept. All steps share one page and one account, so their
 * order is fixed.
 */
import type { Page } from '@playwright/test';
import { portrait } from '../service/portrait.ts';
import { test as base, expect, signIn } from './fixtures.ts';
import { chooseNight } from './phones.ts';

const test = base.extend<{ stranger: string }>({
  permissions: ['camera', 'geolocation'],
  geolocation: { latitude: -25.7402, longitude: 28.212, accuracy: 10 },

  /** Opens the app as somebody whose identity nobody has seen yet; gives the e-mail address. */
  stranger: async ({ page, request, scope }, use) => {
    const post = async (path: string, data: object) => (await request.post(path, { data })).json();
    const { email, password } = await post('/local/accounts', { role: 'rider', area: scope });
    const { user, session } = await post('/v1/auth/login', { email, password });
    // The session is in place before the app is first opened, so it starts signed in.
    await signIn(page, 'rider', { user, ...session });
    await page.goto('/rider/');
    await use(email);
  },
});

/**
 * Several screens can hold a button of the same name, so hidden ones are dropped and the first of
 * the rest is taken. `exact` has no effect on a pattern.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).first();

/** From the choice of a ride to the review of the plan. */
async function review(page: Page) {
  // Passes the ride's confirmation and the passenger count, then waits until the order can be
  // confirmed before it reads the time, the first text that ends in " SAST".
  await button(page, 'Confirm').click();
  await page.getByRole('radio', { name: '1 passenger' }).click();
  await expect(button(page, 'Confirm Order')).toBeEnabled();
  return page
    .getByText(/ SAST$/)
    .first()
    .innerText();
}

test('a ride at night waits for its rider’s identity, and is then booked as it was planned', async ({
  page,
  request,
  stranger: email,
  look,
}) => {
  test.setTimeout(600_000);
  // An approval has no reason; the undefined field is left out of the JSON.
  const decide = (decision: string, reason?: string) =>
    request.post('/local/reviews', { data: { email, subject: 'identity', decision, reason } });

  await button(page, /^Where to\?/).click();
  // Typed key by key, as a person would, and left unfinished, so the place has to come from the
  // suggestions.
  await page.getByRole('textbox', { name: /Destination/ }).pressSequentially('university of pre');
  await button(page, /^Choose University of Pretoria/).click();
  await button(page, /^(Later|Leave now)/).click();
  await chooseNight(page);
  const pickup = await review(page);
  // This doesn't book yet: the app asks for an identity document first.
  await button(page, 'Confirm Order').click();

  await button(page, 'Upload ID or Passport').click();
  // This document has two sides. Waiting for each preview keeps the second photo from starting
  // before the first is taken in.
  for (const part of ['front', 'back']) {
    await button(page, `Photograph ${part}`).click();
    await button(page, 'Take document photo').click();
    await expect(page.getByLabel(`${part} document preview`)).toBeVisible();
  }
  await look(page, 'security-check-document');
  await button(page, 'Submit for review').click();
  // The home behind it says the same.
  const sheet = page.getByTestId('security-check-sheet-content');
  await expect(sheet.getByText('Your document is under review.')).toBeVisible();

  await decide('reject', 'An edge of the card is cut off.');
  // The open check asks every quarter of a minute.
  await expect(sheet.getByText('An edge of the card is cut off.')).toBeVisible({ timeout: 90_000 });
  await button(page, 'Upload again').click();
  await page.getByRole('radio', { name: 'Passport · photo page' }).click();
  // The wait starts before the click and is awaited after it. Awaited at once it would block the
  // click that opens the chooser; started later it could miss the event.
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Choose image file').click();
  // A passport needs one page, so a single image made in memory is enough.
  await (await choosing).setFiles({ name: 'passport.png', mimeType: 'image/png', buffer: portrait() });
  await button(page, 'Submit for review').click();
  await expect(sheet.getByText('Your document is under review.')).toBeVisible();

  // The review may take hours, in which the phone ends the app.
  await decide('approve');
  await page.reload();
  // After the reload nothing has been chosen again, so the planned time must have been kept.
  await expect(page.getByText(pickup).first()).toBeVisible();
  await expect(button(page, 'Confirm Order')).toBeEnabled();
  // "Back to Where to?" is pressed twice because two screens in a row carry that name.
  for (const back of ['Back to Choose a ride', 'Back to Where to?', 'Back to Where to?'])
    await button(page, back).click();
  await button(page, 'Open your Security Check approval message').click();
  await expect(page.getByText('Night rides unlocked')).toBeVisible();
  await look(page, 'security-check-approved');
  await button(page, 'Back to map').click();
  await button(page, /^Where to\?/).click();
  await button(page, 'Choose a ride').click();
  // A second way through the booking must arrive at the very time that was planned before the
  // check.
  expect(await review(page)).toBe(pickup);
  await button(page, 'Confirm Order').click();
  await expect(page.getByText('University of Pretoria').filter({ visible: true }).first()).toBeVisible();
  await expect(page.getByText('Scheduled').filter({ visible: true }).first()).toBeVisible();
});
