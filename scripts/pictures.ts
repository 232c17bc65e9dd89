// Renders assets/drawings/ into the picture files that the app shows: node scripts/pictures.ts
import { writeFileSync } from 'node:fs';
import { chromium } from '@playwright/test';
import { pictures } from '../assets/drawings/pictures.ts';
import { findBrowser, installBrowser } from './browser.ts';
import { png } from './png.ts';

installBrowser();
const browser = await chromium.launch({ executablePath: findBrowser() });
const page = await browser.newPage();
for (const { file, width, height, drawing } of pictures) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${drawing()}</svg>`;
  const pixels = await page.evaluate(
    async ({ source, w, h }) => {
      const image = new Image();
      image.src = `data:image/svg+xml,${encodeURIComponent(source)}`;
      await image.decode();
      const context = new OffscreenCanvas(w, h).getContext('2d');
      if (!context) throw new Error('This browser draws no pictures.');
      context.drawImage(image, 0, 0);
      const { data } = context.getImageData(0, 0, w, h);
      let text = '';
      for (let i = 0; i < data.length; i += 32768)
        text += String.fromCharCode(...data.subarray(i, i + 32768));
      return btoa(text);
    },
    { source: svg, w: width, h: height },
  );
  const bytes = png(width, height, Buffer.from(pixels, 'base64'));
  writeFileSync(new URL(`../assets/${file}`, import.meta.url), bytes);
  console.log(`${file}  ${width} × ${height}  ${Math.round(bytes.length / 1024)} KB`);
}
await browser.close();
