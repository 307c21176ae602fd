import { DateUtils } from '@/base/dates';

import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

let news: typeof import('./news');
let history: typeof import('./history');
const one = testPhone(() => {
  news = jest.requireActual('./news');
  history = jest.requireActual('./history');
});

const levels = [{ id: 9, approvalState: 'Rejected by Korvel Sathi' }];
const came = (id: number) => ({
  id,
  modeId: 3,
  createdOn: Date.now(),
  message: JSON.stringify({ title: 'Rejected by Korvel Sathi', body: 'Notification Sent Successfully...!' }),
});

const longAgo = '2026-01-05T10:00:01.000Z';

/** The next list of couples, with their levels. It tells when each was saved, and need not tell when it was changed. */
async function lists(sita: number, gita: number, sitaSavedOn = longAgo): Promise<void> {
  const couple = (id: number, femaleName: string, approvedLevelId: number, entryDate = longAgo) => ({
    id,
    femaleName,
    approvedLevelId,
    entryDate,
    ksAprRemarks: `Wrong for ${femaleName}`,
    stateAprRemarks: `Wrong for ${femaleName}`,
  });
  const data = [couple(11, 'Sita', sita, sitaSavedOn), couple(12, 'Gita', gita)];
  await one.goesWrong('getEcListById', 'reply', { body: { status: 'OK', data }, times: 1 });
}

test('a rejection is never told of a woman who had come back before it, also after the correction', async () => {
  await one.signIn('61000001');
  const kind = one.kind('eligibleCouple');
  await lists(9, 1);
  await one.app.road.refreshList(kind);

  const entries = [came(7)];
  const told = async (fresh: boolean) => (await news.newsOf(entries, levels, fresh))[0];
  expect(await told(false)).not.toHaveProperty('who');
  expect((await told(false))?.cameBack ?? []).toEqual([]);
  await lists(9, 9);
  expect(await told(true)).toMatchObject({ who: 'Gita', reason: 'Wrong for gita' });
  // She corrects the record, and it waits again.
  await lists(9, 1);
  expect(await told(true)).toMatchObject({ who: 'Gita' });
  expect(await told(false)).toMatchObject({ who: 'Gita' });

  // Two come back before she looks: both are named, also once one of them is corrected.
  entries.splice(0, 1, came(9), came(8));
  await lists(1, 1);
  await one.app.road.refreshList(kind);
  await news.noteNews(entries, levels);
  await lists(9, 9);
  const both = { cameBack: ['Gita: Wrong for gita', 'Sita: Wrong for sita'] };
  expect(await news.newsOf(entries, levels, true)).toMatchObject([both, both]);
  await lists(1, 9);
  expect(await news.newsOf(entries, levels, true)).toMatchObject([
    { cameBack: ['Gita: Wrong for gita', 'Sita'] },
    { cameBack: ['Gita: Wrong for gita', 'Sita'] },
  ]);
});

test('a look at the history that the phone had forgets nothing of the one that has come meanwhile', async () => {
  await one.signIn('61000001');
  await lists(1, 1);
  await one.app.road.refreshList(one.kind('eligibleCouple'));
  const older = [{ ...came(6), modeId: 999 }];
  const newer = [came(7), ...older];
  history.notifications.set({ all: newer });
  await news.noteNews(newer, levels);
  await lists(1, 9);
  expect(await news.newsOf(newer, levels, true)).toMatchObject([{ who: 'Gita' }, {}]);
  await news.newsOf(older, levels, true);
  expect(await news.newsOf(newer, levels, false)).toMatchObject([{ who: 'Gita' }, {}]);
});

test.each([
  ['her list came before the bell did', true, longAgo, { who: 'Gita', reason: 'Wrong for gita' }],
  ['she has signed in anew since', false, longAgo, { who: 'Gita', reason: 'Wrong for gita' }],
  // It may have been Sita's: then the phone cannot know.
  ['somebody else was corrected since', false, () => new Date(Date.now()).toISOString(), { cameBack: [] }],
  ['somebody else was corrected that day', true, DateUtils.getTodayDateNew, { cameBack: [] }],
  [
    'somebody else was corrected that day, which the server counts with Greenwich',
    true,
    () => new Date().toISOString().slice(0, 10),
    { cameBack: [] },
  ],
  ['the list does not tell who was corrected', true, '', { cameBack: [] }],
])('who came back while the phone was off, where %s', async (_, isHeld, saved, expected) => {
  await one.signIn('61000001');
  const kind = one.kind('eligibleCouple');
  if (isHeld) {
    await lists(1, 1);
    await one.app.road.refreshList(kind);
  }
  const entries = [came(7)];
  // After a sign-in, the history is there before the download has brought her lists.
  if (!isHeld) await news.noteNews(entries, levels);
  one.later();
  const now = () => lists(1, 9, typeof saved === 'string' ? saved : saved());
  await now();
  await one.app.road.refreshList(kind);
  // Her list may be older than the notification: without a network, nobody is named yet.
  expect((await news.newsOf(entries, levels, false))[0]).toEqual({ cameBack: [] });
  await now();
  expect((await news.newsOf(entries, levels, true))[0]).toEqual(expected);
});

