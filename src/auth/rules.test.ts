import { authMessage } from './authMessage';
import { cleanCode, codeComplete, editEmailCode } from './emailCode';
import { pendingEmail } from './rider/emailDraft';
import {
  loginErrors,
  normalizeMobile,
  type RiderAuthForm,
  registrationErrors,
  resendDelay,
  resendSeconds,
  validEmail,
} from './rules';

const form: RiderAuthForm = {
  fullName: '  Thandi   Nkosi ',
  mobile: '082 123 4567',
  declaredGender: 'FEMALE',
  email: ' Thandi@Example.com ',
  password: ' pass ',
  confirmPassword: ' pass ',
};

test.each([
  ['082 123 4567', '+27821234567'],
  ['(082) 123-4567', '+27821234567'],
  ['82.123.4567', '+27821234567'],
  ['+27 82 123 4567', '+27821234567'],
  ['27 82 123 4567', null],
  ['+27 (0) 82 123 4567', null],
  ['052 123 4567', null],
  ['082 123 45678', null],
  ['', null],
])('the mobile number "%s" is read as %s', (typed, number) => {
  expect(normalizeMobile(typed)).toBe(number);
});

test.each([
  ['a@b.c', true],
  [' A@B.co.za ', true],
  ['a@b', false],
  ['a@.b', false],
  ['a@b.', false],
  ['a@b@c.d', false],
  ['a b@c.d', false],
])('the e-mail address "%s" is valid: %s', (typed, valid) => {
  expect(validEmail(typed)).toBe(valid);
});

test('an e-mail address has at most 254 characters', () => {
  expect([250, 251].map((length) => validEmail(`${'a'.repeat(length)}@b.c`))).toEqual([true, false]);
});

test.each<[string, Partial<RiderAuthForm>, object]>([
  ['a good form', {}, {}],
  ['one name', { fullName: 'Thandi' }, { fullName: 'Enter your first name and surname.' }],
  [
    'a name too long',
    { fullName: `${'a'.repeat(80)} ${'b'.repeat(80)}` },
    { fullName: 'Enter your first name and surname.' },
  ],
  [
    'a name with a control character',
    { fullName: 'Thandi N\u0001' },
    { fullName: 'Enter your first name and surname.' },
  ],
  [
    'a short password',
    { password: '12345', confirmPassword: '12345' },
    { password: 'Use at least 6 characters.' },
  ],
  [
    'a long password and another confirmation',
    { password: 'x'.repeat(257), confirmPassword: 'y' },
    { password: 'Use no more than 256 characters.', confirmPassword: 'Passwords do not match.' },
  ],
  [
    'nothing typed',
    { fullName: '', mobile: ' ', declaredGender: '', email: ' ', password: '', confirmPassword: '' },
    {
      fullName: 'Enter your first name and surname.',
      mobile: 'Enter your mobile number',
      declaredGender: 'Select Male or Female.',
      email: 'Enter your email address',
      password: 'Create your password',
      confirmPassword: 'Confirm your password',
    },
  ],
])('registration with %s', (_, typed, errors) => {
  expect(registrationErrors({ ...form, ...typed })).toEqual(errors);
});

test('a log-in needs an address and any password, spaces too', () => {
  expect(loginErrors('a@b.c', '  ')).toEqual({});
  expect(loginErrors('', '')).toEqual({
    email: 'Enter a valid email address.',
    password: 'Enter your password.',
  });
});

test('only six digits and nothing else are a code', () => {
  expect(cleanCode('12-34 56 78')).toBe('123456');
  expect(['123456', '12345 ', '1234567', ''].map(codeComplete)).toEqual([true, false, false, false]);
});

test.each([
  ['a pasted line', '12', '1Your code: 654 321.2', [1, 1], '654321', 6],
  ['a digit deleted from the middle', '123', '13', [1, 2], '13', 1],
  ['a digit replaced', '123', '193', [1, 2], '193', 2],
  ['two digits typed at once', '1', '145', [1, 1], '145', 3],
  ['more digits than fit', '12345', '1234567', [5, 5], '123456', 6],
] as const)('%s', (_, previous, next, [start, end], value, cursor) => {
  expect(editEmailCode(previous, next, { start, end })).toEqual({ value, cursor });
});

test('the wait for a new code is taken from 30 to 300 seconds', () => {
  expect([300, 301, 29.9, 30.2, '45', undefined, null, 'soon'].map((value) => resendDelay(value))).toEqual([
    300, 60, 60, 31, 45, 60, 60, 60,
  ]);
  expect(resendDelay(undefined, 90)).toBe(90);
  expect([resendSeconds(5, 5), resendSeconds(4, 5), resendSeconds(6, 5)]).toEqual([0, 0, 1]);
});

test('a waiting registration is taken up within a day, and only when it is whole', () => {
  jest.useFakeTimers({ now: 1e12 });
  const { password, confirmPassword, ...typed } = form;
  const draft = { ...typed, sentAt: 1e12, resendAt: 0 };
  expect(pendingEmail({ ...draft, password })).toEqual({ ...draft, email: 'thandi@example.com' });
  expect(pendingEmail({ ...draft, sentAt: 1e12 + 60_000 })).not.toBeNull();
  expect(pendingEmail({ ...draft, sentAt: 1e12 - 86_400_000 })).not.toBeNull();
  for (const wrong of [
    { sentAt: 1e12 + 60_001 },
    { sentAt: 1e12 - 86_400_001 },
    { sentAt: String(1e12) },
    { declaredGender: '' },
    { email: 'thandi' },
    { mobile: undefined },
  ])
    expect(pendingEmail({ ...draft, ...wrong })).toBeNull();
  expect(pendingEmail(null)).toBeNull();
});

test('a known code has its own text, and an unknown one says whether to check first', () => {
  expect(authMessage('INVALID_LOGIN', true)).toBe('Email or password is incorrect.');
  expect(authMessage('REQUEST_FAILED')).toContain('We couldn’t finish that request.');
  expect(authMessage('constructor', true)).toContain('Please check before trying again.');
});
