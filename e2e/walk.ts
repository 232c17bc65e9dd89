import type { Page } from '@playwright/test';
import { test as base, expect } from './fixtures.ts';

/**
 * What is pressed, and what then shows; and what leads on from there. Where several things are pressed for one page,
 * " > " stands between them; nothing is pressed for the page with which the app opens. On a page that `folds`, the
 * first step back only lets the map be seen.
 */
export type Roads = { [press: string]: string | readonly [shows: string, on: Roads, folds?: boolean] };

type Tools = {
  /**
   * Goes all the roads from where the app stands, each there and back, and looks at every page once. What the app
   * promises for later must be among what is lacking.
   */
  walk: (who: string, roads: Roads, lacking: ReadonlySet<string>) => Promise<void>;
  complaints: string[];
};

/** Nothing lies above it. */
const reachable = ':not([inert] *)';

const text = (page: Page, words: string) =>
  page.getByText(words).and(page.locator(reachable)).filter({ visible: true }).first();

/** A row's name goes on with its second line; and "…" stands for whatever else isn't known beforehand. */
const nameOf = (name: string) =>
  name.endsWith('…')
    ? new RegExp(`^${RegExp.escape(name.slice(0, -1))}`)
    : new RegExp(`^${RegExp.escape(name)}(,|$)`);

/** The ways back that a page may show, beside the phone's button. */
const back = /^(‹ Inbox|Back|Cancel|Close|Dismiss|Done|Got it|Keep|Not now|Return|Show rides)\b/;

/** What calls for help, wherever it stands. */
const help = /^(Emergency \/ SOS|Open SOS safety help|Open emergency actions)$/;

/** Runs in the page: whatever reaches beyond the screen's side, but for rows that people push sideways. */
const tooWide = () => {
  const isPushed = (element: Element) => {
    for (let around = element.parentElement; around; around = around.parentElement)
      if (/auto|scroll/.test(getComputedStyle(around).overflowX)) return true;
    return false;
  };
  return [...document.querySelectorAll('body *')]
    .filter((element) => element.getBoundingClientRect().right > window.innerWidth + 1 && !isPushed(element))
    .map((element) => element.outerHTML.slice(0, 200));
};

/** How the app says of something that it will come one day. */
const promise = /coming (soon|later)|being prepared|(available|connected|enabled) yet/i;

/** What only machines write: a moment in full, or a value that isn't there. */
const machineText = /\d-\d\dT\d\d:|\b(undefined|null|NaN)\b/;

/** Runs in the page: what can be read of it. */
const sentences = () => {
  const words = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const found: string[] = [];
  while (words.nextNode()) {
    const around = words.currentNode.parentElement;
    if (around?.checkVisibility() && !around.closest('[inert]'))
      found.push(words.currentNode.textContent ?? '');
  }
  return found;
};

export const test = base.extend<Tools>({
  /** What the browser has to say of the app's mistakes. */
  complaints: async ({ page }, use) => {
    const complaints: string[] = [];
    page.on('pageerror', (error) => complaints.push(error.message));
    page.on('console', (message) => {
      if (message.type() === 'error') complaints.push(`${message.text()} ${message.location().url}`);
    });
    await use(complaints);
  },

  walk: ({ page, look, complaints }, use) =>
    use(async (who, roads, lacking) => {
      const press = async (name: string) => {
        const control = page
          .getByRole('button', { name: nameOf(name) })
          .or(page.getByRole('tab', { name, exact: true }))
          .or(page.getByRole('slider', { name, exact: true }))
          .and(page.locator(reachable))
          .filter({ visible: true })
          .first();
        const isTab = (await control.getAttribute('role')) === 'tab';
        await control.click();
        return isTab;
      };
      const examine = async (name: string) => {
        await look(page, name);
        const ways = page.getByRole('button', { name: help }).and(page.locator(reachable));
        expect(await ways.filter({ visible: true }).count(), 'ways to help').toBeLessThanOrEqual(1);
        const said = await page.evaluate(sentences);
        expect(said.filter((words) => machineText.test(words))).toEqual([]);
        const promises = said.filter((words) => promise.test(words));
        expect(promises.filter((words) => !lacking.has(words))).toEqual([]);
        await page.setViewportSize({ width: 320, height: 640 });
        await expect.poll(() => page.evaluate(tooWide)).toEqual([]);
        await page.setViewportSize({ width: 390, height: 844 });
      };
      const go = async (from: string, on: Roads, way: string) => {
        for (const [name, there] of Object.entries(on)) {
          const [shows, further, folds = false] = typeof there === 'string' ? [there, {}] : there;
          const path = `${way}/${name.replaceAll(/\W+/g, ' ').trim() || 'first'}`;
          await test.step(name, async () => {
            let isRoot = !name;
            if (name) for (const one of name.split(' > ')) isRoot = await press(one);
            await expect(text(page, shows)).toBeVisible();
            await examine(path);
            await go(shows, further, path);
            if (isRoot) return;
            // A way back can be seen, and the phone's button takes it.
            await expect(
              page.getByRole('button', { name: back }).and(page.locator(reachable)).first(),
            ).toBeVisible();
            // A field that is being typed in keeps the press to itself, as an open keyboard does.
            await page.evaluate(
              () => document.activeElement instanceof HTMLElement && document.activeElement.blur(),
            );
            for (let steps = folds ? 2 : 1; steps > 0; steps--) await page.keyboard.press('Escape');
            await expect(text(page, from)).toBeVisible();
          });
        }
      };
      await go('', roads, who);
      expect(complaints).toEqual([]);
    }),
});

export { expect };
