/*
 * Composes the scenes of the services atlas from people, vehicles and a few objects drawn here.
 * Two helpers place the parts: car flips the heights, because vehicles count up from the road, and
 * at does not, because people and objects count downwards. A scene is a string in the coordinates
 * of its own box, and its order is its depth: what is joined later stands in front. That is how
 * cars hide the cut lower edges of the busts.
 */
import { bust, face, neck, type Person, people } from './people.ts';
import { drawVehicle, type Paint, paints, type Vehicle, vehicles } from './vehicles.ts';

const { thandi, lerato, sipho, nomsa, priya, pieter } = people;

/**
 * The tail goes to x and the tyres to road. The black saloon at 8, 292 and 1.13 runs from 8 to 8 +
 * 500 * 1.13 = 573, inside a box 582 wide, and its roof is at 292 - 146 * 1.13 = 127.
 */
const car = (v: Vehicle, p: Paint, x: number, road: number, scale: number) =>
  `<g transform="translate(${x} ${road}) scale(${scale} ${-scale})">${drawVehicle(v, p)}</g>`;
const at = (x: number, y: number, scale: number, drawing: string) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">${drawing}</g>`;

/**
 * The van's shell, wheels and lamps with other openings: the glass begins at 262 instead of 18, so
 * the side behind it stays painted. The new paths must keep to the van's centimetres, as they lie
 * on its body.
 */
const panelVan: Vehicle = {
  ...vehicles.van,
  glass: 'M262 128V187.5H326C360 184 380 166 410 129Z',
  pillars: [['M350 118L342 196', 8]],
  doors: 'M244 188V40M352 126V40M416 126C424 100 420 70 410 56M60 188V110M160 40H380',
};

/**
 * Drawn round 0 0 with its foot at 40. The balls come last to cover the points.
 */
const crown = `<path d="M-62 40L-74 -22L-36 4L0 -46L36 4L74 -22L62 40Z" fill="#F5B93A" stroke="#C98A12" stroke-width="3" stroke-linejoin="round"/>
  <path d="M-62 40L-59 24H59L62 40Z" fill="#DE9C1F"/><g fill="#F5B93A" stroke="#C98A12" stroke-width="3"><circle cx="-74" cy="-26" r="8"/><circle cx="0" cy="-50" r="9"/><circle cx="74" cy="-26" r="8"/></g>`;

/**
 * The first path is the whole outline in the colour of the left side; the lighter top and the
 * darker right side are laid over it. The dark edges come last, so the tape does not cover them.
 */
const parcel = `<path d="M0 -60L90 -24V64L0 104L-90 64V-24Z" fill="#D99B57"/><path d="M0 -60L90 -24L0 14L-90 -24Z" fill="#F2C78F"/>
  <path d="M0 14L90 -24V64L0 104Z" fill="#BE7F3E"/><path d="M-52 -40L38 -2V30L58 21V-10L-32 -47Z" fill="#056BF6"/>
  <path d="M-74 28L-34 45V66L-74 49Z" fill="#FFF6E8"/><path d="M0 -60L90 -24V64L0 104L-90 64V-24ZM-90 -24L0 14L90 -24M0 14V104" fill="none" stroke="#8A5727" stroke-width="3" stroke-linejoin="round"/>`;

/**
 * Unlike crown and clock, this has 0 0 at its top left corner. The days stand in rows of four:
 * number 5 is in column 1 and row 1, at 28 + 48 = 76 and 82 + 40 = 122, and is the marked one.
 */
const calendar = `<rect width="230" height="204" rx="24" fill="#FFFFFF" stroke="#7686A3" stroke-width="4"/>
  <path d="M2 62V24A22 22 0 0 1 24 2H206A22 22 0 0 1 228 24V62Z" fill="#056BF6"/>
  <path d="M62 -12V24M168 -12V24" stroke="#14243A" stroke-width="12" stroke-linecap="round"/>
  ${[0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11].map((i) => `<rect x="${28 + (i % 4) * 48}" y="${82 + Math.floor(i / 4) * 40}" width="30" height="26" rx="7" fill="${i === 5 ? '#056BF6' : '#D6E2F3'}"/>`).join('')}`;

const clock = `<circle r="66" fill="#FFFFFF" stroke="#14243A" stroke-width="13"/><path d="M0 -36V0L25 17" fill="none" stroke="#056BF6" stroke-width="12" stroke-linecap="round" stroke-linejoin="round"/>`;

