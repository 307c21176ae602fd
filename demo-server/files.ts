import { randomBytes } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { picture, portrait } from './picture';

const types: Record<string, string> = {
  jpg: 'image/jpeg',
  png: 'image/png',
  pdf: 'application/pdf',
  csv: 'text/csv',
  mp3: 'audio/mpeg',
  m4a: 'audio/mp4',
  wav: 'audio/wav',
  mp4: 'video/mp4',
  mpeg: 'video/mpeg',
  txt: 'text/plain; charset=utf-8',
};

/** One second of a quiet tone. */
function tone(): Buffer {
  const rate = 8000;
  const sound = Buffer.alloc(44 + rate, 128);
  sound.write('RIFF\0\0\0\0WAVEfmt ', 0, 'latin1');
  sound.writeUInt32LE(36 + rate, 4);
  sound.writeUInt32LE(16, 16);
  sound.writeUInt16LE(1, 20); // plain samples, one channel of eight bits
  sound.writeUInt16LE(1, 22);
  sound.writeUInt32LE(rate, 24);
  sound.writeUInt32LE(rate, 28);
  sound.writeUInt16LE(1, 32);
  sound.writeUInt16LE(8, 34);
  sound.write('data', 36, 'latin1');
  sound.writeUInt32LE(rate, 40);
  for (let at = 0; at < rate; at++) sound[44 + at] = 128 + 30 * Math.sin((at * 440 * 2 * Math.PI) / rate);
  return sound;
}

/** One page with these lines, in Latin letters and without brackets. */
function pdf(...lines: string[]): Buffer {
  const page = `BT /F1 16 Tf 24 TL 60 780 Td ${lines.map((line) => `(${line}) '`).join(' ')} ET`;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${page.length} >>\nstream\n${page}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ];
  let file = '%PDF-1.4\n';
  let places = '0000000000 65535 f \n';
  for (const [index, object] of objects.entries()) {
    places += `${String(file.length).padStart(10, '0')} 00000 n \n`;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
  }
  const size = objects.length + 1;
  const end = `trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
  return Buffer.from(`${file}xref\n0 ${size}\n${places}${end}`, 'latin1');
}

const made: Record<string, () => Buffer> = {
  'demo-poster.png': () =>
    picture(240, 160, (x, y) => (((x >> 4) + (y >> 4)) % 2 ? [43, 185, 108] : [240, 248, 243])),
  'demo-tone.wav': tone,
  'demo-visits.pdf': () => pdf('Visiting a newborn', 'On days 1, 3, 7, 14, 21, 28 and 42.'),
  'demo-resolution.pdf': () => pdf('Resolution', 'The missing items of the drug kit were handed over.'),
};

/** Uploaded files, and a few that the server makes itself. */
export function fileShelf(folder?: string) {
  const kept = new Map<string, Uint8Array>();
  const place = folder && join(folder, 'files');

  return {
    /** Keeps a file under a name that nobody can guess: whoever knows the address may read it. */
    save(content: Uint8Array, extension: string): string {
      const name = `${randomBytes(12).toString('hex')}.${extension}`;
      if (place) {
        mkdirSync(place, { recursive: true });
        writeFileSync(join(place, name), content);
      } else {
        kept.set(name, content);
      }
      return `/files/${name}`;
    },
    read(name: string): { type: string; content: Uint8Array } | undefined {
      if (!/^[\w-]+\.\w+$/.test(name)) return undefined;
      const type = types[name.split('.')[1] ?? ''] ?? 'application/octet-stream';
      const face = /^portrait-(\d+)\.png$/.exec(name);
      const path = place && join(place, name);
      const content = face
        ? portrait(Number(face[1]))
        : (made[name]?.() ?? kept.get(name) ?? (path && existsSync(path) ? readFileSync(path) : undefined));
      return content && { type, content };
    },
  };
}
