import type { Browser, Page } from '@playwright/test';
import { expect, reconnect, signIn, test, tick } from './fixtures.ts';
import { nearby, person, signedInDriver, way } from './rides.ts';

// Else the home first asks for the position.
const phone = {
  permissions: ['geolocation'],
  geolocation: { latitude: -25.74, longitude: 28.21 },
  viewport: { width: 390, height: 844 },
  ignoreHTTPSErrors: true,
};
test.use(phone);

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const press = (page: Page, name: string | RegExp) => button(page, name).last().click();
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).last();

async function openFamily(page: Page) {
  await page.goto('/rider/');
  await press(page, 'Open menu');
  await press(page, 'Family profile');
}

/** Somebody else's phone. */
async function another(browser: Browser, baseURL: string | undefined, session: object) {
  const page = await (await browser.newContext({ ...phone, baseURL })).newPage();
  await signIn(page, 'rider', session);
  return page;
}

test('a mother founds a family, and her daughter joins it from her own phone', async ({
  page,
  browser,
  baseURL,
  session,
  fault,
  look,
}) => {
  await signIn(page, 'rider', await session('rider'));
  const daughter = await session('rider');
  await openFamily(page);
  await look(page, 'family-none');
  await press(page, 'Create family profile');
  await page.getByRole('textbox', { name: 'Family name' }).fill('Mokoena family ');

  // The answer is lost and the app ends, but the family stands.
  await fault({ method: 'POST', path: '/v1/me/family/commands', kind: 'drop-after' });
  const broken = { kind: 'status', status: 503, error: 'BUSY' } as const;
  await fault({ method: 'GET', path: '/v1/me/family/requests/*', ...broken });
  await press(page, 'Confirm family creation');
  await reconnect(page);
  await expect(page.getByText(/^Couldn’t check this family request/)).toBeVisible();
  await openFamily(page);
  await expect(page.getByText(/^Your saved request is confirmed/)).toBeVisible();
  await expect(heading(page, 'Mokoena family')).toBeVisible();

  await press(page, 'Invite a family member');
  await page.getByRole('textbox', { name: 'Member name' }).fill('Lebo');
  await page.getByRole('textbox', { name: 'Member email' }).fill(daughter.user.email.toUpperCase());
  await press(page, 'Review invitation');
  await expect(page.getByText(daughter.user.email)).toBeVisible();
  await press(page, 'Save invitation');
  await expect(heading(page, 'Member details')).toBeVisible();
  await look(page, 'family-invited');

  const hers = await another(browser, baseURL, daughter);
  await openFamily(hers);
  await hers.getByRole('tab', { name: 'Family invitations' }).click();
  await press(hers, 'Review invitation to Mokoena family');
  await press(hers, 'Accept invitation');
  await expect(hers.getByText('You · Lebo')).toBeVisible();
  await look(hers, 'family-joined');

  await press(page, 'Back to Family profile');
  await press(page, 'Refresh family information');
  await expect(button(page, 'View family member Lebo')).toContainText('Accepted');
});

test('a mother follows her daughter home for as long as the daughter lets her', async ({
  page,
  browser,
  baseURL,
  request,
  session,
  account,
  mail,
  look,
}) => {
  const [mother, daughter] = [await session('rider'), await session('rider')];
  const data = { email: mother.user.email, members: [daughter.user.email] };
  const { family } = await (await request.post('/local/families', { data })).json();
  const driver = await signedInDriver({ request, account, mail });
  await driver.call('/v1/driver/go-online', nearby);
  const rider = person(request, { user: daughter.user, session: daughter });
  const { quote } = await rider.call('/v1/quotes', { ...way, vehicle_tier_code: 'ECONOMY' });
  await rider.call('/v1/me/family/ride-bookings', {
    ...{ quote_id: quote.id, family_id: family.id, payment_method: 'CASH', queue_mode: 'STANDARD' },
    ...{ family_consent_version: 'VURO_FAMILY_HISTORY_1', family_sharing_confirmed: true },
  });
  const offers = async () => (await driver.call('/v1/driver/offers')).offers;
  await expect.poll(offers).toHaveLength(1);
  await driver.call(`/v1/driver/offers/${(await offers())[0].id}/accept`, {});

  await signIn(page, 'rider', mother);
  await openFamily(page);
  await press(page, 'Monitor Ride');
  await expect(page.getByText('No current rides shared with you')).toBeVisible();

  const hers = await another(browser, baseURL, daughter);
  await openFamily(hers);
  await press(hers, 'Monitor Ride');
  await press(hers, /^Open monitored trip/);
  await press(hers, 'Review sharing this ride');
  await tick(hers, /^Agree to share this ride/);
  await look(hers, 'family-share-ride');
  await press(hers, 'Confirm sharing this ride');
  await expect(hers.getByText(/^Sharing permission saved/)).toBeVisible();

  // A position is shown for half a minute, and the driver's phone has sent none since the beginning.
  await driver.call('/v1/driver/location', nearby);
  await press(page, /^Open monitored trip/);
  await expect(page.getByText(/^Assigned vehicle location/)).toBeVisible();
  await expect(page.getByRole('group', { name: /^Map showing/ })).toBeVisible();
  await look(page, 'family-follow-ride');

  await press(hers, /^Open monitored trip/);
  await press(hers, 'Stop sharing');
  await press(hers, 'Confirm stop sharing');
  await expect(hers.getByText(/^Sharing stopped/)).toBeVisible();
  await expect(page.getByText('This trip is no longer available here')).toBeVisible({ timeout: 7000 });
});

