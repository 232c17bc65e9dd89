import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';
import { type Browser, type CDPSession, type Page, request as playwright } from '@playwright/test';

export const folder = 'dist/bench';

/** What the app has saved in a browser. */
export type Phone = Readonly<Record<string, string>>;

export async function open(
  browser: Browser,
  slowdown: number,
  phone: Phone = {},
): Promise<{ page: Page; cdp: CDPSession; close: () => Promise<void> }> {
  const context = await browser.newContext({
    ignoreHTTPSErrors: true,
    viewport: { width: 390, height: 844 },
  });
  const page = await context.newPage();
  await page.addInitScript((saved) => {
    for (const [key, value] of Object.entries(saved))
      localStorage.getItem(key) ?? localStorage.setItem(key, value);
  }, phone);
  const cdp = await context.newCDPSession(page);
  // Time on the processor: a page that waits for its turn on a busy machine costs nothing meanwhile.
  await cdp.send('Performance.enable', { timeDomain: 'threadTicks' });
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  return { page, cdp, close: () => context.close() };
}

export async function metric(cdp: CDPSession, name: string): Promise<number> {
  const { metrics } = await cdp.send('Performance.getMetrics');
  return metrics.find((each) => each.name === name)?.value ?? 0;
}

export async function serve(app: string, ...options: string[]) {
  const service = spawn('node', [...options, 'service/main.ts'], {
    env: { ...process.env, PORT: '0', WEB_FOLDER: `${folder}/${app}`, STATE: ':memory:' },
    stdio: ['ignore', 'pipe', 'inherit', 'ipc'],
  });
  const [line] = await once(createInterface(service.stdout as Readable), 'line');
  return {
    address: new URL(String(line).replace(/^rider +/, '')).origin,
    tell: (message: number) => service.send(message),
    stop: () => service.kill(),
  };
}

/** The session as the app saves it, so that it starts signed in. */
export async function signIn(address: string, role: 'rider' | 'driver', area?: string): Promise<string> {
  const request = await playwright.newContext({ baseURL: address, ignoreHTTPSErrors: true });
  const post = async (path: string, data: object) => (await request.post(path, { data })).json();
  // At night, the service drives only riders whose identity is approved.
  const { email, password } = await post('/local/accounts', { role, area, identity_approved: true });
  let answer = await post(role === 'rider' ? '/v1/auth/login' : '/v1/auth/driver/login/start', {
    email,
    password,
  });
  if (role === 'driver') {
    const { mails } = await (await request.get('/local/mail', { params: { to: email } })).json();
    answer = await post('/v1/auth/driver/login/verify', { ...answer, code: mails[0].code });
  }
  await request.dispose();
  return JSON.stringify({ user: answer.user, ...answer.session });
}

/** A phone whose owner has signed in and seen the home: the app starts as on most days. */
export async function readyPhone(
  browser: Browser,
  address: string,
  role: 'rider' | 'driver',
): Promise<Phone> {
  const session = await signIn(address, role);
  const { page, close } = await open(browser, 1, { [`vuro.${role}.session.v1`]: session });
  await page.goto(`${address}/${role}/`);
  await page
    .getByText(role === 'rider' ? 'Where to?' : 'Offline')
    .first()
    .waitFor();
  await page.waitForLoadState('networkidle');
  const phone = await page.evaluate(() => ({ ...localStorage }));
  await close();
  return phone;
}

export function median(values: number[]): number {
  return values.sort((one, other) => one - other)[Math.floor(values.length / 2)] ?? Number.NaN;
}
