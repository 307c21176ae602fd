import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';

import { WebSocketServer } from 'ws';

import { methods, pathOf, verbOf } from '@/server/methods';

import { answers, isPublic } from './answers';
import { serveApp } from './appFiles';
import { Refusal, Reply, type Answer, type Call } from './calls';
import { cutToPromised } from './cutToPromised';
import { faultDesk, type Fault } from './faults';
import { fileShelf } from './files';
import { allowOtherPorts, BadRequest, readBody, readForm, readJson, send } from './http';
import { encryptAadhaar } from './identity';
import { notificationDesk } from './notifications';
import { forgetHighest } from './records';
import { repeatDesk } from './repeats';
import { userOf } from './rights';
import { seeded } from './seed';
import { signInDesk } from './signIn';
import { list, openStore, type Fields, type Row } from './store';
import { oneTimePassword } from './users';

interface DemoServerOptions {
  /** The port to listen on; 0 takes any free one. */
  port?: number;
  /** The folder that keeps the data. Without one, the data ends with the server. */
  data?: string;
  /** The folder of the app's browser build. */
  app?: string;
  /** Whether the answers come in the most awkward form that is still a promised one. */
  awkward?: boolean;
  /**
   * Whether a save that a browser or a phone repeats is stored once. The app's own tests do without that: they are to
   * see whatever the app itself sends twice.
   */
  knowsRepeats?: boolean;
}
export interface DemoServer {
  url: string;
  close(): Promise<void>;
}

const routes = new Map(
  Object.entries(methods).flatMap(([group, table]) =>
    Object.entries(table).map(([name, roles]) => [
      `/api/${pathOf(group as keyof typeof methods, name)}`,
      { name, verb: verbOf(roles), hasFile: (roles as readonly string[]).includes('file') },
    ]),
  ),
);

/** Opens the data, and all that answers from it. New data begins with that of the demo. */
function openHouse({ data, awkward: isAwkward = false, knowsRepeats }: DemoServerOptions) {
  const store = openStore(data);
  const desk = signInDesk(store);
  const notifications = notificationDesk(store, desk.isSignedIn);
  const replies: Record<string, Answer> = { ...answers(), ...notifications.answers, ...desk.answers };
  if (store.tables.length === 0) store.fill(seeded());
  const [faults, repeats] = [faultDesk(), knowsRepeats ? repeatDesk() : undefined];
  return { store, files: fileShelf(data), desk, notifications, faults, repeats, replies, isAwkward };
}
type House = ReturnType<typeof openHouse>;

const isRead = (method: string) => /^(get|fetch)/.test(method);
const beforeSignIn = ['signIn', 'captchaImg', 'getReSendOtp', 'logout'];

function plannedReply(fault: Fault): Reply | undefined {
  const message = fault.message ?? 'This was refused for a test.';
  switch (fault.kind) {
    case 'fail':
      return new Reply(
        { status: 500, error: 'Internal server error', message: 'Internal server error' },
        500,
      );
    case 'refuse':
      return new Reply({ status: 'EXPECTATION_FAILED', message, messageHn: message });
    case 'empty':
      return new Reply('', fault.httpStatus);
    case 'reply':
      return new Reply(fault.body ?? null, fault.httpStatus);
    default:
      return undefined;
  }
}

/** What a test may want in place of a list without entries: the programme's server may refuse to send one. */
function inPlaceOfNone({ faults }: House, method: string, { body }: Reply): Reply | undefined {
  const fault = faults.ofEmptyLists();
  const { data } = (body ?? {}) as Fields;
  if (!fault || !isRead(method) || !Array.isArray(data) || data.length > 0) return undefined;
  return plannedReply({ ...fault, kind: fault.httpStatus ? 'reply' : 'refuse' });
}

