import { signIn } from './fixtures.ts';
import { destination, expect, nearby, pickup, test } from './rides.ts';

test('what a ride brought stands everywhere with the same amount, down to the payout', async ({
  page,
  ride,
  request,
  look,
}) => {
  const stand = (place: object) => ride.driver.call('/v1/driver/location', { ...nearby, ...place });
  await ride.step('accept');
  await ride.step('en-route');
  await stand(pickup);
  await ride.step('arrived');
  const { start_pin: pin } = await ride.rider.call(`/v1/jobs/${ride.id}/start-pin`, {});
  await ride.step('verify-pin', { pin });
  await ride.step('start');
  await stand(destination);
  await ride.step('complete');
  const local = async (what: string, data = {}) => {
    const answer = await request.post(`/local/${what}`, { data: { email: ride.driver.email, ...data } });
    expect(answer.ok(), await answer.text()).toBe(true);
    return answer.json();
  };
  await local('tips', { amount_cents: 5000 });
  await local('payouts');

  const { job } = await ride.driver.call(`/v1/driver/jobs/${ride.id}`);
  const earned = job.final_driver_earnings_cents + 5000;
  const amount = new RegExp(`R${(earned / 100).toFixed(2).replace('.', '[.,]')}`);
  const shown = () => page.getByText(amount).filter({ visible: true }).first();
  const tab = (name: string) => page.getByRole('tab', { name }).click();
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();

  await signIn(page, 'driver', ride.driver.session);
  await page.goto('/driver/');
  await expect(shown()).toBeVisible();

  await tab('Trips');
  await expect(shown()).toBeVisible();
  await look(page, 'driver-trips');
  await press(/^Open trip Church Square/);
  await expect(shown()).toBeVisible();
  await look(page, 'driver-past-trip');
  await press('View earnings breakdown');
  await look(page, 'driver-trip-earnings');
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');

  await tab('Earnings');
  await expect(shown()).toBeVisible();
  await look(page, 'driver-earnings');
  await press('Payouts');
  await look(page, 'driver-payouts');
  await press(/^R\d/);
  await expect(page.getByText('2 linked settlements')).toBeVisible();
});
