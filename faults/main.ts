import fc from 'fast-check';
import { acts, type Event, play } from './course.ts';
import { dayActs, playDays } from './days.ts';
import { oddAnswers } from './oddAnswers.ts';
import { type KindName, kinds } from './pages.ts';
import { lineFaults } from './service.ts';

// Plays so many random courses from this seed, lives through some more days by the service's rules alone, and gives the
// apps' readers many odd answers. What fails is cut down to the shortest that still does.
const [runs = 0, seed] = process.argv.slice(2).map(Number);

const orFine = <const Fault extends string>(...faults: Fault[]) =>
  fc.oneof(fc.constant('fine' as const), fc.constantFrom(...faults));
const act = (...kinds: { of: readonly Event['act'][]; weight: number }[]) =>
  fc.oneof(...kinds.map(({ of, weight }) => ({ arbitrary: fc.constantFrom(...of), weight })));
const around = [
  { of: acts.going, weight: 3 },
  { of: acts.waiting, weight: 2 },
];
const trouble = {
  line: fc.array(orFine(...lineFaults), { maxLength: 5 }),
  store: fc.array(orFine('refused', 'done yet refused'), { maxLength: 3 }),
  killIn: fc.nat(12),
  late: fc.boolean(),
};
/** Every other event goes well: what takes several steps is reached, too. */
const events = (act: fc.Arbitrary<Event['act']>) =>
  fc.array(
    fc.oneof(
      fc.record({ act }, { noNullPrototype: true }),
      fc.record({ act, ...trouble }, { requiredKeys: ['act'], noNullPrototype: true }),
    ),
    { maxLength: 15, size: 'medium' },
  );
const pagesOf = (role: 'RIDER' | 'DRIVER') => {
  const names = (Object.keys(kinds) as KindName[]).filter((name) => kinds[name].role === role);
  return fc.tuple(fc.constantFrom(...names), fc.constantFrom(...names));
};
const riding = fc.record({
  pages: pagesOf('RIDER'),
  events: events(
    act(
      { of: acts.riding, weight: 3 },
      { of: acts.onPages, weight: 2 },
      { of: acts.lookingAfterRides, weight: 2 },
      { of: acts.elsewhere, weight: 2 },
      ...around,
    ),
  ),
});
const onPages = fc.record({
  pages: fc.oneof(pagesOf('RIDER'), pagesOf('DRIVER')),
  events: events(act({ of: acts.onPages, weight: 6 }, ...around)),
});

const odd = await fc.check(await oddAnswers(), { numRuns: runs * 20, seed });
if (odd.failed) console.error(`\nThe odd answer that seed ${seed} found:\n${odd.errorInstance}`);

const who = fc.constantFrom(0 as const, 1 as const);
const rider = (acts: typeof dayActs.riders) => fc.record({ rider: who, act: fc.constantFrom(...acts) });
const driver = (acts: typeof dayActs.drivers) => fc.record({ driver: who, act: fc.constantFrom(...acts) });
/** Most of what happens brings somebody's trip on, or nothing would ever be on its way. */
const days = fc.array(
  fc.oneof(
    { arbitrary: rider(dayActs.riders), weight: 8 },
    { arbitrary: rider(['orders a ride', 'orders a ride by card', 'sends a parcel']), weight: 5 },
    // These are refused before the ride has begun, so they seldom happen.
    { arbitrary: rider(['gets out', 'gets out in fear', 'is charged for the way']), weight: 6 },
    { arbitrary: driver(dayActs.drivers), weight: 5 },
    { arbitrary: driver(['accepts']), weight: 7 },
    { arbitrary: driver(['drives on']), weight: 14 },
    { arbitrary: driver(['goes online']), weight: 2 },
    { arbitrary: fc.record({ passes: fc.constantFrom(...dayActs.times) }), weight: 1 },
  ),
  { maxLength: 70, size: 'max' },
);
const lived = await fc.check(fc.property(days, playDays), { numRuns: runs * 3, seed });
if (lived.failed) {
  console.error(`\nThe days that seed ${seed} found after ${lived.numRuns}:`);
  for (const each of lived.counterexample?.[0] ?? []) console.error(JSON.stringify(each));
  console.error(lived.errorInstance);
}

const found = await fc.check(fc.asyncProperty(fc.oneof(riding, onPages), play), { numRuns: runs, seed });
if (found.failed) {
  console.error(`\nThe course that seed ${seed} found after ${found.numRuns}:`);
  const [course] = found.counterexample ?? [];
  console.error(course?.pages);
  for (const each of course?.events ?? []) console.error(JSON.stringify(each));
  console.error(found.errorInstance);
}
process.exit(Number(found.failed || lived.failed || odd.failed));
