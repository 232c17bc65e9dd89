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
