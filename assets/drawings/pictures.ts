/*
 * Lists the pictures with file name, size in pixels and a function that returns the SVG for the
 * inside. The list only holds these functions; the drawing happens when a caller runs one. Most
 * vehicles pass through parked, which turns centimetres into pixels and flips the heights, while
 * map and icons bring their own coordinates and the services are set into their boxes here.
 */
import { drawIcon, drawPin, type IconRole } from './icon.ts';
import { drawMap, mapSize } from './map.ts';
import { bust, people } from './people.ts';
import { services } from './services.ts';
import { drawVehicle, type Paint, paints, type Vehicle, vehicles } from './vehicles.ts';

type Place = readonly [left: number, top: number, width: number, height: number];

/** In the middle of its place, on a road near its foot; `share` of the width keeps small cars smaller. */
function parked(
  v: Vehicle,
  p: Paint,
  [left, top, width, height]: Place,
  share: number,
  riders?: string,
): string {
  // Pixels for one centimetre. The hatch in the atlas gets 610 * 0.88 / 400 = 1.342.
  const scale = (width * share) / v.length;
  const tall = scale * (v.tall + 8);
  // The car is centred together with 8 centimetres below the road, which leave room for the
  // shadow. For that hatch tall is 1.342 * 156 = 209, so the road lies at 6 + (294 + 209) / 2 -
  // 10.7, about 247.
  const road = top + (height + tall) / 2 - 8 * scale;
  return `<g transform="translate(${left + (width - width * share) / 2} ${road}) scale(${scale} ${-scale})">${drawVehicle(v, p, riders)}</g>`;
}

/**
 * Here x and y are the vehicle's centimetres, and the minus turns people upright again inside a
 * drawing with flipped heights.
 */
const seated = (x: number, y: number, person: keyof typeof people) =>
  `<g transform="translate(${x} ${y}) scale(.48 -.48)">${bust(people[person])}</g>`;

const alone = (file: string, v: Vehicle, p: Paint, width: number, height: number) => ({
  file,
  width,
  height,
  drawing: () => parked(v, p, [0, 0, width, height], 0.97),
});

const icons = (['rider', 'driver'] satisfies IconRole[]).flatMap((role) => [
  { file: `icon-${role}.png`, width: 1024, height: 1024, drawing: () => drawIcon(role, 1024) },
  // Android keeps two thirds of it in sight, whatever form it cuts.
  { file: `pin-${role}.png`, width: 1024, height: 1024, drawing: () => drawPin(role, 1024, 0.44) },
]);

/** The app cuts single vehicles and services out of the two atlases by their places, so these stay as they are. */
export const pictures: readonly { file: string; width: number; height: number; drawing: () => string }[] = [
  {
    file: 'auth-map.png',
    width: mapSize.width * 3,
    height: mapSize.height * 3,
    // The map is drawn 390 by 280, so this 3 must match the 3 in width and height.
    drawing: () => `<g transform="scale(3)">${drawMap()}</g>`,
  },
  {
    file: 'ride-vehicles-v0610.png',
    width: 1024,
    height: 1536,
    drawing: () =>
      parked(vehicles.hatch, paints.white, [210, 6, 610, 294], 0.88) +
      parked(vehicles.sedan, paints.silver, [165, 299, 710, 299], 0.93) +
      parked(vehicles.saloon, paints.graphite, [125, 596, 800, 298], 0.97) +
      parked(vehicles.suv, paints.white, [115, 892, 805, 326], 0.93) +
      parked(vehicles.van, paints.white, [115, 1217, 805, 319], 0.94),
  },
  alone('ride-bakkie-3d-v0990.png', vehicles.bakkie, paints.blue, 600, 300),
  {
    file: 'bakkie-passenger-nobadge-v0990.png',
    width: 600,
    height: 344,
    drawing: () =>
      parked(
        vehicles.bakkie,
        paints.white,
        [0, 0, 600, 344],
        0.97,
        seated(248, 146, 'lerato') + seated(330, 146, 'sipho'),
      ),
  },
  alone('ride-xl-luxury-black-v0990.png', vehicles.suv, paints.black, 600, 300),
  alone('ride-xxl-luxury-black-v0990.png', vehicles.van, paints.black, 600, 300),
  {
    file: 'service-pictures-v0580.png',
    width: 1086,
    height: 1448,
    // A nested svg gives a service its own 0 0 and cuts off what reaches past its box, so it
    // cannot spill onto a neighbour.
    drawing: () =>
      services
        .map(
          ({ box: [left, top, width, height], drawing }) =>
            `<svg x="${left}" y="${top}" width="${width}" height="${height}">${drawing()}</svg>`,
        )
        .join(''),
  },
  ...icons,
];
