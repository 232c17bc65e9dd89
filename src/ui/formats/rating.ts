/** What people think of somebody or something, on average, as every page has it: 4.7 */
export const ratingText = (average: number) =>
  // Binary fractions fall short of an exact half, so it is rounded before it becomes text.
  (Math.round(average * 10) / 10).toFixed(1);
