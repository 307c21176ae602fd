// She is asked before hers takes the place of what somebody has corrected since her request, and again where that is
// corrected once more.
import { askedAboutOthers } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';
import type { AnyRecord } from '../kinds';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('@/features/families/family')>('@/features/families/family'),
  ...jest.requireActual<typeof import('@/features/couples/couple')>('@/features/couples/couple'),
}));
const { kind, goesWrong, onServer, own } = one;

const [worker, sathi] = ['61000001', '51000001'];

/** Somebody else saves for the worker. */
const elsewhere = (userCode: string, method: string, body: AnyRecord) =>
  one.elsewhere(userCode, method, { ...body, workForUserCode: worker });

test('a child whose request got lost is not taken for one that somebody else has added', async () => {
  const of = kind('eligibleCouple');
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(of);
  const couple = (await listRecords<AnyRecord>(of)).find(
    ({ survivingChild, isPregnant }) => survivingChild === 2 && !isPregnant,
  )!;
  const there = async () => (await onServer('eligibleCouple')).find(({ id }) => id === couple.id)!;
  const births = async () =>
    ((await there()).ecChildBirthDetailModel as AnyRecord[]).map(({ childDob }) => childDob);
  const before = await births();
  /** Each of them counts one child more, as the form asks for it. */
  const withChild = (values: AnyRecord, children: unknown, childDob: string) => ({
    ...values,
    survivingChild: 3,
    girlCount: 2,
    ecChildBirthDetail: [...(children as AnyRecord[]), { childDob }],
  });
  const values = own.startOfCouple(couple as never);
  await goesWrong('saveEligibleCoupleReg', 'cut');
  const typed = withChild(values as object as AnyRecord, values.ecChildBirthDetail, '2017-02-01');
  expect(await saveRecord(of, typed, couple as never, openEditor(undefined, values))).toMatchObject({
    state: 'kept',
  });
  const now = await there();
  await elsewhere(sathi, 'saveEligibleCoupleReg', withChild(now, now.ecChildBirthDetailModel, '2025-02-01'));
  one.later(601_000);
  // Both count one girl more, which may be hers: so she is asked.
  expect((await one.upload()).left).toEqual([expect.stringMatching(askedAboutOthers)]);
  await one.app.attempts.sendAgain(of, couple.id as number, worker);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await births()).toEqual([...before, '2025-02-01', '2017-02-01']);
});

test.each([
  [
    'she is asked before it takes the place of a later one',
    'cut',
    {},
    'Somebody else may have corrected it since',
    '9876500001',
  ],
  [
    'so she is where another value shows that it has arrived',
    'drop',
    { tolaName: 'Lower' },
    'Somebody else may have corrected it since',
    '9876500001',
  ],
])('a change whose answer was lost: %s', async (_, fault, more, question, afterwards) => {
  await one.signIn(worker);
  const of = kind('family');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find(({ mobNo, tolaName }) => mobNo && tolaName)!;
  const there = async () => (await onServer('family', worker)).find(({ id }) => id === opened.id)!;
  await goesWrong('saveFamilyReg', fault);
  await goesWrong('getFamilyListById', 'fail');
  const typed = { ...own.startOfFamily(opened as never, []), mobNo: '9876500001', ...more };
  expect(await saveRecord(of, typed as never, opened as never, openEditor())).toMatchObject({
    state: 'kept',
  });
  // Her Korvel Sathi has read that, and knows better.
  await elsewhere(sathi, 'saveFamilyReg', { ...(await there()), mobNo: '9876500002' });
  one.later();
  expect((await one.upload()).left).toEqual(question ? [expect.stringContaining(question)] : []);
  expect(await there()).toMatchObject({ mobNo: '9876500002' });
  // Once she says so, hers goes.
  const [row] = await one.app.stored.unsentRows(of, worker);
  if (row) await one.app.attempts.sendAgain(of, row.rowKey, worker);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toMatchObject({ mobNo: afterwards });
});

test('she is asked again where somebody else has corrected the same once more', async () => {
  await one.signIn(worker);
  const of = kind('family');
  const { saveRecord, refreshList, listRecords, openEditor } = one.app.road;
  await refreshList(of);
  const opened = (await listRecords<AnyRecord>(of)).find(({ mobNo, tolaName }) => mobNo && tolaName)!;
  const there = async () => (await onServer('family', worker)).find(({ id }) => id === opened.id)!;
  const theySay = async (mobNo: string) => elsewhere(sathi, 'saveFamilyReg', { ...(await there()), mobNo });
  const asked = [expect.stringMatching(askedAboutOthers)];
  await one.goesWrong('saveFamilyReg', 'cut');
  await one.goesWrong('getFamilyListById', 'fail');
  const typed = { ...own.startOfFamily(opened as never, []), mobNo: '9876500001' };
  await saveRecord(of, typed as never, opened as never, openEditor());
  await theySay('9876500002');
  one.later();
  expect((await one.upload()).left).toEqual(asked);
  const [row] = await one.app.stored.unsentRows(of, worker);
  await one.app.attempts.sendAgain(of, row!.rowKey, worker);
  await one.goesWrong('saveFamilyReg', 'cut');
  await one.upload();
  await theySay('9876500003');
  one.later();
  expect((await one.upload()).left).toEqual(asked);
  expect(await there()).toMatchObject({ mobNo: '9876500003' });
});
