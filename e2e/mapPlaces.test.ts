import { expect, test } from './fixtures.ts';

const here = { latitude: -25.7402, longitude: 28.212, accuracy: 10 };
test.use({
  permissions: ['geolocation'],
  geolocation: here,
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
  let load = () => {};
  const held = new Promise<void>((done) => {
    load = done;
  });
  await page.route('**/styles/v1/**', async (route) => {
    await held;
    await route.continue();
  });
  await press('Pinpoint saved location on map');
  await press('Use my location on map');
  const name = page.getByRole('textbox', { name: 'Saved location map location name' });
  const confirm = page.getByRole('button', { name: 'Confirm saved location pin' });
  await expect(name).toHaveValue(/Arcadia/);
  const found = await name.inputValue();
  // A name that was typed while the map still loaded stays.
  await name.fill('Under the tree');
  load();
  await expect(confirm).toBeEnabled();
  await expect(name).toHaveValue('Under the tree');

  // The map goes back to a phone that has not moved: a closer look still shows that place under the pin.
  const map = page.getByLabel(/^Move the map/).locator('iframe');
  await map.hover({ position: { x: 150, y: 120 } });
  await page.mouse.down();
  await map.hover({ position: { x: 30, y: 30 } });
  await page.mouse.up();
  // Named once the map has come to rest.
  await expect(name).toHaveValue(/Pretoria/);
  await expect(name).not.toHaveValue(found);
  await press('Use my location on map');
  await expect(name).toHaveValue(found);
  await map.contentFrame().getByRole('button', { name: 'Zoom in' }).click();
  await page.waitForTimeout(500);
  await expect(confirm).toBeEnabled();
  await expect(name).toHaveValue(found);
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
