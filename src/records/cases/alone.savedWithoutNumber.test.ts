// She corrects a visit to a couple before a list has told its number.
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

const one = testPhone(() =>
  jest.requireActual<typeof import('@/features/couples/visit')>('@/features/couples/visit'),
);
const { kind, goesWrong, onServer, own } = one;

const [worker, sathi] = ['61000001', '51000001'];

/** Somebody else saves for the worker. */
const elsewhere = (userCode: string, method: string, body: AnyRecord) =>
  one.elsewhere(userCode, method, { ...body, workForUserCode: worker });

describe('a visit to a couple, of which the server tells no number', () => {
  // The server's own visits are never that old, whatever day it is.
  const visitDate = '2020-01-03';
  const visits = async () =>
    (await onServer('ecTracking', worker)).filter((visit) => String(visit.visitDate).startsWith(visitDate));

  /** She has saved a visit. The list that comes behind it is some seconds old, and holds only `others`. */
  async function savedVisit(others: (women: AnyRecord[]) => Promise<void>) {
    await one.signIn(worker);
    const of = kind('ecTracking');
    const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
    await refreshList(kind('eligibleCouple'));
    await refreshList(of);
    const women = (await listRecords<AnyRecord>(kind('eligibleCouple'))).filter(
      ({ isPregnant }) => !isPregnant,
    );
    await others(women);
    const phone = one.desk();
    await phone.signIn(worker);
    const old = await phone.call('user.getEcTrackingListById', { query: { userCode: worker } });
    await one.signIn(worker);
    await goesWrong('getEcTrackingListById', 'reply', { body: old.body, times: 3 });
    const { rowKey: ecId, familyMbrId, femaleName, husbandName, regNo, caseNo } = women[0]!;
    const hers = { ecId, familyMbrId, femaleName, husbandName, regNo, caseNo, visitNo: 2 };
    const typed = { ...own.startOfVisit(), ...hers, visitDate, isPregnant: false, isFamilyPlanning: false };
    expect(await saveRecord(of, typed as never)).toMatchObject({ state: 'sent' });
    // She opens it at once, to put something right. The list comes meanwhile.
    const opened = (await listRecords<AnyRecord>(of)).find(
      (visit) => visit.ecId === ecId && String(visit.visitDate).startsWith(visitDate),
    )!;
    await new Promise((resolve) => setTimeout(resolve, 300));
    const editor = openEditor();
    const correct = (changes: AnyRecord) =>
      saveRecord(of, { ...own.startOfVisit(opened as never), ...changes } as never, opened as never, editor);
    return { correct };
  }

  test('can be corrected before the list shows it', async () => {
    const { correct } = await savedVisit(async () => {});
    expect(await correct({ fpInstrumentNameId: 3 })).toMatchObject({ state: 'kept' });
    one.later();
    await one.upload();
    expect(await one.upload()).toMatchObject({ left: [] });
    expect(await visits()).toMatchObject([{ fpInstrumentNameId: 3 }]);
  });

  test('is not taken for that of another woman on the same day, who then gets its correction', async () => {
    const { correct } = await savedVisit(async ([, another]) => {
      const { id: ecId, familyMbrId, femaleName } = another!;
      const visit = { id: 0, ecId, familyMbrId, femaleName, visitDate, isPregnant: false, remarks: 'Theirs' };
      await elsewhere(sathi, 'saveEligibleCoupleTrackingReg', visit);
    });
    await correct({ fpInstrumentNameId: 3 });
    const [theirs] = await visits();
    expect(theirs).toMatchObject({ remarks: 'Theirs' });
    expect(theirs!.fpInstrumentNameId ?? null).toBeNull();
  });
});
