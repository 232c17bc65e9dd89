import { type SheetStops, sheetStops } from '../../ui/sheetStops';

const low = 172;

/** How much of the panel shows at each position; `needed` is what the summary takes while it is down. */
export function stageStops(height: number, headerSpace: number, half: number, needed = 0): SheetStops {
  const { full } = sheetStops(height, low, headerSpace);
  const map = Math.min(Math.max(low, needed), full - 40);
  return { map, half: Math.max(map + 16, Math.min(half, full - 16)), full };
}
