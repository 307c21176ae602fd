// Reading the requests of the phones, and writing the replies.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { runInThisContext } from 'node:vm';

import { OWN_FIELD } from './cutToPromised';
import type { Fields } from './store';

// Node.js reads forms itself; unit tests of the app replace the global one by a phone's.
const Response = runInThisContext('Response') as typeof globalThis.Response;

const largestBody = 12 * 1024 * 1024;

export class BadRequest extends Error {
  constructor(
    readonly httpStatus: number,
    message: string,
  ) {
    super(message);
  }
}

export async function readBody(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request) {
    size += (chunk as Buffer).length;
    // Whoever still sends reads no answer: the rest is taken, and dropped.
    if (size <= largestBody) chunks.push(chunk as Buffer);
  }
  if (size > largestBody) throw new BadRequest(413, 'File Size too large.');
  return Buffer.concat(chunks);
}

export function readJson(body: Buffer): Fields {
  if (body.length === 0) return {};
  let value: unknown;
  try {
    value = JSON.parse(body.toString('utf8'), (name, one) => (name === OWN_FIELD ? undefined : one));
  } catch {
    throw new BadRequest(400, 'The body is not JSON.');
  }
  if (typeof value !== 'object' || value === null) throw new BadRequest(400, 'The body is not an object.');
  return value as Fields;
}

export async function readForm(body: Buffer, type = ''): Promise<FormData> {
  try {
    const response = new Response(new Uint8Array(body), { headers: { 'Content-Type': type } });
    return (await response.formData()) as unknown as FormData;
  } catch {
    throw new BadRequest(400, 'The body is not a form.');
  }
}

export function send(
  response: ServerResponse,
  httpStatus: number,
  body: unknown,
  headers: Record<string, string> = { 'Cache-Control': 'no-store' },
) {
  const isText = typeof body === 'string';
  const type = isText ? 'text/plain; charset=utf-8' : 'application/json; charset=utf-8';
  response.writeHead(httpStatus, { 'Content-Type': type, ...headers });
  response.end(isText ? body : JSON.stringify(body));
}

/** Pages of this machine may call from other ports: the app under development runs on one of its own. */
export function allowOtherPorts(request: IncomingMessage, response: ServerResponse) {
  const origin = request.headers.origin;
  if (!origin || !/^https?:\/\/(localhost|127\.0\.0\.1)(:\d+)?$/.test(origin)) return;
  response.setHeader('Access-Control-Allow-Origin', origin);
  response.setHeader('Access-Control-Allow-Methods', 'GET, POST');
  response.setHeader(
    'Access-Control-Allow-Headers',
    request.headers['access-control-request-headers'] ?? '*',
  );
  response.setHeader('Vary', 'Origin');
}
