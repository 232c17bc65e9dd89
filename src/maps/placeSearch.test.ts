import { placesNear } from './placeSearch';

test('nobody is offered a ride to where they stand', async () => {
  const place = (name: string, longitude: number) => ({
    properties: { mapbox_id: name, name, coordinates: { latitude: -25.7463, longitude } },
    geometry: { type: 'Point', coordinates: [longitude, -25.7463] },
  });
  const features = [place('Church Square', 28.1881), place('State Theatre', 28.1921)];
  jest
    .spyOn(globalThis, 'fetch')
    .mockResolvedValue({ ok: true, json: async () => ({ features }) } as Response);
  const near = await placesNear('token', { lat: -25.74631, lng: 28.18812 });
  expect(near.map(({ name }) => name)).toEqual(['State Theatre']);
});
