import { expect, test } from './fixtures.ts';

test.use({
  permissions: ['geolocation'],
  geolocation: { latitude: -25.7402, longitude: 28.212, accuracy: 10 },
  contextOptions: { reducedMotion: 'reduce' },
});

// The first map of a service's life waits for its streets to be built.
test.setTimeout(90_000);

test('a rider saves places by typing and on the map, and finds them again', async ({
  page,
  account,
  request,
  look,
}) => {
  const { email, password } = await account('rider');
  const answer = await request.post('/v1/auth/login', { data: { email, password } });
  const { user, session } = await answer.json();
  await page.addInitScript(
    (saved) => localStorage.setItem('vuro.rider.session.v1', saved),
    JSON.stringify({ user, ...session }),
  );
  await page.goto('/rider/');
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByRole('button', { name: 'Saved places' }).click();

  await press('Add saved place');
  await page.getByRole('textbox', { name: 'Saved place name' }).fill('Studies');
  await page.getByRole('textbox', { name: 'Saved location' }).pressSequentially('university of pre');
  await page.getByRole('button', { name: /^Select University of Pretoria/ }).click();
  await press('Work');
  await look(page, 'saved-place-form');
  await press('Save place');
  await expect(page.getByText('Place saved on this phone.')).toBeVisible();

  await press('Add saved place');
  await page.getByRole('textbox', { name: 'Saved place name' }).fill('Picnic');
  await press('Pinpoint saved location on map');
  await press('Use my location on map');
  await expect(page.getByRole('textbox', { name: 'Saved location map location name' })).toHaveValue(
    /Arcadia/,
  );
  await look(page, 'location-picker');
  await press('Confirm saved location pin');
  await press('Work');
  await press('Save place');
  await expect(page.getByText('Your work is already saved. Edit that place instead.')).toBeInViewport();
  await press('Favourite');
  await press('Save place');

  await page.reload();
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByRole('button', { name: 'Saved places' }).click();
  await expect(page.getByRole('button', { name: 'Edit saved place Picnic' })).toBeVisible();
  await press('Remove saved place Studies');
  await press('Confirm place removal');
  await expect(page.getByText('Saved place removed.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Edit saved place Studies' })).toBeHidden();
  await look(page, 'saved-places');
});
