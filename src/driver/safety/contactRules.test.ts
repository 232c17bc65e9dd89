import { blankContact, maskedPhone, normalizeZaPhone, validateContact } from './contactRules';

test.each([
  ['072 123 4567', '+27721234567'],
  ['(072) 123-45.67', '+27721234567'],
  ['+27 72 123 4567', '+27721234567'],
  ['011 123 4567', '+27111234567'],
  ['27721234567', null],
  ['+270721234567', null],
  ['072 123 45678', null],
  ['072 123 456', null],
  ['072 123 456O', null],
])('the number %s is sent as %s', (typed, sent) => {
  expect(normalizeZaPhone(typed)).toBe(sent);
});

const good = {
  ...blankContact,
  first_name: ` ${'n'.repeat(80)} `,
  last_name: 'Dlamini',
  relationship: 'Neighbour',
  phone: '072 123 4567',
};

test('a contact says everything that it lacks at once, and may leave out the e-mail address', () => {
  expect(validateContact(good)).toEqual({});
  expect(validateContact({ ...good, first_name: 'n'.repeat(81), email: ' ' })).toEqual({
    first_name: 'Enter a first name (up to 80 characters).',
    email: 'Enter a valid email address or leave it blank.',
  });
  expect(Object.keys(validateContact(blankContact))).toEqual([
    'first_name',
    'last_name',
    'relationship',
    'phone',
  ]);
});

test.each([
  ['a@b.za', true],
  ['a@b.c.d', true],
  ['a@b.c', false],
  ['a@b@c.za', false],
  [`${'a'.repeat(250)}@b.za`, false],
])('the e-mail address %s', (email, valid) => {
  expect('email' in validateContact({ ...good, email })).toBe(!valid);
});

test('lists give away four digits of a number, and none of a short one', () => {
  expect(maskedPhone('+27721234567')).toBe('••• ••• 4567');
  expect(maskedPhone('112')).toBe('Not provided');
});
