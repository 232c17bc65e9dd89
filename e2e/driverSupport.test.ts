import { portrait } from '../service/portrait.ts';
import { expect, test } from './fixtures.ts';

test.use({ permissions: ['geolocation'], geolocation: { latitude: -25.74, longitude: 28.21 } });

test('a driver files a case with a screenshot, and answers what support asks', async ({
  page,
  enter,
  request,
  fault,
  look,
}) => {
  test.setTimeout(300_000);
  const { user } = await enter('driver');
  const button = (name: string | RegExp) =>
    page.getByRole('button', { name, exact: true }).filter({ visible: true });
  await button('Help')
    .or(page.getByRole('tab', { name: 'Help' }))
    .first()
    .click();
  await page.getByRole('textbox', { name: 'Search help or describe issue' }).fill('the map freezes');
  await look(page, 'driver-help');
  await button('App Issues').first().click();
  await button('Continue to Support').click();

  const choosing = page.waitForEvent('filechooser');
  await button('Attach Screenshot (optional)').click();
  await (await choosing).setFiles({ name: 'map.png', mimeType: 'image/png', buffer: portrait() });
  await expect(button('Screenshot selected (change)')).toBeVisible();
  await look(page, 'driver-help-contact');
  await button('Create Support Case').click();
  await fault({ method: 'POST', path: '/v1/driver/next/help/requests', kind: 'drop-after' });
  await button('Submit Case').click();
  await expect(page.getByText(/^Could not confirm the request/)).toBeVisible();
  await button('Submit Case').click();
  await expect(page.getByText('Case submitted and saved.')).toBeVisible();

  const text = 'Which phone do you use?';
  const data = { email: user.email, text, status: 'AWAITING_DRIVER_RESPONSE' };
  expect((await request.post('/local/support', { data })).ok()).toBe(true);
  await button('View My Cases').click();
  await expect(page.getByText('Open: 1 · Closed: 0')).toBeVisible();
  await button('Reply to Support').click();
  // What support asks and the field for the answer are in sight as the page opens.
  await expect(page.getByText(text)).toBeInViewport({ ratio: 1 });
  await expect(page.getByRole('textbox', { name: 'Reply to support case' })).toBeInViewport({ ratio: 1 });
  await page.getByRole('textbox', { name: 'Reply to support case' }).fill('An old one');
  await button('Reply to Support').click();
  await expect(page.getByRole('textbox', { name: 'Reply to support case' })).toHaveValue('');
  await expect(page.getByText('An old one')).toBeVisible();
  await look(page, 'driver-help-case');

  const desk = await (await request.get('/local/')).text();
  expect(desk).toMatch(/An old one/);
  expect(desk).toMatch(/alt="Screenshot"/);
});