/** Carries a method out and answers as the programme's server does. */
async function answer(
  house: House,
  method: string,
  call: Call,
  sent: Buffer,
  token?: string,
): Promise<Reply> {
  const { desk, replies, repeats } = house;
  const user = desk.userOf(token);
  const needsSession = !!token || !(beforeSignIn.includes(method) || isPublic(method));
  if (needsSession && !user) return new Reply({ message: 'Another User Logged In Another Device' }, 401);
  const known = { ...call, user: user as Row };
  try {
    if (needsSession) userOf(known, call.query.userCode);
    const carryOut = replies[method];
    // An "OK" to a save would let the phone forget the record, and the usual "no" to a list means that it is empty.
    if (!carryOut) {
      const message = `The demo server has no "${method}" yet.`;
      const messageHn = `डेमो सर्वर में "${method}" अभी नहीं है।`;
      if (isRead(method)) return new Reply({ message, messageHn }, 403);
      throw new Refusal(message, messageHn);
    }
    const isSave = !!user && !isRead(method);
    const bytes = () => `${token} ${sent.toString('base64')}`;
    const reply = await (repeats && isSave
      ? repeats.once(method, known, bytes(), carryOut)
      : carryOut(known));
    return reply instanceof Reply
      ? reply
      : new Reply({ status: 'OK', message: 'Success', data: reply ?? null });
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    const { status, message, messageHn, data: details } = error;
    return new Reply({ status, message, messageHn, data: details });
  }
}

/** Answers a call of one of the programme's methods, or lets it go wrong as a test has asked. */
async function callMethod(house: House, request: IncomingMessage, response: ServerResponse, url: URL) {
  const { store, files, notifications, faults } = house;
  const route = routes.get(url.pathname);
  if (!route || request.method !== route.verb) {
    return send(response, 404, {
      status: 404,
      error: 'Not Found',
      message: 'Not Found',
      path: url.pathname,
    });
  }
  const fault = faults.next(route.name);
  if (fault?.kind === 'cut') return request.socket.destroy();
  const body = await readBody(request);
  if (fault?.delay || fault?.kind === 'late') {
    await new Promise((resolve) => setTimeout(resolve, fault.delay ?? 2000));
  }
  const planned = fault && plannedReply(fault);
  if (planned) return send(response, planned.httpStatus, planned.body);

  const query = Object.fromEntries(url.searchParams);
  const reply = await answer(
    house,
    route.name,
    {
      store,
      query,
      id: query.id ?? '',
      origin: url.origin,
      saveFile: files.save,
      notify: notifications.notify,
      body: route.hasFile ? {} : readJson(body),
      form: route.hasFile ? await readForm(body, request.headers['content-type']) : new FormData(),
      user: { id: 0 },
    },
    body,
    request.headers.authorization,
  );
  if (fault?.kind === 'drop') return request.socket.destroy();
  const { isAwkward } = house;
  const promised = inPlaceOfNone(house, route.name, reply) ?? cutToPromised(route.name, reply, isAwkward);
  return send(response, promised.httpStatus, promised.body, isAwkward ? {} : undefined);
}

/** What tests and curious people may read and change beside the programme's own methods. */
async function callDemo(house: House, request: IncomingMessage, response: ServerResponse, url: URL) {
  const { store, desk, faults } = house;
  const query = Object.fromEntries(url.searchParams);
  const body = readJson(await readBody(request));
  switch (`${request.method} ${url.pathname}`) {
    case 'GET /demo/records': {
      const all = store.all(query.kind ?? '');
      return send(response, 200, query.userCode ? all.filter((row) => row.userCode === query.userCode) : all);
    }
    case 'GET /demo/captcha':
      return send(response, 200, { answer: desk.captchaAnswer(query.id ?? '') ?? null });
    case 'GET /demo/otp':
      return send(response, 200, { otp: oneTimePassword });
    case 'POST /demo/awkward':
      house.isAwkward = body.isAwkward === true;
      return send(response, 200, { message: 'OK' });
    case 'POST /demo/faults': {
      const mistake = faults.add(body);
      return send(response, mistake ? 400 : 200, { message: mistake ?? 'OK' });
    }
    case 'POST /demo/remote-config':
      return send(response, 200, store.put('remoteConfig', { ...body, id: 1 }));
    case 'POST /demo/records': {
      const kind = String(body.kind);
      const rows = list(body.rows);
      for (const { id } of store.all(kind)) if (!rows.some((row) => row.id === id)) store.remove(kind, id);
      for (const row of rows) store.put(kind, row);
      return send(response, 200, { message: 'OK' });
    }
    case 'POST /demo/reset':
      desk.clear();
      faults.clear();
      house.repeats?.clear();
      store.fill(seeded());
      forgetHighest(store);
      return send(response, 200, { message: 'OK' });
    default:
      return send(response, 404, { message: 'Not Found' });
  }
}

