// Plays random courses of events and gives odd answers, on all cores: `npm run faults -- 100000`, with a seed behind it
// the same ones again.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { availableParallelism } from 'node:os';

const [runs = 10_000, seed = Math.floor(Math.random() * 1e9)] = process.argv.slice(2).map(Number);
const parts = Math.min(availableParallelism(), Math.ceil(runs / 100));
const share = Math.ceil(runs / parts);
const start = performance.now();

const failed = await Promise.all(
  Array.from({ length: parts }, async (_, part) => {
    const options = ['--import', './faults/setup.ts', 'faults/main.ts', String(share), String(seed + part)];
    const [code] = await once(spawn(process.execPath, options, { stdio: 'inherit' }), 'exit');
    if (code !== 0) console.log(`\nAgain: npx node ${options.join(' ')}`);
    return code !== 0;
  }),
);
const seconds = ((performance.now() - start) / 1000).toFixed(0);
console.log(`${share * parts} courses from seed ${seed} in ${seconds} s`);
process.exitCode = Number(failed.includes(true));
