/*
 * Takes drivers through registration, log-in and password reset in the browser, with the codes
 * read from the test's mailbox. Most tests end in `atTheDoor`, which compares three things: the
 * session kept on the phone, the application as the backend sees it, and the app after a reload.
 * Faults are set before the action they are to hit, and they decide whether the selfie arrives,
 * and so which step the backend names next. Where a test asks for a second code, it passes a count
 * to `mail`, because the first message to that address is already there.
 */
import type { APIRequestContext, Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { button, enterCode, field, fillIn, newDriver, register, takeSelfie } from './newDrivers.ts';

test.use({ permissions: ['camera'] });
// Without a graphics card, the camera's moving picture keeps the processor busy.

const signIn = (page: Page) => page.getByTestId(/^driver-(auth|registration)/);
/**
 * Makes a code that is sure to be wrong but still has six digits: 123456 becomes 123457, 000041
 * becomes 000042, and 999999 wraps round to 000000. The padding restores the zeros that `Number`
 * drops.
 */
const another = (code: string) => String((Number(code) + 1) % 1_000_000).padStart(6, '0');
/**
 * `count` is 1 for the first code sent to an address; callers pass 2 when an earlier one has gone
 * there before.
 */
type Mail = (to: string, count?: number) => Promise<{ code: string }>;

type Login = { email: string; password: string };

/**
 * Expects the log-in form to be showing. `fill` replaces what is in a field, so it can be called
 * again after a refusal, and the form is sent with Enter instead of its button.
 */
async function logIn(page: Page, { email, password }: Login) {
  await field(page, 'Email address').fill(email);
  await field(page, 'Password').fill(password);
  await field(page, 'Password').press('Enter');
}

async function logInWithCode(page: Page, driver: Login, mail: Mail, count = 1) {
  await logIn(page, driver);
  await enterCode(page, (await mail(driver.email, count)).code);
  await button(page, 'Verify email').click();
}

/** Signed in, also after a reload, and the backend has the application as it should be. */
async function atTheDoor(page: Page, request: APIRequestContext, nextStep = 'COMPLIANCE') {
  const session = () => page.evaluate(() => localStorage.getItem('vuro.driver.session.v1'));
  // The app saves the session some time after the last click. Without this wait, the parsing below
  // could meet an empty string and throw.
  await expect.poll(session).not.toBeNull();
  await expect(signIn(page)).toHaveCount(0);
  const headers = { Authorization: `Bearer ${JSON.parse((await session()) ?? '').access_token}` };
  // The whole block is repeated until it passes, because the backend may reach the step later than
  // the app lets the driver in, for instance while a selfie is still on its way.
  await expect(async () => {
    const answer = await request.get('/v1/driver/onboarding/state', { headers });
    expect((await answer.json()).computed.next_step).toBe(nextStep);
  }).toPass();
  await page.reload();
  // A page that has not drawn anything yet has no sign-in form either. Waiting for a heading first
  // gives the count of zero below its meaning.
  await expect(page.getByRole('heading').first()).toBeVisible();
  await expect(signIn(page)).toHaveCount(0);
}

test('a new driver registers with a selfie, and the next one on this phone finds nothing of it', async ({
  page,
  request,
  account,
  mail,
  look,
}) => {
  const driver = newDriver();
  await page.goto('/driver/');
  await button(page, 'Get started').click();
  // Sent while the form is still empty, to see what it asks for.
  await button(page, 'Send Verification Code').click();
  await expect(page.getByText('Take and confirm your selfie.')).toBeVisible();
  await expect(field(page, 'Last Name / Surname')).toHaveAccessibleDescription(
    'Enter your surname as shown on your ID.',
  );

  await fillIn(page, driver);
  await field(page, 'Referral code (optional)').fill('nobody-1');
  await button(page, 'Send Verification Code').click();
  await expect(page.getByText(driver.email)).toBeVisible();
  await expect(page.getByText(/^Resend code in 0/)).toBeVisible();
  await expect(field(page, 'Verification code digit 1 of 6')).toBeEnabled();
  await look(page, 'driver-register-verify');
  await enterCode(page, (await mail(driver.email)).code);
  await button(page, 'Verify email').click();
  await expect(page.getByRole('dialog', { name: 'Account verified' })).toBeVisible();
  await button(page, 'OK').click();
  await atTheDoor(page, request);

  // The whole local storage as one string, so that a search covers each key and value. The
  // referral code is kept as NOBODY1, in capitals and without its hyphen; the password must not be
  // there at all.
  const saved = () => page.evaluate(() => JSON.stringify(localStorage));
  expect(await saved()).toContain('NOBODY1');
  expect(await saved()).not.toContain(driver.password);
  // Only the session goes; whatever else the app has stored stays behind. The next person must
  // neither see it in the form nor, after signing in, leave it in storage.
  await page.evaluate(() => localStorage.removeItem('vuro.driver.session.v1'));
  await page.reload();
  await expect(field(page, 'Email address')).toHaveValue('');
  await button(page, 'Get started').click();
  await expect(button(page, 'Take Selfie')).toBeVisible();
  // `all()` does not wait: it takes the fields that are there at that moment. The check for “Take
  // Selfie” above makes sure that the form has been drawn.
  for (const empty of await page.getByRole('textbox').all()) await expect(empty).toHaveValue('');
  await button(page, 'Log in').click();
  await logInWithCode(page, await account('driver', 'applying'), mail);
  await atTheDoor(page, request);
  expect(await saved()).not.toMatch(new RegExp(`NOBODY1|${driver.email}`));
});

test('an app that was closed before the code came goes on from the log-in', async ({
  page,
  request,
  mail,
  fault,
}) => {
  const driver = newDriver();
  // The selfie's upload fails, so after the reload neither the app nor the backend has it. That is
  // why this test ends at ACCOUNT_DETAILS and not at COMPLIANCE.
  await fault({ method: 'PUT', path: '/uploads/*/*', kind: 'drop-before' });
  await register(page, driver);
  await expect(page.getByText(/^Your verification code was sent\. Continue/)).toBeVisible();
  await page.reload();
  await logIn(page, driver);
  await expect(page.getByText(driver.email)).toBeVisible();

  const { code } = await mail(driver.email);
  await enterCode(page, another(code));
  await button(page, 'Verify email').click();
  await expect(page.getByText('That code isn’t correct. Please try again.')).toBeVisible();
  await enterCode(page, code);
  await button(page, 'Verify email').click();
  // The selfie went with the app that was closed.
  await expect(page.getByRole('dialog', { name: 'Your selfie isn’t confirmed yet' })).toBeVisible();
  await button(page, 'OK').click();
  await atTheDoor(page, request, 'ACCOUNT_DETAILS');
});

test('a selfie that did not arrive is sent after the code, when the sign-in has closed', async ({
  page,
  request,
  mail,
  fault,
}) => {
  const driver = newDriver();
  // The same fault as in the test before, but the page is not reloaded, so the app still holds the
  // selfie and can send it after the code. The default step, COMPLIANCE, shows that it arrived.
  await fault({ method: 'PUT', path: '/uploads/*/*', kind: 'drop-before' });
  await register(page, driver);
  await expect(page.getByText(/^Your verification code was sent\. Continue/)).toBeVisible();
  await enterCode(page, (await mail(driver.email)).code);
  await button(page, 'Verify email').click();
  await atTheDoor(page, request);
});

test('each refusal of a registration says what to do, and keeps what was typed', async ({
  page,
  context,
  request,
  mail,
  fault,
}) => {
  const driver = newDriver();
  // Makes a request fail with a given status and error code, to see the words that the app finds
  // for it.
  const refuse = (method: string, path: string, status: number, error: string) =>
    fault({ method, path, kind: 'status', status, error });
  await refuse('POST', '/v1/auth/driver/register', 409, 'MOBILE_NUMBER_IN_USE');
  // Takes back the camera permission that this file gives to its tests. It is granted again before
  // the form is filled in.
  await context.clearPermissions();
  await page.goto('/driver/');
  await button(page, 'Get started').click();
  await button(page, 'Take Selfie').click();
  await expect(page.getByRole('dialog', { name: 'Camera access is off' })).toBeVisible();
  await button(page, 'Not now').click();
  await context.grantPermissions(['camera']);
  await fillIn(page, driver);
  await button(page, 'Send Verification Code').click();
  await expect(page.getByText(/^That mobile number is already in use/)).toBeVisible();
  await expect(field(page, 'Date of Birth')).toHaveValue('12 / 03 / 1990');
  await expect(field(page, 'Create Password')).toHaveValue(driver.password);

  // The first of the two drops hits the upload that goes with the registration, the second hits
  // the retry. The next retry then meets the 413 set below, and only the retaken selfie gets
  // through.
  await fault({ method: 'PUT', path: '/uploads/*/*', kind: 'drop-before', times: 2 });
  await button(page, 'Send Verification Code').click();
  await expect(page.getByText(/^Your verification code was sent\. Continue/)).toBeVisible();
  await button(page, 'Change email').click();
  await button(page, 'Retry upload & continue').click();
  await expect(page.getByText(/^The selfie upload was interrupted again/)).toBeVisible();
  await refuse('PUT', '/uploads/*/*', 413, 'FILE_TOO_LARGE');
  await button(page, 'Retry upload & continue').click();
  await expect(page.getByText('Your selfie is too large to save. Take a new one.')).toBeVisible();
  await takeSelfie(page, 'Retake Selfie');
  await button(page, 'Retry upload & continue').click();

  // The account keeps its address, so the form only says how to go on.
  await button(page, 'Change email').click();
  await expect(field(page, 'Email Address')).toHaveAccessibleDescription(/choose “Get started” again/);
  await button(page, 'Send Verification Code').click();
  await expect(page.getByText('Your account is created. Log in to verify your email.')).toBeVisible();
  // The password field must carry no complaint, since nothing is wrong with what was typed there.
  await expect(field(page, 'Create Password')).toHaveAccessibleDescription('');
  await button(page, 'Log in').click();
  await logIn(page, driver);

  // The answer to the code is lost: the code has done its work, and only the log-in is left.
  await fault({ method: 'POST', path: '/v1/auth/email/verify', kind: 'drop-after' });
  await enterCode(page, (await mail(driver.email)).code);
  await button(page, 'Verify email').click();
  await expect(page.getByText(/^Your connection was interrupted/)).toBeVisible();
  // The same code goes out a second time. The first attempt had used it up although its answer was
  // lost, so the app can only point to the log-in, which sends a second code.
  await button(page, 'Verify email').click();
  await expect(page.getByText(/If you have used it already, go back and log in\.$/)).toBeVisible();
  await button(page, 'Back').click();
  await logInWithCode(page, driver, mail, 2);
  await atTheDoor(page, request);
});

test('a driver signs in with password and code; what is wrong has its own words', async ({
  page,
  request,
  account,
  mail,
  look,
}) => {
  const rider = await account('rider');
  const driver = await account('driver', 'applying');
  await page.goto('/driver/');
  await logIn(page, { ...driver, password: 'not it' });
  await expect(page.getByText('Email or password is incorrect.')).toBeVisible();
  await look(page, 'driver-login-wrong');
  await logIn(page, rider);
  await expect(page.getByText('This account is not registered as a Vuro Driver.')).toBeVisible();
  // The leading space and the capitals must not matter. The code is still found under the plain
  // address, and the form shows that address again after “Change email”.
  await logIn(page, { ...driver, email: ` ${driver.email.toUpperCase()}` });

  const { code } = await mail(driver.email);
  // Four wrong attempts get the ordinary message and the fifth is told that there were too many.
  // The log-in further down therefore needs a new code, the second one sent to this address.
  for (const text of [...Array(4).fill('That code isn’t correct. Please try again.'), /^Too many attempts/]) {
    await enterCode(page, another(code));
    await button(page, 'Verify email').click();
    await expect(page.getByText(text)).toBeVisible();
  }
  await look(page, 'driver-login-code');
  await button(page, 'Change email').click();
  await expect(field(page, 'Email address')).toHaveValue(driver.email);
  await logInWithCode(page, driver, mail, 2);
  await atTheDoor(page, request);
});

test('a driver replaces a forgotten password', async ({ page, account, mail }) => {
  const { email } = await account('driver');
  await page.goto('/driver/');
  await field(page, 'Email address').fill(email);
  await button(page, 'Forgot password').click();
  await button(page, 'Send reset code').click();
  await enterCode(page, (await mail(email)).code);
  await field(page, 'New password').fill('moonlight');
  // The two passwords differ on purpose. The code is entered only once, so this failed attempt
  // must not use it up.
  await field(page, 'Confirm new password').fill('moon');
  await button(page, 'Reset password').click();
  await expect(page.getByText('Passwords do not match.')).toBeVisible();
  await field(page, 'Confirm new password').fill('moonlight');
  await button(page, 'Reset password').click();
  await expect(page.getByText(/^Your password has been changed/)).toBeVisible();
  await logIn(page, { email, password: 'moonlight' });
  // Only a correct password leads to the email step, so reaching it proves the change; the test
  // does not need to enter another code.
  await expect(page.getByRole('heading', { name: 'Verify your email' })).toBeVisible();
});
