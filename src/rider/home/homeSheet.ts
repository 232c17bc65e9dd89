import { nearestStop } from '../../ui/sheetStops';

/** Where the home's sheet rests, from the lowest to the highest. */
export type HomePosition = 'map' | 'home' | 'explore';
/** How much of the sheet shows at each position. */
export type HomeStops = Readonly<Record<HomePosition, number>>;

/** The height of the sheet's handle. */
export const homeHandle = 44;

/**
 * How much of the sheet shows. `cards`: how many lie in it, such as parcels. For a `notice` of this height it rises as
 * long as enough of the map stays.
 */
export function homeStops(
  height: number,
  headerBottom: number,
  fontScale = 1,
  { cards = 0, notice = 0 } = {},
): HomeStops {
  const explore = Math.max(110, Math.max(240, height) - headerBottom);
  const content = (192 + 134 * cards) * Math.min(fontScale, 1.8) + 44;
  const noticed = Math.max(content, Math.min(content + notice, explore * 0.7));
  return { map: homeHandle, home: Math.max(76, Math.min(explore - 24, noticed)), explore };
}

/** Where a released sheet comes to rest; velocity in points per ms, downward positive. */
export const snapHome = (visible: number, velocity: number, stops: HomeStops): HomePosition =>
  nearestStop(stops, visible, velocity);

/** One step up or down, for those who don't drag. */
export function moveHome(position: HomePosition, direction: 'up' | 'down'): HomePosition {
  if (direction === 'up') return position === 'map' ? 'home' : 'explore';
  return position === 'explore' ? 'home' : 'map';
}
