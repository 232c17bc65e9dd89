/** Where the home's sheet rests, from the lowest to the highest. */
export type HomeSheetPosition = 'immersive' | 'collapsed' | 'expanded';
/** How much of the sheet shows at each position. */
export type HomeStops = Readonly<Record<HomeSheetPosition, number>>;

/** `content`: what has to show below the controls while the sheet is collapsed. It rises for it as far as the map can spare. */
export function homeStops(height: number, header: number, content = 0): HomeStops {
  const expanded = Math.max(245, height - Math.max(header + 12, 82));
  const collapsed = Math.min(expanded - 72, Math.max(252, 104 + content));
  return { immersive: Math.min(104, collapsed - 60), collapsed, expanded };
}

/** Where a released sheet comes to rest; `dy` in points and `vy` in points per ms, downward positive. */
export function homeSnap(
  stops: HomeStops,
  from: HomeSheetPosition,
  dy: number,
  vy: number,
): HomeSheetPosition {
  const aim = stops[from] - dy - vy * 65;
  const far = (position: HomeSheetPosition) => Math.abs(stops[position] - aim);
  // Of two that are equally near, the middle one.
  return (['immersive', 'expanded'] as const).reduce<HomeSheetPosition>(
    (best, next) => (far(next) < far(best) ? next : best),
    'collapsed',
  );
}

/** What a tap on the handle does. */
export const nextPosition = {
  immersive: 'collapsed',
  collapsed: 'expanded',
  expanded: 'collapsed',
} as const satisfies Record<HomeSheetPosition, HomeSheetPosition>;
