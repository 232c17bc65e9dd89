import { button, expect, showPin, slide, takeCash, test, tick, typePin } from './parcels.ts';
import { hatfield, university } from './phones.ts';
import { type Person, person, way } from './rides.ts';

test('nobody takes a parcel: it comes back, and its booker pays for both ways', async ({
  parcel,
  look,
  fault,
}) => {
  test.setTimeout(600_000);
  const { sender, driver } = await parcel('Recipient pays at delivery');
  await button(driver.page, 'Delivery could not be completed').click();
  await driver.page.getByRole('radio', { name: 'Recipient unavailable' }).click();
  await look(driver.page, 'parcel-refused');
  await fault({ method: 'POST', path: '/v1/courier/driver/jobs/*/failed-delivery', kind: 'drop-after' });
  await button(driver.page, 'Record failed delivery and return').click();
  await expect(sender.page.getByRole('heading', { name: 'Returning to sender' }).first()).toBeVisible();

  await driver.stand(hatfield);
  const pin = await showPin(sender.page, 'Show return PIN');
  await typePin(driver.page, 'Sender’s return PIN', pin, 'Verify return PIN');
  const total = /R\S+/.exec(await sender.page.getByText(/^Total with a verified return/).innerText())?.[0];
  await fault({ method: 'POST', path: '/v1/courier/driver/jobs/*/confirm-return-cash', kind: 'drop-after' });
  await takeCash(driver.page, total ?? '');
  await slide(driver.page, 'Slide to finish return');
  await expect(driver.page.getByText(`Rider fare: ${total}`)).toBeVisible();
  await expect(sender.page.getByText('Parcel returned and cash confirmed.')).toBeVisible();
  await look(sender.page, 'parcel-returned-paid');
});

test('a parcel that nobody paid for keeps its booker from booking, until its driver has the cash days later', async ({
  parcel,
  look,
  session,
  request,
}) => {
  test.setTimeout(600_000);
  const { sender, driver, price } = await parcel('Recipient pays at delivery');
  const pin = await showPin(sender.page, 'Show delivery PIN');
  await typePin(driver.page, 'Recipient’s delivery PIN', pin, 'Verify delivery PIN');
  await tick(driver.page, /^The parcel was delivered, and I received no/);
  await button(driver.page, 'Finish delivery with unpaid balance').click();
  await expect(driver.page.getByText('Payment is outstanding.')).toBeVisible();

  await expect(sender.page.getByRole('heading', { name: 'Delivered · payment outstanding' })).toBeVisible();
  await button(sender.page, 'Back to my trips').click();
  const owes = sender.page.getByRole('heading', { name: 'Unpaid Courier balance' });
  await expect(owes).toBeVisible();
  await look(sender.page, 'parcel-owed');
  // A sender who owes money can open the page for parcels, and leave it again.
  await sender.page.getByRole('slider', { name: /^Home panel/ }).press('ArrowUp');
  await button(sender.page, 'Try Send').click();
  await expect(sender.page.getByRole('textbox', { name: 'Sender name' })).toBeEditable();
  await button(sender.page, 'Back to Where to?').click();
  await expect(sender.page.getByRole('textbox', { name: /Destination/ })).toBeVisible();
  await button(sender.page, 'Back to Where to?').click();

  const saved = await driver.page.evaluate(() => localStorage.getItem('vuro.driver.session.v1'));
  const { user, ...tokens } = JSON.parse(saved ?? '');
  await driver.page.goto('about:blank');
  await request.post('/local/hurry', { data: { email: user.email, what: 'days' } });
  const { user: other, ...theirs } = await session('rider');
  for (const _ of [1, 2])
    await ride(person(request, { user: other, session: theirs }), person(request, { user, session: tokens }));

  const { page } = driver;
  await page.goto('/driver/');
  // The page with the cash that is still due was open last.
  await button(page, 'Back to my trips').click();
  const duty = page.getByRole('slider', { name: 'Driver availability' });
  await expect(duty).toHaveAttribute('aria-valuetext', 'Online');
  await duty.press('ArrowLeft');
  await expect(duty).toHaveAttribute('aria-valuetext', 'Offline');
  await page.getByRole('tab', { name: 'Trips' }).click();
  await button(page, /University of Pretoria/).click();
  await expect(page.getByText(new RegExp(`the full remaining ${price}`))).toBeVisible();
  await tick(page, 'I received the full unpaid balance in cash.');
  await look(page, 'parcel-late-cash');
  await button(page, 'Confirm late cash received').click();
  await expect(page.getByText('Delivery completed and cash confirmed.')).toBeVisible();
  await expect(owes).toBeHidden({ timeout: 60_000 });
});

test('support ends a parcel that is paid for: both read where the cash is, the driver also among past trips', async ({
  parcel,
  look,
  request,
}) => {
  test.setTimeout(600_000);
  const { sender, driver, price } = await parcel('Sender pays at pickup');
  const headers = { authorization: `Bearer ${sender.token}` };
  const { jobs } = await (await request.get('/v1/rider/jobs', { headers })).json();
  await request.post(`/local/parcels/${jobs[0].id}/end`);
  await expect(sender.page.getByText(`VURO has put the ${price} into your wallet.`)).toBeVisible();
  await look(sender.page, 'parcel-refunded');

  const { page } = driver;
  const keep = page.getByText(new RegExp(`^Keep the ${price} in cash`)).filter({ visible: true });
  await expect(keep).toBeVisible();
  await button(page, 'Back to my trips').click();
  await page.getByRole('tab', { name: 'Trips' }).click();
  await button(page, /University of Pretoria/).click();
  await expect(keep).toBeVisible();
});

/** Somebody else is driven from where the driver stands. */
async function ride(rider: Person, driver: Person) {
  const { latitude: lat, longitude: lng } = university;
  const stand = (place: object) => driver.call('/v1/driver/location', { ...place, accuracy_meters: 8 });
  await stand({ lat, lng });
  const { quote } = await rider.call('/v1/quotes', {
    ...way,
    vehicle_tier_code: 'ECONOMY',
    pickup_lat: lat,
    pickup_lng: lng,
  });
  const { job } = await rider.call('/v1/jobs', { quote_id: quote.id, payment_method: 'CASH' });
  const { offers } = await driver.call('/v1/driver/offers');
  await driver.call(`/v1/driver/offers/${offers[0].id}/accept`, {});
  const step = (name: string, data = {}) => driver.call(`/v1/driver/jobs/${job.id}/${name}`, data);
  await step('en-route');
  await step('arrived');
  const { start_pin } = await rider.call(`/v1/jobs/${job.id}/start-pin`, {});
  await step('verify-pin', { pin: start_pin });
  await step('start');
  await stand({ lat: way.dropoff_lat, lng: way.dropoff_lng });
  await step('complete');
}
