import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';

const folder = dirname(createRequire(import.meta.url).resolve('maplibre-gl'));

/**
 * The free library that stands in for the map vendor's, under the vendor's names: the phones' map page runs on it
 * without a change. It takes the vendor's style addresses, worker hook and support test.
 */
export function library(): string {
  const source = readFileSync(join(folder, 'maplibre-gl.js'), 'utf8')
    .replaceAll('maplibregl-', 'mapboxgl-')
    .replace('new Worker(', 'new (self.mapboxgl?.workerClass ?? Worker)(')
    .replace(/^\/\/# sourceMappingURL.*$/m, '');
  return `${source}\n(${dress})(document.currentScript.src);`;
}

export const stylesheet = () =>
  readFileSync(join(folder, 'maplibre-gl.css'), 'utf8').replaceAll('maplibregl-', 'mapboxgl-');

const dress = `(address) => {
  const library = self.maplibregl;
  const address_ = (style, token) => typeof style === 'string'
    ? style.replace('mapbox://styles/', new URL(address).origin + '/styles/v1/') + '?access_token=' + token
    : style;
  class Map extends library.Map {
    constructor({ accessToken, performanceMetricsCollection, style, ...options }) {
      super({ ...options, style: address_(style, accessToken) });
    }
    getSource(name) {
      const source = super.getSource(name);
      return source?.type === 'vector' ? Object.assign(source, { reload: () => this.refreshTiles(name) }) : source;
    }
  }
  self.mapboxgl = Object.assign(Object.create(library), {
    Map,
    workerUrl: library.getWorkerUrl(),
    supported: () => Boolean(document.createElement('canvas').getContext('webgl2')),
  });
}`;
