import type { DriverRange } from '../../ui/formats/days';

// Another page hands the list of trips the days that it was showing; the list takes them when it comes to the front.
const waiting = new Map<string, DriverRange>();

export const setDriverHistoryRange = (userId: string, range: DriverRange) => void waiting.set(userId, range);

export function takeDriverHistoryRange(userId: string): DriverRange | undefined {
  const range = waiting.get(userId);
  waiting.delete(userId);
  return range;
}
