// Side views in centimetres, nose to the right, heights counted up from the road: true sizes keep the
// proportions believable. One light from above, one line weight.

export type Vehicle = {
  /**
   * From 0 at the tail to the nose. Callers scale by it, and shadow, reflections and the lower
   * side are measured from it, so it must agree with the body path.
   */
  length: number;
  /**
   * Used by parked to centre the car in its place; the drawing itself does not read it, so a
   * changed roof needs a new value here too.
   */
  tall: number;
  /**
   * A closed outline that serves three times: as the fill, as the clip for lamps, grille and
   * arches, and as the line drawn over them.
   */
  body: string;
  /**
   * It is also the clip for riders, reflections and pillars, so these may run past its edges.
   */
  glass: string; // the whole window band; pillars are painted over it
  /**
   * With painted set, a pillar takes the colour of the body; without it, it stays dark and melts
   * into the glass.
   */
  pillars: readonly (readonly [path: string, width: number, painted?: boolean])[];
  /**
   * Leave this path open, without Z: drawVehicle adds the way down to the nose and back to the
   * tail. For the hatch, the line that ends at 396 72 goes on with L400 0H0Z and encloses the
   * lower side.
   */
  crease: string; // the shoulder line, from tail to nose; below it the side turns away from the light
  /**
   * Only stroked, and after the glass, so a seam may cross the window band.
   */
  doors: string;
  /**
   * The middle of the handle and its lower edge: 152, 88 gives a bar from 143 to 161 and from 88
   * to 92.
   */
  handles: readonly (readonly [x: number, y: number])[];
  /**
   * The point where the mirror's outline starts; the shape itself is the same for the vehicles and
   * grows up from here.
   */
  mirror: readonly [x: number, y: number];
  /**
   * Where the axles stand along the car, counted from the tail. Arches and wheels both read it, so
   * they move together.
   */
  wheels: readonly [rear: number, front: number];
  /**
   * Radius of the wheel and at once the height of the axle, which is what makes the tyre touch the
   * road at 0.
   */
  tyre: number;
  sill: number; // height of the dark lower edge
  /**
   * Lamps are cut to the body, then crossed by its outline, so they need not follow the edge
   * exactly.
   */
  headLamp: string;
  tailLamp: string;
  /**
   * May reach past the nose: the hatch's goes to 402 on a car of 400, and the clip takes off the
   * rest.
   */
  grille: string;
  extra?: string; // rails and the like, drawn as lines behind the body
};

/**
 * The paths of one vehicle share one set of centimetres and nothing ties them together in code.
 * Whoever moves a roof or a nose must move glass, crease, doors and lamps by hand. The names stay
 * literal keys through satisfies, so a wrong one fails to compile.
 */
