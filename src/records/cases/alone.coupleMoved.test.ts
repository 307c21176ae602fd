// One worker, without a network: a couple on the server moves to a household that she has just entered, and is
// pregnant, or has a child, there. Meanwhile the Korvel Sathi has approved the couple, so that the phone asks her about
// the move before it goes.
import type { Sample } from '../../../testing/samples';
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

let samples: Record<string, Sample>;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../../../testing/samples'));
});
const [worker, sathi] = ['61000001', '51000001'];

test.each(['birth', 'pregnancy'])(
  'a new %s stands in the household in which she has entered it',
  async (name) => {
    await one.signIn(worker);
    const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
    const [family, couple, fresh] = [samples.family!, samples.couple!, samples[name]!];
    const rows: AnyRecord[] = await one.desk().demo('records?kind=eligibleCouple');
    const record = rows.find(({ userCode, statusId }) => userCode === worker && statusId === 13)!;
    Object.assign(record, { approvedLevelId: 1, isPregnant: false });
    await one.desk().demo('records', { kind: 'eligibleCouple', rows });
    for (const { kind } of [family, couple, fresh]) await refreshList(kind);

    const its = async () =>
      (await listRecords<AnyRecord>(couple.kind)).find(({ id }) => id === record.id)! as AnyRecord;
    await one.offline(async () => {
      await saveRecord(family.kind, {
        ...(await family.start()),
        name: 'Dinesh',
        mobNo: '9876500001',
        fcounts: 2,
      });
      const [home] = await listRecords<AnyRecord>(family.kind, { sync_status: 0 });
      const opened = await its();
      const begun = (await couple.start(opened)) as AnyRecord;
      const moved = { ...begun, familyMbrId: home!.rowKey, hofName: 'Dinesh' };
      expect(await saveRecord(couple.kind, moved, opened, openEditor(undefined, begun))).toMatchObject({
        state: 'kept',
      });
      const hers = await its();
      const given = { waiting: async () => hers, sent: async () => hers };
      const born = { ...(await fresh.start()), ...(await fresh.typed(given)), familyMbrId: home!.rowKey };
      expect(await saveRecord(fresh.kind, born)).toMatchObject({ state: 'kept' });
    });

    const other = one.desk();
    await other.signIn(sathi);
    const { modeId } = couple.kind.mode!;
    const body = { id: record.id, userCode: worker, modeId, aprStatusId: 14, aprRemarks: '' };
    expect(await other.call('user.sendFormApproval', { query: { userCode: sathi }, body })).toMatchObject({
      status: 'OK',
    });
    one.later(3_600_000);
    const { left } = await one.upload();
    expect(left).toEqual([expect.stringContaining('approved meanwhile')]);
    // She answers "Send all the same".
    await one.app.attempts.sendAgain(couple.kind, (await its()).rowKey as number, worker);
    expect(await one.upload()).toMatchObject({ left: [] });

    const home = (await one.onServer('family')).find(({ name }) => name === 'Dinesh')!;
    const now = (await one.onServer('eligibleCouple')).find(({ id }) => id === record.id);
    expect(now).toMatchObject({ familyMbrId: home.familyMbrId });
    const entered = (await one.onServer(fresh.kind.mode!.key))
      .filter(({ ecId }) => ecId === record.id)
      .at(-1);
    expect(entered).toMatchObject({ familyMbrId: home.familyMbrId });
  },
);
