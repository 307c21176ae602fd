import { deflateSync } from 'node:zlib';

type Colour = readonly [red: number, green: number, blue: number];

function checksum(bytes: Uint8Array): number {
  let crc = -1;
  for (const byte of bytes) {
    crc ^= byte;
    for (let bit = 0; bit < 8; bit++) crc = (crc >>> 1) ^ (crc & 1 ? 0xedb88320 : 0);
  }
  return ~crc >>> 0;
}

/** A PNG picture, painted dot by dot. */
export function picture(width: number, height: number, colourAt: (x: number, y: number) => Colour): Buffer {
  const rows = Buffer.alloc(height * (1 + width * 3));
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) rows.set(colourAt(x, y), y * (1 + width * 3) + 1 + x * 3);
  }
  const chunk = (type: string, data: Buffer) => {
    const content = Buffer.concat([Buffer.from(type, 'latin1'), data]);
    const frame = Buffer.alloc(8);
    frame.writeUInt32BE(data.length, 0);
    frame.writeUInt32BE(checksum(content), 4);
    return Buffer.concat([frame.subarray(0, 4), content, frame.subarray(4)]);
  };
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 2], 8); // eight bits for each of red, green and blue
  const start = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  return Buffer.concat([
    start,
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

// The dots of each digit, row by row.
const digits = [
  '01110 10001 10011 10101 11001 10001 01110',
  '00100 01100 00100 00100 00100 00100 01110',
  '01110 10001 00001 00010 00100 01000 11111',
  '11111 00010 00100 00010 00001 10001 01110',
  '00010 00110 01010 10010 11111 00010 00010',
  '11111 10000 11110 00001 00001 10001 01110',
  '00110 01000 10000 11110 10001 10001 01110',
  '11111 00001 00010 00100 01000 01000 01000',
  '01110 10001 10001 01110 10001 10001 01110',
  '01110 10001 10001 01111 00001 00010 01100',
].map((rows) => rows.split(' '));

const dot = 5;

/** Some digits as a picture: each at a height of its own, with two lines across. */
export function captchaPicture(code: string): Buffer {
  const step = dot * 7;
  const heights = [...code].map(() => dot + Math.floor(Math.random() * dot * 3));
  const width = step * code.length + dot;
  const lines = [Math.random() * 20 + 10, Math.random() * 20 + 30];
  return picture(width, dot * 12, (x, y) => {
    if (lines.some((height, index) => Math.abs(height + (index ? -x : x) / 12 - y) < 1))
      return [190, 205, 196];
    const place = Math.floor((x - dot) / step);
    const row = Math.floor((y - (heights[place] ?? 0)) / dot);
    const column = Math.floor((x - dot - place * step) / dot);
    const isInk = digits[Number(code[place])]?.[row]?.[column] === '1';
    return isInk ? [20, 70, 45] : [240, 246, 242];
  });
}

/** A face drawn with three shapes, for people without a photo. */
export const portrait = (seed: number): Buffer =>
  picture(120, 160, (x, y) => {
    const inside = (cx: number, cy: number, rx: number, ry: number) =>
      ((x - cx) / rx) ** 2 + ((y - cy) / ry) ** 2 < 1;
    if (inside(60, 64, 22, 28)) return [190, 140, 105];
    if (inside(60, 58, 32, 40)) return [45, 30, 30];
    const dress: Colour = [60 + ((seed * 47) % 150), 60 + ((seed * 83) % 120), 110];
    return inside(60, 165, 52, 62) ? dress : [226, 236, 230];
  });
