import * as v from 'valibot';
import { type Offer, offerSchema } from './offer';
import { belongsTo, offerMapSchema, offerPicture } from './offerMap';
import {
  distanceLabel,
  durationLabel,
  liveOffers,
  musicLabel,
  offerToShow,
  secondsLeft,
  shareLeft,
} from './offerRules';

const now = Date.parse('2026-03-01T10:00:00Z');
const at = (seconds: number) => new Date(now + seconds * 1000).toISOString();
const offer = (more: object = {}): Offer =>
  v.parse(offerSchema, { id: 'o1', job_id: 'j1', expires_at: at(20), ...more });

test('an offer can be answered whatever else is odd about it', () => {
  expect(offer({ pickup: null, money: 'R10', trip: { stops: 'two', assisted: 1 } })).toMatchObject({
    pickup: {},
    money: {},
    trip: { stops: [], assisted: undefined },
  });
  expect(() => offer({ expires_at: null })).toThrow();
});

test('only offers that are not over can be answered', () => {
  const offers = [at(0), at(0.2), 'soon'].map((expires_at) => ({ expires_at }));
  expect(liveOffers(offers, now)).toEqual([offers[1]]);
});

test.each([
  ['the first', null, [], 'a'],
  ['the one that shows, though another comes first', 'b', [], 'b'],
  ['the one called back, though it was put aside', 'b', ['a', 'b'], 'b'],
  ['the next once the shown one is over', 'gone', ['a'], 'b'],
  ['none when all are put aside', null, ['a', 'b'], undefined],
])('of two offers, the driver sees %s', (_, shown, aside, id) => {
  expect(offerToShow([{ id: 'a' }, { id: 'b' }], shown, new Set(aside))?.id).toBe(id);
});

test.each([
  [{ offered_at: at(-10), expires_at: at(30) }, 30, 0.75],
  [{ offered_at: at(-30), expires_at: at(0.2) }, 1, 0.2 / 30.2],
  [{ offered_at: at(-30), expires_at: at(-1) }, 0, 0],
  [{ offered_at: null, expires_at: at(10) }, 10, 1],
  [{ offered_at: at(10), expires_at: at(10) }, 10, 1],
])('of %j, %s seconds and the share %s are left', (window, seconds, share) => {
  expect(secondsLeft(window, now)).toBe(seconds);
  expect(shareLeft(window, now)).toBeCloseTo(share);
});

test('distances and times read as drivers say them', () => {
  expect([0, 1849, -1, null].map(distanceLabel)).toEqual(['0.0 km', '1.8 km', 'Unavailable', 'Unavailable']);
  expect([59, 60, 61, 121, undefined].map(durationLabel)).toEqual([
    '<1 min',
    '1 min',
    '2 min',
    '3 min',
    'Unavailable',
  ]);
});

test.each([
  ['NO_MUSIC', null, 'Music off'],
  ['MUSIC_REQUEST', ' Soft amapiano ', 'Soft amapiano'],
  ['MUSIC_REQUEST', ' ', 'Music requested'],
  ['RADIO', 'Jazz', 'No preference supplied'],
])('music %s with the words %j reads %s', (audio_preference, music_request, label) => {
  expect(musicLabel({ ...offer().trip, audio_preference, music_request })).toBe(label);
});

test('a map counts only for its own offer, and only for as long as it holds', () => {
  const map = v.parse(offerMapSchema, {
    offer_id: 'o1',
    job_id: 'j1',
    expires_at: at(5),
    destination: { lat: -25.7, lng: 28.2 },
    stops: [{ lat: -25.8, lng: 28.2 }, { lat: 'south' }],
    route: { geometry: 'none' },
  });
  expect(belongsTo(map, offer(), now)).toBe(true);
  expect(belongsTo(map, offer(), now + 5000)).toBe(false);
  expect(belongsTo(map, offer({ job_id: 'j2' }), now)).toBe(false);
  expect(offerPicture(offer(), map).markers.map(({ label }) => label)).toEqual([
    'Pickup',
    'Destination',
    'Stop 1',
  ]);
  expect(offerPicture(offer(), null)).toMatchObject({ markers: [{ label: 'Pickup' }], route: null });
});