/**
 * Already in the measure of its box, so it is used without at. It is built from back to front: the
 * cushion covers the lower end of the belt, and the red buckle lies over both.
 */
const seat = `<ellipse cx="150" cy="358" rx="128" ry="11" fill="#14243A" opacity=".18"/>
  <path d="M128 66V96M172 66V96" stroke="#8896AE" stroke-width="10"/>
  <path d="M98 30C100 10 110 6 150 6S200 10 202 30L206 58C206 74 196 78 150 78S94 74 94 58Z" fill="#2F7DF0" stroke="#03347E" stroke-width="4"/>
  <path d="M62 132C64 100 84 88 150 88S236 100 238 132L250 268H50Z" fill="#0A58CC" stroke="#03347E" stroke-width="4" stroke-linejoin="round"/>
  <path d="M94 124C102 104 198 104 206 124L212 262H88Z" fill="#2F7DF0"/><path d="M93 156H207M91 200H209" stroke="#0A58CC" stroke-width="4"/>
  <path d="M214 96L84 262" stroke="#14243A" stroke-width="17"/><path d="M209 96L79 262" stroke="#4A5872" stroke-width="3"/>
  <path d="M38 270C38 252 52 244 70 244H230C248 244 262 252 262 270L274 318C276 340 266 350 248 350H52C34 350 24 340 26 318Z" fill="#0A58CC" stroke="#03347E" stroke-width="4" stroke-linejoin="round"/>
  <path d="M82 256H218L226 308H74Z" fill="#5A9DFF"/><path d="M74 308H226L228 338H72Z" fill="#2F7DF0"/>
  <rect x="44" y="232" width="30" height="40" rx="7" fill="#E5383B" stroke="#14243A" stroke-width="4" transform="rotate(-10 59 252)"/>`;

/**
 * The tip is at 104 and the round window at 0 0. A reference by id looks through the whole
 * picture, so two pins with the same id would share one clip; hence the caller names it. The clip
 * also hides the bust's lower edge.
 */
const pin = (
  p: Person,
  colour: string,
  id: string,
) => `<defs><clipPath id="${id}"><circle r="52"/></clipPath></defs>
  <path d="M0 104C-40 66 -64 36 -64 0A64 64 0 0 1 64 0C64 36 40 66 0 104Z" fill="${colour}"/><circle r="52" fill="#FFFFFF"/>
  <g clip-path="url(#${id})">${at(0, 2, 0.86, bust(p))}</g>`;

/**
 * An arm or leg is one thick line. Its round ends reach half the width past the last point, which
 * matters when a hand or shoe has to meet it.
 */
const limb = (d: string, colour: string, width: number) =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
/**
 * A copy, so nomsa keeps her own top in the scene with the four riders.
 */
const gogo: Person = { ...nomsa, top: '#F2A33A' };

/**
 * In the measure of face: the lenses centre on the eyes at -11 and 11, and the arms end at 29, the
 * edge of the head. It has to share the transform of the face it sits on.
 */
const glasses =
  '<path d="M-20 0a9 9 0 0 1 18 0a9 9 0 0 1 -18 0ZM2 0a9 9 0 0 1 18 0a9 9 0 0 1 -18 0ZM-2 0H2M-20 0L-29 -3M20 0L29 -3" fill="none" stroke="#14243A" stroke-width="2.5"/>';

