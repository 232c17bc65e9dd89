/**
 * Produces the style object from which the map library draws the streets, in a light or a dark
 * look. mapStyle picks a palette by name, describes the single vector source and has layers() fill
 * in the colours, so both looks share the same shapes, widths and zoom levels. The source-layer
 * names and the class values in the filters have to match what the tile code writes, or a layer
 * stays empty without an error.
 */
type Palette = {
  land: string;
  park: string;
  water: string;
  motorway: string;
  motorwayCase: string;
  main: string;
  mainCase: string;
  street: string;
  streetCase: string;
  text: string;
  softText: string;
  halo: string;
};

const daylight: Palette = {
  land: '#f3f1ec',
  park: '#cfe8c3',
  water: '#a9d6ea',
  motorway: '#f8b55f',
  motorwayCase: '#e0913a',
  main: '#fde3a0',
  mainCase: '#e6c877',
  street: '#ffffff',
  streetCase: '#dcd8cf',
  text: '#2f3a4a',
  softText: '#6a7482',
  halo: '#ffffff',
};

/**
 * As in the daylight palette, each Case colour is darker than the road colour it belongs to, which
 * gives the roads a visible edge.
 */
const dark: Palette = {
  land: '#182433',
  park: '#1b3434',
  water: '#0d1a2b',
  motorway: '#6c7f9a',
  motorwayCase: '#101a28',
  main: '#4c5f7b',
  mainCase: '#131e2d',
  street: '#2f3f55',
  streetCase: '#15202f',
  text: '#d5deea',
  softText: '#93a3b8',
  halo: '#101a28',
};

const palettes: Record<string, Palette> = { 'streets-v12': daylight, 'dark-v11': dark };

/** The look of the map under the vendor's style names; its layers carry the names that the home palette looks for. */
export function mapStyle(name: string, origin: string, token: string): object | undefined {
  // An unknown style name gives undefined, which the caller has to handle.
  const palette = palettes[name];
  if (!palette) return undefined;
  // The centre is longitude before latitude. Tiles end at zoom 14, the same depth the tile code
  // cuts to; closer in, the library enlarges those. The bounds keep it from asking for tiles
  // outside the area.
  return {
    version: 8,
    name,
    center: [28.1881, -25.7479],
    zoom: 11,
    // Without glyphs from a server the library draws its letters with the fonts of the browser.
    sources: {
      composite: {
        type: 'vector',
        tiles: [`${origin}/v4/vuro.streets/{z}/{x}/{y}.vector.pbf?access_token=${token}`],
        minzoom: 6,
        maxzoom: 14,
        bounds: [27.6, -26.5, 28.7, -25.3],
      },
    },
    layers: layers(palette),
  };
}

/**
 * Grows a value between stops on a curve with base 1.5, slowly at first and then faster. Between
 * [13, 1.6] and [15, 7], zoom 14 gives 1.6 + 0.4 * 5.4 = 3.76. The stops must be in rising order
 * of zoom; text sizes use this too.
 */
const width = (...stops: [zoom: number, width: number][]) => [
  'interpolate',
  ['exponential', 1.5],
  ['zoom'],
  ...stops.flat(),
];

function layers(colour: Palette): object[] {
  // Has no filter, so it paints every shape of its source layer.
  const fill = (id: string, of: string, color: string) => ({
    id,
    type: 'fill',
    source: 'composite',
    'source-layer': of,
    paint: { 'fill-color': color },
  });
  // The class list is wrapped in "literal" because the library would otherwise read the array as
  // an expression.
  const road = (id: string, classes: string[], color: string, lineWidth: unknown, minzoom: number) => ({
    id,
    type: 'line',
    source: 'composite',
    'source-layer': 'road',
    minzoom,
    filter: ['in', ['get', 'class'], ['literal', classes]],
    layout: { 'line-cap': 'round', 'line-join': 'round' },
    paint: { 'line-color': color, 'line-width': lineWidth },
  });
  // The given layout is spread last, so a label can replace the defaults, as the bold ones do with
  // text-font.
  const label = (
    id: string,
    of: string,
    filter: unknown,
    layout: object,
    color: string,
    minzoom: number,
  ) => ({
    id,
    type: 'symbol',
    source: 'composite',
    'source-layer': of,
    minzoom,
    filter,
    layout: { 'text-field': ['get', 'name'], 'text-font': ['Arial'], 'text-max-width': 8, ...layout },
    paint: { 'text-color': color, 'text-halo-color': colour.halo, 'text-halo-width': 1.4 },
  });
  const is = (...classes: string[]) => ['in', ['get', 'class'], ['literal', classes]];

  // Casing and road take the same class list, so no road gets one without the other.
  const street = ['street'];
  const tertiary = ['tertiary'];
  const main = ['primary', 'secondary'];
  const motorway = ['motorway'];
  // Layers are painted in this order. The casings of streets, tertiary and main roads all come
  // before their fills, so crossings run together without an edge across them; motorways follow
  // with their own casing and so pass over the rest. A casing is wider than its road: 7 against
  // 5.5 for a street at zoom 15 leaves 0.75 on each side. The settlement-major label ends at zoom
  // 11, where the subdivision labels begin.
  return [
    { id: 'land', type: 'background', paint: { 'background-color': colour.land } },
    fill('landuse', 'landuse', colour.park),
    fill('water', 'water', colour.water),
    road('road-street-case', street, colour.streetCase, width([13, 1.6], [15, 7], [18, 30]), 13),
    road('road-tertiary-case', tertiary, colour.streetCase, width([11, 1], [13, 4], [15, 10], [18, 40]), 11),
    road('road-primary-case', main, colour.mainCase, width([9, 1], [13, 6], [15, 14], [18, 52]), 9),
    road('road-street', street, colour.street, width([12, 0.5], [13, 1.4], [15, 5.5], [18, 26]), 12),
    road('road-tertiary', tertiary, colour.street, width([11, 0.6], [13, 2.8], [15, 8], [18, 36]), 11),
    road('road-primary', main, colour.main, width([8, 0.6], [13, 4.2], [15, 11.5], [18, 47]), 8),
    road(
      'road-motorway-case',
      motorway,
      colour.motorwayCase,
      width([8, 2], [13, 8.5], [15, 18], [18, 64]),
      7,
    ),
    road(
      'road-motorway',
      motorway,
      colour.motorway,
      width([6, 0.8], [8, 1.4], [13, 6.5], [15, 15], [18, 58]),
      6,
    ),
    label(
      'road-label',
      'road',
      is('primary', 'secondary', 'tertiary', 'street'),
      { 'symbol-placement': 'line', 'text-size': width([13, 9], [18, 14]), 'symbol-spacing': 320 },
      colour.softText,
      13,
    ),
    label(
      'road-number-label',
      'road',
      is('motorway'),
      { 'symbol-placement': 'line', 'text-size': 12, 'text-font': ['Arial Bold'], 'symbol-spacing': 260 },
      colour.text,
      9,
    ),
    label('poi-label', 'poi_label', ['has', 'name'], { 'text-size': 11 }, colour.softText, 13.5),
    label(
      'settlement-subdivision-label',
      'place_label',
      is('settlement'),
      { 'text-size': width([11, 10], [15, 15]), 'text-font': ['Arial Bold'] },
      colour.text,
      11,
    ),
    {
      ...label('settlement-major-label', 'place_label', is('city'), { 'text-size': 16 }, colour.text, 6),
      maxzoom: 11,
    },
  ];
}
