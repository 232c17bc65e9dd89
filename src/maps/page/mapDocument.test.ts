import { mapDocument, scriptJson } from './mapDocument';

const page = {
  token: `pk.${'a'.repeat(20)}`,
  id: 'vuro-map-1-0-light',
  picker: false,
  dark: false,
  homeStyle: false,
  restrictOptionalTracking: true,
};
const state = { markers: [], route: null, fit: true, bottomInset: 0 };
const vendor = {
  api: 'https://maps.test',
  tiles: 'https://*.tiles.test',
  events: 'https://events.test',
  styles: { streets: 'streets', dark: 'dark' },
  integrity: {},
};

test.each([
  '',
  `sk.${'a'.repeat(20)}`,
  `pk.${'a'.repeat(19)}`,
  `pk.${'a'.repeat(20)} `,
  `pk.${'a'.repeat(20)}+`,
  `pk.${'a'.repeat(20)}\n`,
])('%j is no public token', (token) => {
  expect(() => mapDocument({ ...page, token }, state, vendor)).toThrow('A public map token is required.');
});

test('what comes from outside cannot end the script', () => {
  const value = { label: '</script><!--&\u2028\u2029' };
  expect(scriptJson(value)).not.toMatch(/[<>&\u2028\u2029]/);
  expect(JSON.parse(scriptJson(value))).toEqual(value);
});

test('the library is checked as soon as its hashes are known', () => {
  expect(mapDocument(page, state, vendor)).not.toContain('integrity');
  const checked = mapDocument(page, state, {
    ...vendor,
    integrity: { script: 'sha384-a', stylesheet: 'sha384-b' },
  });
  expect(checked).toContain('mapbox-gl.js" integrity="sha384-a" crossorigin="anonymous"');
  expect(checked).toContain('mapbox-gl.css" integrity="sha384-b" crossorigin="anonymous"');
});
