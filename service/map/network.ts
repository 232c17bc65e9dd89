/*
 * Builds a made-up road network from a fixed seed. Main roads are laid as lines on a shaken grid,
 * blocks near towns are split recursively by new streets, and joinHighways then cuts or links
 * these roads at highways and dams. Lines live on the straight grid, while spots holds the bent
 * positions; roads refer to spots by index, so spots may only grow. A random draw shifts those
 * after it, so changing the order of calls changes the map.
 */
import { highways, parks, suburbs } from './gazetteer.ts';
import { between, dice, distance, type Spot, toSpot } from './ground.ts';
import { type Rank, streetNames } from './names.ts';
import { course, inDam } from './water.ts';

/** A road as the corners that it passes. */
export type Road = { name: string; rank: Rank; corners: number[] };
export type Network = { spots: Spot[]; roads: Road[]; greens: Spot[][] };

/**
 * from and to are positions before bending; each stop pairs a share from 0 to 1 along the line
 * with its index in spots.
 */
type Line = { from: Spot; to: Spot; rank: Rank; name: string; stops: { at: number; corner: number }[] };
/**
 * A stretch of a line between two shares; from is greater than to when the block's edge runs
 * against the line.
 */
type Side = { line: Line; from: number; to: number };
type Piece = { from: Spot; to: Spot; ramps: { at: number; corner: number }[] };
/**
 * Sides in order round the block, each beginning where the one before ends, so the first and third
 * lie opposite.
 */
type Block = [Side, Side, Side, Side];

const cell = 2000;
const [west, east, south, north] = [-20, 13, -32, 13];
const townRadius = 2300;

const towns = suburbs.map(([, , lat, lng]) => toSpot({ lat, lng }));
const greens = parks.map(([, radius, lat, lng]) => ({ middle: toSpot({ lat, lng }), radius }));

function toTown(spot: Spot): number {
  let least = Infinity;
  for (const town of towns) least = Math.min(least, distance(town, spot));
  return least;
}

/** Bends the straight lines that follow into streets that turn with the land. */
const bend = ([x, y]: Spot): Spot => [
  x + 420 * Math.sin(y / 2600 + 0.7) + 190 * Math.sin((x - y) / 1500) + 24 * Math.sin(y / 310),
  y + 380 * Math.sin(x / 2900 + 2.1) + 170 * Math.sin((x + y) / 1700) + 24 * Math.sin(x / 290),
];

/**
 * A made-up street network around the real suburbs: main roads on a shaken grid, whose fields are split again and
 * again into blocks wherever people live.
 */
