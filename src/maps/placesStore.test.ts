import { createPlacesStore } from './placesStore';

const point = { lat: -25.7, lng: 28.1, address: ' 12 Church Street ' };
const favourite = { kind: 'favourite' as const, name: ' Gym ', point };

function setup() {
  const saved = new Map<string, string>();
  let ids = 0;
  const store = createPlacesStore({
    read: async (key) => saved.get(key) ?? null,
    write: async (key, value) => void (value === null ? saved.delete(key) : saved.set(key, value)),
    newId: () => `id-${++ids}`,
  });
  return { saved, store };
}

test('places are kept trimmed, in order, and removed for good', async () => {
  const { saved, store } = setup();
  const heard = jest.fn();
  store.subscribe('u1', heard);
  const first = await store.save('u1', favourite);
  const second = await store.save('u1', { ...favourite, kind: 'home', name: 'Home' });
  expect(first).toMatchObject({ name: 'Gym', point: { address: '12 Church Street' } });
  expect(await store.list('u1')).toEqual([first, second]);
  expect(await store.list('u2')).toEqual([]);
  await store.remove('u1', first.id);
  await expect(store.remove('u1', first.id)).rejects.toThrow('This place has already been removed.');
  expect(await store.list('u1')).toEqual([second]);
  expect(saved.size).toBe(2);
  expect(heard).toHaveBeenCalledTimes(3);
});

test('two saves at once make neither a second home nor a thirteenth place', async () => {
  const { store } = setup();
  const home = { ...favourite, kind: 'home' as const };
  const homes = await Promise.allSettled([store.save('u1', home), store.save('u1', home)]);
  expect(homes.map(({ status }) => status)).toEqual(['fulfilled', 'rejected']);
  const more = await Promise.allSettled(Array.from({ length: 12 }, () => store.save('u1', favourite)));
  expect(more.at(-1)).toMatchObject({ reason: new Error('You can save up to 12 places on this phone.') });
  const [edited] = await store.list('u1');
  await store.save('u1', { ...favourite, ...edited, name: 'Still fits' });
  expect(await store.list('u1')).toHaveLength(12);
});

test.each([
  [{ name: 'x'.repeat(51) }, 'Confirm a location and a name of up to 50 characters.'],
  [{ point: { ...point, lat: 91 } }, 'Confirm a location and a name of up to 50 characters.'],
  [{ id: 'gone' }, 'This place changed. Refresh before editing it.'],
  [{ point: { ...point, address: '\u0001'.repeat(400) } }, 'Use a shorter place name or address.'],
])('a place with %j is refused', async (flaw, text) => {
  await expect(setup().store.save('u1', { ...favourite, ...flaw })).rejects.toThrow(text);
});

test('a phone that refuses to write leaves the places as they were, and says so in plain words', async () => {
  const { saved, store } = setup();
  const place = await store.save('u1', favourite);
  const refuse = jest.spyOn(saved, 'set').mockImplementation(() => {
    throw new Error('KeyStoreException');
  });
  await expect(store.save('u1', favourite)).rejects.toThrow('Could not save this place.');
  await expect(store.remove('u1', place.id)).rejects.toThrow('Could not remove this place.');
  refuse.mockRestore();
  expect(await store.list('u1')).toEqual([place]);
});

test('a damaged record is left out, a damaged list is told', async () => {
  const { saved, store } = setup();
  const place = await store.save('u1', favourite);
  await store.save('u1', favourite);
  saved.set(`vuro.rider.places.u1.v1.${place.id}`, '{"id":"id-1"}');
  expect(await store.list('u1')).toHaveLength(1);
  saved.set('vuro.rider.places.u1.v1', '["id-1","id-1"]');
  await expect(store.list('u1')).rejects.toThrow('Saved places could not be read.');
  await expect(store.list('')).rejects.toThrow('Sign in to manage saved places.');
});
