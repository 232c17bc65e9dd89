import { randomUUID } from 'node:crypto';
import { expect, nearby, test } from './rides.ts';

test('the page beside the apps tells who waits for what, lends a hand and keeps its place', async ({
  page,
  ride: { rider, driver },
  look,
}) => {
  await page.goto('/local/');
  const card = page.getByRole('article').filter({ hasText: `Ride of ${rider.email}` });
  const press = (name: string | RegExp) => card.getByRole('button', { name }).click();
  await expect(card).toContainText(`${driver.email} is offline`);
  await driver.call('/v1/driver/go-online', nearby);
  await expect(card).toContainText(`Offered to ${driver.email}`);
  await press('Let the offer run out');
  await expect(card).toContainText(`${driver.email} has let it pass`);

  await press('Send Naledi (of the service)');
  await expect(card).toContainText('Naledi (of the service) is on the way to the pickup');
  await card.getByText('What else can happen').click();
  const cancel = card.getByRole('button', { name: 'Naledi cancels' });
  await cancel.focus();

  const lost = { request_id: randomUUID(), topic: 'LOST_PROPERTY', body: 'A red bag', job_id: null };
  await rider.call('/v1/support/cases', lost);
  const newest = page.getByRole('article').first();
  await expect(newest).toContainText('A red bag');
  await expect(page).toHaveTitle(/^\(\d+\) /);
  await expect(cancel).toBeFocused();
  await look(page, 'desk');
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(390);

  page.once('dialog', (dialog) => dialog.accept('It is here.'));
  await newest.getByRole('button', { name: 'Answer and close…' }).click();
  await expect(page.getByText('A red bag')).toHaveCount(0);
  await cancel.click();
  await expect(card).toContainText(`${driver.email} has let it pass`);
});

test('a licence and a bank account that a driver has changed wait there for a decision', async ({
  page,
  request,
  session,
}) => {
  const { user, access_token } = await session('driver');
  const headers = { authorization: `Bearer ${access_token}` };
  const change = async (part: string, data: object) =>
    expect(await request.patch(`/v1/driver/portal/${part}`, { headers, data })).toBeOK();
  await change('licence', { driver_licence_number: '999', driver_licence_expiry: '2099-01-01' });
  await change('payout', {
    ...{ account_holder_name: 'Nomsa', bank_name: 'New Bank', account_type: 'SAVINGS' },
    ...{ branch_code: '123456', bank_account_number: '987654321' },
  });
  await page.goto('/local/');
  for (const what of ['Corrected licence, 999', 'New bank account of Nomsa']) {
    const card = page.getByRole('article').filter({ hasText: user.email }).filter({ hasText: what });
    await card.getByRole('button', { name: 'Approve' }).click();
    await expect(card).toHaveCount(0);
  }
});
