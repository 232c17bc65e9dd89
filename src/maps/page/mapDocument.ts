import type { MapVendor } from '../../core/buildConfig';
import type { MapMarker, MapPoint, RouteLine } from '../mapPoint';
import { pageLook } from './pageLook';
import { pageScript } from './pageScript';

/** Everything that the page draws; the app pushes it whole. */
export type MapState = {
  markers: readonly MapMarker[];
  route: RouteLine | null;
  center?: MapPoint;
  /** Frame all markers and the route. */
  fit: boolean;
  /** Frame them once for each new value of this. */
  scene?: string;
  /** Height of the sheet over the bottom of the map. */
  bottomInset: number;
};

export type MapPage = {
  token: string;
  /** The page answers under this id only. */
  id: string;
  picker: boolean;
  dark: boolean;
  homeStyle: boolean;
  restrictOptionalTracking: boolean;
};

const libraryPath = '/mapbox-gl-js/';
const version = 'v3.32.0';

export const isMapToken = (token: unknown): token is string =>
  typeof token === 'string' && /^pk\.[\w.-]{20,}$/.test(token);

/** JSON that can stand inside a script: nothing in it ends the script or starts markup. */
export const scriptJson = (value: unknown) =>
  JSON.stringify(value).replace(
    /[<>&\u2028\u2029]/g,
    (character) => `\\u${character.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );

/** The whole web page behind one map view. */
export function mapDocument(page: MapPage, state: MapState, vendor: MapVendor): string {
  if (!isMapToken(page.token)) throw new Error('A public map token is required.');
  const { api, integrity } = vendor;
  const library = `${api}${libraryPath}${version}/mapbox-gl`;
  const checked = (hash?: string) => (hash ? ` integrity="${hash}" crossorigin="anonymous"` : '');
  const style = page.dark && !page.homeStyle ? vendor.styles.dark : vendor.styles.streets;
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no">
<meta http-equiv="Content-Security-Policy" content="${policy(vendor)}">
<title>Map</title>
<link rel="stylesheet" href="${library}.css"${checked(integrity.stylesheet)}>
<script src="${library}.js"${checked(integrity.script)}></script>
<style>${pageLook(page.dark)}</style>
</head>
<body class="${page.homeStyle ? 'home' : ''} ${page.picker ? 'picker' : ''}">
<div id="map"></div>${page.picker ? pin : ''}
<script>(${pageScript})(${scriptJson({ ...page, style, state })});</script>
</body>
</html>`;
}

function policy({ api, tiles, events }: MapVendor): string {
  const library = `${api}${libraryPath}`;
  const data = [
    '/v4/',
    '/raster/v1/',
    '/rasterarrays/v1/',
    '/styles/v1/mapbox/',
    '/fonts/v1/mapbox/',
    '/models/v1/mapbox/',
    libraryPath,
    '/map-sessions/v1',
  ].map((path) => api + path);
  return [
    `default-src 'none'`,
    `script-src 'unsafe-inline' 'wasm-unsafe-eval' ${library} blob:`,
    `style-src 'unsafe-inline' ${library}`,
    `img-src data: blob: ${api} ${tiles}`,
    `connect-src ${data.join(' ')} ${events} ${tiles}`,
    'worker-src blob:',
    `font-src ${api}`,
  ].join('; ');
}

// The tip lies on the middle of the view.
const pin = `
<svg id="pin" aria-hidden="true" width="32" height="44" viewBox="0 0 32 44">
<path d="M16 43C11 34 2 26 2 16a14 14 0 0 1 28 0c0 10-9 18-14 27z" fill="#056bf6" stroke="#fff" stroke-width="2"/>
<circle cx="16" cy="16" r="5" fill="#fff"/>
</svg>`;
