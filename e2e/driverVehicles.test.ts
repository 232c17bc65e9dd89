import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

test.use({
  permissions: ['geolocation'],
  geolocation: { latitude: -25.7487, longitude: 28.238, accuracy: 12 },
});

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' }).first();

/** Presses what opens the phone's files, and chooses a picture there. */
async function choose(page: Page, name: string) {
  const choosing = page.waitForEvent('filechooser');
  await button(page, name).click();
  await (await choosing).setFiles('assets/icon-driver.png');
  await expect(page.getByText('icon-driver.png').last()).toBeVisible();
}

test('a driver renews a permit, adds a car with all its papers, and drives it once it is approved', async ({
  page,
  request,
  enter,
  fault,
  look,
}) => {
  const { user } = await enter('driver');
  const review = async (data: object) => {
    const answer = await request.post('/local/reviews', { data: { email: user.email, ...data } });
    expect(answer.ok()).toBe(true);
  };

  await button(page, 'Open driver profile').click();
  await button(page, 'My Documents. View Documents').click();
  await button(page, 'Upload New PrDP').click();
  await choose(page, 'Choose file');
  await page.getByLabel('Document expiry date').pressSequentially('20320630');
  // The answer gets lost, and the permit is found among the documents.
  await fault({ method: 'POST', path: '/v1/driver/portal/phase/documents/submit', kind: 'drop-after' });
  await button(page, 'Submit for review').click();
  await button(page, 'Check submission status').click();
  await expect(page.getByText('New submission', { exact: true })).toBeVisible();
  await review({ subject: 'PRDP', decision: 'approve' });
  await button(page, 'Refresh documents').click();
  await expect(page.getByText('30 Jun 2032')).toBeVisible();
  await look(page, 'driver-documents');

  await page.goto('/driver/');
  await button(page, 'Open Driver menu and settings').click();
  await button(page, 'Vehicle/s').click();
  await button(page, '+ Add Vehicle').click();
  const pick = async (field: string, value: string) => {
    await button(page, `Select ${field}`).click();
    await button(page, value).click();
  };
  await pick('Vehicle Make', 'Toyota');
  await pick('Vehicle Model', 'Corolla');
  await pick('Vehicle Colour', 'White');
  const plate = `ZZ ${String(Date.now()).slice(-6)} GP`;
  await page.getByLabel('Registration Number').fill(plate);
  await pick('Model Year', '2024');
  await pick('Vehicle Style', 'Sedan');
  await pick('Passenger Seats', '4');
  await look(page, 'driver-new-vehicle');
  await button(page, 'Continue to Vehicle Documents').click();

  const papers = ['Vehicle Registration', 'Vehicle Licence Disc', 'Vehicle Safety / Roadworthy'];
  papers.push('Commercial E-hailing Insurance', 'Operating Licence');
  const photos = ['Front View', 'Back View', 'Left Side View', 'Right Side View'];
  for (const [way, titles] of [
    ['Upload Document', papers],
    ['Upload Photo', photos],
  ] as const)
    for (const title of titles) {
      await choose(page, `${way}: ${title}`);
      await button(page, 'Upload for Review').click();
      await expect(button(page, `View${way === 'Upload Photo' ? '' : ' Document'}: ${title}`)).toBeVisible();
    }
  await look(page, 'driver-vehicle-documents');
  await button(page, 'Submit Vehicle for Approval').click();
  await button(page, 'Submit for Review').click();
  await expect(page.getByText('Vehicle Submitted Successfully')).toBeVisible();
  await button(page, 'Go to My Vehicles').click();
  await expect(page.getByText('Pending Approval').first()).toBeVisible();

  await review({ subject: 'vehicle', decision: 'approve', plate });
  await button(page, 'Refresh vehicles').click();
  await expect(page.getByText('Pending Approval')).toHaveCount(0);
  await look(page, 'driver-vehicles');
});
