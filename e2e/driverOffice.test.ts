import { expect, signIn, test } from './fixtures.ts';

test.use({
  permissions: ['geolocation'],
  geolocation: { latitude: -25.7487, longitude: 28.238, accuracy: 12 },
});

test('a driver keeps their account in order, and sees the whole account number only with the password', async ({
  page,
  request,
  account,
  mail,
  look,
}) => {
  const { email, password } = await account('driver');
  const post = async (path: string, data: object) => (await request.post(path, { data })).json();
  const { challenge_token } = await post('/v1/auth/driver/login/start', { email, password });
  const code = (await mail(email)).code;
  const { user, session } = await post('/v1/auth/driver/login/verify', { challenge_token, code });
  await signIn(page, 'driver', { user, ...session });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

  await page.goto('/driver/');
  await press('Open driver profile');
  await expect(page.getByText('Approved', { exact: true }).first()).toBeVisible();
  await look(page, 'driver-office');
  await press('Account. View Account');
  await press('Edit Payout Information');
  await page.getByLabel('New bank account number (leave blank to retain existing)').fill('998877665544');
  await press('Save changes');
  await expect(page.getByText('Bank details saved for review. No payment was made.')).toBeVisible();
  await expect(page.getByText('•••• •••• 5544')).toBeVisible();
  await expect(
    page.getByText(/Until it is approved, your earnings go to the one ending in 7890/),
  ).toBeVisible();

  await press('Reveal account number');
  await page.getByLabel('Account password').fill('not mine');
  await press('Confirm and reveal');
  await expect(page.getByText('Password confirmation failed.')).toBeVisible();
  await page.getByLabel('Account password').fill(password);
  await press('Confirm and reveal');
  await expect(page.getByText('998877665544')).toBeVisible();
  await press('Hide');
  await expect(page.getByText('998877665544')).toHaveCount(0);

  await press("View driver's licence");
  await expect(page.getByRole('img', { name: "Driver's licence" })).toBeVisible();
  await press('Back');

  const before = await page
    .getByTestId('vuro-driver-portal-account')
    .locator('img')
    .last()
    .getAttribute('src');
  await press('Change image');
  await press('Choose or take a photo');
  const chooser = page.waitForEvent('filechooser');
  await press('Choose from gallery');
  await (await chooser).setFiles('assets/icon-driver.png');
  await expect(page.getByText('Preview of your chosen image')).toBeVisible();
  await look(page, 'driver-office-photo');
  await press('Submit for review');
  await expect(page.getByText(/^Photo submitted for review/)).toBeVisible();
  await post('/local/reviews', { email, subject: 'PROFILE_PHOTO', decision: 'approve' });
  await press('Refresh account details');
  await expect(page.getByTestId('vuro-driver-portal-account').locator('img').last()).not.toHaveAttribute(
    'src',
    before ?? '',
  );
});

test('a web page that was stored as a paper doesn’t run as part of the app', async ({
  page,
  request,
  enter,
}) => {
  await enter('driver');
  await page.route('**/v1/driver/portal/account', async (route) => {
    const headers = route.request().headers();
    const json = await (await request.get('/v1/driver/portal/account', { headers })).json();
    for (const paper of json.documents) paper.mime_type = 'application/pdf';
    await route.fulfill({ json });
  });
  const body = '<script>parent.document.title = "Taken over"</script>';
  await page.route('**/previews/*', (route) => route.fulfill({ contentType: 'text/html', body }));
  for (const name of ['Open driver profile', 'Account. View Account', "View driver's licence"])
    await page.getByRole('button', { name, exact: true }).click();
  await expect(page.getByTitle("Driver's licence")).toHaveAttribute('src', /./);
  // By then its script would have run.
  await page.waitForTimeout(500);
  await expect(page).not.toHaveTitle('Taken over');
});

test('a driver chooses the membership, adds a card for it, and ends it after a month that was paid', async ({
  page,
  request,
  enter,
  fault,
  look,
}) => {
  const { email } = (await enter('driver')).user;
  const local = async (path: string, data: object) =>
    expect((await request.post(`/local/${path}`, { data: { email, ...data } })).ok()).toBe(true);
  const press = (name: string) =>
    page.getByRole('button', { name, exact: true }).and(page.locator(':not([inert] *)')).last().click();

  await press('Open Driver menu and settings');
  await press('Membership & Payments');
  await press('Explore Monthly Membership');
  await press('Choose Membership');
  await page.getByRole('radio', { name: 'Choose a Future Date' }).click();
  await look(page, 'membership-start');
  await press('Review Selection');
  await press('Continue to Add Payment Card');

  // The answer to the first try gets lost: the same payment is gone on with.
  await page.getByRole('checkbox', { name: /^I agree to a once-off R5/ }).click();
  await fault({ method: 'POST', path: '/v1/driver/paystack/live/card-setup', kind: 'drop-after' });
  await press('Add Card & Continue');
  await press('Refresh Card Setup Status');
  await expect(page.getByText('customer action required')).toBeVisible();
  const provider = page.waitForEvent('popup');
  await press('Resume Secure Paystack Checkout');
  await (await provider).getByRole('button', { name: 'Accept card' }).click();
  await press('Check Verification Status');
  await expect(page.getByText('Card Added Successfully', { exact: true })).toBeVisible();
  await press('View Saved Payment Cards');
  await expect(page.getByText('Default Card', { exact: true })).toBeVisible();
  await look(page, 'membership-cards');

  await local('memberships', {});
  const way = ['Add a Payment Card', 'Membership Selection', 'Vuro Monthly Membership', 'Choose how you pay'];
  for (const step of [...way, 'Membership & Payments']) await press(`Back to ${step}`);
  await press('Refresh Membership Status');
  await press('Manage Membership');
  const billing = page.getByRole('switch', { name: 'Automatic Monthly Billing' });
  await billing.click();
  await expect(billing).toBeChecked();
  await press('Cancel Membership');
  await press('Confirm Cancellation');
  await expect(page.getByText(/^Membership Ends: /)).toBeVisible();
  await look(page, 'membership-ending');

  await local('hurry', { what: 'membership' });
  await press('View Payment History');
  await expect(page.getByText('R500.00')).toHaveCount(1);
  await expect(page.getByText('R5.00')).toHaveCount(1);
  await look(page, 'membership-history');
  await press('View Vuro Monthly Membership transaction');
  await press('Back to Payment History');
  await press('Back to Manage Membership');

  await local('hurry', { what: 'card' });
  await press('Manage Payment Method');
  await expect(page.getByText('Expired', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: /^Options for card ending/ }).click();
  await expect(page.getByText(/^This card has expired and can’t be your default/)).toBeVisible();
  await expect(page.getByRole('button', { name: 'Set as Default' })).toBeDisabled();
  await look(page, 'membership-card-expired');
  await press('Close');
  for (const step of ['Manage Membership', 'Membership & Payments']) await press(`Back to ${step}`);
  await press('Refresh Membership Status');
  await expect(page.getByText('Pay as you drive. No monthly membership fee.')).toBeVisible();
});
