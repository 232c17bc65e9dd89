import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

// From home: what is pressed one after another, and what then shows.
const walks = {
  rider: [
    ['Activity > You have no trips yet.'],
    ['Wallet > You have no payments yet.'],
    ['Profile > Personal profile > ID verification and review status > Close > Where to?'],
    ['Profile > Saved places > You have no saved places yet.'],
  ],
  driver: [],
} as const;

async function signIn(page: Page, role: string, { email, password }: { email: string; password: string }) {
  await page.goto(`/${role}/`);
  await page.getByRole('textbox', { name: 'Email' }).fill(email);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await page.getByRole('button', { name: 'Log in', exact: true }).click();
}

for (const role of ['rider', 'driver'] as const) {
  test(`${role} signs in`, async ({ page, account, mail, request }) => {
    page.on('response', (r) => r.status() > 399 && console.log(r.status(), r.url()));
    page.on('pageerror', (m) => console.log(m));
    const who = await account(role);
    if (role === 'rider') await signIn(page, role, who);
    else {
      const start = await (
        await request.post('/v1/auth/driver/login/start', {
          data: { email: who.email, password: who.password },
        })
      ).json();
      const { code } = await mail(who.email);
      const answer = await request.post('/v1/auth/driver/login/verify', {
        data: { challenge_token: start.challenge_token, code },
      });
      const { user, session } = await answer.json();
      await page.addInitScript(
        (saved) => localStorage.setItem('vuro.driver.session.v1', saved),
        JSON.stringify({ user, ...session }),
      );
      await page.goto('/driver/');
    }
    await expect(page.getByRole('tablist')).toBeVisible();
    await page.waitForTimeout(1000);
    await page.screenshot({ path: `dist/pictures/root-${role}.png` });
    await page
      .getByRole('button', { name: role === 'rider' ? 'Open menu' : 'Open Driver menu and settings' })
      .click();
    await page.waitForTimeout(600);
    await page.screenshot({ path: `dist/pictures/root-${role}-menu.png` });
  });
}
