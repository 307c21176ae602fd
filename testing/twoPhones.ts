// Two phones with the whole app on each, and one server: what two people do to the same records.
import type { RecordKind } from '@/records/kinds';

import { phone } from '../demo-server/phone';
import { startDemoServer, type DemoServer } from '../demo-server/server';

import { newFolder, removeFolder } from './folders';
import { later, mendLine, setClockRight } from './line';

/* eslint-disable @typescript-eslint/no-explicit-any -- records of all kinds */
export type Any = any;

const modules = () => ({
  ...jest.requireActual<typeof import('@/records/acting')>('@/records/acting'),
  ...jest.requireActual<typeof import('@/records/lists')>('@/records/lists'),
  ...jest.requireActual<typeof import('@/records/save')>('@/records/save'),
  ...jest.requireActual<typeof import('@/records/decide')>('@/records/decide'),
  ...jest.requireActual<typeof import('@/records/attempts')>('@/records/attempts'),
  ...jest.requireActual<typeof import('@/records/pending')>('@/records/pending'),
  ...jest.requireActual<typeof import('@/records/reason')>('@/records/reason'),
  ...jest.requireActual<typeof import('@/sync/upload')>('@/sync/upload'),
  api: jest.requireActual<typeof import('@/server/api')>('@/server/api').api,
  store: jest.requireActual<typeof import('@/store')>('@/store'),
  state: jest.requireActual<typeof import('@/state')>('@/state'),
  session: jest.requireActual<typeof import('@/server/session')>('@/server/session'),
  all: jest.requireActual<typeof import('@/features/kinds')>('@/features/kinds').kinds,
  settings: jest.requireActual<typeof import('@/base/settings')>('@/base/settings').settings,
  network: jest.requireActual<typeof import('@/platform/network')>('@/platform/network').network,
  texts: jest.requireActual<typeof import('@/base/texts')>('@/base/texts'),
  downloads: {
    ...jest.requireActual<typeof import('@/download/downloads')>('@/download/downloads'),
    ...jest.requireActual<typeof import('@/download/records')>('@/download/records'),
  },
  own: {
    ...jest.requireActual('@/features/home-survey/starts'),
    ...jest.requireActual('@/features/home-survey/record'),
    ...jest.requireActual('@/features/home-visits/questions'),
    ...jest.requireActual('@/features/home-visits/visit'),
    ...jest.requireActual('@/features/home-visits/children'),
    ...jest.requireActual('@/features/home-visits/visitForm'),
    ...jest.requireActual('@/features/home-visits/kinds'),
    ...jest.requireActual('@/features/immunisation/vaccination'),
    ...jest.requireActual('@/features/claims/claim'),
    ...jest.requireActual('@/features/profile/opening'),
  } as Any,
  reports: {
    ...jest.requireActual<typeof import('@/features/monthly-reports/report')>(
      '@/features/monthly-reports/report',
    ),
    ...jest.requireActual<typeof import('@/features/monthly-reports/merging')>(
      '@/features/monthly-reports/merging',
    ),
    ...jest.requireActual<typeof import('@/features/monthly-reports/kinds')>(
      '@/features/monthly-reports/kinds',
    ),
    ...jest.requireActual<typeof import('@/features/monthly-reports/saving')>(
      '@/features/monthly-reports/saving',
    ),
  },
  samples: jest.requireActual<typeof import('./samples')>('./samples').samples,
});
type App = ReturnType<typeof modules>;

let server: DemoServer;
const folders: string[] = [];

export const desk = () => phone(server.url);
export const there = (kind: string, userCode?: string): Promise<Any[]> =>
  desk().demo(`records?kind=${kind}${userCode ? `&userCode=${userCode}` : ''}`);

export class Handset {
  app!: App;
  log: string[] = [];
  private readonly kept = new Map<string, string>();
  private readonly folder = newFolder();
  constructor(
    public user: string,
    readonly worker?: string,
  ) {
    folders.push(this.folder);
  }

  connected(connected: boolean) {
    jest.spyOn(this.app.network, 'state').mockImplementation(async () => ({ connected }));
  }

