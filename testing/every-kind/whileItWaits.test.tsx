// What waits stands in its list, and opens as it is.
import '../mocks';

import { runInThisContext } from 'node:vm';

import { screen } from '@testing-library/react-native';
import { Linking } from 'react-native';

import type { ScreenName } from '@/base/screens';
import { claim } from '@/features/claims/claim';
import {
  trainingAttendance,
  trainingBatch,
  trainingModules,
  trainingRecord,
} from '@/features/training/kinds';
import { detailsOf, pickLists, trainings } from '@/features/training/queries';
import { startOfBatch, startOfTraining } from '@/features/training/training';
import { network as phoneNetwork } from '@/platform/network';
import { acting } from '@/records/acting';
import type { AnyRecord } from '@/records/kinds';
import { listRecords, refreshList } from '@/records/lists';
import { nameOf } from '@/records/rows';
import { saveRecord } from '@/records/save';
import * as database from '@/store/database';

import { press, read, tick, until } from '../hands';
import { loseSaves, mendLine } from '../line';
import { samples } from '../samples';
import { desk, open, signIn, walkFrom } from '../screens';

import { cases, close, perform, report, sampleOf, suresh, upload, worker } from './whileItWaits';

test('every form whose save needs the network has a case', async () => {
  await signIn(worker);
  const tried = Object.values(cases).map((one) => one.table);
  const missing = Object.entries(samples).filter(
    ([, { kind, table: own = kind.mode?.key }]) =>
      kind.needsNetwork && kind.form && !tried.includes(String(own)),
  );
  expect(missing.map(([name]) => name)).toEqual([]);
});

test('a training opens while her attendance waits; only marking it anew leads to what waits', async () => {
  await desk().demo('reset', {});
  await signIn(worker);
  await refreshList(trainingModules);
  const [training] = await listRecords(trainingModules);
  loseSaves();
  const attendance = { training: training!, position: { latitude: 22.1, longitude: 82.1 }, photo: null };
  expect(await saveRecord(trainingAttendance, attendance)).toMatchObject({ state: 'kept' });
  walkFrom('TrainingModuleListScreen');
  await press('Care of the newborn');
  await until(() => screen.queryByText('Get Directions'), 'The way to the venue');
  await until(() => screen.queryAllByText('No answer from the server yet').at(-1), 'The mark');
  // The screen looks where she is.
  jest.spyOn(Linking, 'openSettings').mockResolvedValue();
  expect(await read()).toContain('Location Permission');
  await press('Mark Attendance');
  expect(await read()).toContain('You find it under Sync Data.');
});

test("a person's first risk checklist that waits stands in the list of her own family alone", async () => {
  await desk().demo('reset', {});
  await signIn(worker);
  const { kind, values } = await cases["a person's first risk checklist"]!.begun!();
  loseSaves();
  expect(await saveRecord(kind, values)).toMatchObject({ state: 'kept' });
  const families: AnyRecord[] = await desk().demo(`records?kind=family&userCode=${worker}`);
  const another = families.find(({ familyMbrId }) => familyMbrId !== suresh.familyMbrId)!;
  for (const [familyMbrIdInt, marks] of [
    [suresh.familyMbrId, 1],
    [another.familyMbrId, 0],
  ]) {
    walkFrom('CBACHeadMemberListScreen', { formData: { familyMbrIdInt } });
    await until(() => screen.queryByText('CBAC Beneficiary', { exact: false }), 'The family');
    await tick(1000);
    expect(screen.queryAllByText('No answer from the server yet').length).toBe(marks);
    await close();
  }
});

test('a batch that waits stands among the batches, and beside the choice of one in a training', async () => {
  await desk().demo('reset', {});
  await signIn('51000001');
  loseSaves();
  const batch = { ...startOfBatch(), batchName: 'Amarpur 9' };
  expect(await saveRecord(trainingBatch, batch)).toMatchObject({ state: 'kept' });
  for (const [list, name] of [
    ['TrainingBatchListScreen', 'Amarpur 9'],
    ['TrainingModuleRegistrationScreen', 'Batch · Amarpur 9'],
  ] as const) {
    walkFrom(list);
    await until(() => screen.queryByText(name), name);
    expect(screen.queryByText('No answer from the server yet')).toBeTruthy();
    await close();
  }
});

test('what is entered once a month is named with its year', async () => {
  await desk().demo('reset', {});
  await signIn(worker);
  const januaries = [5, 6].map((fnYearId) => nameOf(claim, { monthId: 1, fnYearId }));
  expect(januaries).toEqual(['INCENTIVES · January 2025-26', 'INCENTIVES · January 2026-27']);
});

