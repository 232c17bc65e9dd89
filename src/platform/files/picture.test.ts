import { provenType } from './picture';

test.each([
  ['%PDF-1.7', 'application/pdf'],
  ['From a scanner\n%PDF-1.4', 'application/pdf'],
  ['<script>', 'application/octet-stream'],
])('a file that begins with %j is sent as %s, whatever its name says', (beginning, type) => {
  expect(provenType(new TextEncoder().encode(beginning))).toBe(type);
});
