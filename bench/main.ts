// `npm run bench`: is the app still fast? Each figure stands beside an empty app of the same toolkit, measured in the
// same run on the same machine, since only such a ratio says anything where machines are noisy.
import { globSync, readFileSync, rmSync, statSync } from 'node:fs';
import { setTimeout as pause } from 'node:timers/promises';
import { gzipSync } from 'node:zlib';
import { type Browser, chromium } from '@playwright/test';
import { findBrowser, installBrowser } from '../scripts/browser.ts';
import { bundle } from '../scripts/bundle.ts';
import { folder, median, metric, open, type Phone, readyPhone, serve } from './benchPages.ts';
import { openPages } from './firstOpenings.ts';
import { playLongDay } from './longDay.ts';
import { compareRidePolls } from './ridePolls.ts';

const runs = Number(process.env.RUNS ?? 5);

// What a person waits for, by its text: the first thing that can be used, and the home in full, which has to hear from
// the service first. At most so many times as long as the empty app takes.
const starts = [
  { name: 'empty', app: 'empty', role: 'rider', useful: 'Ready', signedIn: false, limit: 1 },
  { name: 'rider, sign-in form', app: 'app', role: 'rider', useful: 'Email', signedIn: false, limit: 1.8 },
  { name: 'rider, home', app: 'app', role: 'rider', useful: 'Home', signedIn: true, limit: 1.8 },
  { name: 'rider, home in full', app: 'app', role: 'rider', useful: 'Where to?', signedIn: true, limit: 3 },
  {
    name: 'driver, sign-in form',
    app: 'app',
    role: 'driver',
    useful: 'Email address',
    signedIn: false,
    limit: 1.8,
  },
  { name: 'driver, home', app: 'app', role: 'driver', useful: 'Home', signedIn: true, limit: 1.8 },
  { name: 'driver, home in full', app: 'app', role: 'driver', useful: 'Offline', signedIn: true, limit: 3 },
] as const;
type Start = (typeof starts)[number];

const table: string[][] = [['', 'empty app', 'this app', 'ratio', 'at most', '']];

installBrowser();
rmSync(folder, { recursive: true, force: true });
console.log('Building…');
await Promise.all([
  bundle({ role: 'rider', platform: 'web', folder: `${folder}/empty/rider`, app: 'bench/Empty.tsx' }),
  bundle({ role: 'rider', platform: 'web', folder: `${folder}/rows/rider`, app: 'bench/Rows.tsx' }),
  bundle({ role: 'rider', platform: 'web', folder: `${folder}/app/rider` }),
  bundle({ role: 'driver', platform: 'web', folder: `${folder}/app/driver` }),
  bundle({ role: 'rider', platform: 'android', folder: `${folder}/phone-empty`, app: 'bench/Empty.tsx' }),
  bundle({ role: 'rider', platform: 'android', folder: `${folder}/phone-rider` }),
  bundle({ role: 'driver', platform: 'android', folder: `${folder}/phone-driver` }),
]);

for (const role of ['rider', 'driver']) {
  compare(`first script, ${role} (gzip, kB)`, script('empty/rider'), script(`app/${role}`), 350, 'value');
  const phone = [bytecode('phone-empty'), bytecode(`phone-${role}`)] as const;
  compare(`phone bundle, ${role} (Hermes, kB)`, ...phone, 6500, 'value');
}

const browser = await chromium.launch({ executablePath: findBrowser() });
for (const slowdown of [1, 4]) {
  console.log(`Starting each app ${runs} times, processor slowed ${slowdown} times…`);
  await compareStarts(browser, slowdown);
}
console.log('Polling…');
await comparePolls(browser);
const onTheRoad = await compareRidePolls(browser);
// The app draws nothing then, but it reads where the car is, and works out every second what may still be shown of
// that.
compare('a poll without news during a ride (ms)', onTheRoad.emptyPoll, onTheRoad.poll, 1.15);
await browser.close();
console.log('A long day…');
if (!(await playLongDay())) process.exitCode = 1;

const widths = table[0]?.map((_, column) => Math.max(...table.map((row) => row[column]?.length ?? 0))) ?? [];
console.log(
  `\n${table.map((row) => row.map((cell, column) => (column ? cell.padStart(widths[column] ?? 0) : cell.padEnd(widths[0] ?? 0))).join('   ')).join('\n')}`,
);

function compare(what: string, empty: number, app: number, limit?: number, of: 'value' | 'ratio' = 'ratio') {
  const ratio = app / empty;
  // Two runs of the same app differ by up to a tenth.
  const over = limit !== undefined && !((of === 'ratio' ? ratio / 1.1 : app) <= limit);
  if (over) process.exitCode = 1;
  const shown = (value: number) => (value < 10 ? value.toFixed(2) : value.toFixed(0));
  table.push([
    what,
    shown(empty),
    shown(app),
    `${ratio.toFixed(2)} ×`,
    limit ? `${limit}${of === 'ratio' ? ' ×' : ''}` : '',
    over ? 'OVER' : '',
  ]);
}

/** All that the page asks for before it draws. */
function script(app: string): number {
  const html = readFileSync(`${folder}/${app}/index.html`, 'utf8');
  const files = [...html.matchAll(/<script src="\/\w+\/([^"]+)"/g)].map(
    ([, file]) => `${folder}/${app}/${file}`,
  );
  return files.reduce((sum, file) => sum + gzipSync(readFileSync(file)).length, 0) / 1000;
}

