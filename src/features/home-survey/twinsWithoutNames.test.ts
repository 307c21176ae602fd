// Twins without a name yet are both "Baby", and have one mother.
import { breakLine, mendLine } from '../../../testing/line';
import { one, own } from '../../../testing/surveys';

import type { SurveyRow } from './record';

jest.mock('@/base/log');

const worker = '61000001';
const [boy, girl] = [1, 2];

test.each([
  ['the worker enters the boy, and her Korvel Sathi the girl: nothing got lost', false],
  ['the worker enters both, and her request never arrives; her Korvel Sathi enters the girl', true],
])('%s', async (_, isLost) => {
  await one.signIn(worker);
  const { refreshList, listRecords, saveRecord, openEditor } = one.app.road;
  await refreshList(one.kind('family'));
  await refreshList(own.familyMember);
  const head = (await listRecords(own.familyMember)).find(({ isHof }) => isHof);
  const child = (name: string, genderId: number, age = 0): SurveyRow => ({
    ...own.newChild(),
    name,
    genderId,
    age,
    motherName: 'Kamla',
  });
  const start = own.startOfCampaign(undefined, head);
  const known = new Set((await one.onServer('homeSurvey')).map(({ id }) => id));
  const first = { ...start, diarrheaCampaignList: [child('Sonu', boy, 4)] };
  expect(await saveRecord(own.campaignVisit, first, undefined, openEditor())).toMatchObject({
    state: 'sent',
  });
  await refreshList(own.homeSurvey);
  const opened = (await listRecords(own.homeSurvey)).find(({ id }) => !known.has(id))!;
  const values = own.startOfCampaign(opened);

  const editor = openEditor(undefined, values);
  const hers = isLost ? [child('Baby', boy), child('Baby', girl)] : [child('Baby', boy)];
  const twins = [...values.diarrheaCampaignList!, ...hers];
  const typed = { ...values, diarrheaCampaignList: twins };
  const press = () => saveRecord(own.campaignVisit, typed, opened, editor);
  if (isLost) {
    breakLine(false);
    expect(await press().finally(mendLine)).toMatchObject({ state: 'kept' });
  }

  const rows = await one.desk().demo('records?kind=homeSurvey');
  const there = rows.find(({ id }: { id: number }) => id === opened.id);
  there.diarrheaCampaignList.push({ ...child('Baby', girl, 1), id: 900_001 });
  await one.desk().demo('records', { kind: 'homeSurvey', rows });
  one.later(601_000);
  if (isLost) {
    // The other girl may be hers, corrected since: so she is asked.
    expect((await one.upload()).left).toEqual([
      expect.stringContaining('Somebody else may have corrected it since'),
    ]);
    await one.app.attempts.sendAgain(own.campaignVisit, opened.rowKey, worker);
    expect(await one.upload()).toMatchObject({ left: [] });
  } else expect(await press()).toMatchObject({ state: 'sent' });

  const now = (await one.onServer('homeSurvey')).find(({ id }) => id === opened.id)!;
  const babies = (now.diarrheaCampaignList as SurveyRow[]).filter(({ name }) => name === 'Baby');
  expect(babies.map(({ genderId }) => genderId)).toEqual(expect.arrayContaining([boy, girl]));
});
