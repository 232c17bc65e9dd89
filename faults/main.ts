import fc from 'fast-check';
import { acts, play } from './course.ts';
import { lineFaults } from './service.ts';

// Plays so many random courses from this seed. A failing one is cut down to the shortest that still fails.
const [runs, seed] = process.argv.slice(2).map(Number);

const mostly = <const Fault extends string>(...faults: Fault[]) =>
  fc.oneof(
    { arbitrary: fc.constant('fine' as const), weight: 3 },
    { arbitrary: fc.constantFrom(...faults), weight: 2 },
  );
const event = fc.record(
  {
    act: fc.constantFrom(...acts),
    line: fc.array(mostly(...lineFaults), { maxLength: 4 }),
    store: fc.array(mostly('refused', 'done yet refused'), { maxLength: 3 }),
    killIn: fc.nat(12),
  },
  { requiredKeys: ['act'], noNullPrototype: true },
);

const found = await fc.check(fc.asyncProperty(fc.array(event, { maxLength: 20 }), play), {
  numRuns: runs,
  seed,
});
if (found.failed) {
  console.error(`\nThe course that seed ${seed} found after ${found.numRuns}:`);
  for (const each of found.counterexample?.[0] ?? []) console.error(JSON.stringify(each));
  console.error(found.errorInstance);
}
process.exit(Number(found.failed));
