import { createReadStream, existsSync, readFileSync, statSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join, normalize } from 'node:path';
import { brotliCompressSync, constants, gzipSync } from 'node:zlib';

import { isolation } from '../scripts/isolation';

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.css': 'text/css',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
};

const packedAlready = ['.png', '.jpg'];
// The stronger packer stands first. Brotli's highest qualities would keep the first page waiting for seconds.
const packers = {
  br: (content: Buffer) => brotliCompressSync(content, { params: { [constants.BROTLI_PARAM_QUALITY]: 6 } }),
  gzip: (content: Buffer) => gzipSync(content),
};
type Encoding = keyof typeof packers;
const packed = new Map<string, { changedAt: number; content: Buffer }>();

/** Compresses a file once, until a new build replaces it. */
function compressed(file: string, encoding: Encoding): Buffer {
  const key = `${encoding} ${file}`;
  const changedAt = statSync(file).mtimeMs;
  if (packed.get(key)?.changedAt !== changedAt) {
    packed.set(key, { changedAt, content: packers[encoding](readFileSync(file)) });
  }
  return packed.get(key)!.content;
}

/** Answers with a file of the app's browser build, and with its page for every other address. */
export function serveApp(folder: string, request: IncomingMessage, response: ServerResponse): void {
  const { pathname } = new URL(request.url ?? '/', 'http://localhost');
  let path = '/';
  try {
    path = normalize(decodeURIComponent(pathname));
  } catch {
    // A malformed address gets the app's page, too.
  }
  const wanted = join(folder, path);
  const isFile = wanted.startsWith(folder) && existsSync(wanted) && statSync(wanted).isFile();
  const file = isFile ? wanted : join(folder, 'index.html');
  if (!existsSync(file)) {
    response.writeHead(404, { 'Content-Type': 'text/plain' }).end(`There is no app in ${folder}`);
    return;
  }
  const accepted = packedAlready.includes(extname(file))
    ? []
    : String(request.headers['accept-encoding']).split(/[\s,;]+/);
  const encoding = (Object.keys(packers) as Encoding[]).find((one) => accepted.includes(one));
  response.writeHead(200, {
    ...(encoding && { 'Content-Encoding': encoding }),
    Vary: 'Accept-Encoding, User-Agent',
    'Content-Type': types[extname(file)] ?? 'application/octet-stream',
    ...isolation(request.headers['user-agent']),
    'Cache-Control': file.endsWith('index.html') ? 'no-cache' : 'public, max-age=31536000',
  });
  if (encoding) response.end(compressed(file, encoding));
  else createReadStream(file).pipe(response);
}
