import fc from 'fast-check';
import { acts, play } from './course.ts';
import { oddAnswers } from './oddAnswers.ts';
import { lineFaults } from './service.ts';

// Plays so many random courses from this seed, and gives the apps' readers many more odd answers. What fails is cut down
// to the shortest that still does.
const [runs = 0, seed] = process.argv.slice(2).map(Number);

const orFine = <const Fault extends string>(...faults: Fault[]) =>
  fc.oneof(fc.constant('fine' as const), fc.constantFrom(...faults));
const kinds = [
  { kind: acts.asking, weight: 4 },
  { kind: acts.lookingAfter, weight: 2 },
  { kind: acts.going, weight: 3 },
  { kind: acts.waiting, weight: 2 },
  { kind: acts.elsewhere, weight: 2 },
].map(({ kind, weight }) => ({ arbitrary: fc.constantFrom(...kind), weight }));
const act = fc.oneof(...kinds);
const trouble = {
  line: fc.array(orFine(...lineFaults), { maxLength: 3 }),
  store: fc.array(orFine('refused', 'done yet refused'), { maxLength: 3 }),
  killIn: fc.nat(12),
};
// Every other event goes well: what takes several steps is reached, too.
const event = fc.oneof(
  fc.record({ act }, { noNullPrototype: true }),
  fc.record({ act, ...trouble }, { requiredKeys: ['act'], noNullPrototype: true }),
);

const odd = await fc.check(await oddAnswers(), { numRuns: runs * 20, seed });
if (odd.failed) console.error(`\nThe odd answer that seed ${seed} found:\n${odd.errorInstance}`);

const found = await fc.check(fc.asyncProperty(fc.array(event, { maxLength: 15, size: 'medium' }), play), {
  numRuns: runs,
  seed,
});
if (found.failed) {
  console.error(`\nThe course that seed ${seed} found after ${found.numRuns}:`);
  for (const each of found.counterexample?.[0] ?? []) console.error(JSON.stringify(each));
  console.error(found.errorInstance);
}
process.exit(Number(found.failed || odd.failed));