export const vehicles = {
  hatch: {
    length: 400,
    tall: 148,
    body: 'M14 24C6 25 3 30 3 40L2 58C2 66 5 72 8 80C12 94 17 110 26 124C32 135 39 142 54 144.5C92 149 150 150 188 146C222 142 244 127 272 107C279 102 285 100 293 99C325 95 358 88 378 78C392 71 398 62 399 50L400 38C400 28 396 23 386 23Z',
    glass:
      'M38 107C42 118 47 129 54 135C57 137.5 61 138.5 67 139C104 142.5 150 143 184 139.5C214 136 234 122 260 102C240 101 120 103 38 107Z',
    pillars: [
      ['M100 98L82 146', 13, true],
      ['M178 98L172 146', 6],
    ],
    crease: 'M4 86C90 93 290 92 396 72',
    doors: 'M178 101V34M100 104C100 84 107 75 113 67M268 101C274 78 272 56 262 34M112 34H258',
    handles: [
      [152, 88],
      [240, 87],
    ],
    mirror: [250, 104],
    wheels: [72, 322],
    tyre: 32,
    sill: 32,
    headLamp: 'M350 83L380 76C388 71 392 66 394 60L372 65C361 68 353 75 350 83Z',
    tailLamp: 'M7 80C12 96 15 102 18 108L36 101C34 92 30 85 24 81Z',
    grille: 'M372 32H402V48L380 44Z',
  },
  sedan: {
    length: 462,
    tall: 145,
    body: 'M16 25C8 26 4 31 4 41L3 62C3 74 5 84 9 93C11 98 15 100 22 100.5C52 103 76 104 96 107C118 119 140 134 170 140.5C202 146 246 146 274 141C300 136 322 119 348 103C353 100 358 98.5 364 98C394 95 420 89 438 80C453 72 459 62 460 50L461 39C461 29 456 24 446 23Z',
    glass:
      'M110 108C128 118 148 130 172 135C202 140 244 140 270 135.5C294 131 312 118 336 102C300 101 170 103 110 108Z',
    pillars: [
      ['M160 100L166 144', 5],
      ['M240 98L236 146', 6],
    ],
    crease: 'M6 84C110 92 330 92 456 72',
    doors: 'M240 101V34M158 104C146 96 140 84 134 70M344 102C350 78 346 56 334 34M140 34H330',
    handles: [
      [212, 88],
      [306, 87],
    ],
    mirror: [322, 103],
    wheels: [98, 378],
    tyre: 33,
    sill: 32,
    headLamp: 'M408 84L440 77C449 72 453 67 455 61L432 66C420 69 411 76 408 84Z',
    tailLamp: 'M6 82C7 90 9 95 12 98L48 98C46 90 40 84 30 82Z',
    grille: 'M432 32H464V49L442 45Z',
  },
  saloon: {
    length: 500,
    tall: 146,
    body: 'M18 25C9 26 5 31 5 41L4 62C4 75 6 86 10 96C12 101 16 103 23 103.5C48 105 66 106 82 109C112 121 144 137 184 142.5C220 147 262 146 290 141C318 136 342 120 368 105C374 102 379 101 386 100.5C418 98 450 92 472 83C489 75 496 64 497 51L498 39C498 29 493 24 483 23Z',
    glass:
      'M102 110C126 120 154 133 188 137.5C220 141 258 140.5 284 136C310 131 330 119 354 104C310 103 180 104 102 110Z',
    pillars: [
      ['M152 100L168 144', 5],
      ['M252 98L248 146', 6],
    ],
    crease: 'M6 87C120 96 350 95 494 74',
    doors: 'M252 103V34M154 106C144 98 140 86 135 72M362 104C368 80 364 56 352 34M142 34H350',
    handles: [
      [222, 91],
      [324, 90],
    ],
    mirror: [338, 105],
    wheels: [102, 402],
    tyre: 35,
    sill: 31,
    headLamp: 'M438 86L474 80C484 75 489 70 491 64L464 69C450 72 442 78 438 86Z',
    tailLamp: 'M6 86C8 93 10 98 13 101L58 101C54 93 46 88 34 86Z',
    grille: 'M466 32H500V52L478 48Z',
  },
  suv: {
    length: 470,
    tall: 176,
    body: 'M16 35C8 36 4 41 4 51L4 76C4 88 8 99 12 111C17 128 23 146 33 158C38 164 46 167 60 168C112 172 190 173 240 169C274 166 294 153 328 123C334 118 339 116.5 346 116C384 114 420 110 444 102C459 97 465 88 466 76L468 48C468 37 462 32 452 31Z',
    glass:
      'M30 121C34 134 39 147 46 155C49 159 55 161 64 161.5C112 165 186 166 236 162.5C266 160 284 148 316 119C260 117 120 118 30 121Z',
    pillars: [
      ['M104 112L92 170', 12, true],
      ['M206 112L200 170', 6],
    ],
    crease: 'M4 98C110 106 330 107 466 90',
    doors: 'M206 117V46M106 120C106 100 116 92 126 80M322 118C330 92 326 68 314 46M132 46H310',
    handles: [
      [176, 102],
      [290, 101],
    ],
    mirror: [302, 120],
    wheels: [92, 372],
    tyre: 38,
    sill: 46,
    headLamp: 'M412 100C430 99 446 95 459 90L464 79L436 82C424 84 416 90 412 100Z',
    tailLamp: 'M8 96C12 110 14 118 17 124L34 118C34 108 30 100 24 96Z',
    grille: 'M438 44H470V68L446 65Z',
    extra: 'M70 167L76 175H232L242 167',
  },
  van: {
    length: 520,
    tall: 197,
    body: 'M14 29C7 30 4 35 4 45L4 92C4 130 7 160 12 178C15 190 24 195 40 195.5C120 199 262 199 330 195C368 192 390 172 424 132C430 125 436 121 446 119C474 113 498 107 510 95C518 86 519 74 519.5 60L520 42C520 32 514 28 502 27Z',
    glass:
      'M18 128C19 148 21 164 24 176C26 184 30 187 40 187.5C120 191 260 191 326 187.5C360 184 380 166 410 129C300 126 120 126 18 128Z',
    pillars: [
      ['M132 118V196', 8, true],
      ['M244 118V196', 8, true],
      ['M350 118L342 196', 8],
    ],
    crease: 'M4 106C130 112 380 112 516 88',
    doors: 'M244 126V40M352 126V40M416 126C424 100 420 70 410 56M132 118H244M160 40H380',
    handles: [
      [264, 108],
      [372, 108],
    ],
    mirror: [396, 130],
    wheels: [104, 430],
    tyre: 35,
    sill: 40,
    headLamp: 'M468 111C484 108 500 102 509 93L515 80L490 83C478 87 470 97 468 111Z',
    tailLamp: 'M4 92V132H18C20 118 20 104 17 92Z',
    grille: 'M488 38H522V58L498 55Z',
  },
  bakkie: {
    length: 530,
    tall: 180,
    body: 'M14 44C7 45 4 50 4 58L4 108C4 114 7 117 14 117L186 117C190 138 196 157 205 168C211 175 220 177.5 236 178.5C280 181 318 180 342 176.5C368 172 386 151 404 127C408 122 412 120.5 420 120C456 118.5 486 115 504 109C518 104 524 95 525 84L527 56C527 44 520 39 508 38Z',
    glass:
      'M200 123C204 140 209 155 215 163C219 168 226 170 238 171C280 173.5 316 172.5 338 169.5C358 166 374 148 392 124C330 122 250 121 200 123Z',
    pillars: [['M296 116L291 180', 7]],
    crease: 'M4 100C130 106 390 109 526 95',
    doors:
      'M186 117V50M296 122V52M204 122C202 104 200 92 190 84M398 122C406 96 402 72 390 52M190 52H386M20 117V60',
    handles: [
      [266, 106],
      [366, 105],
    ],
    mirror: [376, 124],
    wheels: [118, 440],
    tyre: 40,
    sill: 54,
    headLamp: 'M474 108C490 107 506 103 518 97L523 86L496 89C484 91 477 98 474 108Z',
    tailLamp: 'M4 78V112H17V78Z',
    grille: 'M496 52H530V76L504 73Z',
    extra: 'M128 118L160 152H200',
  },
} satisfies Record<string, Vehicle>;

