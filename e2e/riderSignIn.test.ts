/*
 * Takes riders through registration, e-mailed codes, log-in and password reset in the browser,
 * with refused, expired and lost answers on the way. The small helpers find controls and fill
 * forms, and signedIn is the proof at the end of most tests that a session exists and survives a
 * reload. Faults are armed just before the step that sends the request. Codes are read from the
 * mail the server sent, so a mail that arrives also proves that the server did its part when the
 * page got no answer.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });
/**
 * Matches test ids that begin with 'auth-', except those that go on with 'contact'. A rider who is
 * only asked for a mobile number, on 'auth-contact', therefore counts as past the sign-in.
 */
const signIn = (page: Page) => page.getByTestId(/^auth-(?!contact)/);

/** The sign-in is gone, now and after a reload. */
async function signedIn(page: Page) {
  const session = () => page.evaluate(() => localStorage.getItem('vuro.rider.session.v1'));
  // The session is stored some time after the press, so it is polled for. A reload before that
  // moment could throw the log-in away.
  await expect.poll(session).not.toBeNull();
  await expect(signIn(page)).toHaveCount(0);
  await page.reload();
  // Right after a reload the page may still be blank, and a count of zero would pass at once.
  // Waiting for a heading first makes the next line mean something.
  await expect(page.getByRole('heading').first()).toBeVisible();
  await expect(signIn(page)).toHaveCount(0);
}

/** An answer that never came brings the app's offline cover; behind it everything stands as it was. */
const connectAgain = (page: Page) =>
  page.getByRole('dialog', { name: 'No internet connection' }).getByRole('button').click();

let made = 0;
const newRider = () => {
  made += 1;
  // The counter tells apart riders made in the same millisecond. At 1700000012345 with made at 3,
  // the sum is 17000000123453 and the last eight digits are 00123453, which gives the mobile
  // number 0800123453. Cutting a string keeps the leading zeros.
  const number = String(Date.now() * 10 + made).slice(-8);
  return { email: `thandi.${number}@example.com`, mobile: `08${number}`, password: 'sunshine' };
};

async function fillRegistration(page: Page, { email, mobile, password }: ReturnType<typeof newRider>) {
  await field(page, 'Full Names').fill('Thandi Nkosi');
  await field(page, 'Mobile Number').fill(mobile);
  await field(page, 'Email').fill(email);
  await field(page, 'Create Password').fill(password);
  await field(page, 'Confirm Password').fill(password);
  // No gender is chosen yet, so this press brings up the message about it. The helper then chooses
  // one and stops; callers press the button again to send the form.
  await button(page, 'Create account').click();
  await expect(page.getByText('Select Male or Female.')).toBeInViewport();
  await page.getByRole('radio', { name: 'Female' }).click();
}

/**
 * The whole code goes into the first box, and the app spreads it over all six.
 */
const enterCode = (page: Page, code: string) => page.getByTestId('email-code-0').fill(code);
/**
 * Gives a wrong code that is still six digits long: 000041 becomes 000042, and 999999 wraps round
 * to 000000.
 */
const another = (code: string) => String((Number(code) + 1) % 1_000_000).padStart(6, '0');

test('a new rider registers by keyboard alone, and the app may be closed before the code comes', async ({
  page,
  mail,
  look,
}) => {
  const rider = newRider();
  await page.goto('/rider/');
  // The button stays disabled until the app has learnt from the server that e-mail verification
  // works, so the key press has to wait for it.
  await expect(button(page, 'Create account')).toBeEnabled();
  await button(page, 'Create account').press('Enter');
  await expect(field(page, 'Full Names')).toBeFocused();
  await expect(field(page, 'Full Names')).toHaveAccessibleDescription('Enter your first name and surname.');
  await expect(page.getByText('Select Male or Female.')).toBeVisible();
  await look(page, 'rider-register-wrong');

  // The keys go to whatever has the focus, so the order of typing, Enter and Tab below must follow
  // the order of the form. Enter moves on from a text field, and in the last one it sends the
  // form.
  const type = (text: string) => page.keyboard.type(text);
  const tab = () => page.keyboard.press('Tab');
  await type('Thandi Nkosi');
  await page.keyboard.press('Enter');
  await type(rider.mobile);
  await tab();
  await tab();
  await page.keyboard.press('Space');
  await expect(page.getByRole('radio', { name: 'Female' })).toBeChecked();
  await tab();
  // Typed with a leading space and in capitals, yet the mail is looked up under the plain
  // lower-case address.
  await type(` ${rider.email.toUpperCase()}`);
  await page.keyboard.press('Enter');
  await type(rider.password);
  await page.keyboard.press('Enter');
  await type(rider.password);
  await page.keyboard.press('Enter');

  await expect(page.getByText(rider.email)).toBeVisible();
  const { code } = await mail(rider.email);
  await page.reload();
  await expect(page.getByText(rider.email)).toBeVisible();
  // The address has to survive the reload, but the password must not be kept in local storage for
  // it.
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(rider.password);

  await page.getByTestId('email-code-0').focus();
  // The pause between keys gives the focus time to move to the next box.
  await page.keyboard.type(code, { delay: 40 });
  await expect(page.getByTestId('email-code-5')).toBeFocused();
  await tab();
  await page.keyboard.press('Enter');
  await signedIn(page);
});

