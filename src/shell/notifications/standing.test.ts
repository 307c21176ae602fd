import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');

let news: typeof import('./news');
const one = testPhone(() => {
  news = jest.requireActual('./news');
});

const levels = [{ id: 9, approvalState: 'Rejected by Korvel Sathi' }];
const came = (id: number) => ({
  id,
  modeId: 3,
  createdOn: Date.now(),
  message: JSON.stringify({ title: 'Rejected by Korvel Sathi', body: 'Notification Sent Successfully...!' }),
});

test('a rejection is never told of a woman who had come back before it, also after the correction', async () => {
  await one.signIn('61000001');
  /** No list has to tell when a record was changed. */
  const lists = async (sita: number, gita: number) => {
    const couple = (id: number, femaleName: string, approvedLevelId: number) => ({
      id,
      femaleName,
      approvedLevelId,
      ksAprRemarks: `Wrong for ${femaleName}`,
    });
    const data = [couple(11, 'Sita', sita), couple(12, 'Gita', gita)];
    await one.goesWrong('getEcListById', 'reply', { body: { status: 'OK', data }, times: 1 });
  };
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
