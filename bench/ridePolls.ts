import type { Browser } from '@playwright/test';
import { median } from './benchPages.ts';
import { openFast, openRide, serveFast, setOut } from './fastPages.ts';

/** How many pages of each: where the system runs one makes a difference of up to a tenth. */
const pages = 4;

/**
 * What a poll without news costs a rider's app on the road, and an empty app, which asks for the same things of a ride
 * of its own and shows nothing. The car stands still; where the app drew something all the same, such as a later time
 * of arrival, there was news, and that spell doesn't count.
 */
export async function compareRidePolls(browser: Browser) {
  const all = <T>(open: () => Promise<T>) => Promise.all(Array.from({ length: pages }, open));
  const apps = await all(() => openRide(browser));
  await Promise.all(apps.map(({ pass, ride }) => pass(900, 5, ride.stand)));
  const turns = await record(apps[0] as (typeof apps)[0]);
  const frames = (apps[0] as (typeof apps)[0]).page.frames().length - 1;
  const empties = await all(() => openEmpty(browser, turns, frames));
  await Promise.all(empties.map(({ pass, ride }) => pass(900, 5, ride.stand)));

  const times = { poll: [] as number[], emptyPoll: [] as number[] };
  for (let spell = 0; spell < 20; spell += 1) {
    for (const name of ['poll', 'emptyPoll'] as const) {
      for (const { pass, ride } of name === 'poll' ? apps : empties) {
        const { spent, calls, drawn } = await pass(20, 5, ride.stand);
        if (!drawn) times[name].push(spent / calls);
      }
    }
  }
  await Promise.all([...apps, ...empties].map(({ end }) => end()));
  return { poll: median(times.poll), emptyPoll: median(times.emptyPoll) };
}

/** What the app asks for every five seconds, with `:id` for its ride. */
async function record({ page, pass, ride }: Awaited<ReturnType<typeof openRide>>): Promise<string[][]> {
  const turns: string[][] = [];
  page.on('request', (call) => {
    const { pathname, search } = new URL(call.url());
    turns.at(-1)?.push(pathname.replace(ride.id, ':id') + search);
  });
  await pass(300, 5, () => {
    turns.push([]);
    return ride.stand();
  });
  return turns;
}

async function openEmpty(browser: Browser, turns: string[][], frames: number) {
  const service = await serveFast('empty');
  const ride = await setOut(service);
  const { page, pass, holdClock, end } = await openFast(browser, service, 'rider', '');
  await page.getByText('Ready').waitFor();
  // The app's map has a frame of its own, and it costs the page something to have its clock moved in each.
  await page.evaluate((count) => {
    for (let each = 0; each < count; each += 1) document.body.append(document.createElement('iframe'));
  }, frames);
  const authorization = `Bearer ${JSON.parse(ride.session).access_token}`;
  await page.evaluate(
    ({ turns, authorization, id }) => {
      const { poll } = globalThis as unknown as { poll: (path: string, more: object) => Promise<void> };
      let next = 0;
      setInterval(() => {
        for (const path of turns[next++ % turns.length] ?? [])
          void poll(path.replace(':id', id), { authorization });
      }, 5000);
    },
    { turns, authorization, id: ride.id },
  );
  await holdClock();
  return { pass, ride, end: () => Promise.all([end(), ride.end()]) };
}