test('a training that waits has the names of her new choices in the list, and its file in the form', async () => {
  await desk().demo('reset', {});
  await signIn('51000001');
  const all = await trainings().load();
  const others = all.filter(({ topicId }) => Number(topicId) === 2);
  const training = all.find((one) => !others.includes(one));
  const { FormData: Form, Blob: Content } = runInThisContext('globalThis') as typeof globalThis;
  const form = new Form();
  const fields = { modeId: trainingRecord.mode!.modeId, serviceTypeId: 23, id: training!.id! };
  for (const [name, value] of Object.entries(fields)) form.append(name, String(value));
  form.append('file', new Content(['x'], { type: 'image/png' }), 'content.png');
  const other = desk();
  other.keep(String(acting().user!.jwt));
  expect(await other.call('user.postTrainingFilesUpload', { form })).toMatchObject({ status: 'OK' });
  const opened = await detailsOf(training!);
  if (typeof opened === 'string') throw new Error(opened);
  loseSaves();
  const values = { ...startOfTraining(opened), topicId: 2 };
  const marks = { rowKey: values.id, sync_status: 1 };
  const topic = (await pickLists.topics().load()).find(({ id }) => Number(id) === 2)!;
  expect(await saveRecord(trainingRecord, values, { ...opened, ...marks })).toMatchObject({
    state: 'kept',
  });
  walkFrom('TrainingScreen');
  await press(training!.name!);
  await until(() => screen.queryByLabelText('View File') ?? undefined, 'The file');
  await close();
  walkFrom('TrainingScreen');
  const isListed = () => screen.queryAllByText(topic.label).length > others.length || undefined;
  await until(isListed, 'The new topic');
});

test('an anaemia report that waits after its last day is read, and goes as it stands', async () => {
  await desk().demo('reset', {});
  await signIn(worker);
  const { kind, values } = await report.begun!();
  loseSaves();
  expect(await saveRecord(kind, values)).toMatchObject({ state: 'kept' });
  jest.setSystemTime(new Date(2026, 11, 16, 12));
  walkFrom('AMBYearListFormPage');
  await press('Add');
  expect(await read()).toBe(
    'You can only Update the form between the 1st and 15th of the month.\nWhat you have entered is sent as it is.',
  );
  await press('View', 3);
  await until(() => screen.queryByText(/IFA-7/), 'Her report');
  expect(screen.queryByLabelText('Update')).toBeNull();
  mendLine();
  expect(await upload()).toEqual([]);
  jest.setSystemTime(new Date(2026, 11, 10, 12));
});

test('the answers to a test that wait stand where she has given them, and not among the completed', async () => {
  await desk().demo('reset', {});
  await signIn(worker);
  const { kind, values } = await sampleOf('answers of a test', { answers: [] })();
  loseSaves();
  expect(await saveRecord(kind, values)).toMatchObject({ state: 'kept' });
  walkFrom('AllottedAssessmentScreen');
  const marks = () => screen.queryAllByText('No answer from the server yet').length;
  await until(marks, 'The mark');
  expect(marks()).toBe(1);
  await press('Completed');
  await until(() => screen.queryByText('Marks') ?? undefined, 'The completed tests');
  await tick(200);
  expect(marks()).toBe(0);
});

describe('what she had half typed when the app ended', () => {
  const family = samples.family!.kind;
  const network = (connected: boolean) => jest.spyOn(phoneNetwork, 'state').mockResolvedValue({ connected });
  const ended = 'You had not finished this form. Do you want to go on with what you typed?';

  /** A household that waits on the phone. */
  async function enterHousehold() {
    await desk().demo('reset', {});
    await signIn(worker);
    network(false);
    const { values } = await sampleOf('family', {})();
    expect(await saveRecord(family, values)).toMatchObject({ state: 'kept' });
    return (await listRecords<AnyRecord>(family))[0]!;
  }

  async function typeIn(name: ScreenName, params: object, label: string) {
    open(name, params);
    await perform([label, 'Half typed']);
    await tick(2000);
    await close();
  }

  async function isOffered(name: ScreenName, params: object) {
    network(true);
    expect(await upload()).toEqual([]);
    const [now] = (await listRecords<AnyRecord>(family)).filter((one) => one.name === 'Ramesh');
    open(name, { ...params, ...(name === 'MemberScreen' ? { headData: now } : { formData: now }) });
    expect(await read()).toBe(ended);
    await tick(1000);
    await close();
    const left = await database.read((sql) => sql.all<{ name: string }>('SELECT name FROM drafts'));
    // Nothing lies on under a key of the phone.
    expect(left.filter((draft) => /-\d/.test(draft.name))).toEqual([]);
  }

  test('is offered once the record has its number', async () => {
    const formData = await enterHousehold();
    await typeIn('FamilyRegistrationScreen', { formData }, 'Tola Name');
    await isOffered('FamilyRegistrationScreen', {});
  });

  test('is offered once the person that it is about has a number', async () => {
    const headData = await enterHousehold();
    const params = { formType: 1 };
    await typeIn(
      'MemberScreen',
      { ...params, headData: { ...headData, familyMbrId: headData.rowKey } },
      'Beneficiary Name',
    );
    await isOffered('MemberScreen', params);
  });
});
