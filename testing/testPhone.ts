import type { RecordModeKey } from '@/records/chain';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import type { EntityName } from '@/store/entities';

import { phone } from '../demo-server/phone';
import { startDemoServer, type DemoServer } from '../demo-server/server';

import { comes } from './comes';
import { newFolder, removeFolder } from './folders';
import { askedAboutOthers, later, mendLine, setClockRight } from './line';

// The app's modules are required, not imported: every start of the app gets its own.
const modules = () => ({
  /** What forms and lists call. */
  road: {
    ...jest.requireActual<typeof import('@/records/acting')>('@/records/acting'),
    ...jest.requireActual<typeof import('@/records/lists')>('@/records/lists'),
    ...jest.requireActual<typeof import('@/records/loaded')>('@/records/loaded'),
    ...jest.requireActual<typeof import('@/records/save')>('@/records/save'),
    ...jest.requireActual<typeof import('@/records/decide')>('@/records/decide'),
    ...jest.requireActual<typeof import('@/records/files')>('@/records/files'),
    ...jest.requireActual<typeof import('@/records/rows')>('@/records/rows'),
  },
  api: jest.requireActual<typeof import('@/server/api')>('@/server/api').api,
  attempts: jest.requireActual<typeof import('@/records/attempts')>('@/records/attempts'),
  client: jest.requireActual<typeof import('@/server/client')>('@/server/client'),
  database: jest.requireActual<typeof import('@/store/database')>('@/store/database'),
  drafts: jest.requireActual<typeof import('@/store/drafts')>('@/store/drafts').drafts,
  needs: jest.requireActual<typeof import('@/records/needs')>('@/records/needs'),
  pending: jest.requireActual<typeof import('@/records/pending')>('@/records/pending'),
  reasons: jest.requireActual<typeof import('@/records/reason')>('@/records/reason'),
  workers: jest.requireActual<typeof import('@/records/workers')>('@/records/workers'),
  counts: jest.requireActual<typeof import('@/features/supervision/approvalCounts')>(
    '@/features/supervision/approvalCounts',
  ),
  store: jest.requireActual<typeof import('@/store')>('@/store'),
  /** The rows on the phone. */
  stored: jest.requireActual<typeof import('@/store/road')>('@/store/road'),
  tables: jest.requireActual<typeof import('@/store/tables')>('@/store/tables'),
  names: jest.requireActual<typeof import('@/store/names')>('@/store/names'),
  state: jest.requireActual<typeof import('@/state')>('@/state'),
  session: jest.requireActual<typeof import('@/server/session')>('@/server/session'),
  downloads: {
    ...jest.requireActual<typeof import('@/download/downloads')>('@/download/downloads'),
    ...jest.requireActual<typeof import('@/download/records')>('@/download/records'),
  },
  behindHome: jest.requireActual<typeof import('@/download/behindHome')>('@/download/behindHome'),
  upload: jest.requireActual<typeof import('@/sync/upload')>('@/sync/upload'),
  older: jest.requireActual<typeof import('@/sync/olderRows')>('@/sync/olderRows'),
  background: jest.requireActual<typeof import('@/shell/start/background')>('@/shell/start/background'),
  login: jest.requireActual<typeof import('@/state/loginRecord')>('@/state/loginRecord'),
  all: jest.requireActual<typeof import('@/features/kinds')>('@/features/kinds').kinds,
  settings: jest.requireActual<typeof import('@/base/settings')>('@/base/settings').settings,
  network: jest.requireActual<typeof import('@/platform/network')>('@/platform/network').network,
  texts: jest.requireActual<typeof import('@/base/texts')>('@/base/texts'),
  events: jest.requireActual<typeof import('@/base/events')>('@/base/events'),
});

/**
 * The app on a phone: the real store in a file, the real road, and the demo server at the other end. Each test
 * begins with an empty phone and a fresh server. `start` starts the app anew on what the phone holds, as after
 * it was killed. `alsoLoad` requires a feature's own files with each start, so that they share its store; `own` has
 * what they export.
 */
