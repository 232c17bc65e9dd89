import { mkdirSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type AxeBuilder from '@axe-core/playwright';
import type { Page } from '@playwright/test';
import { excused } from './contrast.ts';

declare global {
  interface Window {
    axe: { run(options: object): ReturnType<AxeBuilder['analyze']> };
  }
}

const rules = {
  runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'],
  // The names of some controls are fixed, and shorter than what they show.
  rules: { 'label-content-name-mismatch': { enabled: false } },
  resultTypes: ['violations'],
};

type Wanted = {
  file: string;
  state: string;
  size: { name: string; width: number; height: number; text: number };
};
export type Picture = {
  file: string;
  state: string;
  size: string;
  path: string;
  width: number;
  height: number;
  faults: string[];
};

/** Draws one state, takes its picture, if `whole` from top to bottom, and says what is wrong with it. */
export async function takePicture(
  page: Page,
  { file, state, size }: Wanted,
  out: string,
  whole: boolean,
): Promise<Picture> {
  const faults: string[] = [];
  const complain = (error: Error | { type(): string; text(): string }) => {
    if (error instanceof Error) faults.push(error.message);
    else if (error.type() === 'error') faults.push(error.text());
  };
  page.on('pageerror', complain);
  page.on('console', complain);

  const { width, height } = size;
  await page.setViewportSize({ width, height });
  await page.evaluate(([f, s, text]) => window.looks.show(f, s, text), [file, state, size.text] as const);
  await settle(page);
  // Before the window grows: what the phone really leaves of the page.
  const opening = async () => [
    ...(await page.evaluate(cramped, leastRoom)),
    ...(await page.evaluate(unseen, height / size.text < 400)),
  ];
  if ((await opening()).length > 0) {
    // A panel may still be on its way up, or a page scroll; what is out of sight for good is so a second later, too.
    await page.waitForTimeout(1000);
    faults.push(...(await opening()));
  }
  const hidden = await page.evaluate(hiddenHeight);
  if (hidden > 0 && whole) {
    await page.setViewportSize({ width, height: height + Math.min(hidden, 6000) });
    await settle(page);
  }
  const path = join(out, file, `${state.replace(/[^\w ,.%-]+/g, ' ')}.${size.name}.png`);
  mkdirSync(dirname(path), { recursive: true });
  const clip = { x: 0, y: 0, width, height: await page.evaluate(drawnHeight) };
  await page.screenshot({ path, clip, animations: 'disabled' });

  // `--first` is for people who want to look; axe judges the whole pictures.
  const { violations } = whole ? await page.evaluate(judge, rules) : { violations: [] };
  for (const { help, nodes } of violations)
    for (const node of nodes)
      if (!excused(node)) faults.push(`${help}. ${node.failureSummary?.split('\n')[1]?.trim()} ${node.html}`);
  for (const text of await page.evaluate(cutOff)) faults.push(`runs off the side: "${text}"`);
  for (const text of await page.evaluate(overEdge, controls))
    faults.push(`leaves its own control: "${text}"`);

  // Large text may break a long word in a paragraph, but none in a title, a label or on a button.
  for (const word of await page.evaluate(broken, size.text === 1 ? 1000 : 6))
    faults.push(`breaks within: "${word}"`);

  page.off('pageerror', complain);
  page.off('console', complain);
  return { file, state, size: size.name, path, width, height: clip.height, faults };
}

/** Pictures decoded and layout answered: a few frames after the last of them. */
const settle = (page: Page) =>
  page.evaluate(async () => {
    await Promise.all([...document.images].map((image) => image.decode().catch(() => undefined)));
    for (let frame = 0; frame < 5; frame++) await new Promise(requestAnimationFrame);
  });

/**
 * Whoever waits reads why on a button that can't be pressed, and axe lets that pass. The buttons of the kits are told by
 * saying whether they are busy; a row or a day that can't be chosen may fade.
 */
const judge = (options: object) => {
  for (const shut of document.querySelectorAll<HTMLButtonElement>('button[aria-busy]:disabled')) {
    shut.disabled = false;
    shut.removeAttribute('aria-disabled');
  }
  return window.axe.run(options);
};

/** Two lines of large text. */
const leastRoom = 100;

/** Parts that scroll, of which the page's head and foot leave no more than a strip. */
const cramped = (least: number) => {
  /** A sheet with a handle gives more room once it is pulled up. */
  const rises = (element: Element) => {
    for (let around = element.parentElement; around; around = around.parentElement) {
      const handle = [...around.querySelectorAll('[role=slider]')].find((one) => !element.contains(one));
      if (handle) return handle.getAttribute('aria-valuenow') !== handle.getAttribute('aria-valuemax');
    }
    return false;
  };
  return [...document.querySelectorAll('#root *')]
    .filter(
      (element) =>
        /auto|scroll/.test(getComputedStyle(element).overflowY) &&
        element.scrollHeight > element.clientHeight + 1 &&
        element.clientHeight < least &&
        !element.closest('[inert], textarea') &&
        !rises(element),
    )
    .map(({ clientHeight, textContent }) => `shows ${clientHeight} points of "${textContent?.slice(0, 40)}"`);
};

/** How much the tallest scrolling part holds beyond what it shows. */
const hiddenHeight = () =>
  Math.max(
    0,
    ...[...document.querySelectorAll('#root *')]
      .filter(
        (element) =>
          element.matches('[data-testid=look]') || /auto|scroll/.test(getComputedStyle(element).overflowY),
      )
      .map((element) => element.scrollHeight - element.clientHeight),
  );

/** A kit ends where its last part does; a screen, and whatever opened a layer, fills the window. */
const drawnHeight = () => {
  const stage = document.querySelector('[data-testid=look]');
  const parts = [...(stage?.children ?? [])].map((part) => part.getBoundingClientRect().bottom);
  const layers = document.querySelector('[role=dialog]');
  return layers || parts.length === 0 ? innerHeight : Math.min(innerHeight, Math.ceil(Math.max(...parts)));
};

/**
 * The button that leads on is seen as the page opens. It may wait at the end of what people fill in, or have to read,
 * before they press it; and with the largest text on the smallest phone, people scroll anyway. What nobody can scroll to,
 * such as a foot that is taller than the screen, is lost at every size.
 */
const unseen = (scrollsAnyway: boolean) => {
  const complaint = ({ textContent }: Element) => `opens without its main button: "${textContent}"`;
  // A choice that holds has the same face, and leads nowhere.
  const strong = [...document.querySelectorAll('#root button:not([aria-pressed])')].filter((button) => {
    const face = getComputedStyle(button);
    return face.backgroundColor === 'rgb(5, 107, 246)' && !button.closest('[inert]') && button.textContent;
  });
  const scroller = (button: Element) => {
    let around = button.parentElement;
    while (around && !/auto|scroll/.test(getComputedStyle(around).overflowY)) around = around.parentElement;
    return around;
  };
  type Span = { top: number; bottom: number };
  const screen = { top: 0, bottom: innerHeight };
  const within = (inner: Span, outer: Span) => inner.top >= outer.top - 1 && inner.bottom <= outer.bottom + 1;
  const boxOf = (element: Element | null) => element?.getBoundingClientRect() ?? screen;
  // A kit is as long as its parts, and some page will scroll it; a page is as long as the screen, whatever it holds.
  const part = (button: Element) => boxOf(button.closest('[data-testid=look] > *'));
  const lost = strong.filter((button) => !scroller(button) && !within(boxOf(button), part(button)));
  if (lost.length > 0) return lost.map(complaint);

  const [first] = strong;
  const page = first && scroller(first);
  const seen = strong.some(
    (button) => within(boxOf(button), boxOf(scroller(button))) && within(boxOf(button), screen),
  );
  if (seen || !page || scrollsAnyway) return [];
  const before = document.createRange();
  before.setStart(page, 0);
  before.setEndBefore(first);
  const above = before.cloneContents();
  const fields = above.querySelector('input, textarea, [role=radio], [role=checkbox], [role=switch]');
  const words = [...above.querySelectorAll('*')]
    .filter(({ childElementCount }) => childElementCount === 0)
    .map(({ textContent }) => textContent.split(/\s+/).length)
    .filter((count) => count > 8);
  return fields || words.reduce((sum, count) => sum + count, 0) > 80 ? [] : [complaint(first)];
};

/** Words and amounts that go on in the next line, as they do where a text of no more than so many words has too little room. */
const broken = (most: number) => {
  const found: string[] = [];
  const texts = document.createTreeWalker(document.querySelector('#root') ?? document, NodeFilter.SHOW_TEXT);
  for (let node = texts.nextNode(); node; node = texts.nextNode()) {
    if (node.parentElement?.closest('[inert], svg')) continue;
    const paragraph = (node.textContent ?? '').trim().split(/\s+/).length > most;
    // The names of files and of states have no better place to break.
    for (const { 0: word, index } of (node.textContent ?? '').matchAll(
      /(?<!\S)(?:\p{L}{2,}(?=[.,:;!?…]*(?:\s|$))|[-−+]?R\d[\d,.]*)/gu,
    )) {
      if (paragraph && !/\d/.test(word)) continue;
      const range = document.createRange();
      range.setStart(node, index);
      range.setEnd(node, index + word.length);
      if (new Set([...range.getClientRects()].map(({ top }) => Math.round(top))).size > 1) found.push(word);
    }
  }
  return found;
};

/** Texts that leave the screen at a side, where nobody can scroll to them. */
const cutOff = () =>
  [...document.querySelectorAll('#root *')]
    .filter((element) => {
      const text = [...element.childNodes].some((node) => node.nodeType === 3 && node.textContent?.trim());
      if (!text || element.closest('[inert], svg')) return false;
      for (let around = element.parentElement; around; around = around.parentElement) {
        const { overflowX, textOverflow } = getComputedStyle(around);
        if (/auto|scroll/.test(overflowX) || textOverflow === 'ellipsis') return false;
      }
      const box = element.getBoundingClientRect();
      return box.width > 0 && (box.left < -1 || box.right > innerWidth + 1);
    })
    .map((element) => element.textContent);

const controls = [
  'button',
  'a',
  ...['button', 'radio', 'checkbox', 'switch', 'tab'].map((role) => `[role=${role}]`),
].join();

/** Texts that stick out of the button, chip or row that they belong to. */
const overEdge = (controls: string) => {
  const found: (string | null)[] = [];
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode;
    const around = text.parentElement;
    const control = around?.closest(controls);
    if (!around || !control || !text.textContent?.trim() || control.closest('[inert], svg')) continue;
    // Where the letters are, whatever box they have; what is cut short on purpose ends with its box.
    const letters = document.createRange();
    letters.selectNodeContents(text);
    let cut: Element | null = around;
    while (cut && cut !== control && getComputedStyle(cut).overflow === 'visible') cut = cut.parentElement;
    const inner = (cut && cut !== control ? cut : letters).getBoundingClientRect();
    const outer = control.getBoundingClientRect();
    // The blank at which a line breaks may hang over its end.
    const blank = Number.parseFloat(getComputedStyle(around).fontSize) * 0.4;
    const over = Math.max(
      outer.left - inner.left,
      inner.right - outer.right - blank,
      outer.top - inner.top,
      inner.bottom - outer.bottom,
    );
    if (inner.width > 0 && over > 2) found.push(text.textContent);
  }
  return found;
};
