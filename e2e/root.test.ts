/*
 * Checks how people get into and out of both apps: signing out, starting while the account can't
 * be checked or the line is down, and being refused. The `open` fixture signs a new account in
 * through the form, with a mailed code for the driver, while the start without a line uses a
 * session saved beforehand by `signIn`. Where it matters that nobody is signed in, the tests read
 * the app's session key in localStorage as well as the screen. Failures are switched on just
 * before the action they are to hit, and later lifted to see the app recover.
 */
import type { Page } from '@playwright/test';
import { reconnect, signIn } from './fixtures.ts';
import { test as base, expect } from './walk.ts';

type Role = 'rider' | 'driver';

/** The first control of that name that can be reached. */
const press = (page: Page, name: string) =>
  page
    .getByRole('button', { name, exact: true })
    .and(page.locator(':not([inert] *)'))
    .first()
    .click({ timeout: 45_000 });

/**
 * The same words may also stand in a hidden screen, or twice in sight; this takes the first that
 * is visible.
 */
const text = (page: Page, words: string) => page.getByText(words).filter({ visible: true }).first();

type Person = { email: string; password: string };

/**
 * Without `exact`, any text box whose name merely contains "Password" would match too.
 */
async function enterPassword(page: Page, { email, password }: Person) {
  await page.getByRole('textbox', { name: 'Email' }).fill(email);
  await page.getByRole('textbox', { name: 'Password', exact: true }).fill(password);
  await press(page, 'Log in');
}

/** The rider's app opens with the registration. */
async function logIn(page: Page, rider: Person) {
  // This press leaves the registration for the login form; the second press of the same name, in
  // `enterPassword`, sends the form.
  await press(page, 'Log in');
  await enterPassword(page, rider);
}

const test = base.extend<{ open: (role: Role) => Promise<void> }>({
  /** Opens the app and signs somebody new in. */
  open: ({ page, account, mail }, use) =>
    use(async (role) => {
      // The account is made when the test calls `open`, since only then is the role known. A rider
      // is done after the password. For a driver the mail is read after the password was sent, and
      // the whole code goes into the first box.
      const who = await account(role);
      await page.goto(`/${role}/`);
      if (role === 'rider') return logIn(page, who);
      await enterPassword(page, who);
      await page.getByTestId('email-code-0').fill((await mail(who.email)).code);
      await press(page, 'Verify email');
    }),
});

// Else the rider's home first asks for the position.
test.use({ permissions: ['geolocation'], geolocation: { latitude: -25.74, longitude: 28.21 } });

for (const role of ['rider', 'driver'] as const) {
  test(`${role}s sign out from the menu`, async ({ page, open, complaints }) => {
    await open(role);
    await press(page, role === 'rider' ? 'Open menu' : 'Open Driver menu and settings');
    await press(page, role === 'rider' ? 'Log out' : 'Log Out');
    // The question must be in sight, not only on the page.
    const confirm = page.getByRole('button', {
      name: role === 'rider' ? 'Confirm sign out' : 'Confirm Log Out',
    });
    // A ratio of 1 asks for the whole button inside the viewport; `toBeVisible` would also pass
    // for one that has to be scrolled to.
    await expect(confirm).toBeInViewport({ ratio: 1 });
    await confirm.click();
    await expect(page.getByRole('textbox', { name: 'Email' })).toBeVisible();
    const saved = () => page.evaluate((key) => localStorage.getItem(key), `vuro.${role}.session.v1`);
    // Polled, since the saved session may go a moment after the login form appears.
    await expect.poll(saved).toBeNull();
    expect(complaints).toEqual([]);
  });
}

