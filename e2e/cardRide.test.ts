import type { Page } from '@playwright/test';
import {
  agreeOnStop,
  button,
  chooseStop,
  drive,
  expect,
  hatfield,
  meet,
  nearby,
  planRide,
  slide,
  test,
  tick,
  university,
} from './phones.ts';

const small = { width: 320, height: 640 };

const consent = (page: Page, text: RegExp) => tick(page, text);

async function saveCard(page: Page) {
  await button(page, 'Add debit or credit card').click();
  await consent(page, /^I agree to this one-time R5 card setup/);
  const opened = page.waitForEvent('popup');
  await button(page, 'Continue to Paystack').click();
  const checkout = await opened;
  await checkout.getByRole('button', { name: 'Accept card' }).click();
  await expect(checkout.getByText('The card was accepted.')).toBeVisible();
  await checkout.close();
  await button(page, 'Check this card setup').click();
  await expect(page.getByText(/^R5 payment verified/)).toBeVisible();
}

test('a ride by card: declined once, taken up again, and dearer in the end', async ({
  phone,
  request,
  look,
}) => {
  test.setTimeout(600_000);
  const driver = await phone('driver', nearby);
  await drive(driver);
  const rider = await phone('rider', hatfield);
  const { page } = rider;
  const hurry = async (what: string) =>
    expect((await request.post('/local/hurry', { data: { email: rider.email, what } })).ok()).toBe(true);

  await planRide(rider);
  await saveCard(page);
  await look(page, 'card-saved');
  await button(page, 'Done').click();
  await page.getByRole('radio', { name: /^Pay with card ending/ }).click();
  const usual = page.viewportSize() ?? small;
  await page.setViewportSize(small);
  await button(page, 'Agree to the card charge').click();
  await expect(page.getByRole('checkbox', { name: /^I authorise/ })).toBeInViewport({ ratio: 0.9 });
  await page.setViewportSize(usual);
  await consent(page, /^I authorise this one-time fare charge/);
  await look(page, 'card-review');
  await hurry('decline');
  await button(page, 'Confirm Order').click();

  await button(driver.page, 'Accept trip').click();
  await button(page, 'Retry card payment').click();
  await consent(page, /^I authorise one new fare charge/);
  await look(page, 'card-retry');
  await hurry('action');
  await button(page, 'Retry this ride').click();
  await button(driver.page, 'Accept trip').click();
  await button(driver.page, 'On my way').click();
  await driver.stand(hatfield);
  await button(driver.page, 'I’ve arrived').click();
  // The rider has agreed to pay again, so the app shows which driver comes, and not the payment's page.
  await expect(button(page, 'Back to trip')).toBeHidden();
  // The rider lets the driver wait.
  await expect(button(page, 'Yes, details match')).toBeVisible();
  await hurry('wait');
  const undecided = page.getByText(/^Card payment needs action/);
  await expect(undecided).toBeVisible();
  await look(page, 'card-undecided');
  await page.setViewportSize(small);
  await button(page, 'View card payment').click();
  await expect(button(page, 'Check same Paystack operation')).toBeInViewport({ ratio: 0.9 });
  await look(page, 'card-undecided-details');
  await button(page, 'Back to trip').click();
  await page.setViewportSize(usual);
  await hurry('pay');
  await expect(undecided).toBeHidden();
  await meet(driver, rider);
  await chooseStop(rider);
  const agreed = await agreeOnStop(driver, rider);
  await driver.stand(university);
  await slide(driver.page, 'Slide to Complete Trip');
  await expect(driver.page.getByRole('heading', { name: 'Trip completed' }).first()).toBeVisible();

  // Whoever leaves the receipt is led back to what is still to be paid.
  await button(page, 'Back to my rides').click();
  const unpaid = page.getByRole('button', { name: /^View unpaid fare · R/ });
  await expect(unpaid).toBeVisible();
  await look(page, 'card-fare-due');
  await unpaid.click();
  await button(page, 'View payment status').click();
  await expect(page.getByRole('heading', { name: 'Additional final fare due' })).toBeVisible();
  await consent(page, /^I authorise this separate one-time charge/);
  await look(page, 'card-difference');
  await button(page, 'Pay final fare difference').click();
  await expect(page.getByRole('heading', { name: 'Final fare adjustment paid' })).toBeVisible();
  await button(page, 'Back to trip summary').click();
  const total = page.getByText('Total paid').locator('..');
  await expect(total).toBeVisible();

  // What the rider read is what the books hold.
  const headers = { authorization: `Bearer ${rider.token}` };
  const read = async (path: string) => (await request.get(path, { headers })).json();
  const [job] = (await read('/v1/rider/jobs?scope=recent')).jobs;
  const { payment } = await read(`/v1/jobs/${job.id}/payment-status`);
  expect(payment).toMatchObject({ status: 'PAID', payment_confirmed: true });
  await expect(total).toContainText(`R${(payment.amount_cents / 100).toFixed(2)}`);
  expect(`R${(job.quoted_total_cents / 100).toFixed(2)}`).toBe(agreed);
  const waiting = job.waiting_fee_cents + job.stop_wait_fee_cents;
  expect(payment.amount_cents).toBe(job.quoted_total_cents + waiting);
  expect((await read('/v1/rider/wallet')).wallet.balance_cents).toBe(500);
});
