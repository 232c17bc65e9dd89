// What the layers and the sheet do in a browser, without an app around them.
import { expect, type Page, test } from '@playwright/test';
import { findBrowser } from '../scripts/browser.ts';
import { buildStage, openStage } from '../scripts/lookStage.ts';

const folder = '.local/layers';
const stage = 'rider/pickup/RiderPickupStage';
test.use({ launchOptions: { executablePath: findBrowser() }, reducedMotion: 'reduce' });
test.describe.configure({ mode: 'serial' });
test.beforeAll(() => buildStage(['ui/layers/layers', 'ui/MapStage', stage], folder));

async function show(page: Page, file: string, state: string) {
  await openStage(page, folder);
  await page.evaluate(([f, s]) => window.looks.show(f, s, 1), [file, state] as const);
}

test('a dialog takes the focus, keeps the keyboard in, and gives the focus back', async ({ page }) => {
  await show(page, 'ui/layers/layers', 'a page that asks');
  const opener = page.getByRole('button', { name: 'Remove…' });
  const dialog = page.getByRole('dialog', { name: 'Remove this card?' });
  await opener.click();
  await expect(dialog).toBeFocused();
  // The page behind is gone for screen readers, and Tab only ever reaches the answers.
  await expect(opener).toHaveCount(0);
  const reached = new Set<string>();
  for (let press = 0; press < 6; press++) {
    await page.keyboard.press('Tab');
    reached.add(await page.evaluate(() => document.activeElement?.closest('button')?.textContent ?? ''));
  }
  expect([...reached].filter(Boolean).sort()).toEqual(['Keep it', 'Remove card']);
  await page.keyboard.press('Escape');
  await expect(dialog).toHaveCount(0);
  await expect(opener).toBeFocused();
});

test('the sheet follows the finger, and the arrow keys do the same as a drag', async ({ page }) => {
  await show(page, 'ui/MapStage', 'half');
  const sheet = page.getByTestId('vuro-home-sheet');
  const handle = page.getByRole('slider', { name: 'Map and trip details panel' });
  const top = async () => (await sheet.boundingBox())?.y;
  expect(await top()).toBe(422);

  await page.mouse.move(195, 440);
  await page.mouse.down();
  // In browsers the library skips the one move that leaves the handle.
  await page.mouse.move(195, 410);
  for (const y of [400, 350, 300]) {
    await page.mouse.move(195, y);
    expect(await top()).toBe(422 - (440 - y));
  }
  await page.mouse.move(195, 160);
  await page.mouse.up();
  await expect(handle).toHaveAttribute('aria-valuetext', 'Expanded');
  await expect.poll(top).toBe(72);

  await handle.press('ArrowDown');
  await handle.press('ArrowDown');
  await expect(handle).toHaveAttribute('aria-valuetext', 'Mostly map');
  // As high as what stands in it then.
  await expect.poll(top).toBeGreaterThan(650);
});

test('a thumb that flicks a ride’s panel down at a slant moves it', async ({ page }) => {
  await show(page, stage, 'riding');
  const handle = page.getByRole('slider', { name: /^Pickup panel/ });
  const flick = async (below: number) => {
    // What may be dragged after a change, the library hears a frame later; no thumb is as quick as that.
    await page.evaluate(
      () => new Promise((next) => requestAnimationFrame(() => requestAnimationFrame(next))),
    );
    const { x = 0, y = 0 } = (await handle.boundingBox()) ?? {};
    await page.mouse.move(x + 50, y + below);
    await page.mouse.down();
    // So quick that the first that is heard of it is well to the side.
    for (const step of [1, 8, 16]) await page.mouse.move(x + 50 + 10 * step, y + below + 18 * step);
    await page.mouse.up();
  };
  await flick(2);
  await expect(handle).toHaveAttribute('aria-valuetext', 'map');
  for (const _ of ['half', 'full']) await handle.press('ArrowUp');
  await expect(handle).toHaveAttribute('aria-valuetext', 'full');
  await flick(60);
  await expect(handle).not.toHaveAttribute('aria-valuetext', 'full');
});
