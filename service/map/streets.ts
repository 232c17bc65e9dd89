/*
 * Turns the road network into a graph of corners with travel times, and finds the closest corner
 * and the quickest way on it. A corner is an index into spots, and links uses the same index. The
 * graph is built once, on the first call of streets(), and is shared from then on. Only corners
 * that can be reached from the one nearest the centre enter the grid of squares; findWay takes
 * both its ends from that grid through nearestCorner, so a way between them exists.
 */
import { centre, distance, type Spot, toSpot } from './ground.ts';
import type { Rank } from './names.ts';
import { buildNetwork, type Network, type Road } from './network.ts';

type Link = { to: number; seconds: number; road: Road };
type Streets = Network & { links: Link[][]; squares: Map<number, number[]> };

const kilometresPerHour: Record<Rank, number> = {
  motorway: 110,
  primary: 60,
  secondary: 55,
  tertiary: 45,
  street: 32,
};
const size = 400;

let built: Streets | undefined;

/** The streets, built when the first map, search or trip asks for them: most runs of the service never do. */
export function streets(): Streets {
  built ??= connect(buildNetwork());
  return built;
}

function connect(network: Network): Streets {
  const { spots, roads } = network;
  const links: Link[][] = spots.map(() => []);
  for (const road of roads) {
    for (const [index, to] of road.corners.entries()) {
      const from = road.corners[index - 1];
      // The first corner has nothing before it. The test is for undefined because 0 is a valid
      // corner.
      if (from === undefined) continue;
      // Metres times 3.6 over km/h gives seconds: 100 metres of street take 360 / 32 = 11.25. Both
      // directions get the same time, so there are no one-way roads.
      const seconds = (distance(at(spots, from), at(spots, to)) * 3.6) / kilometresPerHour[road.rank];
      links[from]?.push({ to, seconds, road });
      links[to]?.push({ to: from, seconds, road });
    }
  }

  // Streets that water or a highway cut off from the rest are drawn, but no trip begins or ends there.
  const start = toSpot(centre);
  const first = spots.reduce((best, spot, corner) => {
    return distance(spot, start) < distance(at(spots, best), start) ? corner : best;
  }, 0);
  const reached = new Set([first]);
  // A Set's loop also visits what is added while it runs, so this line spreads out until no new
  // corner turns up.
  for (const corner of reached) for (const { to } of links[corner] ?? []) reached.add(to);

  const squares = new Map<number, number[]>();
  for (const corner of reached) {
    const key = square(at(spots, corner));
    const known = squares.get(key);
    if (known) known.push(corner);
    else squares.set(key, [corner]);
  }
  return { ...network, links, squares };
}

const at = (spots: Spot[], corner: number) => spots[corner] as Spot;
/**
 * Packs column and row into one number: [850, -100] lies in column 2, row -1, which gives 19,999.
 * Keys stay distinct as long as the rows span fewer than 10,000 squares.
 */
const square = ([x, y]: Spot, right = 0, up = 0) =>
  (Math.floor(x / size) + right) * 10_000 + Math.floor(y / size) + up;

/** The corner closest to a spot, however far into the country that lies. */
export function nearestCorner(spot: Spot): number {
  const { spots, squares } = streets();
  let best = -1;
  let away = Infinity;
  // Squares in a ring lie at least (ring - 1) * size away, so the search ends once that is no
  // closer than the best find. With a corner at 350 metres, ring 1 is still searched and ring 2 is
  // not. If 300 rings hold nothing, the result is -1.
  for (let ring = 0; ring < 300 && (ring - 1) * size < away; ring += 1) {
    for (let right = -ring; right <= ring; right += 1) {
      // The outer columns are walked square by square; those between need just their top and
      // bottom squares, as inner rings have covered the rest.
      const step = Math.abs(right) === ring ? 1 : 2 * ring;
      for (let up = -ring; up <= ring; up += step || 1) {
        for (const corner of squares.get(square(spot, right, up)) ?? []) {
          const metres = distance(at(spots, corner), spot);
          if (metres >= away) continue;
          away = metres;
          best = corner;
        }
      }
    }
  }
  return best;
}

export type Way = { spots: Spot[]; seconds: number };

/** The quickest way between two spots along the streets. */
export function findWay(from: Spot, to: Spot): Way {
  const { spots, links } = streets();
  const start = nearestCorner(from);
  const goal = nearestCorner(to);
  const goalSpot = at(spots, goal);
  // The queue's estimate assumes a straight line at the highest speed, so it never exceeds the
  // real time left. A rank faster than motorway would break that, and the way found might no
  // longer be the quickest.
  const fastest = kilometresPerHour.motorway / 3.6;
  const seconds = new Map([[start, 0]]);
  const before = new Map<number, number>();
  const done = new Set<number>();
  const queue = createQueue();
  queue.add(start, 0);

  for (let corner = queue.take(); corner !== undefined && corner !== goal; corner = queue.take()) {
    // A corner is queued again whenever a quicker arrival is found; the cheapest entry comes out
    // first and the later ones are skipped here.
    if (done.has(corner)) continue;
    done.add(corner);
    for (const link of links[corner] ?? []) {
      const arrival = (seconds.get(corner) ?? 0) + link.seconds;
      if (arrival >= (seconds.get(link.to) ?? Infinity)) continue;
      seconds.set(link.to, arrival);
      before.set(link.to, corner);
      queue.add(link.to, arrival + distance(at(spots, link.to), goalSpot) / fastest);
    }
  }

  const way: Spot[] = [];
  // Walks back from the goal; the start has no entry in before and ends the loop. If both ends
  // share a corner, the way is that one spot with 0 seconds.
  for (let corner: number | undefined = goal; corner !== undefined; corner = before.get(corner))
    way.unshift(at(spots, corner));
  return { spots: way, seconds: seconds.get(goal) ?? 0 };
}

/** Gives back what has the least cost first. */
function createQueue() {
  const heap: { item: number; cost: number }[] = [];
  // A missing child costs Infinity, so take() never swaps with a position past the end.
  const cost = (index: number) => heap[index]?.cost ?? Infinity;
  const swap = (one: number, other: number) => {
    [heap[one], heap[other]] = [heap[other] as (typeof heap)[0], heap[one] as (typeof heap)[0]];
  };
  return {
    add(item: number, price: number) {
      let index = heap.push({ item, cost: price }) - 1;
      while (index > 0 && cost(index) < cost((index - 1) >> 1)) {
        swap(index, (index - 1) >> 1);
        index = (index - 1) >> 1;
      }
    },
    take(): number | undefined {
      const first = heap[0]?.item;
      const last = heap.pop();
      // When the last entry is also the only one, there is nothing to reorder. An empty heap gives
      // undefined, which ends findWay's loop.
      if (!last || !heap.length) return first;
      heap[0] = last;
      for (let index = 0; ; ) {
        const child = cost(2 * index + 1) <= cost(2 * index + 2) ? 2 * index + 1 : 2 * index + 2;
        if (cost(child) >= cost(index)) return first;
        swap(index, child);
        index = child;
      }
    },
  };
}
