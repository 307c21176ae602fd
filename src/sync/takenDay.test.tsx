// The request of a deworming day never arrives, and her Korvel Sathi enters that day for her:
// both have to be within reach.
import '../../testing/mocks';

import { screen } from '@testing-library/react-native';

import { nddRecord } from '@/features/ndd/kinds';
import { sessionRows } from '@/features/ndd/lookups';
import { newChild, startOfRecord } from '@/features/ndd/record';
import { sendAgain } from '@/records/attempts';
import type { AnyRecord } from '@/records/kinds';
import { openEditor, saveRecord } from '@/records/save';

import { press, until } from '../../testing/hands';
import { breakLine, later, mendLine } from '../../testing/line';
import { desk, signIn, walkFrom } from '../../testing/screens';

import { uploadAll, waitingRecords } from './upload';

const worker = '61000001';
const child = (childName: string) => ({
  ...newChild(),
  childName,
  motherName: 'Rita',
  fatherName: 'Ram',
  ageyear: 4,
  dmMdGiven: 'Yes' as const,
  familyMbrId: 6100000101061,
});

test('"Open it there" leads to the day that somebody else has entered, beside her own that was refused', async () => {
  await signIn(worker);
  const [session] = await sessionRows().load();
  const start = startOfRecord(undefined, session);
  const values = { ...start, tolaName: 'Baiga Para', nddDate: '2026-12-10', nddDetatils: [child('Munna')] };
  breakLine(false);
  const said = saveRecord(nddRecord, values, undefined, openEditor(undefined, start));
  expect(await said.finally(mendLine)).toMatchObject({ state: 'kept' });

  const rows: AnyRecord[] = await desk().demo('records?kind=ndd');
  const like = rows.find(({ userCode }) => userCode === worker)!;
  const [day] = like.nddDetails as AnyRecord[];
  const { fnYearId, monthId } = start;
  const pending = { statusId: 13, approvedLevelId: 1, isFollowUpDone: false };
  const sathis = {
    ...like,
    ...pending,
    id: 990001,
    fnYearId,
    monthId,
    nddDetails: [{ ...day, id: 9900011, childName: 'Rani' }],
  };
  await desk().demo('records', { kind: 'ndd', rows: [sathis] });
  later(15 * 60_000);
  const [waiting] = await waitingRecords([nddRecord], worker);
  await uploadAll([nddRecord], worker);
  await sendAgain(nddRecord, waiting!.row.rowKey, worker);
  const { left } = await uploadAll([nddRecord], worker);
  expect(left).toMatchObject([{ reason: { hint: expect.stringContaining('Open it there') } }]);

  walkFrom('NDDListFormPage');
  await press('Edit NDD');
  await until(() => screen.queryByDisplayValue('Rani') ?? screen.queryAllByText(/Rani/).at(0), 'her child');
  expect(screen.queryAllByText(/Munna/)).toEqual([]);
});
