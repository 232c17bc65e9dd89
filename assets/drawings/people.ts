// The people whom the pictures show, as they ride in South Africa. A head is about 60 wide and 74 high,
// its middle at 0 0.

type Hair = 'fade' | 'afro' | 'braids' | 'wrap' | 'long' | 'short';
/**
 * The hair picks its shapes from the three tables below, and hairColour also paints the beard. The
 * shade is the darker skin of ears, nose and the shadow on the neck.
 */
export type Person = {
  skin: string;
  shade: string;
  hair: Hair;
  hairColour: string;
  top: string;
  beard?: boolean;
};

const black = '#1D1718';
const deep = { skin: '#7A4A2E', shade: '#5E3621' };
const brown = { skin: '#9A633F', shade: '#7A4A2C' };
const tan = { skin: '#C48A5F', shade: '#A26C45' };
const fair = { skin: '#EBBD98', shade: '#CF9770' };

/**
 * The check by satisfies keeps the names as literal keys, so pictures.ts can accept only a name
 * that exists here.
 */
export const people = {
  thandi: { ...deep, hair: 'afro', hairColour: black, top: '#F2A33A' },
  lerato: { ...brown, hair: 'braids', hairColour: black, top: '#EA4AB6' },
  sipho: { ...deep, hair: 'fade', hairColour: black, top: '#056BF6', beard: true },
  nomsa: { ...brown, hair: 'wrap', hairColour: '#7C4DDB', top: '#1FA37A' },
  priya: { ...tan, hair: 'long', hairColour: '#20171A', top: '#EF6A50' },
  pieter: { ...fair, hair: 'short', hairColour: '#8A5A34', top: '#33425F' },
} satisfies Record<string, Person>;

const head = 'M-29 -8C-29 -30 -16 -39 0 -39S29 -30 29 -8C29 18 16 36 0 36S-29 18 -29 -8Z';

/**
 * Hair that shows round the head. It has its own table because bust must paint it before the
 * clothes, while the front hair goes over the forehead.
 */
const behind: Partial<Record<Hair, string>> = {
  afro: 'M0 -68C32 -68 54 -46 54 -17C54 12 32 30 0 30S-54 12 -54 -17C-54 -46 -32 -68 0 -68Z',
  braids:
    'M0 -48C26 -48 38 -30 39 -6L44 74C40 84 24 84 20 76H-20C-24 84 -40 84 -44 74L-39 -6C-38 -30 -26 -48 0 -48Z',
  long: 'M0 -48C26 -48 38 -30 39 -4L42 64C34 74 22 72 16 66H-16C-22 72 -34 74 -42 64L-39 -4C-38 -30 -26 -48 0 -48Z',
};
/**
 * A full Record, unlike the tables around it: face reads it without a fallback, so a new style
 * needs an entry here.
 */
const front: Record<Hair, string> = {
  fade: 'M-30 -8C-33 -34 -20 -45 0 -45S33 -34 30 -8C27 -12 27 -20 24 -24C12 -28 -12 -28 -24 -24C-27 -20 -27 -12 -30 -8Z',
  afro: 'M-30 -4C-36 -34 -20 -46 0 -46S36 -34 30 -4C28 -16 22 -26 0 -26S-28 -16 -30 -4Z',
  braids: 'M-31 2C-36 -34 -22 -48 0 -48S36 -34 31 2C28 -14 20 -28 0 -36C-20 -28 -28 -14 -31 2Z',
  wrap: 'M-32 -10C-42 -40 -26 -62 2 -62C32 -62 42 -40 32 -10C22 -24 -22 -24 -32 -10Z',
  long: 'M-31 6C-36 -34 -22 -48 0 -48S36 -34 31 6C28 -12 18 -22 -8 -34C-14 -22 -26 -14 -31 6Z',
  short:
    'M-31 -4C-36 -36 -20 -48 2 -48S36 -36 31 -4C28 -10 28 -16 25 -20C10 -18 -8 -22 -18 -30C-20 -22 -28 -14 -31 -4Z',
};

/**
 * Details over the front hair, in fixed colours: another hairColour changes the wrap but not its
 * knot.
 */
const more: Partial<Record<Hair, string>> = {
  wrap: '<ellipse cx="10" cy="-60" rx="20" ry="12" transform="rotate(-16 10 -60)" fill="#6A3CC6"/><path d="M-31 -18C-12 -36 12 -42 35 -36M-34 -32C-22 -46 -12 -52 -6 -54" fill="none" stroke="#B79BF0" stroke-width="4" stroke-linecap="round"/>',
  braids:
    '<path d="M-33 0L-37 70M33 0L37 70M-27 40L-28 72M27 40L28 72" fill="none" stroke="#5B4642" stroke-width="3" stroke-linecap="round" stroke-dasharray="5 6"/>',
};

/** Round 0 0, between the eyes. */
export function face(p: Person): string {
  // The centre sits on the edge of the head, and the head is painted afterwards, so only the outer
  // part of an ear stays in sight.
  const ear = (x: number) => `<circle cx="${x}" cy="0" r="7" fill="${p.shade}"/>`;
  // Later parts cover earlier ones. The beard reaches over the place of the mouth, so the mouth
  // has to come after it.
  return `${p.hair === 'braids' || p.hair === 'long' ? '' : ear(-29) + ear(29)}
  <path d="${head}" fill="${p.skin}"/>
  ${p.beard ? `<path d="M-28 2C-26 28 -14 38 0 38S26 28 28 2C24 14 16 14 0 12S-24 14 -28 2Z" fill="${p.hairColour}" opacity=".85"/>` : ''}
  <path d="${front[p.hair]}" fill="${p.hairColour}"/>${more[p.hair] ?? ''}
  <g fill="#1D1718"><ellipse cx="-11" cy="0" rx="3.2" ry="4"/><ellipse cx="11" cy="0" rx="3.2" ry="4"/></g>
  <path d="M-17 -9q6 -4 11 -1M17 -9q-6 -4 -11 -1" fill="none" stroke="#1D1718" stroke-width="2.5" stroke-linecap="round"/>
  <path d="M-10 15C-5 24 5 24 10 15Z" fill="#FFFFFF"/>
  <path d="M-1 2v7h4" fill="none" stroke="${p.shade}" stroke-width="2.5" stroke-linecap="round" stroke-linejoin="round"/>`;
}

/**
 * Kept out of face because clothes and neck come between. Whoever uses neck and face alone, as the
 * two walkers in services.ts do, goes without it; their styles, fade and wrap, have no entry in
 * behind.
 */
const hairBehind = (p: Person) => `<path d="${behind[p.hair] ?? ''}" fill="${p.hairColour}"/>`;
export const neck = (p: Person) =>
  `<path d="M-14 20H14V50C14 64 -14 64 -14 50Z" fill="${p.skin}"/><path d="M-14 28C-6 41 6 41 14 28V38C6 48 -6 48 -14 38Z" fill="${p.shade}"/>`;

/** Head and shoulders, down to 190: what stands in front hides the lower edge. */
export const bust = (p: Person) => `${hairBehind(p)}
  <path d="M-64 190V130C-64 82 -48 58 -15 49H15C48 58 64 82 64 130V190Z" fill="${p.top}"/>${neck(p)}${face(p)}`;
