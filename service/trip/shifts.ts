import { table } from '../core/store.ts';
import type { User } from '../world.ts';

/** A time online, from going online to going offline. */
type Shift = { from: number; to: number };

const shifts = table<Shift[]>('shifts');

export const keepShift = (driver: User, from: string, to: string) =>
  void shifts.of(driver.id, () => []).push({ from: Date.parse(from), to: Date.parse(to) });

/** How long somebody was online between two moments; `now` ends the shift that still runs. */
export function onlineSeconds(driver: User, span: Shift, running: string | null, now: number): number {
  const all = [...(shifts.get(driver.id) ?? [])];
  if (running) all.push({ from: Date.parse(running), to: now });
  const overlaps = all.map(({ from, to }) => Math.min(to, span.to) - Math.max(from, span.from));
  return Math.floor(overlaps.reduce((sum, ms) => sum + Math.max(0, ms), 0) / 1000);
}
