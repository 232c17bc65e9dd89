export type SheetPosition = 'map' | 'half' | 'full';
/** How much of the sheet shows at each stop; the three always rise. */
export type SheetStops = Readonly<Record<SheetPosition, number>>;

export function sheetStops(viewHeight: number, collapsedHeight = 120, headerSpace = 72): SheetStops {
  const height = Number.isFinite(viewHeight) ? Math.max(280, viewHeight) : 700;
  const full = Math.max(collapsedHeight + 60, height - headerSpace);
  const half = Math.min(full - 24, Math.max(collapsedHeight + 32, Math.round(height * 0.5)));
  return { map: Math.min(collapsedHeight, full), half, full };
}

/** Where a released sheet comes to rest, of rising stops; velocity in points per ms, downward positive. */
export function nearestStop<P extends string>(
  stops: Readonly<Record<P, number>>,
  released: number,
  velocity: number,
): P {
  const aim = released - velocity * 100;
  const far = (position: P) => Math.abs(stops[position] - aim);
  // Of two that are equally near, the lower one.
  return (Object.keys(stops) as P[]).reduce((best, next) => (far(next) < far(best) ? next : best));
}

export const nearestSheet = (
  viewHeight: number,
  released: number,
  velocity = 0,
  collapsedHeight = 120,
  headerSpace = 72,
): SheetPosition => nearestStop(sheetStops(viewHeight, collapsedHeight, headerSpace), released, velocity);
