/*
 * Checks the text that errorMessage gives for each kind of thrown value. One shared body compares
 * every row's value with its exact text. ApiError instances go by their code, other errors by
 * whether they carry a string code, and anything else gets a general text.
 */
import { ApiError } from './apiError';
import { errorMessage } from './errorMessage';

/**
 * Written out again because errorMessage.ts keeps its own copy private; a change of wording there
 * fails both live card rows.
 */
const card = 'We couldn’t safely confirm this card payment. Refresh its status before trying again.';

// 'constructor' would find an inherited function if the table were read without an own-key check.
// PAYSTACK_TEST_LIVE_X misses the card pattern, which lets only TRIP_ stand before LIVE_.
test.each([
  ['a code of the table', new ApiError('INVALID_LOGIN', 401), 'The email or password is incorrect.'],
  [
    'a build setting in its text',
    new ApiError('ID_UPLOAD_LIMIT', 429),
    'The document submission limit has been reached. Try again later or contact support@vuro.example.',
  ],
  [
    'an unknown code',
    new ApiError('PROMOTIONS_RESPONSE_INVALID'),
    'Unable to finish: promotions response invalid. Refresh before retrying.',
  ],
  [
    'a code named like a property of every object',
    new ApiError('constructor'),
    'Unable to finish: constructor. Refresh before retrying.',
  ],
  ['a live card payment', new ApiError('PAYSTACK_LIVE_CHARGE_FAILED', 402), card],
  ['a live card payment of a trip', new ApiError('PAYSTACK_TRIP_LIVE_X', 0, { uncertain: true }), card],
  [
    'a test card payment',
    new ApiError('PAYSTACK_TEST_LIVE_X'),
    'Unable to finish: paystack test live x. Refresh before retrying.',
  ],
  ['a local check', new Error('Choose your pickup.'), 'Choose your pickup.'],
  [
    'the phone itself',
    Object.assign(new Error("Call to function 'ExpoLocation.startLocationUpdatesAsync' has been rejected."), {
      code: 'ERR_FOREGROUND_SERVICE_START_NOT_ALLOWED',
    }),
    'Your phone could not do this. Try again, and if that doesn’t help, restart the app.',
  ],
  [
    'a record that only looks like a failure',
    { code: 'INVALID_LOGIN' },
    'Something went wrong. Please refresh.',
  ],
  ['nothing', undefined, 'Something went wrong. Please refresh.'],
])('%s', (_, thrown, text) => {
  expect(errorMessage(thrown)).toBe(text);
});