export function buildNetwork(): Network {
  const random = dice(7);
  const spots: Spot[] = [];
  const lines: Line[] = [];
  const green: Block[] = [];

  const corner = (spot: Spot) => spots.push(bend(spot)) - 1;
  const draw = (from: Spot, to: Spot, rank: Rank, name: string, ends: [number, number]): Line => {
    const [first, last] = ends;
    const stops = [
      { at: 0, corner: first },
      { at: 1, corner: last },
    ];
    const line = { from, to, rank, name, stops };
    lines.push(line);
    return line;
  };

  /** The corner at about this place on a side: one that a street from across already made, or a new one. */
  const meet = ({ line, from, to }: Side, share: number) => {
    // On a side from 1 to 0, a share of 0.4 means 0.6 on the line.
    const wanted = from + (to - from) * share;
    const length = distance(line.from, line.to);
    // Reusing a stop within 45 m makes one crossroads instead of two junctions side by side. The
    // side's own ends don't qualify, since the product must be negative.
    const near = line.stops.find(
      ({ at }) => Math.abs(at - wanted) * length < 45 && (at - from) * (at - to) < 0,
    );
    if (near) return near;
    const stop = { at: wanted, corner: corner(between(line.from, line.to, wanted)) };
    line.stops.push(stop);
    return stop;
  };

  const split = (block: Block, depth: number, turn: number): void => {
    const [one, two, three, four] = block;
    const corners = block.map(({ line, from }) => between(line.from, line.to, from));
    // Bent, because parks and towns lie at their true positions.
    const middle = bend(between(corners[0] as Spot, corners[2] as Spot, 0.5));
    const along = (sideLength(one) + sideLength(three)) / 2;
    const across = (sideLength(two) + sideLength(four)) / 2;
    if (inDam(middle)) return;
    const park = greens.find((each) => distance(each.middle, middle) < Math.max(each.radius, across / 2));
    if (park && Math.max(along, across) < park.radius * 2.2) return void green.push(block);
    // Blocks under 1,100 m stay whole outside the town, whose edge wavers between 1,800 and 2,800
    // m so that it is no circle.
    if (Math.max(along, across) < 1100 && toTown(middle) > townRadius + 500 * Math.sin(middle[0] / 700))
      return;
    if (depth > 2 && Math.max(along, across) < 420 && random() < 0.02) return void green.push(block);

    // Blocks are split until they are under about 190 by 330 m; turn says which direction gets the
    // longer limit.
    const [long, short] = turn ? [330, 190] : [190, 330];
    if (along < long && across < short) return;
    if (along / long < across / short) {
      // Turns the block by one side so that the cut falls on the first. With turn 0, 200 m along
      // and 800 m across, 200/190 is less than 800/330, so the directions swap; turn flips too,
      // which keeps each limit with its sides and prevents swapping back.
      split([two, three, four, one], depth, 1 - turn);
      return;
    }
    const start = meet(one, 0.4 + random() * 0.2);
    // Side three runs the other way, so 0.45 on side one lies opposite 0.55 here, give or take
    // 0.03.
    const end = meet(three, 1 - (start.at - one.from) / (one.to - one.from) + (random() - 0.5) * 0.06);
    const rank = depth < 2 ? 'tertiary' : 'street';
    const street = draw(
      between(one.line.from, one.line.to, start.at),
      between(three.line.from, three.line.to, end.at),
      rank,
      streetNames.next(random, rank),
      [start.corner, end.corner],
    );
    // Both halves share the new street, once in each direction, so stops made on it by the first
    // half can be met by the second.
    split(
      [{ ...one, to: start.at }, { line: street, from: 0, to: 1 }, { ...three, from: end.at }, four],
      depth + 1,
      turn,
    );
    split(
      [{ ...one, from: start.at }, two, { ...three, to: end.at }, { line: street, from: 1, to: 0 }],
      depth + 1,
      turn,
    );
  };

  // The main roads, each with one name from end to end.
  const grid = new Map<string, { spot: Spot; corner: number }>();
  const crossing = (column: number, row: number) => {
    const key = `${column}:${row}`;
    const known = grid.get(key);
    // Neighbouring blocks must get the same crossing; a second shake would tear the grid apart.
    if (known) return known;
    const shake = () => (random() - 0.5) * 700;
    const spot: Spot = [column * cell + shake(), row * cell + shake()];
    const made = { spot, corner: corner(spot) };
    grid.set(key, made);
    return made;
  };
  const names = new Map<string, string>();
  const sides = new Map<string, Line>();
  const mainRoad = (to: 'east' | 'north', column: number, row: number) => {
    const key = `${column}:${row}:${to}`;
    const known = sides.get(key);
    if (known) return known;
    const from = crossing(column, row);
    const end = to === 'east' ? crossing(column + 1, row) : crossing(column, row + 1);
    const index = to === 'east' ? row : column;
    const rank = index % 3 === 0 ? 'primary' : 'secondary';
    const road = `${to}:${index}`;
    const name = names.get(road) ?? streetNames.next(random, rank);
    names.set(road, name);
    const line = draw(from.spot, end.spot, rank, name, [from.corner, end.corner]);
    for (const at of [0.25, 0.5, 0.75])
      line.stops.push({ at, corner: corner(between(from.spot, end.spot, at)) });
    sides.set(key, line);
    return line;
  };
  for (let column = west; column < east; column += 1) {
    for (let row = south; row < north; row += 1) {
      const middle = bend([(column + 0.5) * cell, (row + 0.5) * cell]);
      const far = toTown(middle);
      if (far > cell * 2.2 && (column % 3 || row % 3)) continue;
      const block: Block = [
        { line: mainRoad('east', column, row), from: 0, to: 1 },
        { line: mainRoad('north', column + 1, row), from: 0, to: 1 },
        { line: mainRoad('east', column, row + 1), from: 1, to: 0 },
        { line: mainRoad('north', column, row), from: 1, to: 0 },
      ];
      if (far < townRadius + cell) split(block, 0, random() < 0.5 ? 0 : 1);
    }
  }

  // Stops were added in order of creation; roads and outline need them in order along the line.
  for (const line of lines) line.stops.sort((a, b) => a.at - b.at);
  const roads = lines.map(({ name, rank, stops }) => ({
    name,
    rank,
    corners: stops.map(({ corner }) => corner),
  }));
  return { spots, roads: joinHighways(spots, roads), greens: green.map((block) => outline(block, spots)) };
}

const sideLength = ({ line, from, to }: Side) => distance(line.from, line.to) * Math.abs(to - from);

