import {
  birthDate,
  driverFormErrors,
  emptyForm,
  givenNames,
  normalizedSaMobile,
  referralCode,
} from './driverForm';

const form = {
  ...emptyForm,
  names: ' Alpha   Beta ',
  lastName: 'Gamma',
  dob: '12 / 03 / 1990',
  displayName: 'beta',
  mobile: '82 123 4567',
  email: 'alpha@example.com',
  password: ' pass ',
  confirmPassword: ' pass ',
  city: 'DURBAN',
};

const tomorrow = new Date(Date.now() + 86_400_000).toISOString().slice(0, 10).split('-').reverse().join('');

test.each([
  ['120', '12 / 0', ''],
  ['120319901', '12 / 03 / 1990', '1990-03-12'],
  ['1 / 03 / 1990', '1 / 03 / 1990', ''],
  ['12 /  / 1990', '12 /  / 1990', ''],
  ['12 / 03 / ', '12 / 03', ''],
  ['29 / 02 / 2000', '29 / 02 / 2000', '2000-02-29'],
  ['29021900', '29 / 02 / 1900', ''],
  ['31022000', '31 / 02 / 2000', ''],
  ['31121899', '31 / 12 / 1899', ''],
  [tomorrow, expect.any(String), ''],
])('the date "%s" reads %s and is sent as "%s"', (typed, display, iso) => {
  expect(birthDate(typed)).toEqual({ display, iso });
});

test.each([
  ['012 345 6789', '+27123456789'],
  ['12 345 6789', '+27123456789'],
  ['+27 12 345 6789', '+27123456789'],
  ['1123456789', ''],
  ['270123456789', ''],
])('the mobile number "%s" is sent as "%s"', (typed, number) => {
  expect(normalizedSaMobile(typed)).toBe(number);
});

test('names are split as they stand on the ID', () => {
  expect(givenNames(' Alpha  Beta   Delta')).toEqual({ first: 'Alpha', middle: 'Beta Delta' });
  expect(givenNames('Alpha')).toEqual({ first: 'Alpha', middle: null });
});

test('a referral code is capitals and digits', () => {
  expect(referralCode('vuro-ab12 cd')).toBe('VUROAB12CD');
  expect(referralCode('a'.repeat(20))).toHaveLength(14);
});

test.each<[string, Partial<typeof form>, object]>([
  ['a good form', {}, {}],
  ['the surname in capitals as display name', { displayName: 'GAMMA ' }, {}],
  [
    'two names as display name',
    { displayName: 'Alpha Beta' },
    { displayName: 'Display Name must be one of your legal names.' },
  ],
  [
    'a short password',
    { password: 'pass', confirmPassword: 'pass' },
    { password: 'Use between 6 and 256 characters.' },
  ],
])('%s', (_, change, errors) => {
  expect(driverFormErrors({ ...form, ...change }, true)).toEqual(errors);
});

test('an empty form says everything at once', () => {
  expect(Object.keys(driverFormErrors(emptyForm, false)).sort()).toEqual(
    ['selfie', 'names', 'lastName', 'dob', 'displayName', 'mobile', 'email', 'password', 'city'].sort(),
  );
});
