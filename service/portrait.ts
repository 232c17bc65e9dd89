import { crc32, deflateSync } from 'node:zlib';

const size = 256;

/** Head and shoulders before a coloured wall, as a PNG. */
export function portrait(): Buffer {
  const hue = Math.random() * 360;
  const wall = colour(hue, 0.75);
  const shirt = colour(hue + 150, 0.45);
  const skin = colour(25, 0.3 + Math.random() * 0.4);
  const rows = Buffer.alloc(size * (1 + size * 3));
  for (let y = 0; y < size; y += 1)
    for (let x = 0; x < size; x += 1) {
      const [across, down] = [(x - size / 2) / size, y / size];
      const head = (across / 0.17) ** 2 + ((down - 0.4) / 0.22) ** 2 < 1;
      const body = (across / 0.36) ** 2 + ((down - 1) / 0.34) ** 2 < 1;
      rows.set(head ? skin : body ? shirt : wall, y * (1 + size * 3) + 1 + x * 3);
    }

  const header = Buffer.alloc(13);
  header.writeUInt32BE(size, 0);
  header.writeUInt32BE(size, 4);
  header.set([8, 2, 0, 0, 0], 8);
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function chunk(name: string, data: Buffer): Buffer {
  const content = Buffer.concat([Buffer.from(name), data]);
  const frame = Buffer.alloc(8);
  frame.writeUInt32BE(data.length, 0);
  frame.writeUInt32BE(crc32(content), 4);
  return Buffer.concat([frame.subarray(0, 4), content, frame.subarray(4)]);
}

function colour(hue: number, light: number): [number, number, number] {
  const channel = (turn: number) =>
    Math.round(255 * (light + 0.35 * Math.min(light, 1 - light) * Math.cos(((hue - turn) * Math.PI) / 180)));
  return [channel(0), channel(120), channel(240)];
}
