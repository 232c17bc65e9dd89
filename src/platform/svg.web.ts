import type * as phone from './svg';

// A browser draws vectors by itself, and names them alike.
const browser = {
  Svg: 'svg',
  Circle: 'circle',
  Defs: 'defs',
  G: 'g',
  LinearGradient: 'linearGradient',
  Path: 'path',
  Rect: 'rect',
  Stop: 'stop',
} as unknown as typeof phone;

export const { Svg, Circle, Defs, G, LinearGradient, Path, Rect, Stop } = browser;
