import { scrollFor } from './Scroll';

const seen = { top: 100, bottom: 400 };
test.each([
  ['in sight', { top: 200, bottom: 260 }, 0],
  ['behind the keyboard', { top: 420, bottom: 480 }, 92],
  ['only its error behind the keyboard', { top: 340, bottom: 410 }, 22],
  ['above the page', { top: 60, bottom: 120 }, -52],
  ['taller than what is seen: its top comes first', { top: 200, bottom: 900 }, 88],
])('a focused field is scrolled for when %s', (_, field, by) => {
  expect(scrollFor(field, seen)).toBe(by);
});
