export const mapErrors = {
  TOKEN_401: 'Map access was rejected. VURO needs to check its public map token.',
  TOKEN_403: 'Map access is restricted. VURO needs to check the token permissions and URL restrictions.',
  STYLE_404: 'A required map resource could not be found.',
  WEBGL_UNAVAILABLE: 'This Android WebView cannot draw the map. Update Android System WebView and Chrome.',
  CONTEXT_LOST: 'The map renderer stopped. Tap Retry map.',
  WORKER_FAILED: 'The map data worker stopped. Tap Retry map.',
  CSP_BLOCKED: 'The map security policy blocked a required resource.',
  LIBRARY_UNAVAILABLE: 'The map library did not load. Check the internet connection.',
  MAP_TIMEOUT: 'The map is taking too long to load. Check the internet connection.',
  MAP_NETWORK: 'The map connection was interrupted. Check the internet connection.',
  WEBVIEW_LOAD: 'The map view could not load. Tap Retry map.',
} as const;

export type MapErrorCode = keyof typeof mapErrors;

export function mapErrorCode(code: unknown): MapErrorCode {
  return typeof code === 'string' && Object.hasOwn(mapErrors, code) ? (code as MapErrorCode) : 'MAP_NETWORK';
}