test('a rider whose account can’t be checked is told so, and goes on once it can', async ({
  page,
  account,
  fault,
  request,
  scope,
  look,
}) => {
  await page.goto('/rider/');
  const failure = { kind: 'status', status: 503, error: 'SERVICE_UNAVAILABLE' } as const;
  // The high count lets the fault outlast the app's own repeated calls and the pressed retry; it
  // ends when the faults of this scope are deleted below.
  await fault({ method: 'GET', path: '/v1/me', times: 1000, ...failure });
  await logIn(page, await account('rider'));
  await expect(page.getByRole('heading', { name: 'Reconnect your account' })).toBeVisible();
  await expect(page.getByRole('alert')).toBeVisible();
  await look(page, 'reconnect');
  await press(page, 'Retry connection');
  await expect(page.getByRole('alert')).toBeVisible();
  // No press follows the end of the fault, so the app has to try again by itself.
  await request.delete('/local/faults', { data: { scope } });
  await expect(text(page, 'Where to?')).toBeVisible();
  // The reload shows that the session outlived the failures and opens the app without another
  // login.
  await page.reload();
  await expect(text(page, 'Where to?')).toBeVisible();
});

for (const role of ['rider', 'driver'] as const)
  test(`a ${role} who opens the app without a line is let in once there is one`, async ({
    page,
    session,
  }) => {
    await signIn(page, role, await session(role));
    let line = false;
    // Only calls to the service are cut; the app's own page still loads. The handler reads `line`
    // at each request, so setting it to true is enough to restore the connection.
    await page.route(/\/(v1|health)\b/, (route) => (line ? route.continue() : route.abort()));
    await page.goto(`/${role}/`);
    // Counts the heading even where it is hidden from assistive technology, so the test doesn't
    // depend on what covers it.
    const held = page.getByRole('heading', { name: 'Reconnect your account', includeHidden: true });
    await expect(held).toHaveCount(1);
    line = true;
    await expect(text(page, role === 'rider' ? 'Where to?' : 'Home')).toBeVisible();
  });

test('a driver’s account doesn’t open the rider app, and the sign-in says why', async ({
  page,
  account,
  look,
}) => {
  await page.goto('/rider/');
  const driver = await account('driver');
  await logIn(page, driver);
  await expect(page.getByRole('alert')).toHaveText('This account does not have access to the rider app.');
  await look(page, 'wrong-app');
  // The credentials were right, so this makes sure that the refused session wasn't kept.
  expect(await page.evaluate(() => localStorage.getItem('vuro.rider.session.v1'))).toBeNull();

  // The same account with a wrong password gets another message, which shows that the first
  // refusal was about the role.
  await logIn(page, { ...driver, password: 'a wrong one' });
  await expect(page.getByRole('alert')).toHaveText('Email or password is incorrect.');
});

test('a driver whose connection drops on the way out stays signed in, and help stays in reach', async ({
  page,
  context,
  open,
}) => {
  await open('driver');
  await press(page, 'Open Driver menu and settings');
  await press(page, 'Log Out');
  // The line goes down after the question has opened, so it is the confirmed sign-out itself that
  // fails.
  await context.setOffline(true);
  await press(page, 'Confirm Log Out');
  await expect(text(page, 'No internet connection')).toBeVisible();
  await expect(text(page, 'Log Out?')).toBeHidden();
  await press(page, 'Try again');
  await expect(text(page, 'No internet connection')).toBeVisible();

  await reconnect(page);
  await expect(text(page, 'No internet connection')).toBeHidden();
  // The question is opened afresh to see that no error is left from the failed attempt, then
  // cancelled, because the rest needs the driver signed in.
  await press(page, 'Open Driver menu and settings');
  await press(page, 'Log Out');
  await expect(text(page, 'Log Out?')).toBeVisible();
  await expect(page.getByRole('alert')).toHaveCount(0);
  await press(page, 'Cancel logout');

  await press(page, 'Open emergency actions');
  await context.setOffline(true);
  // Sends the event a page gets when it is shown again or hidden, while the browser is offline.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  // Asks only for presence, since the emergency sheet may still lie above the offline screen.
  await expect(page.getByTestId('vuro-driver-fullscreen-offline')).toBeAttached();
  // A press lands only on what lies on top.
  await press(page, 'Back');
  await expect(text(page, 'Choose how to get help')).toBeHidden();
  await expect(text(page, 'No internet connection')).toBeVisible();
});