test('what was decided before a rejection does not get its reason', async () => {
  await one.signIn('61000001');
  const approved = { id: 2, approvalState: 'Korvel Sathi Approved' };
  const byBlock = { id: 10, approvalState: 'BAF Rejected' };
  const named = (id: number, title: string) => ({
    ...came(id),
    message: JSON.stringify({ title, body: 'Couple of Gita' }),
  });
  await lists(1, 9);
  await one.app.road.refreshList(one.kind('eligibleCouple'));
  const all = [...levels, approved, byBlock];
  const entries = all.map(({ approvalState }, place) => named(9 - place, approvalState));
  const [rejection, ...earlier] = await news.newsOf(entries, all, false);
  expect(rejection).toEqual({ who: 'Gita', reason: 'Wrong for gita' });
  expect(earlier).toEqual([{ who: 'Gita' }, { who: 'Gita' }]);

  // Two levels of the state have one name.
  const ofState = [13, 14].map((id) => ({ id, approvalState: 'Rejected by State' }));
  await lists(1, 14);
  await one.app.road.refreshList(one.kind('eligibleCouple'));
  const [last] = await news.newsOf([named(10, 'Rejected by State')], ofState, false);
  expect(last).toEqual({ who: 'Gita', reason: 'Wrong for gita' });
});

/** She opens a family that somebody approves, and her bell tells of it at once. Gives her save. */
async function openApproved(isApprovedFirst = false, clockAhead = 0) {
  await one.signIn('61000001');
  const { refreshList, listRecords, openEditor, saveRecord, acting } = one.app.road;
  const kind = one.kind('family');
  const approve = async (id: unknown) => {
    const decision = { id, modeId: kind.mode!.modeId, aprStatusId: 14, aprRemarks: 'Approved' };
    await one.elsewhere('51000001', 'sendFormApproval', decision);
  };
  const waiting = async () =>
    (await listRecords(kind)).filter(({ approvedLevelId }) => approvedLevelId === 1);
  await refreshList(kind);
  if (isApprovedFirst) {
    await approve((await waiting())[0]!.id);
    await refreshList(kind);
  }
  const [opened] = await waiting();
  const editor = openEditor(undefined, opened);
  if (!isApprovedFirst) await approve(opened!.id);
  await history.fetchHistory(acting().user!);
  const entries = history.entriesOf(history.notifications.get());
  const sent = entries.map((each) => ({ ...each, createdOn: Number(each.createdOn) - clockAhead }));
  await news.noteNews(sent, levels, clockAhead ? entries.map(history.notificationKey) : []);
  return () => saveRecord(kind, { ...opened!, tolaName: 'Naya Para' }, opened as never, editor);
}

test.each([
  ['', 0],
  [', also where her phone is five minutes ahead', 300_000],
])('what was decided while she had a record open is not taken back unread%s', async (_, clockAhead) => {
  const save = await openApproved(false, clockAhead);
  expect(await save()).toMatchObject({ state: 'refused', message: expect.stringContaining('approved') });
  // She has read it.
  expect(await save()).toMatchObject({ state: 'sent' });
});

test.each(['cut', 'late'])(
  'a list that is %s keeps nothing back that would have gone without the bell',
  async (kind) => {
    const save = await openApproved();
    await one.goesWrong('getFamilyListById', kind, { times: 9, delay: 9000 });
    one.app.client.timeLimit.plain = 3000;
    const pressedAt = performance.now();
    expect(await save()).toMatchObject({ state: 'sent' });
    expect(performance.now() - pressedAt).toBeLessThan(2500);
  },
);

test('a list that came after the decision is not fetched once more, though the bell tells of it later', async () => {
  const save = await openApproved(true);
  const requests = jest.spyOn(globalThis, 'fetch');
  expect(await save()).toMatchObject({ state: 'sent' });
  const paths = requests.mock.calls.map(([address]) => new URL(String(address)).pathname);
  expect(paths.filter((path) => /FamilyList/.test(path))).toEqual([]);
});
