// `npm run look` draws every view that has a `*.look.tsx` beside it, in each of its states, as pictures in
// dist/look/: on a usual phone and on a small one, with usual text and with text at twice its size. `npm run look -- tabBar`
// draws those whose name holds the word, and with `--first` only as much of them as shows before anybody scrolls. It
// fails where axe or the browser complains, where text leaves the screen or its control, where an amount or a word of a
// title or a label breaks in two, where a page opens without its main button, and where head and foot leave no room for
// what scrolls between them.
import { rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { findBrowser } from './browser.ts';
import { takePicture } from './lookPicture.ts';
import { contactSheets, shareOut } from './lookSheets.ts';
import { buildStage, lookFiles, openStage } from './lookStage.ts';

const sizes = [
  { name: '390', width: 390, height: 844, text: 1 },
  { name: '320', width: 320, height: 640, text: 1 },
  { name: 'large-text', width: 390, height: 844, text: 2 },
  { name: 'small-large-text', width: 320, height: 640, text: 2 },
];
const out = 'dist/look';
const built = '.local/look';

const options = process.argv.slice(2);
const whole = !options.includes('--first');
const word = (options.find((option) => !option.startsWith('--')) ?? '').toLowerCase();
const matches = (name: string) => name.toLowerCase().includes(word);
const every = lookFiles();
const byFile = every.filter(matches);
const files = byFile.length > 0 ? byFile : every;

await buildStage(files, built);
// One browser a page: it draws all of its own in one thread.
const pages = await Promise.all(Array.from({ length: availableParallelism() }, open));
const pictures = await draw();
const sheets = await contactSheets(pages, pictures, out);
await Promise.all(pages.map((page) => page.context().browser()?.close()));

// One line a fault, with the sizes at which it shows.
const found = pictures.flatMap(({ file, state, size, faults }) =>
  faults.map((fault) => ({ size, fault: `${file}, ${state}: ${fault}` })),
);
const faults = [...Map.groupBy(found, ({ fault }) => fault)].map(
  ([fault, at]) => `${fault} (${at.map(({ size }) => size).join(', ')})`,
);
console.log(`${pictures.length} pictures, together in\n${sheets.join('\n')}`);
if (faults.length > 0) console.error(`\n${faults.join('\n')}\n\n${faults.length} faults`);
process.exitCode = faults.length > 0 || pictures.length === 0 ? 1 : 0;

async function open() {
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const page = await browser.newPage({ reducedMotion: 'reduce' });
  await openStage(page, built);
  // axe as a plain script: its Playwright package would load it anew for every picture.
  await page.addScriptTag({ path: 'node_modules/axe-core/axe.min.js' });
  return page;
}

async function draw() {
  const all = (await pages[0]?.evaluate(() => window.looks.all)) ?? [];
  const states = byFile.length > 0 ? all : all.filter(({ file, state }) => matches(`${file}/${state}`));
  for (const { file } of states) rmSync(join(out, file), { recursive: true, force: true });
  const wanted = sizes.flatMap((size) => states.map((state) => ({ ...state, size })));
  return shareOut(wanted, pages, (one, page) => takePicture(page, one, out, whole));
}
