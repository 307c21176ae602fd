// A photo is a part of what an approver reads.
import { reachServer } from '../../testing/line';
import { testPhone } from '../../testing/testPhone';

import type { AnyRecord } from './kinds';

jest.mock('@/base/log');

const [worker, sathi] = ['61000001', '51000001'];
const one = testPhone();

test.each([
  ['maa', 'postMaaFilesUpload', 26],
  ['ndd', 'postNDDFilesUpload', 21],
] as const)(
  'a record (%s) whose photo the worker has replaced since is not approved unread',
  async (name, method, serviceTypeId) => {
    const of = one.kind(name);
    const records: AnyRecord[] = await one.desk().demo(`records?kind=${name}`);
    const record = records.find(({ userCode }) => userCode === worker)!;
    Object.assign(record, { statusId: 13, approvedLevelId: 1 });
    await one.desk().demo('records', { kind: name, rows: records });

    const hers = one.desk();
    await hers.signIn(worker);
    const attach = async (photo: string) => {
      const form = new (jest.requireActual('node:vm').runInThisContext('FormData') as typeof FormData)();
      const Part = jest.requireActual('node:vm').runInThisContext('Blob') as typeof Blob;
      form.append('file', new Part([photo], { type: 'image/png' } as BlobOptions) as never);
      const fields = {
        modeId: of.mode!.modeId,
        serviceTypeId,
        id: record.id,
        mimeType: 'image/png',
        fileTypeId: 3,
      };
      for (const [key, value] of Object.entries(fields)) form.append(key, String(value));
      const reply = await hers.call(`user.${method}`, { query: { userCode: worker }, form });
      expect(reply).toMatchObject({ status: 'OK' });
    };
    await attach('dark');

    await one.signIn(sathi);
    one.app.road.actFor({ userCode: worker });
    const { fromKind, pendingRecords } = one.app.pending;
    const read = (await pendingRecords(fromKind(of), of.mode!, { userCode: worker }, 5)) as AnyRecord[];
    const opened = read.find(({ id }) => id === record.id)!;
    expect(opened.documentPath).toEqual(expect.any(String));
    await attach('of another meeting');
    one.later(601_000);
    const said = await one.app.road.decide(of, opened, { choice: 'approve', reason: '' });
    expect(said).toMatchObject({ message: expect.stringContaining('has been changed since you opened it') });
  },
);

test('a link that the server writes anew at each reading is no other photo', async () => {
  const of = one.kind('maa');
  const records: AnyRecord[] = await one.desk().demo('records?kind=maa');
  const record = records.find(({ userCode }) => userCode === worker)!;
  Object.assign(record, { statusId: 13, approvedLevelId: 1, documentPath: '/files/1.png' });
  await one.desk().demo('records', { kind: 'maa', rows: records });
  await one.signIn(sathi);
  one.app.road.actFor({ userCode: worker });
  globalThis.fetch = async (address, options) => {
    const reply = await reachServer(address, options);
    // Two readings at once may carry the same second.
    const second = Math.floor(Date.now() / 1000);
    const signed = (await reply.text()).replaceAll('/files/1.png', `/files/1.png?signed=${second}`);
    return new Response(signed, { status: reply.status });
  };
  const { fromKind, pendingRecords } = one.app.pending;
  const read = (await pendingRecords(fromKind(of), of.mode!, { userCode: worker }, 5)) as AnyRecord[];
  const opened = read.find(({ id }) => id === record.id)!;
  one.later(601_000);
  expect(await one.app.road.decide(of, opened, { choice: 'approve', reason: '' })).toMatchObject({
    message: expect.stringContaining('approved'),
  });
});

test('a photo that is replaced a second time is not approved unread', async () => {
  const of = one.kind('maa');
  const replace = async (documentPath: string) => {
    const records: AnyRecord[] = await one.desk().demo('records?kind=maa');
    const record = records.find(({ userCode }) => userCode === worker)!;
    Object.assign(record, { statusId: 13, approvedLevelId: 1, documentPath });
    await one.desk().demo('records', { kind: 'maa', rows: records });
    return record.id;
  };
  const id = await replace('/files/1.png');
  await one.signIn(sathi);
  one.app.road.actFor({ userCode: worker });
  const { fromKind, pendingRecords } = one.app.pending;
  const press = async (next: string) => {
    const read = (await pendingRecords(fromKind(of), of.mode!, { userCode: worker }, 5)) as AnyRecord[];
    const opened = read.find((record) => record.id === id)!;
    await replace(next);
    one.later(601_000);
    return one.app.road.decide(of, opened, { choice: 'approve', reason: '' });
  };
  const isTold = { message: expect.stringContaining('has been changed since you opened it') };
  expect(await press('/files/2.png')).toMatchObject(isTold);
  // She reads it again. The worker has found a still better one.
  expect(await press('/files/3.png')).toMatchObject(isTold);
});
