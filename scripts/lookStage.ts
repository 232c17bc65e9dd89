import { globSync, mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { bundle } from './bundle.ts';

declare global {
  interface Window {
    looks: {
      all: readonly { file: string; state: string }[];
      show(file: string, state: string, textSize: number): void;
    };
  }
}

/** Every view that has a `*.look.tsx` beside it, by its place in `src/`. */
export const lookFiles = () =>
  globSync('src/**/*.look.tsx')
    .map((file) => file.slice('src/'.length, -'.look.tsx'.length))
    .sort();

/** Bundles some of them into one page, which draws whichever state it is asked for. */
export async function buildStage(files: readonly string[], folder: string) {
  const app = join(folder, 'App.tsx');
  const up = '../'.repeat(folder.split('/').length);
  const imports = files.map((file, n) => `import look${n} from '${up}src/${file}.look';\n`);
  const entries = files.map((file, n) => `  '${file}': look${n},\n`);
  mkdirSync(folder, { recursive: true });
  writeFileSync(
    app,
    `${imports.join('')}import { lookHelp } from '${up}src/app/lookHelp';
import { Stage } from '${up}src/ui/look/Stage';

const files = {\n${entries.join('')}};
export const App = () => <Stage files={files} help={lookHelp} />;\n`,
  );
  await bundle({ role: 'rider', platform: 'web', folder: join(folder, 'web'), app });
}

export async function openStage(page: Page, folder: string) {
  await page.route('https://look.test/**', (route) => {
    const path = new URL(route.request().url()).pathname.replace('/rider/', '');
    return route.fulfill({ path: join(folder, 'web', path || 'index.html') });
  });
  await page.goto('https://look.test/rider/');
  await page.waitForFunction(() => 'looks' in window);
}
