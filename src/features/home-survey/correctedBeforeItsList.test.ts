// She corrects a campaign visit that she has saved a moment ago. The server tells no number of it: only its list does.
import type { AnyRecord } from '@/records/kinds';

import { one, own } from '../../../testing/surveys';

import type { Survey } from './record';

jest.mock('@/base/log');

const worker = '61000001';
const noAnswer = { httpStatus: 504, body: { status: 504 } };

/** Saves a visit with two children, and opens it from her list. `before` happens ahead of the save. */
async function savedVisit(before: () => Promise<unknown>) {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(own.familyMember);
  const head = (await listRecords(own.familyMember)).find(({ isHof }) => isHof);
  const known = new Set((await one.onServer('homeSurvey')).map(({ id }) => id));
  const there = async () => {
    const [visit] = (await one.onServer('homeSurvey')).filter(({ id }) => !known.has(id));
    return (visit!.diarrheaCampaignList as AnyRecord[]).map(({ name, age }) => [name, age]);
  };
  const child = (name: string) => ({ ...own.newChild(), name, age: 3, genderId: 1, motherName: 'Kamla' });
  const start = own.startOfCampaign(undefined, head);
  await before();
  const visit = { ...start, diarrheaCampaignList: [child('Munna'), child('Sonu')] };
  expect(await saveRecord(own.campaignVisit, visit, undefined, openEditor())).toMatchObject({
    state: 'sent',
  });

  const opened = (await listRecords(own.homeSurvey)).find(({ diarrheaCampaignList }) =>
    diarrheaCampaignList?.some(({ name }) => name === 'Sonu'),
  )!;
  const values = own.startOfCampaign(opened);
  const editor = openEditor(() => false, values);
  const typed: Survey = {
    ...values,
    diarrheaCampaignList: values.diarrheaCampaignList!.map((row) =>
      row.name === 'Sonu' ? { ...row, age: 4 } : row,
    ),
  };
  return { there, press: () => saveRecord(own.campaignVisit, typed, opened, editor) };
}

test('each child stands in the visit once, where the list was slow and then did not come', async () => {
  const { there, press } = await savedVisit(() =>
    one.goesWrong('getHomeSurveyListById', 'late', { delay: 400 }),
  );
  await one.goesWrong('getHomeSurveyListById', 'reply', noAnswer);
  await press();
  await press();
  await one.upload();
  expect(await there()).toEqual([
    ['Munna', 3],
    ['Sonu', 4],
  ]);
});

test('while the list that tells its number does not come, her correction waits on the phone', async () => {
  const { there, press } = await savedVisit(() =>
    one.goesWrong('getHomeSurveyListById', 'reply', { ...noAnswer, times: 2 }),
  );
  expect(await press()).toMatchObject({
    state: 'kept',
    message: expect.stringContaining('What you have entered is kept on this phone'),
  });
  expect(await there()).toContainEqual(['Sonu', 3]);
  expect(await one.upload()).toMatchObject({ left: [] });
  expect(await there()).toEqual([
    ['Munna', 3],
    ['Sonu', 4],
  ]);
});