/**
 * The first three run down the side, from roof to road; top also lights the crease and low darkens
 * what lies below it. The line goes round the outside, the seam round doors and on handles, the
 * frame round the glass.
 */
export type Paint = { top: string; body: string; low: string; line: string; seam: string; frame: string };
/**
 * The two darkest paints have a light frame, since a dark one would be lost between dark glass and
 * dark body.
 */
export const paints = {
  white: {
    top: '#FFFFFF',
    body: '#EDF2F9',
    low: '#B7C4D9',
    line: '#7686A3',
    seam: '#8E9CB5',
    frame: '#0B111D',
  },
  silver: {
    top: '#F1F4F9',
    body: '#C6D0DE',
    low: '#8492AB',
    line: '#55647F',
    seam: '#66758F',
    frame: '#0B111D',
  },
  blue: {
    top: '#5AA0FF',
    body: '#056BF6',
    low: '#0448AA',
    line: '#03347E',
    seam: '#03347E',
    frame: '#0B111D',
  },
  graphite: {
    top: '#8795AE',
    body: '#4A5872',
    low: '#252F44',
    line: '#182032',
    seam: '#1B2436',
    frame: '#C4CEDC',
  },
  black: {
    top: '#66718A',
    body: '#262E40',
    low: '#0D121E',
    line: '#060910',
    seam: '#56617A',
    frame: '#C4CEDC',
  },
} satisfies Record<string, Paint>;

/**
 * Shared by the whole module and not reset. Vehicles in one picture need different ids, or they
 * would take each other's colours and clips. So the same car drawn twice gives two different
 * strings.
 */
let drawn = 0;

/**
 * Sizes are parts of r, so one drawing fits the tyres of hatch and bakkie alike. The centre is put
 * at height r; with r = 32 the rim's disc has a radius of 0.72 * 32 = 23.
 */
const wheel = (x: number, r: number) => {
  // Five turns of 72 degrees close the circle. One wedge is drawn upwards from the hub, at 0.2 of
  // the radius, to 0.62, just inside the bright ring, and then turned.
  const spokes = [0, 72, 144, 216, 288]
    .map(
      (turn) =>
        `<path d="M-${r * 0.07} ${r * 0.2}L-${r * 0.13} ${r * 0.62}H${r * 0.13}L${r * 0.07} ${r * 0.2}Z" transform="rotate(${turn})"/>`,
    )
    .join('');
  // From the outside in: tyre, dark disc, ring, spokes, hub and cap. The hub follows the spokes to
  // cover their inner ends.
  return `<g transform="translate(${x} ${r})"><circle r="${r}" fill="#1C2333"/><circle r="${r * 0.72}" fill="#4A566E"/>
    <circle r="${r * 0.66}" fill="none" stroke="#DCE4EF" stroke-width="${r * 0.11}"/><g fill="#DCE4EF" stroke="#DCE4EF" stroke-width="${r * 0.07}">${spokes}</g><circle r="${r * 0.2}" fill="#DCE4EF"/><circle r="${r * 0.09}" fill="#7C8BA6"/></g>`;
};

