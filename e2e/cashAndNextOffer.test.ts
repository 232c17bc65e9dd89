import { signIn } from './fixtures.ts';
import { destination, expect, person, pickup, test, way } from './rides.ts';

const at = ({ lat, lng }: typeof pickup) => ({ latitude: lat, longitude: lng, accuracy: 8 });
test.use({ permissions: ['geolocation'], geolocation: at(pickup) });

test.fail(
  'the cash that a driver still has to collect is there again after the next offer',
  async ({ page, context, request, account, ride }) => {
    await ride.step('accept');
    await signIn(page, 'driver', ride.driver.session);
    await page.goto('/driver/');
    await expect(page.getByRole('button', { name: 'On my way', exact: true })).toBeEnabled();
    await ride.driver.call('/v1/driver/location', { ...pickup, accuracy_meters: 8 });
    for (const step of ['en-route', 'arrived']) await ride.step(step);
    const { start_pin: pin } = await ride.rider.call(`/v1/jobs/${ride.id}/start-pin`, {});
    await ride.step('verify-pin', { pin });
    await ride.step('start');

    const login = await request.post('/v1/auth/login', { data: await account('rider') });
    const next = person(request, await login.json());
    const { quote } = await next.call('/v1/quotes', { ...way, vehicle_tier_code: 'ECONOMY' });
    await next.call('/v1/jobs', { quote_id: quote.id, payment_method: 'CASH' });

    const slider = page.getByRole('button', { name: 'Slide to Complete Trip' });
    await expect(slider).toBeEnabled();
    await context.setGeolocation(at(destination));
    await slider.press('Enter');
    const cash = page.getByText('CASH TO COLLECT FROM RIDER');
    await expect(cash).toBeVisible();
    for (const _ of [1, 2]) await page.waitForResponse('**/v1/driver/duty');
    await page.getByRole('button', { name: 'Accept trip' }).click();
    await cash.click({ trial: true, timeout: 10_000 });
  },
);
