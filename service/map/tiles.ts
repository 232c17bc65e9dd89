/*
 * Cuts the map's data into vector tiles and encodes them. The first call of tile() turns streets,
 * water, parks and places into one cutter per layer, which are kept for later calls; each request
 * then asks every cutter for its part. Most layers go through the library's own index, while the
 * numerous small streets are looked up in a grid of squares and cut directly. Spots on the ground
 * become longitude and latitude before they reach a cutter.
 */
import { GeoJSONVT, geoJSONToTile } from '@maplibre/geojson-vt';
import { fromGeojsonVt, type Feature as TileFeature } from '@maplibre/vt-pbf';
import { landmarks, parks, suburbs } from './gazetteer.ts';
import { type Spot, toPlace } from './ground.ts';
import { streets } from './streets.ts';
import { shores, streams } from './water.ts';

/**
 * The style's source gives the same maximum zoom; the two must change together.
 */
const deepest = 14;
/**
 * Serves twice: small streets appear from this zoom on, and it is also the zoom whose tiles form
 * the grid in cutterBySquare.
 */
const streetsFrom = 12;

type Position = [lng: number, lat: number];
type Shape =
  | { type: 'Point'; coordinates: Position }
  | { type: 'LineString'; coordinates: Position[] }
  | { type: 'Polygon'; coordinates: Position[][] };
type Feature<Geometry = Shape> = { type: 'Feature'; properties: { class?: string }; geometry: Geometry };
type Street = Feature<Extract<Shape, { type: 'LineString' }>>;
type Cut = (z: number, x: number, y: number) => { features: TileFeature[] } | null;

let layers: Record<string, Cut> | undefined;

/** A vector tile under the layer names of the map vendor's streets; cut on demand, since few are ever looked at. */
export function tile(z: number, x: number, y: number): Buffer {
  layers ??= build();
  // A cutter gives null where it has nothing, and such a layer is left out of the tile.
  const cut = Object.entries(layers).flatMap(([name, get]) => {
    const found = get(z, x, y);
    return found ? [[name, found] as const] : [];
  });
  return Buffer.from(fromGeojsonVt(Object.fromEntries(cut), { version: 2, extent: 4096 }));
}

function build(): Record<string, Cut> {
  const { spots, roads, greens } = streets();
  const line = (way: Spot[], properties: object): Street => ({
    type: 'Feature',
    properties,
    geometry: { type: 'LineString', coordinates: way.map(position) },
  });
  const drawn = roads.map(({ name, rank, corners }) =>
    line(
      corners.map((corner) => spots[corner] as Spot),
      { name, class: rank },
    ),
  );
  // Larger roads show from far out and are few enough to index; those of class street go to the
  // grid instead.
  const main = cutter(drawn.filter(({ properties }) => properties.class !== 'street'));
  const small = cutterBySquare(drawn.filter(({ properties }) => properties.class === 'street'));

  // Streams become areas 22 metres wide, 11 to each side, because the style fills the water layer
  // and draws no lines from it.
  return {
    landuse: cutter(greens.map((shore) => area(shore, { class: 'park' }))),
    water: cutter([
      ...shores.map(({ name, shore }) => area(shore, { name })),
      ...streams.map(({ name, way }) => area(banks(way, 11), { name })),
    ]),
    road(z, x, y) {
      // Below zoom 12 a tile covers several squares, so the lookup of a single square in small
      // would not do.
      const tiles = [main(z, x, y), z < streetsFrom ? null : small(z, x, y)].filter((each) => each !== null);
      return { features: tiles.flatMap(({ features }) => features) };
    },
    place_label: cutter(
      suburbs.map(([name, city, lat, lng]) => point(lat, lng, { name, class: 'settlement', city })),
    ),
    poi_label: cutter([
      ...landmarks.map(([name, kind, lat, lng]) => point(lat, lng, { name, class: kind })),
      ...parks.map(([name, , lat, lng]) => point(lat, lng, { name, class: 'park' })),
    ]),
  };
}

function cutter(features: Feature[]): Cut {
  // With indexMaxZoom 0 just the top tile is prepared up front; deeper ones are cut when asked
  // for.
  const index = new GeoJSONVT({ type: 'FeatureCollection', features }, { maxZoom: deepest, indexMaxZoom: 0 });
  return (z, x, y) => index.getTile(z, x, y);
}

/** Tens of thousands of streets are sorted by square first: an index of them all would take a second to build. */
function cutterBySquare(streets: Street[]): Cut {
  const squares = new Map<string, Set<Street>>();
  for (const street of streets) {
    // A street is listed in each square that holds one of its corners, and the set keeps it there
    // once however many corners fall inside.
    for (const [lng, lat] of street.geometry.coordinates) {
      const key = squareOf(lng, lat);
      const known = squares.get(key);
      if (known) known.add(street);
      else squares.set(key, new Set([street]));
    }
  }
  return (z, x, y) => {
    // Finds the square that contains the tile: at zoom 14 the scale is 4, so x 9473 belongs to
    // column 2368.
    const scale = 2 ** (z - streetsFrom);
    const features = [...(squares.get(`${Math.floor(x / scale)}:${Math.floor(y / scale)}`) ?? [])];
    // The square's streets reach beyond the tile, so they are clipped to it.
    return geoJSONToTile({ type: 'FeatureCollection', features }, z, x, y, { clip: true });
  };
}

function squareOf(lng: number, lat: number): string {
  // The usual Web Mercator tile numbering: longitude 0 and latitude 0 give "2048:2048" of 4096
  // squares each way.
  const count = 2 ** streetsFrom;
  const north = Math.asinh(Math.tan((lat * Math.PI) / 180)) / Math.PI;
  return `${Math.floor(((lng + 180) / 360) * count)}:${Math.floor(((1 - north) / 2) * count)}`;
}

const position = (spot: Spot): Position => {
  const { lat, lng } = toPlace(spot);
  return [lng, lat];
};

/**
 * GeoJSON wants a closed ring, so the first point is repeated at the end.
 */
const area = (shore: Spot[], properties: object): Feature => ({
  type: 'Feature',
  properties,
  geometry: { type: 'Polygon', coordinates: [[...shore, shore[0] as Spot].map(position)] },
});

const point = (lat: number, lng: number, properties: object): Feature => ({
  type: 'Feature',
  properties,
  geometry: { type: 'Point', coordinates: [lng, lat] },
});

/** A river as the land between its banks. */
function banks(way: Spot[], half: number): Spot[] {
  const side = (sign: number) =>
    way.map((spot, index): Spot => {
      // The direction at a point runs from its neighbour before to the one after; an end point
      // stands in for the neighbour it lacks.
      const before = way[index - 1] ?? spot;
      const after = way[index + 1] ?? spot;
      const [x, y] = [after[0] - before[0], after[1] - before[1]];
      // Neighbours on the same spot would give length 0 and a division by zero.
      const length = Math.hypot(x, y) || 1;
      return [spot[0] - (sign * half * y) / length, spot[1] + (sign * half * x) / length];
    });
  // The outline goes along one bank and back along the other; without the reverse it would cross
  // itself.
  return [...side(1), ...side(-1).reverse()];
}
