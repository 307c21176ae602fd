import '../mocks';

import { cleanup, screen } from '@testing-library/react-native';

import { isAlike } from '@/records/alike';
import { formOf, type AnyRecord, type RecordKind } from '@/records/kinds';
import { listRecords, refreshList } from '@/records/lists';
import { discardRecord, saveRecord } from '@/records/save';

import { save, type, until } from '../hands';
import { gaveUp, loseSaves, mendLine } from '../line';
import { newRecord, samples, userOf } from '../samples';
import { desk, open, signIn } from '../screens';
import { stayAt } from '../today';

const waits = (kind: RecordKind) => listRecords<AnyRecord>(kind, { sync_status: 0 });

/** Saves a record whose answer is lost. Gives the row as Sync Data opens it. */
async function sendUnanswered(name: string, answers: object) {
  const sample = samples[name]!;
  const { kind } = sample;
  const user = userOf(sample);
  await signIn(user);
  const values = await newRecord(sample, answers);
  for (const { rowKey } of await waits(kind)) await discardRecord(kind, rowKey, user);
  loseSaves();
  expect(await saveRecord(kind, values)).toMatchObject({ state: 'kept' });
  const [sent] = await waits(kind);
  return { kind, sent: sent! };
}

afterEach(() => {
  cleanup();
  jest.useRealTimers();
  mendLine();
});

const munna = {
  id: 0,
  familyMbrId: 2000001,
  childName: 'Munna',
  fatherName: 'Ram',
  motherName: 'Sita',
  ageyear: 3,
  dmMdGiven: 'Yes',
  childSchoolAnganWadi: 'No',
  nddDate: null,
};

test.each<[string, object]>([
  ['grievance', { description: 'No torch' }],
  ['claim', {}],
  ['anaemia report', { month6To59M: 5, month6To59Total: 5, batchNumbers: [{ id: 0, batchNum: 'IFA-7' }] }],
  ['deworming day', { anganwadiId: 1, anmId: 1, nddDetatils: [munna] }],
])('a sent %s opens from Sync Data, and stays as it was', async (name, answers) => {
  const { kind, sent } = await sendUnanswered(name, answers);
  open(formOf(kind, sent)!, { formData: sent, ...kind.reopened?.(sent) });
  expect(await save()).toContain('The server did not say whether it has the record.');
  const [now, ...others] = await waits(kind);
  expect(others).toEqual([]);
  expect(Object.keys(sent).filter((key) => !isAlike(sent[key], now![key]))).toEqual([]);
});

test.each<[string, object, string]>([
  ['training', { name: 'Newborn care' }, 'Newborn care'],
  ["urban worker's profile", {}, 'Rekha'],
  ['risk checklist with questions', {}, '02-01-1980'],
])('a sent %s opens from Sync Data with its answers', async (name, answers, shown) => {
  const { kind, sent } = await sendUnanswered(name, answers);
  open(formOf(kind, sent)!, { formData: sent, ...kind.reopened?.(sent) });
  await until(() => [...screen.queryAllByDisplayValue(shown), ...screen.queryAllByText(shown)][0], shown);
});

test('corrected while the list does not come either, it says what is known', async () => {
  const { kind, sent } = await sendUnanswered('grievance', { description: 'No torch' });
  globalThis.fetch = gaveUp;
  expect(await saveRecord(kind, { ...sent, description: 'No lamp' }, sent)).toMatchObject({
    state: 'kept',
    message: expect.stringContaining('The server did not say whether it has the record.'),
  });
});

/** Saves the open form, and gives the row that waits then. */
async function saveOpened(kind: RecordKind) {
  await save();
  cleanup();
  const [row, ...others] = await waits(kind);
  expect(others).toEqual([]);
  return row!;
}

test('a corrected home visit without an answer stays as it was when it is corrected once more', async () => {
  // A visit has the day on which it was saved last.
  stayAt(new Date());
  const { kind } = samples['first home visit']!;
  await signIn('61000001');
  const [first] = await desk().demo('records?kind=homeVisit&userCode=61000001');
  await refreshList(kind, '61000001', first.childId);
  const visit = (await listRecords<AnyRecord>(kind)).find(({ id }) => id === first.id)!;
  loseSaves();
  open(formOf(kind, visit)!, { formData: visit });
  await type('Q. Temperature of the mother', '99.1');
  const once = await saveOpened(kind);
  open(formOf(kind, once)!, { formData: once });
  const twice = await saveOpened(kind);
  expect(once).toMatchObject({ hvStatusId: 1, childName: visit.childName, mother2_9: '99.1' });
  expect(Object.keys(once).filter((key) => !isAlike(once[key], twice[key]))).toEqual([]);
  await discardRecord(kind, twice.rowKey, '61000001');
});

test('a new day for a vaccine that the server has can be corrected when it was refused', async () => {
  const { kind } = samples.vaccination!;
  await signIn('61000001');
  const record = (await listRecords<AnyRecord>(kind)).find(({ approvedLevelId }) => approvedLevelId === 1)!;
  const [one, ...others] = record.vaccinList as AnyRecord[];
  // A day on which the server has given none, whatever day it is: else nothing is corrected.
  const vaccinList = [{ ...one, vaccinationDate: '2020-12-20' }, ...others];
  loseSaves();
  await saveRecord(kind, { ...record, vaccinList }, record as Parameters<typeof saveRecord>[2]);
  const [sent] = await waits(kind);
  open(formOf(kind, sent!)!, { formData: { ...sent, refusal: 'Too late' } });
  const label = `Edit vaccine: ${String(one!.vaccineName)}`;
  await until(() => screen.queryAllByLabelText(label)[0], label);
});

test("a worker's profile without an answer stands in the list of her town", async () => {
  await sendUnanswered("urban worker's profile", {});
  open('UrbanKorvelListPage');
  await until(() => screen.queryAllByText('Urban Korvel · Rekha')[0], 'Her profile');
});