export function testPhone<Own extends object>(alsoLoad?: () => Own | void) {
  let server: DemoServer;
  let folder: string;

  let app = {} as ReturnType<typeof modules>;
  let loaded = {} as Own;
  let user = '';
  const desk = () => phone(server.url);
  const online = (connected: boolean) => {
    jest.spyOn(app.network, 'state').mockImplementation(async () => ({ connected }));
  };

  const one = {
    get app() {
      return app;
    },
    // A test takes it once, and each start loads those files anew.
    own: new Proxy({} as Own, { get: (_, name) => loaded[name as keyof Own] }),
    /** The kind of this mode, or of this table. */
    kind: (name: RecordModeKey | EntityName) =>
      app.all.find(({ mode, entity }) => mode?.key === name || entity === name) as RecordKind,
    /** The user who is signed in. */
    get user() {
      return user;
    },

    /** The server's own side, and other phones: see demo-server/phone.ts. */
    desk,

    async start() {
      jest.isolateModules(() => {
        app = modules();
        const { fetch } = globalThis;
        loaded = (alsoLoad?.() ?? {}) as Own;
        // A file that loads Expo's own runtime puts a mock in its place.
        globalThis.fetch = fetch;
      });
      app.settings.API_URL = `${server.url}/api`;
      await app.store.startDataSource();
      await app.texts.setLanguage('en');
      online(true);
    },
    async signIn(userCode: string) {
      const { session, state } = app;
      const data = await desk().signIn(userCode);
      user = userCode;
      await session.setJwtToken(JSON.stringify(data.jwt));
      await session.saveUserId(JSON.stringify(userCode));
      await session.saveRoleId(JSON.stringify(data.roleId));
      state.store.dispatch({ type: 'DO_LOGOUT' });
      state.store.dispatch({ type: 'DO_LOGIN', payload: data });
    },
    async offline<Result>(work: () => Promise<Result>): Promise<Result> {
      online(false);
      const result = await work();
      online(true);
      return result;
    },
    later,
    /** Waits for the list that follows her first save. Until it has come, the phone does not know how the record stands. */
    async whenListed(kind: RecordKind) {
      const isListed = async () =>
        (await app.road.listRecords<AnyRecord>(kind)).some(({ statusId }) => statusId);
      await comes(isListed, 'the list behind her save');
    },
    /** Lets the next calls of a method go wrong: see demo-server/faults.ts. */
    goesWrong: (method: string, kind: string, more: object = {}) =>
      desk().demo('faults', { method, kind, ...more }),
    onServer: (kind: string, userCode = user): Promise<Record<string, unknown>[]> =>
      desk().demo(`records?kind=${kind}&userCode=${userCode}`),
    /** A record on the server, which somebody else may correct there. */
    async there(
      kind: string,
      id: unknown,
      changes?: object | ((record: AnyRecord) => object),
    ): Promise<AnyRecord> {
      const rows: AnyRecord[] = await desk().demo(`records?kind=${kind}`);
      const record = rows.find((row) => row.id === id)!;
      if (!changes) return record;
      Object.assign(record, typeof changes === 'function' ? changes(record) : changes);
      await desk().demo('records', { kind, rows });
      return record;
    },
    /** Somebody else saves or decides on another phone. */
    async elsewhere(userCode: string, method: string, body: object) {
      const other = desk();
      await other.signIn(userCode);
      const reply = await other.call(`user.${method}`, { query: { userCode }, body });
      expect(reply).toMatchObject({ status: 'OK' });
    },
    /** What an upload tells the user: how many were sent, and the reason beside each name that stays. */
    async upload() {
      const { sent, left, stopped, refreshed } = await app.upload.uploadAll(app.all, user);
      const { nameOf, readRecord } = app.road;
      const reasons = left.map(async ({ kind, rowKey, reason }) => {
        const row = await app.stored.visibleRow(kind, rowKey, user);
        const name = nameOf(kind, readRecord(row?.json ?? null) ?? {});
        return `${name}: ${app.reasons.reasonText(reason)}`;
      });
      const told = await Promise.all(reasons);
      await refreshed;
      return { sent, left: told, stopped: stopped && app.reasons.reasonText(stopped) };
    },
    /** An upload asks her about a record that somebody else has corrected, too, and she sends hers. */
    async sendAllTheSame(kind: RecordKind, rowKey: number) {
      expect((await one.upload()).left).toEqual([expect.stringMatching(askedAboutOthers)]);
      await app.attempts.sendAgain(kind, rowKey, user);
      expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
    },
  };

  afterAll(() => server.close());
  beforeEach(async () => {
    // What the app of the last test still requests reaches no server any more: it would use up what is to go wrong here.
    await (server as DemoServer | undefined)?.close();
    server = await startDemoServer({ port: 0, awkward: !!process.env.KORVEL_AWKWARD });
    setClockRight();
    folder = newFolder();
    process.env.SQLITE_FOLDER = folder;
    mendLine();
    await one.start();
  });
  afterEach(() => removeFolder(folder));
  return one;
}
