import { expect, test } from './fixtures.ts';
import {
  button,
  describeVehicle,
  enterCode,
  learn,
  newDriver,
  register,
  sayWhereMoneyGoes,
  sendBackground,
  sendIdentity,
  sendInspection,
  sendLicence,
  upload,
} from './newDrivers.ts';
import { drive } from './phones.ts';

test.use({
  permissions: ['camera', 'geolocation'],
  geolocation: { latitude: -25.7487, longitude: 28.238, accuracy: 12 },
});
// Without a graphics card, the camera's moving picture keeps the processor busy.

test('somebody registers as a driver, sends everything, replaces what came back, and is offered a ride', async ({
  page,
  request,
  mail,
  fault,
  look,
}) => {
  const driver = newDriver();
  const review = async (subject: string, decision: string, reason?: string) => {
    const answer = await request.post('/local/reviews', {
      data: { email: driver.email, subject, decision, reason },
    });
    expect(answer.ok()).toBe(true);
  };
  const title = (name: string) => page.getByRole('heading', { name, exact: true });

  await register(page, driver);
  await enterCode(page, (await mail(driver.email)).code);
  await button(page, 'Verify email').click();
  await expect(title('Compliance Documents')).toBeVisible();
  await look(page, 'new-driver-checklist');

  // A photo that is sent back, over a line that breaks.
  await review('SELFIE', 'reject', 'Take off your sunglasses.');
  await page.reload();
  await expect(page.getByText('Take off your sunglasses.')).toBeVisible();
  await expect(page.getByRole('img', { name: 'Your profile photo' }).first()).toBeVisible();
  await button(page, 'Take selfie').click();
  await button(page, 'Take profile photo').click();
  await fault({ method: 'PUT', path: '/uploads/*/*', kind: 'drop-before' });
  await button(page, 'Save new selfie').click();
  await expect(page.getByText(/^We couldn’t save that file/)).toBeVisible();
  await button(page, 'Save new selfie').click();
  await expect(title('Compliance Documents')).toBeVisible();

  const listed = () => expect(title('Compliance Documents')).toBeVisible();
  for (const send of [sendIdentity, sendLicence, sendBackground]) {
    await send(page);
    await listed();
  }
  await describeVehicle(page);
  await look(page, 'new-driver-vehicle');
  // The line breaks under the photos, and everything stays as it was filled in.
  await fault({ method: 'PUT', path: '/uploads/*/*', kind: 'drop-before' });
  await button(page, 'Save vehicle').click();
  await expect(page.getByText(/^We couldn’t save that file/)).toBeVisible();
  await button(page, 'Save vehicle').click();
  await listed();
  await sendInspection(page);
  await listed();
  await sayWhereMoneyGoes(page);
  await learn(page);
  await button(page, 'Submit Application').click();
  await expect(title('Application under review')).toBeVisible();

  await review('DRIVER_LICENCE', 'reject', 'The card is cut off.');
  await button(page, 'Refresh review status').click();
  await button(page, 'driver licence (PrDP): The card is cut off.').click();
  await expect(page.getByText('Reviewer note: The card is cut off.')).toBeVisible();
  await upload(page);
  await expect(button(page, 'Remove file')).toBeVisible();
  await button(page, 'Save details').click();
  await expect(title('Application under review')).toBeVisible();

  await review('application', 'approve');
  await button(page, 'Refresh review status').click();
  await drive({ page });
  await expect(page.getByRole('dialog', { name: 'New trip request' })).toBeVisible();
});
