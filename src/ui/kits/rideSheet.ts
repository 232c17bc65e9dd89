export type RideSheetPosition = 'collapsed' | 'partial' | 'expanded';
export type RideSheetStops = Readonly<Record<RideSheetPosition, number>>;

const order = ['collapsed', 'partial', 'expanded'] as const;

/**
 * How much of the sheet shows at each position, on a page with the phone's own bar over its top; `needed` is what
 * the summary takes while the sheet is down.
 */
export function rideSheetStops(pageHeight: number, needed = 0, bar = 0): RideSheetStops {
  // The back button stays clear of it.
  const expandedTop = Math.max(56 + bar, Math.round(0.07 * pageHeight));
  const partialTop = Math.max(expandedTop + 170, Math.round(0.34 * pageHeight));
  const collapsedTop = Math.max(partialTop + 160, pageHeight - 255);
  const partial = pageHeight - partialTop;
  return {
    // Large text takes more room than most phones need for it.
    collapsed: Math.max(pageHeight - collapsedTop, Math.min(needed, partial - 24)),
    partial,
    expanded: pageHeight - expandedTop,
  };
}

export const rideSheetStep = (from: RideSheetPosition, by: 1 | -1): RideSheetPosition =>
  order[order.indexOf(from) + by] ?? from;

/**
 * Where a released sheet comes to rest: a flick or a real drag takes it one position on, however far the finger
 * went. `vy` in points per ms, downward positive.
 */
export function restingPosition(stops: RideSheetStops, height: number, vy: number, from: RideSheetPosition) {
  const raised = height - stops[from];
  if (vy < -0.45 || raised > 44) return rideSheetStep(from, 1);
  if (vy > 0.45 || raised < -44) return rideSheetStep(from, -1);
  return from;
}
