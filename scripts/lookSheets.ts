import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import type { Picture } from './lookPicture.ts';

const sheet = { width: 1640, height: 1240, gap: 16, caption: 22 };

/** Lays the pictures of each file side by side, so that many states can be looked at in one. */
export async function contactSheets(pages: readonly Page[], pictures: readonly Picture[], out: string) {
  const groups = Map.groupBy(pictures, ({ file, size }) => `${file}.${size}`);
  const sheets = [...groups].flatMap(([name, group]) =>
    arrange(group).map((columns, n) => ({
      columns,
      path: join(out, `${name}${n > 0 ? `.${n + 1}` : ''}.png`),
    })),
  );
  await Promise.all(pages.map((page) => page.setViewportSize(sheet)));
  return shareOut(sheets, pages, async ({ columns, path }, page) => {
    await page.setContent(html(columns));
    await page.locator('main').screenshot({ path });
    return path;
  });
}

/** Each page takes the next one as soon as it is free. */
export async function shareOut<T, R>(
  all: readonly T[],
  pages: readonly Page[],
  work: (one: T, page: Page) => Promise<R>,
): Promise<R[]> {
  const done: R[] = [];
  const waiting = [...all.entries()].values();
  await Promise.all(
    pages.map(async (page) => {
      for (const [n, one] of waiting) done[n] = await work(one, page);
    }),
  );
  return done;
}

/** Columns of pictures, sheet after sheet; one that is taller than a sheet still gets a column of its own. */
function arrange(group: readonly Picture[]): Picture[][][] {
  const sheets: Picture[][][] = [];
  let room = 0;
  let left = 0;
  for (const picture of group) {
    const height = picture.height + sheet.caption + sheet.gap;
    if (height > room) {
      const width = picture.width + sheet.gap;
      if (width > left) {
        sheets.push([]);
        left = sheet.width;
      }
      sheets.at(-1)?.push([]);
      left -= width;
      room = sheet.height;
    }
    sheets.at(-1)?.at(-1)?.push(picture);
    room -= height;
  }
  return sheets;
}

const html = (columns: Picture[][]) => `<style>
  body { margin: 0; background: #dfe3ea; font: 13px sans-serif }
  main { display: inline-flex; align-items: start; gap: ${sheet.gap}px; padding: ${sheet.gap / 2}px }
  figure { margin: 0 0 ${sheet.gap}px }
  figcaption { height: ${sheet.caption}px; overflow: hidden }
  img { display: block }
</style><main>${columns.map((column) => `<div>${column.map(figure).join('')}</div>`).join('')}</main>`;

const figure = ({ path, state, width, faults }: Picture) => `<figure style="width: ${width}px">
  <figcaption>${faults.length > 0 ? '<b style="color: red">FAULT</b> ' : ''}${state}</figcaption>
  <img src="data:image/png;base64,${readFileSync(path, 'base64')}" width="${width}"></figure>`;