  /** Starts the app on what the phone holds, and signs her in. */
  async start(user = this.user) {
    this.user = user;
    jest.isolateModules(() => {
      const { fetch } = globalThis;
      // Each phone has a store of its own, which outlives the app.
      const { keyValue } = jest.requireActual<typeof import('@/platform/keyValue')>('@/platform/keyValue');
      const { kept } = this;
      keyValue.get = async (key) => kept.get(key) ?? null;
      keyValue.set = async (key, value) => void kept.set(key, value);
      keyValue.remove = async (key) => void kept.delete(key);
      keyValue.clear = async () => kept.clear();
      this.app = modules();
      globalThis.fetch = fetch;
    });
    const { app } = this;
    app.settings.API_URL = `${server.url}/api`;
    process.env.SQLITE_FOLDER = this.folder;
    await app.store.startDataSource();
    await app.texts.setLanguage('en');
    this.connected(true);
    const data = await desk().signIn(user);
    await app.session.setJwtToken(JSON.stringify(data.jwt));
    await app.session.saveUserId(JSON.stringify(user));
    await app.session.saveRoleId(JSON.stringify(data.roleId));
    app.state.store.dispatch({ type: 'DO_LOGIN', payload: data } as never);
    await app.downloads.firstDownload().run();
    await app.state.store.dispatch(app.state.loadLists() as never);
    if (this.worker) {
      const [one] = await desk().demo(`records?kind=users&userCode=${this.worker}`);
      app.actFor(one);
    }
    return this;
  }

  /** Signs her in anew, as she has to after she has used another phone. */
  async signInAgain() {
    const data = await desk().signIn(this.user);
    await this.app.session.setJwtToken(JSON.stringify(data.jwt));
    this.app.state.store.dispatch({ type: 'DO_LOGIN', payload: data } as never);
  }

  kind(name: string): RecordKind {
    return this.app.all.find(({ mode, entity }) => mode?.key === name || entity === name) as RecordKind;
  }

  async list(name: string): Promise<Any[]> {
    return this.app.listRecords<Any>(this.kind(name));
  }

  async refresh(...names: string[]) {
    for (const name of names) {
      const said = await this.app.refreshList(this.kind(name));
      if (said) this.log.push(`${name}: ${said}`);
    }
  }

  async find(name: string, id: number): Promise<Any> {
    return (await this.list(name)).find((one) => one.id === id || one.rowKey === id);
  }

  /** Opens a record in its form; gives what happens at a press, with these changes. */
  async open(kind: RecordKind, start: (opened?: Any) => Any, opened?: Any) {
    const begun = await start(opened);
    const editor = this.app.openEditor(undefined, begun);
    let values = { ...begun };
    return {
      begun,
      press: async (changes: Any | ((values: Any) => Any)) => {
        values = { ...values, ...(typeof changes === 'function' ? changes(values) : changes) };
        return this.app.saveRecord(kind as Any, values, opened, editor);
      },
    };
  }

  /** Opens a record as its list opens it. */
  async openListed(sample: string, listed: Any) {
    const { kind, start, opens } = this.app.samples[sample]!;
    const opened = ((await opens?.(listed))?.params as Any)?.formData ?? listed;
    const begun = await start(opened);
    return this.open(kind, () => begun, opened);
  }

  async upload() {
    const { left, sent, stopped, refreshed } = await this.app.uploadAll(this.app.all, this.user);
    await refreshed;
    return {
      sent,
      left: left.map(({ kind, reason }) => `${kind.entity}: ${this.app.reasonText(reason)}`),
      stopped: stopped && this.app.reasonText(stopped),
    };
  }

  async waiting() {
    return this.app.waitingRecords(this.app.all, this.user);
  }
}

/** A worker with her phone, and her Korvel Sathi, who acts for her. */
export const worker = '61000001';
export const sathi = '51000001';
export const both = async () =>
  [await new Handset(worker).start(), await new Handset(sathi, worker).start()] as const;

/** A couple of the worker's that nobody has approved yet, and that is not pregnant. These phones know it. */
export async function coupleThatWaits(...phones: readonly Handset[]): Promise<Any> {
  const couples = await there('eligibleCouple');
  const couple = couples.find(({ userCode, isPregnant }) => userCode === worker && !isPregnant);
  Object.assign(couple, { statusId: 13, approvedLevelId: 1 });
  await desk().demo('records', { kind: 'eligibleCouple', rows: couples });
  for (const phone of phones) await phone.refresh('family', 'eligibleCouple', 'pregnantWoman');
  return couple;
}

beforeAll(async () => {
  server = await startDemoServer({ port: 0, awkward: !!process.env.KORVEL_AWKWARD });
});
afterAll(async () => {
  await server.close();
  for (const folder of folders) removeFolder(folder);
});
beforeEach(async () => {
  setClockRight();
  mendLine();
  await desk().demo('reset', {});
});
export { later };
