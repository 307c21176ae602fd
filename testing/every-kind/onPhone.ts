// What a worker does with a record of every kind over a bad line. Jest gives each test file to one core: the cases
// stand in several, so that a run of all is not as long as their sum.
import { isNothing } from '@/records/alike';
import type { AnyRecord } from '@/records/kinds';
import { isPhoneKey } from '@/records/needs';
import type { Listed } from '@/records/rows';
import type { Worker } from '@/state';

import { breakLine, gaveUp, mendLine } from '../line';
import { samples as declared, userOf, type Before, type Sample } from '../samples';
import { testPhone } from '../testPhone';

import { changesIn, isThere } from './changes';

jest.mock('@/base/log');
jest.mock('@/platform/filePart', () => jest.requireActual('@/platform/filePart.web'));
jest.mock('@/platform/files', () => ({ forgetFile: async () => undefined }));

let samples = declared;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../samples'));
});

/** Fails where a kind would be left out of all these tests. */
export const checkSamples = (): void => {
  // The older profile is an edit of the same person.
  const waiting = one.app.all.filter(({ save, entity }) => save && entity !== 'olderProfile');
  const tried = Object.values(samples).map(({ kind }) => kind.entity);
  expect(waiting.map(({ entity }) => entity).filter((entity) => !tried.includes(entity))).toEqual([]);
};

async function signIn(user: string, owner: string) {
  await one.signIn(user);
  const { road, downloads, state } = one.app;
  expect(await downloads.firstDownload().run()).toBe(true);
  expect(await downloads.dataDownload(road.acting().user!).run()).toBe(true);
  await state.store.dispatch(state.loadLists());
  if (owner === user) return;
  road.actFor((await one.onServer('users', owner))[0] as Worker);
  await downloads.getDataonbehalfOfKorvel({ userCode: owner });
}

const held = (sample: Sample) => one.app.road.listRecords<AnyRecord>(sample.kind);
const picture = (content: string) => ({ uri: `data:image/png;base64,${btoa(content)}`, type: 'image/png' });
const filesOf = ({ kind: { files = [] } }: Sample, no: number) =>
  files.map(({ field }) => ({ field, content: `${field} ${no}` }));

/** What a form saves, with a new file in each of its slots. */
async function filledIn(
  sample: Sample,
  typed: (values: object) => object,
  opened?: Listed<AnyRecord>,
  no = 0,
) {
  const start = await sample.start(opened);
  const files = filesOf(sample, no).map(({ field, content }) => [field, picture(content)]);
  const values = { ...start, ...typed(start), ...Object.fromEntries(files) };
  return (await sample.finish?.(values)) ?? values;
}

/** Saves a form without network. Gives the record as it waits. */
async function save(sample: Sample, typed: (values: object) => object, opened?: Listed<AnyRecord>, no = 0) {
  const request = await filledIn(sample, typed, opened, no);
  const outcome = await one.offline(() => one.app.road.saveRecord(sample.kind, request, opened));
  expect(outcome).toMatchObject({ state: 'kept' });
  const [record, ...others] = (await held(sample)).filter(({ sync_status }) => sync_status === 0);
  expect(others).toEqual([]);
  return record!;
}

async function enter(sample: Sample) {
  const planned = (await sample.planned?.(before)) as Listed<AnyRecord> | undefined;
  const typed = await sample.typed(before);
  return save(sample, () => typed, planned);
}

const before: Before = {
  waiting: (name) => enter(samples[name]!),
  async sent(name) {
    await enter(samples[name]!);
    expect(await one.upload()).toMatchObject({ left: [] });
    return (await held(samples[name]!))[0];
  },
};

/** An upload in which the line breaks: before the server has the record of this kind, or after it has taken it. */
async function uploadLosing(what: 'request' | 'reply', { kind: { entity } }: Sample) {
  const kind = one.kind(entity);
  const methods = (['save', 'upload', 'saveAgain'] as const).filter((method) => kind[method]);
  const spies = methods.map((method) => {
    const send = kind[method]!;
    return jest.spyOn(kind, method).mockImplementation(async (...request: Parameters<typeof send>) => {
      const go = () => send(...(request as [never, never, never]));
      if (what === 'reply') expect(await go()).toMatchObject({ status: 'OK' });
      const broken = jest.spyOn(globalThis, 'fetch').mockRejectedValue(new Error('lost'));
      return go().finally(() => broken.mockRestore());
    });
  });
  const { left } = await one.upload();
  expect(left).toEqual([expect.stringContaining('It will be checked and sent later')]);
  for (const spy of spies) spy.mockRestore();
  one.later();
}

