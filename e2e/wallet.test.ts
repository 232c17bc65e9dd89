import { randomUUID } from 'node:crypto';
import type { Page } from '@playwright/test';
import { expect, test, tick } from './fixtures.ts';

test.use({ permissions: ['geolocation'], geolocation: { latitude: -25.74, longitude: 28.21 } });

const billing = '/v1/paystack/live/billing';
const wallet = '/v1/rider/wallet';
const card = '/v1/paystack/live/cards/*';

const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name }).and(page.locator(':not([inert] *)')).click();

const openWallet = (page: Page) => page.getByRole('tab', { name: 'Wallet' }).click();

test('saved cards are removed though every second answer is lost and the app is closed in between', async ({
  page,
  context,
  request,
  scope,
  enter,
  look,
}) => {
  const { access_token, user } = await enter('rider');
  const headers = { authorization: `Bearer ${access_token}` };
  const saveCard = async () => {
    const data = { request_key: randomUUID(), accepted: true, terms_version: 'VURO_CARD_SETUP_R5_1' };
    const started = await request.post('/v1/rider/paystack/live/card-setup', { headers, data });
    const { operation } = await started.json();
    await request.post(`/checkout/${operation.checkout_url.split('/').at(-1)}/accepted`);
    await request.post(`/v1/rider/paystack/live/card-setup/${operation.id}/check`, { headers, data: {} });
  };
  await saveCard();
  // A card that has run out keeps nobody from saving others.
  await request.post('/local/hurry', { data: { email: user.email, what: 'card' } });
  for (const _ of ['second', 'third']) await saveCard();
  const held = async (path: string) => (await request.get(path, { headers })).json();
  const [going, alsoGoing, staying] = (await held(billing)).cards.map(
    ({ last4 }: { last4: string }) => last4,
  );

  await openWallet(page);
  await expect(page.getByText('R15.00')).toBeVisible();
  await look(page, 'wallet');
  await press(page, 'Manage saved cards');
  for (const last4 of [going, alsoGoing]) await tick(page, new RegExp(`^Remove .*${last4}`));
  await expect(page.getByRole('checkbox', { name: /expired$/ })).toBeVisible();
  await press(page, 'Delete selected (2)');
  await look(page, 'wallet-remove');

  // Half of the calls go out under a scope for which the service does what is asked, and then drops its answer.
  const lost = randomUUID();
  for (const [method, path] of [
    ['DELETE', card],
    ['GET', billing],
    ['GET', wallet],
  ]) {
    const fault = { method, path, kind: 'drop-after', times: 1000, scope: lost };
    expect((await request.post('/local/faults', { data: fault })).ok()).toBe(true);
  }
  let calls = 0;
  await context.route(/\/v1\/(paystack|rider\/wallet)/, (route) => {
    calls += 1;
    const name = calls % 2 === 0 ? lost : scope;
    return route.continue({ headers: { ...route.request().headers(), 'x-local-scope': name } });
  });
  await Promise.all([
    page.waitForRequest((sent) => sent.method() === 'DELETE'),
    press(page, 'Confirm removal of 2 cards'),
  ]);
  await page.close();

  const reopened = await context.newPage();
  await reopened.goto('/rider/');
  await openWallet(reopened);
  await press(reopened, 'Manage saved cards');
  await expect(async () => {
    const check = reopened.getByRole('button', { name: 'Check removal status' });
    if (await check.isEnabled({ timeout: 100 }).catch(() => false)) await check.click();
    await expect(reopened.getByText('Cards removed')).toBeVisible({ timeout: 2000 });
  }).toPass();
  await look(reopened, 'wallet-removed');
  await press(reopened, 'Done');
  // The wallet knows it already, whatever becomes of its next read.
  const listed = reopened.getByText(/^•••• \d{4}$/);
  await expect(listed).toHaveText([`•••• ${staying}`]);
  expect((await held(billing)).cards).toEqual([expect.objectContaining({ last4: staying })]);

  await context.unroute(/\/v1\/(paystack|rider\/wallet)/);
  await reopened.reload();
  await openWallet(reopened);
  await expect(listed).toHaveText([`•••• ${staying}`]);
  const { balance_cents } = (await held(wallet)).wallet;
  await expect(reopened.getByText(`R${(balance_cents / 100).toFixed(2)}`, { exact: true })).toBeVisible();
});
