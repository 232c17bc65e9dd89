import { install } from '@sinonjs/fake-timers';

// Apps, service and network share one clock, which only the course turns.
const clock = install({
  now: Date.parse('2027-03-01T10:00:00Z'),
  toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
});

// A page that draws itself looks at this clock, too: however busy the machine is, it never takes a break.
performance.now = () => clock.now;

/** Lets everything happen that waits for no time. A page draws itself in several turns. */
export async function settle() {
  for (let turn = 0; turn < 8; turn += 1) await new Promise<void>((done) => setImmediate(done));
}

export const pause = (ms: number) => new Promise<void>((done) => setTimeout(done, ms));

/** Time passes in small steps, after each of which the service looks around. */
export async function pass(seconds: number, look: () => unknown) {
  await settle();
  for (let left = seconds; left > 0; left -= 5) {
    clock.tick(Math.min(left, 5) * 1000);
    look();
    await settle();
  }
}

/** Lets time pass for the service alone, which has no answers to wait for. */
export function skip(seconds: number, look: () => unknown, step = 5) {
  for (let left = seconds; left > 0; left -= step) {
    clock.tick(Math.min(left, step) * 1000);
    look();
  }
}

export function startAnew() {
  clock.reset();
}