/** Sends an uploaded file so that nothing in it runs as a page of this server. */
function sendFile(response: ServerResponse, file: ReturnType<House['files']['read']>) {
  if (!file) return send(response, 404, 'Not Found');
  response.writeHead(200, {
    'Content-Type': file.type,
    'X-Content-Type-Options': 'nosniff',
    'Content-Security-Policy': 'sandbox',
    'Cross-Origin-Resource-Policy': 'cross-origin',
  });
  return response.end(file.content);
}

/** Finds out what an address asks for: a method, a file, or one of the services around them. */
async function route(house: House, request: IncomingMessage, response: ServerResponse, app?: string) {
  const address = `http://${request.headers.host ?? 'localhost'}${request.url}`;
  if (!URL.canParse(address)) throw new BadRequest(400, 'The address cannot be read.');
  const url = new URL(address);
  allowOtherPorts(request, response);
  if (request.method === 'OPTIONS') return response.writeHead(204).end();

  const file = /^(?:\/api)?\/files\/([^/]+)$/.exec(url.pathname);
  if (file) return sendFile(response, house.files.read(file[1] ?? ''));
  if (url.pathname === '/api/korvel-aadharauth/api/uidai/encrypt') {
    const reply = encryptAadhaar(url.searchParams.get('data') ?? '', request.headers.authorization);
    return send(response, reply.httpStatus, reply.body);
  }
  if (url.pathname === '/api/remote-config') {
    const { id: _id, ...flags } = house.store.get('remoteConfig', 1) ?? { id: 1 };
    return send(response, 200, { is_force_update_required: false, version_code: '1', ...flags });
  }
  if (url.pathname === '/telemedicine/') {
    response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8' });
    return response.end('<!doctype html><h1>Telemedicine</h1><p>यहाँ मरीज़ डॉक्टर से बात करते हैं।</p>');
  }
  if (url.pathname.startsWith('/api/')) return callMethod(house, request, response, url);
  if (url.pathname.startsWith('/demo/')) return callDemo(house, request, response, url);
  return app ? serveApp(app, request, response) : send(response, 404, 'Not Found');
}

/** Stands in for the programme's server: its methods, notifications and files, and the app beside them. */
export async function startDemoServer(options: DemoServerOptions = {}): Promise<DemoServer> {
  const { port = 4300, app } = options;
  const house = openHouse(options);
  const server = createServer((request, response) => {
    route(house, request, response, app).catch((error: unknown) => {
      const known = error instanceof BadRequest ? error : undefined;
      const isGone = request.socket.destroyed;
      if (!known && !isGone) console.error(error);
      if (response.headersSent || isGone) return response.destroy();
      const httpStatus = known?.httpStatus ?? 500;
      const message = known?.message ?? 'Internal server error';
      send(response, httpStatus, { status: httpStatus, error: message, message });
    });
  });

  // An idle connection is its caller's to close. Tests keep this process busy for seconds: the server would otherwise
  // close one on which the next request is already on its way.
  server.keepAliveTimeout = 0;

  const sockets = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 });
  server.on('upgrade', (request, socket, head) => {
    // Any page in a browser can open a socket, also to an address that is none.
    if (!/^[^?]*\/korvel-de\/notificationstatus(\?|$)/.test(request.url ?? '')) return socket.destroy();
    sockets.handleUpgrade(request, socket, head, (opened) => house.notifications.connect(opened));
  });

  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', resolve);
  });

  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    async close() {
      for (const socket of sockets.clients) socket.terminate();
      const closed = new Promise((resolve) => server.close(resolve));
      server.closeAllConnections();
      await closed;
      house.store.close();
    },
  };
}
