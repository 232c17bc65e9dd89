// A town by the sea with a ride under way. The hero crops it to a band, so what matters lies in the middle.

export const mapSize = { width: 390, height: 280 } as const;

/**
 * Both lists count from 0 0 in the middle of the town and must rise, since block takes two
 * neighbours as the edges of its plot.
 */
const across = [-176, -116, -58, 0, 46, 104, 162];
const down = [-262, -204, -142, -92, -36, 22, 84, 146, 206, 262];
/**
 * One set serves both lists: 0 occurs only in across and 22 only in down, so one straight street
 * each way is 12 wide.
 */
const main = new Set([0, 22]);
/**
 * Column, a space, row, counted from 0 and spelt as block spells them: '2 1' lies between -142 and
 * -92 in x and between -116 and -58 in y.
 */
const parks = new Set(['2 1', '2 2', '6 2', '3 4', '4 4']);

const street = (d: string, width: number) => ({ d, width });
const streets = [
  ...across.map((y) => street(`M-280 ${y}H280`, main.has(y) ? 12 : 9)),
  ...down.map((x) => street(`M${x} -190V190`, main.has(x) ? 12 : 9)),
  street('M-280 150C-190 60 -150 -20 -142 -58S-100 -150 -60 -200', 12),
];
/**
 * Called twice, first in the edge colour with 1.6 more width, then in white. The edges of the
 * whole net lie below the white, so crossings stay open and 0.8 shows on either side.
 */
const draw = (colour: string, edge: number) =>
  streets
    .map(({ d, width }) => `<path d="${d}" stroke="${colour}" stroke-width="${width + edge}" fill="none"/>`)
    .join('');

/** Between each four streets: a park with trees, or houses along the street. */
function block(column: number, row: number): string {
  const [left = 0, right = 0] = down.slice(column);
  const [top = 0, bottom = 0] = across.slice(row);
  if (parks.has(`${column} ${row}`)) {
    const trees = [0.2, 0.42, 0.62, 0.78].map(
      (part, i) =>
        `<circle cx="${left + (right - left) * part}" cy="${top + (bottom - top) * (i % 2 ? 0.7 : 0.32)}" r="${4 + (i % 3)}"/>`,
    );
    return `<path d="M${left} ${top}H${right}V${bottom}H${left}Z" fill="#D2EBC9"/><g fill="#B4DBA8">${trees.join('')}</g>`;
  }
  const houses: string[] = [];
  // The houses look random but come out the same on each run. Plot 0 0 starts from 0 and gets 11,
  // so its first house is 10 + 11 = 21 wide and 60 / 2 - 10 - 3 = 17 high.
  let seed = column * 7 + row * 13;
  for (const y of [top + 8, (top + bottom) / 2 + 2]) {
    // A house starts only while more than 7 is left for it, and a wide one is cut to end 9 short
    // of the next street line.
    for (let x = left + 9; x < right - 16; ) {
      seed = (seed * 29 + 11) % 97;
      const width = Math.min(10 + (seed % 13), right - 9 - x);
      const height = (bottom - top) / 2 - 10 - (seed % 4);
      houses.push(`<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="1.5"/>`);
      x += width + 3;
    }
  }
  return `<g fill="#E1E7F0">${houses.join('')}</g>`;
}

/** Seen from above, nose to the right, 0 0 in its middle. */
const carFromAbove = (body: string, edge: string) =>
  `<rect x="-13" y="-5.5" width="27" height="13" rx="5" fill="#14243A" opacity=".2"/>
  <rect x="-13" y="-6.5" width="26" height="13" rx="4.5" fill="${body}" stroke="${edge}" stroke-width=".9"/>
  <path d="M4 -5C6.5 -3 6.5 3 4 5L0.5 4V-4ZM-10 -4.2L-7 -3.6V3.6L-10 4.2C-11 2 -11 -2 -10 -4.2Z" fill="#22324F"/>
  <path d="M-6 -5.2H0M-6 5.2H0" stroke="#22324F" stroke-width="1.2"/>`;

/**
 * The route keeps to street lines: 0 and 46 are in across, 84 is in down. Move those and it runs
 * through houses.
 */
const route = 'M-118 0H78Q84 0 84 6V40Q84 46 90 46H142';

/**
 * The town turns by 8 degrees about the middle of the picture. That brings the picture's corners
 * to about 213 and 166 in the town's own measure, and the streets reach 280 and 190, so no street
 * ends in sight.
 */
export function drawMap(): string {
  const blocks = down
    .slice(1)
    .flatMap((_, column) => across.slice(1).map((__, row) => block(column, row)))
    .join('');
  return `<rect width="390" height="280" fill="#F1F4F9"/>
  <g transform="translate(195 140) rotate(-8)">
    ${blocks}${draw('#D5DDE9', 1.6)}${draw('#FFFFFF', 0)}
    <g transform="translate(-64 44)"><path d="M60 -250C96 -176 104 -150 140 -128S206 -100 226 -66 270 -30 340 -24V-250Z" fill="#F6EBCF"/>
    <path d="M74 -250C108 -182 116 -160 150 -140S216 -112 236 -78 282 -46 340 -40V-250Z" fill="#A9D6F5"/>
    <path d="M100 -250C130 -190 142 -176 172 -158S232 -130 252 -96 296 -74 340 -68V-250Z" fill="#98CCF1"/></g>
    <g transform="translate(-92 -88) rotate(90) scale(.75)">${carFromAbove('#FFFFFF', '#7686A3')}</g>
    <g transform="translate(-60 46) rotate(180) scale(.75)">${carFromAbove('#C6D0DE', '#55647F')}</g>
    <path d="${route}" fill="none" stroke="#0347A8" stroke-opacity=".22" stroke-width="11" stroke-linecap="round"/>
    <path d="${route}" fill="none" stroke="#056BF6" stroke-width="6" stroke-linecap="round"/>
    <circle cx="-118" cy="0" r="9" fill="#FFFFFF" stroke="#056BF6" stroke-width="5"/>
    <g transform="translate(2 0) scale(1.15)">${carFromAbove('#FFFFFF', '#14243A')}</g>
    <g transform="translate(142 46) rotate(8)"><ellipse cx="0" cy="1" rx="8" ry="3" fill="#14243A" opacity=".3"/>
      <path d="M0 0C-10 -11 -16 -18 -16 -27A16 16 0 0 1 16 -27C16 -18 10 -11 0 0Z" fill="#14243A"/><circle cx="0" cy="-27" r="6" fill="#FFFFFF"/></g>
  </g>`;
}
