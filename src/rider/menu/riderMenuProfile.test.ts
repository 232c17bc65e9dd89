import { cleanRiderMenuProfile, menuRatingLabel, riderMenuRating } from './riderMenuProfile';

const photo = 'https://own.files.test/1.jpg';
const account = {
  ok: true,
  user: { id: 'u1' },
  roles: ['RIDER'],
  profile: { display_name: ' Thandi ', profile_photo_url: photo, profile_photo_added: true },
  reputation: { rating_count: 0 },
};
const profile = (fields: object) => ({ ...account, profile: { ...account.profile, ...fields } });

test('the menu shows the account’s name, photo and rating', () => {
  expect(cleanRiderMenuProfile(account, 'u1')).toEqual({
    owner: 'u1',
    name: 'Thandi',
    photo,
    rating: { state: 'UNRATED', count: 0 },
  });
});

test.each([
  ['of another user', { ...account, user: { id: 'u2' } }],
  ['of a driver only', { ...account, roles: ['DRIVER'] }],
  ['not marked as good', { ...account, ok: 1 }],
  ['without a profile', { ...account, profile: undefined }],
  ['with a list for a profile', { ...account, profile: [] }],
  ['that is nothing', null],
])('an account %s is refused', (_, answer) => {
  expect(() => cleanRiderMenuProfile(answer, 'u1')).toThrow('Account could not be confirmed');
});

test.each([
  ['blank', { display_name: '  ', first_name: 'Lerato' }, 'Lerato'],
  ['missing', { display_name: null }, 'Your account'],
  ['too long', { display_name: 'x'.repeat(200) }, 'x'.repeat(160)],
])('a display name that is %s', (_, fields, name) => {
  expect(cleanRiderMenuProfile(profile(fields), 'u1').name).toBe(name);
});

test.each([
  ['neither added nor verified', { profile_photo_added: false }, undefined, null],
  ['marked by odd values', { profile_photo_added: 1 }, { profile_photo_verified: 'yes' }, null],
  ['verified', { profile_photo_added: false }, { profile_photo_verified: true }, photo],
  ['elsewhere', { profile_photo_url: 'https://other.files.test/1.jpg' }, undefined, null],
  ['at an endless address', { profile_photo_url: `${photo}?${'x'.repeat(8192)}` }, undefined, null],
])('a photo that is %s', (_, fields, verification, shown) => {
  expect(cleanRiderMenuProfile({ ...profile(fields), verification }, 'u1').photo).toBe(shown);
});

test.each([
  [{ rating_count: 12, public_rating: '4.75' }, '4.8 / 5'],
  [{ rating_count: '3.0', public_rating: 4.25 }, '4.3 / 5'],
  [{ public_rating: 4.6 }, '4.6 / 5'],
  [{ rating_count: 0, public_rating: 4.6 }, 'Not rated yet'],
  [{ rating_count: '3.5', public_rating: 4.6 }, 'Rating unavailable'],
  [{ rating_count: -1, public_rating: 4.6 }, 'Rating unavailable'],
  [{ rating_count: 3, public_rating: '4,6' }, 'Rating unavailable'],
  [{ rating_count: 3, public_rating: 5.5 }, 'Rating unavailable'],
  [[], 'Rating unavailable'],
])('the reputation %j reads "%s"', (reputation, label) => {
  expect(menuRatingLabel(riderMenuRating(reputation))).toBe(label);
});
