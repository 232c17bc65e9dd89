import { expect, test } from './fixtures.ts';
import { person, way } from './rides.ts';

test('whoever shares no position plans a ride by hand, and sees what each change costs', async ({
  page,
  request,
  enter,
  fault,
  look,
}) => {
  const session = await enter('rider');
  const button = (name: string | RegExp) => page.getByRole('button', { name }).first();
  const find = async (field: RegExp, text: string, place: RegExp) => {
    await page.getByRole('textbox', { name: field }).pressSequentially(text);
    await button(place).click();
  };
  await button('Not now').click();
  // On the smallest phone, too, the map names its makers.
  const usual = page.viewportSize();
  await page.setViewportSize({ width: 320, height: 640 });
  const makers = page.frameLocator('iframe').first().locator('.mapboxgl-ctrl-attrib');
  const words = await page.getByText('Choose pickup to see nearby drivers').boundingBox();
  expect(Number(words?.y) + Number(words?.height)).toBeLessThan(Number((await makers.boundingBox())?.y));
  if (usual) await page.setViewportSize(usual);
  await page.getByRole('slider', { name: /^Home panel/ }).press('ArrowUp');
  await button('Ride share').click();
  await button('Back to Where to?').click();
  await button('Assisted').click();
  await expect(page.getByText(/^Assisted cannot be combined with Ride Share/)).toBeVisible();
  await look(page, 'plan-refused');
  await button('Turn off Ride Share').click();
  await find(/Destination/, 'university of pre', /^Choose University of Pretoria/);
  await expect(page.getByText('Choose your pickup before continuing.')).toBeVisible();
  await find(/Pickup/, 'union buil', /^Choose Union Buildings/);
  await button('Choose a ride').click();

  const price = (ride: string) => page.getByRole('radio', { name: `Choose ${ride}` }).getByText(/^R\d/);
  await expect(price('XL Luxury')).toBeVisible();
  const plain = await price('Economy').textContent();
  await look(page, 'plan-rides');

  const ride = async (people: number) => {
    await button(/^\d passengers$/).click();
    await page.getByRole('radio', { name: `${people} passengers` }).click();
    await button('Show rides').click();
  };
  await ride(5);
  await expect(page.getByRole('radio', { name: 'Choose Economy' })).toBeHidden();
  await expect(page.getByText('Only cars with 5 seats or more are shown.')).toBeVisible();
  await ride(2);
  await button('Pet +R20').click();
  await expect(price('Economy')).not.toHaveText(String(plain));
  await button('Share -30%').click();
  await expect(page.getByText(/^Ride Share needs Leave now with no Women, Pet Friendly/)).toBeVisible();
  await button('Pet +R20').click();
  await expect(price('Economy')).toHaveText(String(plain));

  await button('Special rides').click();
  await page.getByRole('radio', { name: 'Bakkie Passenger' }).click();
  await button('Apply special ride').click();
  await expect(page.getByRole('radio', { name: 'Choose Bakkie Passenger' })).toBeChecked();

  // With other preferences the ride needs another price, which may fail to come.
  await button('Preferences').click();
  await page.getByRole('radio', { name: /^Quiet ride/ }).click();
  await fault({ kind: 'status', method: 'POST', path: '/v1/quotes', status: 429, error: 'RATE_LIMITED' });
  await button('Save preferences').click();
  await expect(page.getByText(/rate limited/).first()).toBeVisible();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByRole('heading', { name: 'Fare estimate' })).toBeVisible();
  await expect(page.getByText('Quiet ride · Standard matching')).toBeVisible();
  await expect(button('No driver · Check again')).toBeEnabled();
  await look(page, 'plan-review');
  await page.getByRole('radiogroup', { name: 'Passengers' }).hover();
  await page.mouse.wheel(58, 0);
  await expect(page.getByRole('radio', { name: '3 passengers' })).toBeChecked();

  await button('Edit route').click();
  await button('Swap route').click();
  await expect(button('Edit destination')).toContainText('Union Buildings');
  await button('Choose a ride').click();
  await expect(price('Bakkie Passenger')).toBeVisible();

  // A ride that another phone books comes first, and takes nothing of the plan.
  const other = person(request, { user: session.user, session });
  const { quote } = await other.call('/v1/quotes', { ...way, vehicle_tier_code: 'ECONOMY' });
  const { job } = await other.call('/v1/jobs', { quote_id: quote.id, payment_method: 'CASH' });
  await expect(page.getByText(/^Another ride of yours has begun/)).toBeVisible();
  await look(page, 'plan-interrupted');
  await other.call(`/v1/jobs/${job.id}/cancel`, { reason_code: 'CHANGE_OF_PLANS', expected_fee_cents: 0 });
  await button('Back to my rides').click();
  await expect(price('Bakkie Passenger')).toBeVisible();
});