const rowsOf = (table: string): Promise<AnyRecord[]> => one.desk().demo(`records?kind=${table}`);

/** What a row holds of the server's own, which is not expected back as it is. */
const serversOwn = /^(statusId|approv\w+|encrAadharNo|modifiedOn|documentPath|fileDetails|\w+FileId)$/;

/** Where the server's record differs from the one that waited. */
function differences({ kind }: Sample, waited: AnyRecord, saved: AnyRecord) {
  const there: AnyRecord = { ...saved, ...kind.echo?.(saved) };
  return Object.entries(waited)
    .filter(
      ([key, value]) => key in there && !serversOwn.test(key) && !isNothing(value) && !isPhoneKey(value),
    )
    .filter(([key, value]) => !isThere(value, there[key]))
    .map(([key, value]) => ({ key, waited: value, saved: there[key] }));
}

async function filesWith({ id }: AnyRecord): Promise<string[]> {
  const files = (await rowsOf('media')).filter(({ recordId, userId }) => (recordId ?? userId) === id);
  const read = async (path: unknown) => (await fetch(`${one.app.settings.API_URL}${path}`)).text();
  return Promise.all(files.map(({ documentPath }) => read(documentPath)));
}

const town = { worker: '62000002', supervisor: '53000001' };

/** The names of the records that can wait on the phone. */
export const waiting = Object.keys(declared).filter((name) => !declared[name]!.kind.needsNetwork?.({}));

/**
 * Enters a record without network, and corrects it; its reply is lost. In a village its owner enters it. In a town her
 * supervisor does where she can, and the line is worse.
 */
