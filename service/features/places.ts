import { Refusal } from '../core/refusal.ts';
import { route } from '../core/router.ts';
import { centre } from '../map/ground.ts';
import { addressAt, type Found, nearby, placeById, position, search, whole } from '../map/places.ts';
import { checkToken } from '../map/token.ts';

/** "longitude,latitude", as the search service takes the place to look around. */
function proximity(query: URLSearchParams) {
  const [lng, lat] = (query.get('proximity') ?? '').split(',').map(Number);
  return lat && lng ? { lat, lng } : centre;
}

const around = ({ district, city }: Found) => [...new Set([district, city])].join(', ');

const details = (place: Found) => ({
  mapbox_id: place.id,
  name: place.name,
  place_formatted: around(place),
  full_address: whole(place),
  maki: place.kind,
  poi_category: [place.kind],
});

function feature(place: Found) {
  const { lat, lng } = position(place);
  return {
    type: 'Feature',
    geometry: { type: 'Point', coordinates: [lng, lat] },
    properties: { ...details(place), coordinates: { latitude: lat, longitude: lng } },
  };
}

export const routes = [
  // The map vendor's place search.
  route('GET', '/search/searchbox/v1/suggest', ({ query }) => {
    checkToken(query);
    const places = search(query.get('q') ?? '', proximity(query), Number(query.get('limit')) || 8);
    return { suggestions: places.map(details) };
  }),
  route('GET', '/search/searchbox/v1/retrieve/:id', ({ params, query }) => {
    checkToken(query);
    const place = placeById(params.id);
    if (!place) throw new Refusal(404, 'NOT_FOUND');
    return { type: 'FeatureCollection', features: [feature(place)] };
  }),
  route('GET', '/search/searchbox/v1/reverse', ({ query }) => {
    checkToken(query);
    const here = { lat: Number(query.get('latitude')), lng: Number(query.get('longitude')) };
    const places = nearby(here, Number(query.get('limit')) || 5);
    return { type: 'FeatureCollection', features: places.map(feature) };
  }),

  // What a phone brings itself and a browser lacks: the geocoder.
  route('GET', '/local/geocoder', ({ query }) => ({
    positions: search(query.get('text') ?? '', centre, 8).map(position),
  })),
  route('GET', '/local/geocoder/reverse', ({ query }) => {
    const address = addressAt({ lat: Number(query.get('lat')), lng: Number(query.get('lng')) });
    return { addresses: address ? [address] : [] };
  }),
];