test('wrong, replaced and expired codes each say what to do', async ({ page, mail, fault, look }) => {
  const rider = newRider();
  await page.goto('/rider/');
  await fillRegistration(page, rider);
  await button(page, 'Create account').click();
  const { code } = await mail(rider.email);

  // The fifth box can't be filled before the first; a letter is no digit; backspace goes back.
  await page.getByTestId('email-code-4').click();
  await expect(page.getByTestId('email-code-0')).toBeFocused();
  await page.keyboard.type('1x2', { delay: 40 });
  await expect(page.getByTestId('email-code-2')).toBeFocused();
  // Box 2 is still empty, so Backspace steps back to box 1 and clears the 2 there, while the 1 in
  // box 0 stays.
  await page.keyboard.press('Backspace');
  await expect(page.getByTestId('email-code-1')).toBeFocused();
  await expect(page.getByTestId('email-code-1')).toHaveValue('');
  await expect(page.getByTestId('email-code-0')).toHaveValue('1');

  // A code inside other text, put into the second box, must still fill the boxes from the first
  // one on; the last digit in box 5 shows it.
  await page.getByTestId('email-code-1').fill(`Code ${another(code)}`);
  await button(page, 'Verify email').click();
  await expect(page.getByText('That code isn’t correct. Please try again.')).toBeVisible();
  await expect(page.getByTestId('email-code-5')).toHaveValue(another(code).slice(-1));
  await look(page, 'rider-verify-wrong');

  await expect(button(page, 'Resend code')).toHaveCount(0);
  // Only the answer is forged, and only once. The real code has not expired, which is why it is
  // accepted further down.
  await fault({
    method: 'POST',
    path: '/v1/auth/email/verify',
    kind: 'status',
    status: 400,
    error: 'EMAIL_CODE_EXPIRED',
    times: 1,
  });
  await button(page, 'Verify email').click();
  await expect(page.getByText('Your code has expired. Request a new code to continue.')).toBeVisible();
  await expect(button(page, 'Resend code')).toBeEnabled();

  await enterCode(page, code);
  await button(page, 'Verify email').click();
  await signedIn(page);
});

test('what the server refuses comes into sight', async ({ page, fault }) => {
  await page.setViewportSize({ width: 320, height: 568 });
  await page.goto('/rider/');
  await fillRegistration(page, newRider());
  // Armed after the form is filled, because fillRegistration presses 'Create account' itself and
  // the single forged answer is meant for the press below.
  await fault({
    method: 'POST',
    path: '/v1/auth/rider/register',
    kind: 'status',
    status: 400,
    error: 'INVALID_MOBILE_NUMBER',
    times: 1,
  });
  await button(page, 'Create account').click();
  await expect(page.getByText('Enter a valid South African mobile number.')).toBeInViewport();
  await expect(field(page, 'Mobile Number')).toBeFocused();
});

test('a registration whose answer is lost goes on with the code that came', async ({ page, mail, fault }) => {
  const rider = newRider();
  await page.goto('/rider/');
  await fillRegistration(page, rider);
  await fault({ method: 'POST', path: '/v1/auth/rider/register', kind: 'drop-after', times: 1 });
  await button(page, 'Create account').click();
  await connectAgain(page);
  await expect(
    page.getByText('Connection interrupted. Your details are still here. Please try again.'),
  ).toBeVisible();
  await expect(field(page, 'Email')).toHaveValue(rider.email);
  await expect(field(page, 'Create Password')).toHaveValue(rider.password);
  // The mail shows that the server registered the rider although the answer was lost, so the code
  // can be used without registering again.
  const { code } = await mail(rider.email);
  await button(page, 'I received a code').click();
  await enterCode(page, code);

  await fault({ method: 'POST', path: '/v1/auth/email/verify', kind: 'drop-after', times: 1 });
  await button(page, 'Verify email').click();
  await connectAgain(page);
  // The code has done its work, so a second time it is refused.
  await button(page, 'Try again').click();
  await expect(page.getByText('That code isn’t correct. Please try again.')).toBeVisible();
  await button(page, 'Already verified? Log in').click();
  await field(page, 'Password').fill(rider.password);
  await button(page, 'Log in').click();
  await signedIn(page);
});

