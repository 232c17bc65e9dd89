import { signIn } from './fixtures.ts';
import { destination, expect, nearby, pickup, test } from './rides.ts';

test('a driver who was suspended on the way still learns what to collect when the app is opened again', async ({
  page,
  ride,
  request,
}) => {
  const stand = (place: object) => ride.driver.call('/v1/driver/location', { ...nearby, ...place });
  for (const step of ['accept', 'en-route']) await ride.step(step);
  await stand(pickup);
  await ride.step('arrived');
  const { start_pin: pin } = await ride.rider.call(`/v1/jobs/${ride.id}/start-pin`, {});
  await ride.step('verify-pin', { pin });
  await ride.step('start');
  await signIn(page, 'driver', ride.driver.session);
  await page.goto('/driver/');
  await expect(page.getByText(/^Trip in progress$/i).first()).toBeVisible();

  const { email } = ride.driver;
  await request.post('/local/reviews', { data: { email, subject: 'account', decision: 'reject' } });
  await stand(destination);
  await ride.step('complete');
  const fare = page.getByText('Ask the rider for this final cash fare').filter({ visible: true });
  await expect(fare).toBeVisible();
  await page.reload();
  await expect(fare).toBeVisible({ timeout: 20_000 });
});
