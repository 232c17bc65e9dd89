import { Refusal } from '../core/refusal.ts';
import { Content, route } from '../core/router.ts';
import { library, stylesheet } from '../map/library.ts';
import { mapStyle } from '../map/style.ts';
import { tile } from '../map/tiles.ts';
import { forUsers } from '../sessions.ts';

const token = 'pk.vuro-local-map-for-development';

export const routes = [
  forUsers('GET', '/v1/mobile/map-config', () => ({ available: true, public_token: token })),

  // From here on the service stands in for the map vendor, under the vendor's paths.
  route('GET', '/mapbox-gl-js/:version/mapbox-gl.js', () => new Content('text/javascript', library())),
  route('GET', '/mapbox-gl-js/:version/mapbox-gl.css', () => new Content('text/css', stylesheet())),
  route('GET', '/styles/v1/mapbox/:style', ({ params, query, origin }) => {
    checkToken(query);
    const style = mapStyle(params.style, origin, token);
    if (!style) throw new Refusal(404, 'NOT_FOUND');
    return new Content('application/json', JSON.stringify(style));
  }),
  route('GET', '/v4/vuro.streets/:z/:x/:file', ({ params, query }) => {
    checkToken(query);
    const [z, x, y] = [Number(params.z), Number(params.x), Number.parseInt(params.file, 10)];
    if (!(z >= 0 && z <= 14 && x >= 0 && x < 2 ** z && y >= 0 && y < 2 ** z))
      throw new Refusal(404, 'NOT_FOUND');
    return new Content('application/x-protobuf', tile(z, x, y), 'public, max-age=3600');
  }),
];

function checkToken(query: URLSearchParams) {
  if (query.get('access_token') !== token) throw new Refusal(401, 'NOT_AUTHORIZED');
}
