import { feedbackTitle, ratingBody, withScore, withTag } from './feedback';

const none = { score: 0, tags: [], comment: '' };

test.each([
  [5, 'Friendly driver', 2, []],
  [2, 'Communication', 4, ['Communication']],
])('%i stars for "%s", then %i stars: %j stays', (first, tag, then, tags) => {
  expect(withScore(withTag(withScore(none, first), tag, true), then).tags).toEqual(tags);
});

test.each([
  ['  ', null],
  [' Thank you!\n', 'Thank you!'],
])('the comment %j is sent as %j', (comment, sent) => {
  expect(ratingBody({ ...none, comment }).private_feedback).toBe(sent);
});

test.each([
  ['Thandeka Mokoena', 'Rate ride with Thandeka'],
  [' Thandeka', 'Rate ride with your driver'],
  [undefined, 'Rate ride with your driver'],
])('for the driver %j: "%s"', (name, title) => {
  expect(feedbackTitle(name)).toBe(title);
});
