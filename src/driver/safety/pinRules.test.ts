import { validatePins } from './pinRules';

const policy = { configured: true, min_digits: 4, max_digits: 6 };
const rules = 'PIN entries must follow Vuro’s configured numeric PIN rules.';
const mismatch = 'PIN confirmation entries do not match.';

test.each([
  ['1234', '1234', '', '', ''],
  ['', '', '654321', '654321', ''],
  ['123', '123', '', '', rules],
  ['', '', '1234567', '1234567', rules],
  ['12a4', '12a4', '', '', rules],
  ['1234', '1235', '', '', mismatch],
  ['', '1234', '', '', mismatch],
  ['1234', '1234', '1234', '1234', 'Your normal and duress PINs must be different.'],
  ['', '', '', '', 'Enter at least one new PIN.'],
])('the PINs "%s", "%s", "%s" and "%s"', (normal, again, duress, duressAgain, problem) => {
  expect(validatePins(normal, again, duress, duressAgain, policy)).toBe(problem);
});

test.each([
  null,
  { ...policy, configured: false },
  { ...policy, min_digits: 0 },
  { ...policy, max_digits: 3 },
  { ...policy, max_digits: 4.5 },
])('no PIN is saved under the rules %j', (unusable) => {
  expect(validatePins('1234', '1234', '', '', unusable)).toBe('PIN rules are unavailable. Try again later.');
});