/** Draws in centimetres with the road at 0: place it with a transform that flips the heights. */
export function drawVehicle(v: Vehicle, p: Paint, riders = ''): string {
  // Counted before use, so the first vehicle is v1. The letters b, g, c and w after it tell its
  // two gradients and two clips apart.
  drawn += 1;
  const id = `v${drawn}`;
  // Dark rounds 5 wider than the tyre, 37 for the hatch's 32. Clipped to the body they leave a gap
  // above the wheel, and the wheels are painted later, outside the clip, so they can reach below
  // the sill.
  const arches = v.wheels
    .map((x) => `<circle cx="${x}" cy="${v.tyre}" r="${v.tyre + 5}" fill="#121826"/>`)
    .join('');
  // The body colour here is flat while the side has a gradient, so a painted pillar matches the
  // middle tone only.
  const pillars = v.pillars
    .map(
      ([d, width, painted]) =>
        `<path d="${d}" stroke="${painted ? p.body : '#0B111D'}" stroke-width="${width}"/>`,
    )
    .join('');
  const handles = v.handles
    .map(([x, y]) => `<rect x="${x - 9}" y="${y}" width="18" height="4" rx="2"/>`)
    .join('');
  // Heights are flipped by the caller, so y 1 of a gradient is the roof and y 0 the foot. Order is
  // depth: shadow and extra lie behind the body; lamps, sill and arches are cut to it. Riders come
  // after the glass but before reflections and pillars, so they seem to sit inside. Outline,
  // mirror and wheels close the drawing. Riders must be given in the vehicle's own centimetres and
  // turned upright beforehand.
  return `<defs>
    <linearGradient id="${id}b" x1="0" y1="1" x2="0" y2="0"><stop offset="0" stop-color="${p.top}"/><stop offset=".45" stop-color="${p.body}"/><stop offset="1" stop-color="${p.low}"/></linearGradient>
    <linearGradient id="${id}g" x1="0" y1="1" x2="0" y2="0"><stop offset="0" stop-color="#31425F"/><stop offset="1" stop-color="#182338"/></linearGradient>
    <clipPath id="${id}c"><path d="${v.body}"/></clipPath><clipPath id="${id}w"><path d="${v.glass}"/></clipPath></defs>
  <ellipse cx="${v.length / 2}" cy="1" rx="${v.length * 0.5}" ry="7" fill="#14243A" opacity=".18"/>
  ${v.extra ? `<path d="${v.extra}" fill="none" stroke="${p.line}" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/>` : ''}
  <path d="${v.body}" fill="url(#${id}b)"/>
  <g clip-path="url(#${id}c)">
    <path d="${v.crease}L${v.length} 0H0Z" fill="${p.low}" opacity=".35"/>
    <path d="${v.crease}" fill="none" stroke="${p.top}" stroke-width="3"/>
    <rect width="${v.length}" height="${v.sill}" fill="#1C2333" opacity=".75"/>
    <path d="${v.grille}" fill="#1C2333"/>
    <path d="${v.tailLamp}" fill="#E5383B"/><path d="${v.headLamp}" fill="#F4F9FF" stroke="${p.line}" stroke-width="1.5"/>
    ${arches}
  </g>
  <path d="${v.glass}" fill="url(#${id}g)"/>
  <g clip-path="url(#${id}w)">${riders}<path d="M${v.length * 0.3} 60L${v.length * 0.42} 210H${v.length * 0.5}L${v.length * 0.38} 60ZM${v.length * 0.4} 60L${v.length * 0.52} 210H${v.length * 0.54}L${v.length * 0.42} 60Z" fill="#FFFFFF" opacity=".14"/>${pillars}</g>
  <path d="${v.glass}" fill="none" stroke="${p.frame}" stroke-width="2.5" stroke-linejoin="round"/>
  <path d="${v.doors}" fill="none" stroke="${p.seam}" stroke-width="1.8"/>
  <g fill="${p.seam}">${handles}</g>
  <path d="${v.body}" fill="none" stroke="${p.line}" stroke-width="2.5" stroke-linejoin="round"/>
  <path d="M${v.mirror[0]} ${v.mirror[1]}c-2 6 0 11 6 11h5c3 0 4-2 4-5c0-5-6-7-15-6z" fill="${p.body}" stroke="${p.line}" stroke-width="2"/>
  ${v.wheels.map((x) => wheel(x, v.tyre)).join('')}`;
}