export async function enterAndCorrect(name: string, area: 'village' | 'town'): Promise<void> {
  const { by } = declared[name]!;
  const user = area === 'village' ? userOf(declared[name]!) : town[by ?? 'supervisor'];
  const owner = area === 'village' ? user : town[by ?? 'worker'];
  await signIn(user, owner);
  const sample = samples[name]!;
  const { kind, table = kind.mode!.key } = sample;
  let record = await enter(sample);
  const changes = await changesIn(one.desk, table);

  let no = 0;
  async function correct() {
    no += 1;
    record = await save(sample, (values) => sample.corrected(sample.mark(no), values), record, no);
  }
  async function isThereOnce(waiting = 0) {
    const changed = await changes();
    expect(changed).toHaveLength(1);
    const [saved] = changed as [AnyRecord];
    expect(JSON.stringify(saved)).toContain(String(sample.mark(no)));
    expect(differences(sample, record, saved)).toEqual([]);
    // A key of the phone, which comes from its clock, in the place of the server's id.
    expect(JSON.stringify(saved)).not.toMatch(/[iI]d":"?-?1\d{12}[",}]/);
    // A profile is a user of her own.
    if (table !== 'users') expect(saved.userCode).toBe(owner);
    const files = await filesWith(saved);
    expect(files.filter((content) => content.endsWith(` ${no}`))).toEqual(
      filesOf(sample, no).map(({ content }) => content),
    );
    expect(await one.app.upload.waitingRecords(one.app.all, user)).toHaveLength(waiting);
    expect(await one.app.road.waitingFiles(one.app.all, user)).toEqual([]);
    return saved;
  }

  await correct();
  if (!kind.list) {
    await uploadLosing('reply', sample);
    expect((await one.upload()).left).toEqual([expect.stringContaining('no list to look in')]);
    await one.app.road.confirmArrived(kind, record.rowKey, user);
    // What she has decided to leave has not failed.
    expect((await one.upload()).left).toEqual([]);
    await isThereOnce(1);
    return;
  }

  if (area === 'town') for (let time = 0; time < 2; time += 1) await uploadLosing('request', sample);
  await uploadLosing('reply', sample);
  if (area === 'town') await correct();
  expect(await one.upload()).toMatchObject({ left: [] });
  const { id } = await isThereOnce();
  if (sample.isFinal) return;

  // The server's copy is corrected without network, and that reply is lost as well.
  await one.app.road.refreshList(kind);
  record = (await held(sample)).find((listed) => listed.id === id)!;
  const opened = (await sample.start(record)) as AnyRecord;
  // Those of a person come with her whole profile.
  if (table !== 'users') expect(filesOf(sample, no).filter(({ field }) => !opened[field])).toEqual([]);
  await correct();
  await uploadLosing('reply', sample);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await isThereOnce()).toMatchObject({ id });
}

type Fault = 'the app is killed' | 'its list is refused';

/** The names of all records. */
export const all = Object.keys(declared);

/** Saves a record whose answer is lost, then does what the app proposes. */
export async function saveOverBadLine(name: string, fault: Fault): Promise<void> {
  const user = userOf(declared[name]!);
  await signIn(user, user);
  let sample = samples[name]!;
  const { table = sample.kind.mode!.key } = sample;
  const planned = (await sample.planned?.(before)) as Listed<AnyRecord> | undefined;
  const typed = (await sample.typed(before)) as AnyRecord;
  // What it belongs to is on the server already.
  expect(await one.upload()).toMatchObject({ left: [] });
  const changes = await changesIn(one.desk, table);
  const said = (values: object) => ({
    ...typed,
    ...sample.corrected(sample.mark(1), { ...values, ...typed }),
  });
  const request = await filledIn(sample, said, planned, 1);

  const line = breakLine();
  const outcome = await one.app.road.saveRecord(sample.kind, request, planned);
  expect(line).toEqual({ sent: 1, refusal: '' });
  expect(outcome).toMatchObject({ state: 'kept' });
  mendLine();
  if (fault === 'the app is killed') {
    await one.start();
    await one.signIn(user);
    // As the app does when it starts.
    await one.app.state.store.dispatch(one.app.state.loadLists());
    sample = samples[name]!;
  }
  one.later(601_000);

  const kind = one.kind(sample.kind.entity);
  const waits = () => one.app.upload.waitingRecords(one.app.all, user);
  const isUnlisted = !kind.list;
  if (fault === 'its list is refused' && !isUnlisted) {
    const refused = jest.spyOn(kind, 'list').mockResolvedValue({ status: 'BAD_REQUEST', message: 'Not now' });
    await one.upload();
    for (const { row } of await waits()) await one.app.road.confirmArrived(kind, row.rowKey, user);
    refused.mockRestore();
  }
  await one.upload();
  // Whatever the phone cannot tell, it asks: she answers as it is.
  for (const { row } of await waits()) await one.app.road.confirmArrived(kind, row.rowKey, user);
  await one.upload();

  const changed = await changes();
  expect(changed).toHaveLength(1);
  expect(JSON.stringify(changed)).toContain(String(sample.mark(1)));
  expect(await waits()).toHaveLength(isUnlisted ? 1 : 0);
  expect(await one.app.road.waitingFiles(one.app.all, user)).toEqual([]);
  // The photo of an attendance belongs to its training.
  const id = changed[0]!.trainingId ?? changed[0]!.id;
  const files = (await filesWith({ id })).filter((content) => content.endsWith(' 1'));
  expect(files.sort()).toEqual(
    filesOf(sample, 1)
      .map(({ content }) => content)
      .sort(),
  );
}

/** The names of those that have a form to open them again, and a list that tells whether they have arrived. */
export const reopened = all.filter((name) => !!declared[name]!.kind.form && !!declared[name]!.kind.list);

/**
 * Corrects a record in a form that was open for an hour. Whatever waited was sent meanwhile, and what she then saves is
 * a correction of that.
 */
export async function correctAfterUpload(name: string): Promise<void> {
  const user = userOf(declared[name]!);
  await signIn(user, user);
  const sample = samples[name]!;
  const { kind, table = kind.mode!.key } = sample;
  const planned = (await sample.planned?.(before)) as Listed<AnyRecord> | undefined;
  const typed = await sample.typed(before);
  const changes = await changesIn(one.desk, table);
  const said = (values: object) => ({
    ...typed,
    ...sample.corrected(sample.mark(1), { ...values, ...typed }),
  });
  const first = await filledIn(sample, said, planned, 1);
  globalThis.fetch = gaveUp;
  await one.app.road.saveRecord(kind, first, planned);
  mendLine();
  const opened = (await held(sample)).find(({ sync_status }) => sync_status === 0)!;
  const form = await sample.start(opened);
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });

  const second = { ...form, ...sample.corrected(sample.mark(2), form) };
  const saved = await one.app.road.saveRecord(kind, (await sample.finish?.(second)) ?? second, opened);
  expect(saved).toMatchObject({ state: 'sent' });
  const changed = await changes();
  expect(changed).toHaveLength(1);
  expect(JSON.stringify(changed)).toContain(String(sample.mark(2)));
}
