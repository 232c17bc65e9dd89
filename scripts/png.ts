import { crc32, deflateSync } from 'node:zlib';

type Colour = readonly [red: number, green: number, blue: number, alpha: number];
type Used = { key: number; count: number; colour: Colour };

const size = 256;
const channels = [0, 1, 2, 3] as const;

/** A PNG of at most 256 colours, chosen from the picture: a third of the size of one with all of them. */
export function png(width: number, height: number, rgba: Uint8Array): Buffer {
  const view = new DataView(rgba.buffer, rgba.byteOffset);
  const counts = new Map<number, number>();
  for (let i = 0; i < rgba.length; i += 4) {
    const key = view.getUint32(i);
    counts.set(key, (counts.get(key) ?? 0) + 1);
  }
  const used = [...counts].map(([key, count]) => ({ key, count: count ** 0.75, colour: weighted(key) }));
  const palette = settle(used, spread(used));
  const places = new Map(used.map(({ key, colour }) => [key, nearest(palette, colour)]));

  const rows = Buffer.alloc((width + 1) * height);
  for (let y = 0, i = 0; y < height; y++) {
    for (let x = 1; x <= width; x++, i += 4) rows[y * (width + 1) + x] = places.get(view.getUint32(i)) ?? 0;
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 3, 0, 0, 0], 8);
  const plain = palette.map(([r, g, b, a]) => [r, g, b].map((c) => (a ? Math.min(255, (c * 255) / a) : 0)));
  return Buffer.concat([
    Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]),
    chunk('IHDR', header),
    chunk('PLTE', Buffer.from(plain.flat().map(Math.round))),
    chunk('tRNS', Buffer.from(palette.map((colour) => Math.round(colour[3])))),
    chunk('IDAT', deflateSync(rows, { level: 9, memLevel: 9 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function chunk(name: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(name), data]);
  const out = Buffer.alloc(body.length + 8);
  out.writeUInt32BE(data.length, 0);
  body.copy(out, 4);
  out.writeUInt32BE(crc32(body), body.length + 4);
  return out;
}

/** Times its opacity: what hardly shows may differ more. */
function weighted(key: number): Colour {
  const alpha = key & 255;
  const part = alpha / 255;
  return [(key >>> 24) * part, ((key >>> 16) & 255) * part, ((key >>> 8) & 255) * part, alpha];
}

/** Splits the colours where they differ most, until there are as many groups as places. */
function spread(used: Used[]): Colour[] {
  const groups = [measure(used)];
  while (groups.length < size) {
    groups.sort((a, b) => b.error - a.error);
    const widest = groups[0];
    if (!widest || widest.error === 0) break;
    const { group, channel, mean } = widest;
    const low = group.filter(({ colour }) => colour[channel] <= mean[channel]);
    const high = group.filter(({ colour }) => colour[channel] > mean[channel]);
    groups.splice(0, 1, measure(low), measure(high));
  }
  return groups.map(({ mean }) => mean);
}

/** Moves each colour to the middle of those that it stands for, a few times over. */
function settle(used: Used[], start: Colour[]): Colour[] {
  let palette = start;
  for (let round = 0; round < 6; round++) {
    const groups = palette.map((): Used[] => []);
    for (const one of used) groups[nearest(palette, one.colour)]?.push(one);
    palette = palette.map((colour, i) => (groups[i]?.length ? measure(groups[i]).mean : colour));
  }
  return palette;
}

function measure(group: Used[]) {
  const weight = group.reduce((sum, { count }) => sum + count, 0);
  const middle = (c: 0 | 1 | 2 | 3) =>
    group.reduce((sum, { count, colour }) => sum + count * colour[c], 0) / weight;
  const mean: Colour = [middle(0), middle(1), middle(2), middle(3)];
  const errors = channels.map((c) =>
    group.reduce((sum, { count, colour }) => sum + count * (colour[c] - mean[c]) ** 2, 0),
  );
  const error = group.length > 1 ? Math.max(...errors) : 0;
  return { group, mean, error, channel: channels[errors.indexOf(Math.max(...errors))] ?? 0 };
}

function nearest(palette: Colour[], [r, g, b, a]: Colour): number {
  let best = 0;
  let least = Number.POSITIVE_INFINITY;
  for (let i = 0; i < palette.length; i++) {
    const [r2, g2, b2, a2] = palette[i] as Colour;
    const distance = (r - r2) ** 2 + (g - g2) ** 2 + (b - b2) ** 2 + (a - a2) ** 2;
    if (distance < least) {
      best = i;
      least = distance;
    }
  }
  return best;
}
