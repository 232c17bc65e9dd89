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
  university,
} from './phones.ts';

async function write(page: Page, text: string) {
  await page.getByRole('textbox', { name: 'Pickup message' }).fill(text);
  await button(page, 'Send message').click();
}

test('a ride from tap to receipt with a stop added on the way, in two windows', async ({
  phone,
  look,
  fault,
}) => {
  test.setTimeout(600_000);
  const driver = await phone('driver', nearby);
  await drive(driver);

  const rider = await phone('rider', hatfield);
  await planRide(rider);
  const agreed = await rider.page
    .getByText(/^R\d+\.\d\d$/)
    .filter({ visible: true })
    .last()
    .innerText();
  await button(rider.page, 'Confirm Order').click();

  await button(driver.page, 'Accept trip').click();
  await button(driver.page, 'On my way').click();

  await button(rider.page, 'Message').click();
  await fault({ method: 'POST', path: '/v1/jobs/*/messages', kind: 'drop-after' });
  await write(rider.page, 'I wait at the blue gate');
  await button(driver.page, 'Message rider, 1 unread').click();
  await expect(driver.page.getByRole('log')).toContainText('I wait at the blue gate');
  await write(driver.page, 'Two minutes');
  for (const { page } of [rider, driver]) {
    await expect(page.getByRole('log')).toHaveText(
      /^I wait at the blue gate[^a-z]*( · Sent)?Two minutes[^a-z]*( · Sent)?$/,
    );
    await expect(page.getByRole('textbox', { name: 'Pickup message' })).toHaveValue('');
  }
  await look(rider.page, 'ride-chat');
  for (const { page } of [rider, driver]) await button(page, 'Back to pickup').click();

  await driver.stand(hatfield);
  await button(driver.page, 'I’ve arrived').click();
  await meet(driver, rider);
  await expect(rider.page.getByRole('heading', { name: 'On your way' })).toBeVisible();

  await chooseStop(rider);
  await look(rider.page, 'ride-adding-stop');
  const fareWithStop = await agreeOnStop(driver, rider);
  expect(fareWithStop).not.toBe(agreed);
  await expect(driver.page.getByText(fareWithStop, { exact: true }).filter({ visible: true })).toBeVisible();
  await look(driver.page, 'drive-stop-agreed');

  await driver.stand(university);
  await slide(driver.page, 'Slide to Complete Trip');
  await expect(driver.page.getByRole('heading', { name: 'Trip completed' }).first()).toBeVisible();
  const fare = (page: Page) =>
    page.getByText(fareWithStop, { exact: true }).filter({ visible: true }).first();
  await expect(fare(driver.page)).toBeVisible();
  await expect(rider.page.getByText('Total fare')).toBeVisible();
  await expect(fare(rider.page)).toBeVisible();
  await look(rider.page, 'ride-receipt');
});