function bytecode(app: string): number {
  return globSync(`${folder}/${app}/**/*.hbc`).reduce((sum, file) => sum + statSync(file).size, 0) / 1000;
}

async function compareStarts(browser: Browser, slowdown: number) {
  const services = { empty: await serve('empty'), app: await serve('app') };
  const phones = new Map<Start, Phone>();
  for (const start of starts)
    if (start.signedIn) phones.set(start, await readyPhone(browser, services.app.address, start.role));
  const figures = new Map(starts.map((start) => [start, [] as Awaited<ReturnType<typeof measureStart>>[]]));
  for (let run = 0; run < runs; run += 1) {
    for (const start of starts) {
      const { address } = services[start.app];
      figures.get(start)?.push(await measureStart(browser, address, start, phones.get(start), slowdown));
    }
  }
  const [empty, ...ours] = starts;
  const typical = (start: Start, key: 'content' | 'blocking' | 'heap') =>
    median((figures.get(start) ?? []).map((figure) => figure[key]));
  for (const start of ours) {
    const label = `${start.name}${slowdown > 1 ? `, ${slowdown} times slower` : ''}`;
    const content = [typical(empty, 'content'), typical(start, 'content')] as const;
    compare(`${label}: first content (ms)`, ...content, start.limit);
    compare(`${label}: blocked (ms)`, typical(empty, 'blocking'), typical(start, 'blocking'));
    if (slowdown === 1) compare(`${label}: heap (MB)`, typical(empty, 'heap'), typical(start, 'heap'));
  }
  if (slowdown === 1) {
    console.log('Opening pages for the first time…');
    for (const { name, time } of await openPages(browser, services.app.address, runs))
      compare(`${name}, opened for the first time (ms)`, typical(empty, 'content'), time);
  }
  for (const { stop } of Object.values(services)) stop();
}

async function measureStart(
  browser: Browser,
  address: string,
  start: Start,
  phone: Phone | undefined,
  slowdown: number,
) {
  const { page, cdp, close } = await open(browser, slowdown, phone);
  await page.addInitScript((useful) => {
    const seen = { content: 0, blocking: 0 };
    Object.assign(globalThis, { seen });
    new PerformanceObserver((list) => {
      for (const task of list.getEntries()) seen.blocking += task.duration - 50;
    }).observe({ type: 'longtask', buffered: true });
    new MutationObserver((_, observer) => {
      if (!document.body?.textContent.includes(useful)) return;
      observer.disconnect();
      requestAnimationFrame(() => {
        seen.content = performance.now();
      });
    }).observe(document, { childList: true, subtree: true, characterData: true });
  }, start.useful);
  await page.goto(`${address}/${start.role}/`);
  // Asking the page all the time whether it is ready would hold it up.
  await pause(500 * slowdown);
  await page.waitForFunction(() => (globalThis as unknown as Seen).seen.content > 0);
  const seen = await page.evaluate(() => (globalThis as unknown as Seen).seen);
  await cdp.send('HeapProfiler.collectGarbage');
  const heap = (await metric(cdp, 'JSHeapUsedSize')) / 1e6;
  await close();
  return { ...seen, heap };
}
type Seen = { seen: { content: number; blocking: number } };

/** The same answer, fetched in turn by the empty app, which shows nothing, and by the app's own list. */
async function comparePolls(browser: Browser) {
  const services = { empty: await serve('empty'), rows: await serve('rows') };
  const times = { empty: [] as number[], same: [] as number[], row: [] as number[] };
  for (let run = 0; run < runs; run += 1) {
    times.empty.push(await measurePolls(browser, services.empty.address, 0));
    times.same.push(await measurePolls(browser, services.rows.address, 0));
    times.row.push(await measurePolls(browser, services.rows.address, 1));
  }
  compare('a poll that changed nothing (ms)', median(times.empty), median(times.same), 1);
  compare('a poll that changed one row (ms)', median(times.empty), median(times.row));
  for (const { stop } of Object.values(services)) stop();
}

async function measurePolls(browser: Browser, address: string, changing: number): Promise<number> {
  const { page, cdp, close } = await open(browser, 1);
  let asked = 0;
  await page.route('**/bench/rows', (route) => {
    asked += 1;
    const rows = Array.from({ length: 40 }, (_, index) => ({
      id: `trip-${index}`,
      title: `Church Street ${index}`,
      detail: 'Pretoria Central to Hatfield',
      value: `R${index < changing ? asked : index}.00`,
    }));
    return route.fulfill({ json: { ok: true, rows } });
  });
  await page.goto(`${address}/rider/`);
  await page.getByText('Ready').waitFor();
  const poll = (times: number) =>
    page.evaluate(async (count) => {
      const { poll } = globalThis as unknown as { poll: () => Promise<unknown> };
      for (let each = 0; each < count; each += 1) await poll();
    }, times);
  await poll(50);
  const before = await metric(cdp, 'TaskDuration');
  await poll(200);
  const spent = (await metric(cdp, 'TaskDuration')) - before;
  await close();
  return (spent * 1000) / 200;
}
