// The apps' icons: the pin of the maps. The rider's holds the first letter of the name, the driver's a steering wheel.

const pin = 'M0 0C-10 -11 -16 -18 -16 -27A16 16 0 0 1 16 -27C16 -18 10 -11 0 0Z';
const marks = {
  rider: '<path d="M-6.6 -33.2L0 -20.6L6.6 -33.2" stroke-width="4.6"/>',
  driver:
    '<circle cy="-27" r="9" stroke-width="3.4"/><path d="M-8 -28.2H8M0 -27V-19" stroke-width="3.4"/><circle cy="-27.4" r="2.2" stroke-width="2"/>',
} as const;

export type IconRole = keyof typeof marks;
export const grounds: Readonly<Record<IconRole, string>> = { rider: '#056BF6', driver: '#080E38' };

/** White on nothing, the mark cut out; `share` of the height is the pin's. Phones colour and cut it as they like. */
export const drawPin = (role: IconRole, side: number, share: number): string => {
  const scale = (side * share) / 43;
  return `<mask id="mark"><path d="${pin}" fill="#fff"/>
    <g fill="none" stroke="#000" stroke-linecap="round" stroke-linejoin="round">${marks[role]}</g></mask>
  <g transform="translate(${side / 2} ${(side * (1 + share)) / 2}) scale(${scale})">
    <rect x="-20" y="-46" width="40" height="48" fill="#fff" mask="url(#mark)"/></g>`;
};

export const drawIcon = (role: IconRole, side: number): string =>
  `<rect width="${side}" height="${side}" fill="${grounds[role]}"/>${drawPin(role, side, 0.62)}`;