function outline(block: Block, spots: Spot[]): Spot[] {
  return block.flatMap(({ line, from, to }) => {
    // The end is left out because the next side begins with that corner.
    const passed = line.stops.filter(({ at }) => (at - from) * (at - to) <= 0 && at !== to);
    if (from > to) passed.reverse();
    return passed.map(({ corner }) => spots[corner] as Spot);
  });
}

/** Lays the highways over the streets: main roads get a ramp where they meet one, small streets end there. */
function joinHighways(spots: Spot[], roads: Road[]): Road[] {
  const reach = 500;
  const pieces = new Map<number, Piece[]>();
  const built = highways.map(([name, ...places]) => {
    const way = course(places.map(([lat, lng]) => toSpot({ lat, lng })));
    return {
      name,
      way: way.slice(1).map((to, index) => {
        const piece: Piece = { from: way[index] as Spot, to, ramps: [] };
        for (const key of squaresAround(piece.from, to, reach))
          pieces.set(key, [...(pieces.get(key) ?? []), piece]);
        return piece;
      }),
    };
  });

  const kept = roads.flatMap(({ name, rank, corners }) => {
    const parts: number[][] = [corners.slice(0, 1)];
    for (const [index, to] of corners.entries()) {
      const from = corners[index - 1];
      if (from === undefined) continue;
      const [start, end] = [spots[from] as Spot, spots[to] as Spot];
      const close = pieces.get(square(start, reach)) ?? [];
      const hit = close
        .map((piece) => ({ piece, at: crosses(piece, start, end) }))
        .find(({ at }) => at !== null);
      // An empty part drops this stretch: the road breaks off at its start and goes on from its
      // end. Parts left with one corner are filtered out below.
      if (inDam(end) || inDam(start)) parts.push([]);
      else if (hit && rank === 'street') parts.push([]);
      else if (hit && rank !== 'tertiary') {
        // The ramp's index goes into both the road and the highway piece, which joins them; a
        // tertiary road crosses without one. The position is already on the bent land, so it is
        // pushed without corner().
        const ramp = spots.push(between(hit.piece.from, hit.piece.to, hit.at ?? 0)) - 1;
        hit.piece.ramps.push({ at: hit.at ?? 0, corner: ramp });
        parts.at(-1)?.push(ramp);
      }
      parts.at(-1)?.push(to);
    }
    return parts.filter((part) => part.length > 1).map((part) => ({ name, rank, corners: part }));
  });

  // Must follow the loop above, which fills the ramps; they arrive in the order of the roads and
  // are sorted along the piece here.
  const motorways = built.map(({ name, way }) => {
    const corners = way.flatMap(({ from, ramps }) => [
      spots.push(from) - 1,
      ...ramps.toSorted((a, b) => a.at - b.at).map(({ corner }) => corner),
    ]);
    const last = way.at(-1);
    if (last) corners.push(spots.push(last.to) - 1);
    return { name, rank: 'motorway' as const, corners };
  });
  return [...kept, ...motorways];
}

/**
 * Keys stay distinct while y / size keeps within 5,000 either way: x 1200 and y -300 at size 500
 * give 20,000 - 1 = 19,999.
 */
const square = ([x, y]: Spot, size: number) => Math.floor(x / size) * 10_000 + Math.floor(y / size);

/** The squares of the land that a stretch touches, with a rim for what begins beside it. */
function squaresAround(from: Spot, to: Spot, size: number): Set<number> {
  const rim = [-size, 0, size];
  const touched = [from, between(from, to, 0.5), to];
  return new Set(
    touched.flatMap(([x, y]) => rim.flatMap((right) => rim.map((up) => square([x + right, y + up], size)))),
  );
}

/** How far along the piece the stretch crosses it, or null. */
function crosses(piece: Piece, start: Spot, end: Spot): number | null {
  const [ax, ay] = [piece.to[0] - piece.from[0], piece.to[1] - piece.from[1]];
  const [bx, by] = [end[0] - start[0], end[1] - start[1]];
  const [cx, cy] = [start[0] - piece.from[0], start[1] - piece.from[1]];
  // Zero for parallel lines; the divisions then give Infinity or NaN, which fail the range test
  // and end as null. A piece from (0, 0) to (100, 0) and a stretch from (25, -10) to (25, 10) give
  // area 2,000, at 0.25 and along 0.5.
  const area = ax * by - ay * bx;
  const at = (cx * by - cy * bx) / area;
  const along = (cx * ay - cy * ax) / area;
  return at >= 0 && at <= 1 && along >= 0 && along <= 1 ? at : null;
}
