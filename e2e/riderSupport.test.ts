/*
 * Takes a ride to its end through the service alone, then lets the rider's browser find that trip,
 * open a help case on it and book the same trip again. `drive` works on the `ride` fixture, whose
 * calls need no page; only afterwards is the rider's session put into the browser. The steps build
 * on each other: the trip must be completed before it is looked for under Past, and the case must
 * exist before support's answer is posted. Screens are captured with `look` along the way.
 */
import type { Page } from '@playwright/test';
import { signIn } from './fixtures.ts';
import { destination, expect, nearby, pickup, type Ride, test } from './rides.ts';

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });
const conversation = (page: Page) => page.getByRole('log', { name: 'Messages' });

/**
 * The driver's reported place is moved before the step that depends on it: to the pickup before
 * `arrived`, to the destination before `complete`. Spreading `pickup` over `nearby` replaces only
 * the coordinates, so latitude -25.7399 becomes -25.7479 while accuracy, heading and speed stay.
 * The start PIN is asked for with the rider's token and handed in with the driver's.
 */
async function drive({ id, rider, driver, step }: Ride) {
  await step('accept');
  await step('en-route');
  await driver.call('/v1/driver/location', { ...nearby, ...pickup });
  await step('arrived');
  const { start_pin } = await rider.call(`/v1/jobs/${id}/start-pin`, {});
  await step('verify-pin', { pin: start_pin });
  await step('start');
  await driver.call('/v1/driver/location', { ...nearby, ...destination });
  await step('complete');
}

test.use({ permissions: ['geolocation'], geolocation: { latitude: -25.74, longitude: 28.21 } });

test('a rider finds a past trip, tells what was lost in it, and reads the answer there', async ({
  page,
  ride,
  request,
  fault,
  look,
}) => {
  test.setTimeout(300_000);
  await drive(ride);
  await signIn(page, 'rider', ride.rider.session);
  await page.goto('/rider/');

  // Activity may be a button or a tab, depending on the layout; `or` takes whichever is there.
  await button(page, 'Activity')
    .or(page.getByRole('tab', { name: 'Activity' }))
    .click();
  await page.getByRole('tab', { name: 'Past' }).click();
  // The two words come from different addresses, Sunnyside from the destination and Church from
  // the pickup, and in another letter case, so the search must cover both ends of the trip and
  // ignore case.
  await page.getByRole('textbox', { name: 'Search trips' }).fill('SUNNYSIDE church');
  await look(page, 'rider-past-trips');
  await button(page, /^View details, 12 Jorissen Street/).click();
  await button(page, /help/i).first().click();
  await button(page, 'Lost property').click();
  await page.getByRole('textbox', { name: 'Tell us what happened' }).fill('My red bag is in the boot');
  await expect(page.getByText('Trip selected: 12 Jorissen Street · Sunnyside')).toBeVisible();
  await look(page, 'rider-help-form');
  await button(page, 'Continue').click();

  // The answer is lost and the app ends, but not what was written.
  await fault({ method: 'POST', path: '/v1/support/cases', kind: 'drop-after' });
  await button(page, 'Submit case').click();
  await expect(page.getByText(/^The result is not confirmed/)).toBeVisible();
  await page.reload();
  await button(page, 'Open menu').click();
  await button(page, 'Help & support').click();
  await look(page, 'rider-help');
  // Nothing is typed again after the reload, so the text that appears in the conversation must
  // come from what was kept or had reached the service.
  await button(page, 'Check saved request').click();
  await expect(conversation(page)).toContainText('My red bag is in the boot');

  const answer = {
    email: ride.rider.email,
    text: 'Your driver has found it. Where to?',
    status: 'AWAITING_RIDER',
  };
  // The case is found by the rider's e-mail address. Checking the status here makes a refused
  // answer fail at once, not as a missing message later.
  expect((await request.post('/local/support', { data: answer })).ok()).toBe(true);
  await expect(conversation(page)).toContainText(answer.text);
  await page.getByRole('textbox', { name: 'Case reply' }).fill('To the library, please');
  await button(page, 'Send reply').click();
  // One pattern over the whole log checks the order as well as the presence of the three messages.
  await expect(conversation(page)).toHaveText(/red bag.*Where to\?.*To the library, please/);
  await expect(page.getByRole('textbox', { name: 'Case reply' })).toHaveValue('');
  await look(page, 'rider-support-case');

  // The rider books the same ride again, at today's price.
  for (const _ of ['case', 'cases']) await button(page, 'Back').last().click();
  await button(page, 'See all').click();
  await page.getByRole('tab', { name: 'Past' }).click();
  await button(page, /^Rebook trip to 12 Jorissen Street/).click();
  await expect(page.getByRole('textbox', { name: /Destination/ })).toHaveValue(
    '12 Jorissen Street · Sunnyside',
  );
  await button(page, 'Choose a ride').click();
  await expect(page.getByRole('radio', { name: 'Choose Economy' })).toContainText(/R\d+/);
  await look(page, 'rider-rebooking');
});