test('a forgotten password is replaced with an e-mailed code', async ({ page, account, mail, look }) => {
  const { email, password } = await account('rider');
  await page.goto('/rider/');
  await button(page, 'Log in').click();
  await field(page, 'Email').fill(email);
  await field(page, 'Password').fill('not it');
  await field(page, 'Password').press('Enter');
  await expect(page.getByText('Email or password is incorrect.')).toBeVisible();
  await look(page, 'rider-login-wrong');

  await button(page, 'Forgot password?').click();
  await expect(button(page, 'Send reset code')).toBeEnabled();
  // The address was carried over from the log-in form, so Enter is enough to send it.
  await field(page, 'Email').press('Enter');
  await expect(page.getByRole('heading', { name: 'Set a new password' })).toBeVisible();
  await enterCode(page, (await mail(email)).code);
  // Three characters are too few and the confirmation is still empty, so both messages must appear
  // together.
  await field(page, 'New password').fill('new');
  await button(page, 'Reset password').click();
  await expect(page.getByText('Use between 6 and 256 characters.')).toBeVisible();
  await expect(page.getByText('Passwords do not match.')).toBeVisible();
  await look(page, 'rider-reset-wrong');
  await button(page, 'Show new password').click();
  await field(page, 'New password').fill(`${password} 2`);
  await field(page, 'Confirm new password').fill(`${password} 2`);
  await button(page, 'Reset password').click();

  await expect(page.getByText(/^Your password has been changed/)).toBeVisible();
  await expect(field(page, 'Email')).toHaveValue(email);
  // The new password was made visible on the page before; the log-in form must start hidden again.
  await expect(field(page, 'Password')).toHaveAttribute('type', 'password');
  await field(page, 'Password').fill(`${password} 2`);
  await button(page, 'Log in').click();
  await signedIn(page);
});

test('registration waits for a server that can’t be asked, and the log-in stays open', async ({
  page,
  account,
  mail,
  fault,
}) => {
  const { email, password } = await account('rider', 'unverified');
  // Armed before the page is opened, since the app asks this at its start. It works once, so
  // 'Retry connection' gets a real answer.
  await fault({ method: 'GET', path: '/health/client-auth', kind: 'html', times: 1 });
  await page.goto('/rider/');
  await expect(page.getByText(/^Couldn’t check email verification/)).toBeVisible();
  await expect(button(page, 'Create account')).toBeDisabled();
  await button(page, 'Retry connection').click();
  await expect(button(page, 'Create account')).toBeEnabled();

  await button(page, 'Log in').click();
  await field(page, 'Email').fill(email);
  await field(page, 'Password').fill(password);
  await button(page, 'Log in').click();
  await expect(page.getByText(/^This account still needs email verification/)).toBeVisible();
  await button(page, 'Resend code').click();
  await enterCode(page, (await mail(email)).code);
  await button(page, 'Verify email').click();
  await signedIn(page);
});

test('a rider without a number gives one, and a lost answer holds nobody up', async ({
  page,
  account,
  fault,
  look,
}) => {
  const { email, password } = await account('rider', 'new');
  await page.goto('/rider/');
  await button(page, 'Log in').click();
  await field(page, 'Email').fill(email);
  await field(page, 'Password').fill(password);
  await field(page, 'Password').press('Enter');

  await field(page, 'Contact mobile number').fill('012 345');
  await button(page, 'Continue').click();
  await expect(page.getByText('Enter a valid South African mobile number.')).toBeVisible();
  await look(page, 'rider-contact-wrong');
  await field(page, 'Contact mobile number').fill(newRider().mobile);
  await fault({ method: 'POST', path: '/v1/me/contact-number', kind: 'drop-after', times: 1 });
  await button(page, 'Continue').click();
  await connectAgain(page);
  // The signIn locator leaves this page out, so it is looked for by its own id. That it is gone
  // shows the number was stored despite the lost answer.
  await expect(page.getByTestId('auth-contact')).toHaveCount(0);
});

test('whose address a stranger has registered, too, gets the account by a reset code', async ({
  page,
  request,
  mail,
}) => {
  const [rider, stranger] = [newRider(), newRider()];
  await page.goto('/rider/');
  await fillRegistration(page, rider);
  await button(page, 'Create account').click();
  // Waiting for the first mail fixes the order: mail 1 belongs to the rider's registration, 2 to
  // the stranger's and 3 to the reset.
  await mail(rider.email);
  const data = {
    ...{ full_name: 'No Body', mobile_number: `+27${stranger.mobile.slice(1)}`, declared_gender: 'MALE' },
    ...{ email: rider.email, password: 'not hers' },
  };
  expect((await request.post('/v1/auth/rider/register', { data })).ok()).toBe(true);

  await enterCode(page, (await mail(rider.email, 2)).code);
  await button(page, 'Verify email').click();
  await expect(page.getByText(/^This email was registered more than once/)).toBeVisible();
  await expect(field(page, 'Email')).toHaveValue(rider.email);
  await button(page, 'Send reset code').click();
  await enterCode(page, (await mail(rider.email, 3)).code);
  // The reset decides which password counts: the rider's own opens the account afterwards,
  // whatever the stranger had chosen.
  await field(page, 'New password').fill(rider.password);
  await field(page, 'Confirm new password').fill(rider.password);
  await button(page, 'Reset password').click();
  await expect(page.getByText(/^Your password has been changed/)).toBeVisible();
  await field(page, 'Password').fill(rider.password);
  await button(page, 'Log in').click();
  await signedIn(page);
});
