import { expect, test } from './fixtures.ts';
import { button, enterCode, newDriver, register } from './newDrivers.ts';

test.use({ permissions: ['camera'] });
// Without a graphics card, the camera's moving picture keeps the processor busy.

test('somebody registers as a driver, and replaces a photo that was sent back', async ({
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
});
