import type { Sample } from '../../../testing/samples';
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');
jest.mock('@/platform/filePart', () => jest.requireActual('@/platform/filePart.web'));
jest.mock('@/platform/files', () => ({ forgetFile: async () => undefined }));

let samples: Record<string, Sample>;
const one = testPhone(() => ({ samples } = jest.requireActual('../../../testing/samples')));

const [worker, sathi] = ['61000001', '51000001'];

test('a photo that the approver has attached herself is no news to her', async () => {
  const { kind, start, typed } = samples["mothers' meeting"]!;
  const { saveRecord, openEditor, actFor, decide } = one.app.road;
  await one.signIn(worker);
  const begun = { ...(await start()), ...(await typed({} as never)) };
  const { record } = await saveRecord(kind, begun, undefined, openEditor());

  await one.signIn(sathi);
  actFor({ userCode: worker });
  const { fromKind, pendingRecords } = one.app.pending;
  const read = (await pendingRecords(fromKind(kind), kind.mode!, { userCode: worker }, 5)) as AnyRecord[];
  const waiting = read.find(({ id }) => id === record!.id)!;
  const values = await start(waiting);
  const photo = { uri: 'data:image/png;base64,cGhvdG8=', type: 'image/png' };
  const opened = { ...waiting, rowKey: Number(waiting.id) };
  expect(await saveRecord(kind, { ...values, photo }, opened, openEditor(undefined, values))).toMatchObject({
    state: 'sent',
  });
  // What she has saved is read anew behind the save.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(await decide(kind, waiting, { choice: 'approve', reason: '' })).toMatchObject({
    message: 'Record approved successfully',
  });
});
