/*
 * Follows a parcel on the sender's and the driver's pages side by side, once to its delivery and
 * once back to the sender after a breakdown. The `parcel` fixture takes the way of payment and
 * hands over both pages and the price. PINs shown to the sender are typed in by the driver, and
 * what one of them confirms has to appear to the other, so the steps alternate between the pages.
 * Both tests end with the final state on each side.
 */
import { button, expect, showPin, slide, takeCash, test, tick, typePin } from './parcels.ts';

test('a parcel is delivered, and paid in cash once, though an answer is lost', async ({
  parcel,
  look,
  fault,
}) => {
  test.setTimeout(600_000);
  const { sender, driver, price } = await parcel('Recipient pays at delivery');
  // The parcel's own page shows who carries it, and help; on others, a bar does.
  const sos = button(sender.page, 'Emergency / SOS');
  await expect(sender.page.getByText('Driver: Nomsa')).toBeVisible();
  // Exactly one: the page's own help and the bar's must not show together.
  await expect(sos).toHaveCount(1);
  await expect(button(sender.page, 'Open your delivery')).toHaveCount(0);
  // A sender who closes the parcel's page finds it and its PIN on the home.
  await button(sender.page, 'Back to my trips').click();
  await expect(button(sender.page, 'Open your delivery')).toBeVisible();
  // The locator is looked up anew at each check, so here it finds the button on the home, not the
  // one on the parcel's page.
  await expect(sos).toHaveCount(1);
  const pin = await showPin(sender.page, 'Show delivery PIN');
  await look(sender.page, 'parcel-pin');
  // Back on the parcel's page before the driver enters the PIN, so the sender is watching when it
  // is used and has to vanish.
  await button(sender.page, 'Open your parcel').click();
  await typePin(driver.page, 'Recipient’s delivery PIN', pin, 'Verify delivery PIN');
  await expect(sender.page.getByText(pin)).toBeHidden();

  // The star stands for the job's id. The service records the cash but the driver's app doesn't
  // hear of it, so it must find out without the payment being taken twice.
  await fault({ method: 'POST', path: '/v1/courier/driver/jobs/*/confirm-cash', kind: 'drop-after' });
  await takeCash(driver.page, price);
  await expect(sender.page.getByText('Cash confirmed by the assigned Driver.')).toBeVisible();
  await slide(driver.page, 'Slide to complete delivery');
  await expect(driver.page.getByRole('heading', { name: 'Delivered' }).first()).toBeVisible();
  // `exact` keeps out longer sentences that contain these words.
  await expect(driver.page.getByText('Cash confirmed', { exact: true })).toBeVisible();
  await expect(driver.page.getByText('Pickup address unavailable')).toHaveCount(0);
  // The price still has to be the one agreed at the start, as the same text.
  await expect(driver.page.getByText(price, { exact: true }).first()).toBeVisible();
  await expect(sender.page.getByText('Delivery completed and cash confirmed.')).toBeVisible();
  await expect(sender.page.getByRole('heading', { name: 'Delivered' })).toBeVisible();
  await look(sender.page, 'parcel-delivered');
});

test('a vehicle breaks down: the parcel goes back, and the sender gets the cash back', async ({
  parcel,
  look,
}) => {
  test.setTimeout(600_000);
  const { sender, driver, price } = await parcel('Sender pays at pickup');
  await tick(driver.page, 'A vehicle breakdown prevents this delivery.');
  await button(driver.page, 'Report breakdown and return parcel').click();

  // The return has a PIN of its own, which again passes from the sender's page to the driver's.
  const pin = await showPin(sender.page, 'Show breakdown return PIN');
  await typePin(driver.page, 'Sender’s breakdown return PIN', pin, 'Verify breakdown return');
  await expect(driver.page.getByText(`Refund the full ${price} to the original cash payer.`)).toBeVisible();
  await tick(driver.page, /^I returned the full cash refund/);
  await button(driver.page, 'Record cash refund given').click();
  // The driver's word alone doesn't end the return; the button stays disabled until the sender has
  // confirmed the refund too.
  await expect(button(driver.page, 'Finish breakdown return')).toBeDisabled();

  await expect(sender.page.getByText(new RegExp(`before confirming ${price}`))).toBeVisible();
  await tick(sender.page, /^I checked that the original payer/);
  await look(sender.page, 'parcel-refund');
  await button(sender.page, 'Confirm full cash refund received').click();

  // Playwright's click waits for the button to become enabled, which covers the time until the
  // sender's confirmation reaches the driver's page.
  await button(driver.page, 'Finish breakdown return').click();
  await expect(driver.page.getByRole('heading', { name: 'Returned after breakdown' }).first()).toBeVisible();
  await expect(driver.page.getByText('Pickup address unavailable')).toHaveCount(0);
  // The whole price went back, so nothing is left to charge.
  await expect(sender.page.getByRole('heading', { name: 'Final charge: R0.00' })).toBeVisible();
  await look(sender.page, 'parcel-returned');
});