/** A driver gives an old rider his arm; feet stand on 0. */
const helping = `<ellipse cx="0" cy="-2" rx="130" ry="9" fill="#14243A" opacity=".18"/>
  ${limb('M-66 -128L-70 -14', '#26324A', 30)}${limb('M-34 -128L-32 -14', '#33425F', 30)}
  <path d="M-88 -4a16 12 0 0 1 32 0zM-48 -4a16 12 0 0 1 32 0z" fill="#14243A"/>
  <path d="M-92 -116L-96 -196C-96 -220 -80 -230 -50 -230S-4 -220 -4 -196L-10 -116Z" fill="#056BF6"/>
  ${limb('M-88 -204L-104 -160L-92 -124', '#0A58CC', 24)}<circle cx="-91" cy="-112" r="11" fill="${sipho.skin}"/>
  ${at(-50, -272, 0.84, neck(sipho) + face(sipho))}
  ${limb('M34 -60L34 -12M62 -60L64 -12', gogo.skin, 15)}<path d="M20 -3a14 11 0 0 1 28 0zM52 -3a14 11 0 0 1 28 0z" fill="#7A2E4B"/>
  <path d="M8 -190C8 -206 24 -212 48 -212S88 -206 88 -190L102 -48H-4Z" fill="#C03A6B"/>
  <path d="M8 -190C8 -206 24 -212 48 -212S88 -206 88 -190L97 -122H0Z" fill="#F2A33A"/>
  ${limb('M126 -2L114 -128', '#6B4226', 8)}
  ${limb('M84 -192L104 -156L114 -126', '#DE8A1F', 22)}<circle cx="116" cy="-118" r="10" fill="${gogo.skin}"/>
  ${limb('M-12 -204L6 -158', '#0A58CC', 24)}${limb('M6 -158L30 -148', sipho.skin, 15)}
  ${limb('M14 -188L6 -152L34 -146', '#DE8A1F', 20)}<circle cx="40" cy="-146" r="10" fill="${gogo.skin}"/>
  ${at(48, -250, 0.8, neck(gogo) + face(gogo) + glasses)}`;

/** Each is drawn in its box of the atlas: left, top, width, height. */
export const services: readonly { box: readonly [number, number, number, number]; drawing: () => string }[] =
  [
    {
      box: [20, 78, 582, 307],
      // The foot of the crown comes to 66 + 40 * 0.92 = 103, so it hovers about 24 above the roof
      // at 127.
      drawing: () => at(285, 66, 0.92, crown) + car(vehicles.saloon, paints.black, 8, 292, 1.13),
    },
    {
      box: [666, 8, 334, 380],
      // The busts end at 328 and 336, between the car's roof at 368 - 148 * 0.8 = 250 and its road
      // at 368. Raise them or shrink the car and the cut edge may show.
      drawing: () =>
        at(238, 100, 1.2, bust(lerato)) +
        at(98, 108, 1.2, bust(thandi)) +
        car(vehicles.hatch, paints.white, 8, 368, 0.8),
    },
    {
      box: [62, 410, 466, 306],
      // The parcel reaches down to 168 + 104 * 1.02 = 274, well below the van's road at 212, so it
      // seems to stand nearer.
      drawing: () => car(panelVan, paints.blue, 22, 212, 0.84) + at(98, 168, 1.02, parcel),
    },
    {
      box: [615, 408, 423, 290],
      drawing: () =>
        at(28, 22, 1, calendar) + at(322, 92, 1, clock) + car(vehicles.hatch, paints.silver, 150, 280, 0.66),
    },
    { box: [118, 723, 303, 373], drawing: () => seat },
    {
      box: [518, 734, 568, 321],
      // Shoulders are 123 wide but the people stand 102 to 108 apart, so they overlap. The two in
      // the middle come first and thus stand behind the outer two.
      drawing: () =>
        at(232, 74, 0.96, bust(nomsa)) +
        at(340, 66, 0.96, bust(pieter)) +
        at(126, 76, 0.96, bust(sipho)) +
        at(442, 78, 0.96, bust(priya)) +
        car(vehicles.suv, paints.white, 62, 310, 0.95),
    },
    {
      box: [20, 1100, 504, 315],
      // Dashes of 1 with round ends become dots as wide as the line, 23 apart. The pins' tips come
      // to 70 + 104 = 174, just above the sedan's roof at 302 - 145 * 0.86 = 177.
      drawing: () =>
        `<path d="M176 60C220 20 284 20 328 60" fill="none" stroke="#7FB2FF" stroke-width="10" stroke-linecap="round" stroke-dasharray="1 22"/>${at(112, 70, 1, pin(thandi, '#1FA37A', 'pin1'))}${at(392, 70, 1, pin(pieter, '#F2811D', 'pin2'))}` +
        car(vehicles.sedan, paints.blue, 54, 302, 0.86),
    },
    {
      box: [601, 1057, 485, 377],
      // Both stand on their own ground: the car at 312, the walkers at 362, lower and so nearer.
      // Their heights are negative, which is why at places them without a flip.
      drawing: () => car(vehicles.suv, paints.silver, 8, 312, 1) + at(236, 362, 1.06, helping),
    },
  ];