test('a mother lets her daughter ride from her wallet, step by step, and takes it back', async ({
  page,
  request,
  session,
  fault,
  look,
}) => {
  const [mother, daughter] = [await session('rider'), await session('rider')];
  await request.post('/local/families', {
    data: { email: mother.user.email, members: [daughter.user.email] },
  });
  await signIn(page, 'rider', mother);
  await openFamily(page);
  await press(page, 'Manage Payments');
  await page.getByRole('radio', { name: 'Choose your rider wallet for Family' }).click();
  await press(page, 'Review wallet choice');
  await press(page, 'Save wallet choice');
  await expect(page.getByText(/^Wallet choice saved/)).toBeVisible();
  await look(page, 'family-payments');

  await press(page, 'Family spending rules');
  await press(page, 'Choose spending rules');
  await tick(page, /^Include (?!You)/);
  await page.getByRole('radio', { name: 'Family owner covers increases' }).click();
  await look(page, 'family-rules-edit');
  await press(page, 'Review spending rules');
  await tick(page, /^Acknowledge/);
  // The answer is lost; the rules were saved all the same.
  await fault({ method: 'POST', path: '/v1/me/family/spending-rules/commands', kind: 'drop-after' });
  await press(page, 'Save reviewed rules');
  await reconnect(page);
  await expect(page.getByText('Rules saved for later review')).toBeVisible();
  await press(page, 'Back to Family payments');

  await press(page, 'Final fare permission');
  await expect(button(page, 'Review fare permission')).toBeDisabled();
  await press(page, 'Wallet reservation approval');
  await press(page, 'Review reservation approval');
  await tick(page, /^Approve wallet reservations/);
  await press(page, 'Approve reservations');
  await expect(page.getByText(/^Reservation approval saved/)).toBeVisible();
  await look(page, 'family-reservations');
  await press(page, 'Back to Family payments');

  await press(page, 'Final fare permission');
  await press(page, 'Review fare permission');
  await tick(page, /^Approve use of reserved/);
  await look(page, 'family-fare-review');
  await press(page, 'Approve fare permission');
  await expect(page.getByText(/^Fare permission saved/)).toBeVisible();
  await press(page, 'Stop new fare permission');
  await press(page, 'Confirm stop');
  await expect(page.getByText('Stopped for new bookings', { exact: true })).toBeVisible();
});

test('a traveller finds what the family’s wallet paid for a ride, and asks support about it', async ({
  page,
  request,
  session,
  look,
}) => {
  const [mother, daughter] = [await session('rider'), await session('rider')];
  const data = { email: mother.user.email, members: [daughter.user.email] };
  expect((await request.post('/local/families', { data })).ok()).toBe(true);
  const paid = { email: daughter.user.email, status: 'ABOVE_LIMIT' };
  expect((await request.post('/local/family-rides', { data: paid })).ok()).toBe(true);

  await signIn(page, 'rider', daughter);
  await openFamily(page);
  await press(page, 'Monitor Spending');
  await look(page, 'family-spending');
  await press(page, 'View this month’s Family trips');
  await press(page, /^View Family trip/);
  await press(page, 'View my trip payment details');
  await expect(heading(page, 'Fare needs an additional review')).toBeVisible();
  await look(page, 'family-payment');
  await press(page, 'Get help with this payment');
  await page.getByRole('textbox', { name: 'Family payment question' }).fill('Why is it more than agreed?');
  await press(page, 'Continue');
  await press(page, 'Submit case');
  await expect(page.getByText(/Why is it more than agreed\?/).last()).toBeVisible();
  await expect(heading(page, 'Case conversation')).toBeVisible();
  await look(page, 'family-payment-case');

  // Back to the record, and out of it.
  for (let presses = 0; presses < 3; presses++) await page.keyboard.press('Escape');
  await expect(heading(page, 'Your trip payment details')).toBeVisible();
  await press(page, 'Back to Family trip summary');
  await expect(heading(page, 'Family trip summary')).toBeVisible();
});

test('a traveller reads what goes back to the family’s wallet before they cancel', async ({
  page,
  request,
  session,
  look,
}) => {
  const [mother, daughter] = [await session('rider'), await session('rider')];
  const data = { email: mother.user.email, members: [daughter.user.email] };
  await request.post('/local/families', { data });
  const reserved = { email: daughter.user.email, status: 'RESERVED', coming: true };
  await request.post('/local/family-rides', { data: reserved });
  await signIn(page, 'rider', daughter);
  await page.goto('/rider/');
  await page.getByRole('button', { name: /^University of Pretoria.* · / }).click();
  await press(page, 'View details');
  await press(page, 'Cancel ride');
  await press(page, 'Cancel ride');
  await page.getByRole('radio', { name: 'Change of plans' }).click();
  await press(page, 'Review cancellation');
  await expect(page.getByText(/^No cancellation fee applies/)).toBeVisible();
  await look(page, 'family-cancelling');
  await press(page, 'Confirm cancellation');
  await expect(
    page
      .getByText(/cancelled/i)
      .filter({ visible: true })
      .first(),
  ).toBeVisible();
});
