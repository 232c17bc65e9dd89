// Fails where the local service can refuse with a code for which nobody reads a sentence: neither from the table for all
// screens nor from that of a feature.
import { globSync, readFileSync } from 'node:fs';

/** What these refuse is read on the page /local/, or by the apps alone, such as a tile of the map that isn't there. */
const unread =
  /\/(?:desk\/\w+|console|faults|locals|localTurns|hurry|fareReviews|reviews|push|map|token)\.ts$/;
const unreadCodes = [
  'FOREIGN_PAGE',
  'INVALID_REVIEW',
  'ACCOUNT_NOT_FOUND',
  'INVALID_STATUS',
  'NOTHING_TO_REVIEW',
  'NOTHING_TO_HURRY',
];

const given = /(?:Refusal\(\s*\d+,|\bread\w*\([^;]*?,|\b(?:refus\w+|code)(?::| =))\s*'([A-Z]+(?:_[A-Z]+)+)'/g;

const texts = globSync('src/**/*.ts')
  .filter((file) => !file.endsWith('.test.ts'))
  .map((file) => readFileSync(file, 'utf8'))
  .join('\n');
/** A line of a table: the code, then words or the name of a text. */
const hasSentence = (code: string) =>
  /^PAYSTACK_(?:TRIP_)?LIVE_/.test(code) ||
  new RegExp(`\\b${code}'?[:,]\\s*(?:['"\`]\\S+ |[a-z]\\w*[\\](,])`).test(texts);

const silent = new Map<string, string>();
for (const file of globSync('service/**/*.ts').sort()) {
  if (unread.test(file)) continue;
  for (const [, code = ''] of readFileSync(file, 'utf8').matchAll(given))
    if (!unreadCodes.includes(code) && !hasSentence(code)) silent.set(code, file);
}
if (silent.size > 0) {
  console.error('People would read these codes. Give each a sentence in src/core/errorMessageTexts.ts:');
  for (const [code, file] of silent) console.error(`  ${code} (${file})`);
  process.exit(1);
}
