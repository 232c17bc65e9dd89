import { type SheetStops, sheetStops } from '../../ui/sheetStops';

const low = 172;

/** How much of the panel shows at each position; `needed` is what its content takes there. */
export function stageStops(
  height: number,
  headerSpace: number,
  needed: { half: number; map?: number },
): SheetStops {
  const { full } = sheetStops(height, low, headerSpace);
  const map = Math.min(Math.max(low, needed.map ?? 0), full - 40);
  return { map, half: Math.max(map + 16, Math.min(needed.half, full - 16)), full };
}
