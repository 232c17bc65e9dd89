import type { APIRequestContext, Page } from '@playwright/test';
import { expect, reconnect, test } from './fixtures.ts';

// Without it the home first asks where the rider is.
test.use({ permissions: ['geolocation'], geolocation: { latitude: -25.74, longitude: 28.21 } });

type Account = { email: string; password: string };

async function openContacts(page: Page, request: APIRequestContext, { email, password }: Account) {
  const answer = await request.post('/v1/auth/login', { data: { email, password } });
  const { user, session } = await answer.json();
  await page.goto('/rider/');
  await page.evaluate(
    (saved) => localStorage.setItem('vuro.rider.session.v1', saved),
    JSON.stringify({ user, ...session }),
  );
  await page.reload();
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByRole('button', { name: /^Safety & trusted contacts/ }).click();
  await expect(page.getByText('No trusted contacts yet.')).toBeVisible();
}

test('a contact’s refusal is seen on a small phone, and after a lost answer it is not saved twice', async ({
  page,
  request,
  account,
  fault,
}) => {
  await page.setViewportSize({ width: 320, height: 640 });
  await openContacts(page, request, await account('rider'));
  await page.getByRole('button', { name: 'Add trusted contact' }).click();
  await expect(page.getByLabel('Contact name')).toBeInViewport();
  await page.getByLabel('Contact name').fill('Thabo');
  await page.getByLabel('Contact phone').fill('12');
  await page.getByRole('button', { name: 'Save contact' }).click();
  await expect(page.getByRole('alert')).toBeInViewport();

  await page.getByLabel('Contact phone').fill('082 555 0134');
  await fault({ method: 'POST', path: '/v1/me/trusted-contacts', kind: 'drop-after' });
  await page.getByRole('button', { name: 'Save contact' }).click();

  // The lost answer also brings up the cover; the list that is read next takes it away.
  await expect(page.getByRole('button', { name: 'Edit Thabo' })).toHaveCount(1);
  await expect(page.getByRole('button', { name: 'Save contact' })).toBeDisabled();
  await page.getByRole('button', { name: 'Close editor and check contacts' }).click();
  await page.getByRole('button', { name: 'Edit Thabo' }).click();
  await page.getByLabel('Relationship').fill('Brother');
  await page.getByRole('button', { name: 'Save contact' }).click();
  await expect(page.getByText('Thabo · Brother')).toBeVisible();
});

test('whoever leaves a form while it saves on a slow line learns on the home how that ended', async ({
  page,
  request,
  account,
  fault,
  look,
}) => {
  await openContacts(page, request, await account('rider'));
  await page.getByRole('button', { name: 'Add trusted contact' }).click();
  await page.getByLabel('Contact name').fill('Thabo');
  await page.getByLabel('Contact phone').fill('082 555 0134');
  await fault({ method: 'POST', path: '/v1/me/trusted-contacts', kind: 'delay', ms: 3000 });
  await page.getByRole('button', { name: 'Save contact' }).click();
  await page.getByRole('tab', { name: 'Home' }).click();
  const news = page.getByRole('region', { name: 'Trusted contacts' });
  await expect(news).toHaveCount(0);
  await expect(news).toContainText('Contact saved.');
  await look(page, 'news-of-a-page-left');
  // Unlike a failure, good news goes by itself.
  await expect(news).toHaveCount(0, { timeout: 20_000 });
});

test('without a connection a cover hides the app until there is one again', async ({
  page,
  request,
  account,
  context,
  look,
}) => {
  await openContacts(page, request, await account('rider'));
  await context.setOffline(true);
  await page.getByRole('button', { name: 'Refresh contacts' }).click();
  const cover = page.getByRole('dialog', { name: 'No internet connection' });
  await expect(cover).toBeVisible();
  await look(page, 'offline');
  await page.keyboard.press('Escape');
  await cover.getByRole('button', { name: 'Try again' }).click();
  await expect(cover.getByRole('button', { name: 'Try again' })).toBeEnabled();

  await reconnect(page);
  await expect(cover).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Refresh contacts' })).toBeVisible();
});
