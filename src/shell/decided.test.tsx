import '../../testing/mocks';

import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';

import { shownAlert } from '@/base/alerts';
import { publish } from '@/base/events';
import { campaignVisit, homeSurvey } from '@/features/home-survey/kinds';
import type { Member } from '@/features/home-survey/member';
import { homeSurveyMode } from '@/features/home-survey/modes';
import { newChild } from '@/features/home-survey/record';
import { startOfCampaign } from '@/features/home-survey/starts';
import { homeVisitMode } from '@/features/home-visits/modes';
import { kinds } from '@/features/kinds';
import { aprMode } from '@/features/plans/modes';
import { network } from '@/platform/network';
import { acting } from '@/records/acting';
import { decide } from '@/records/decide';
import type { AnyRecord } from '@/records/kinds';
import { listRecords } from '@/records/lists';
import { fromKind, pendingRecords } from '@/records/pending';
import { discardRecord, saveRecord } from '@/records/save';
import { openScreen } from '@/routes';
import { navigationRef } from '@/routes/navigation';

import { named, press, read, save, tick, type, until } from '../../testing/hands';
import { gaveUp, holdAnswers, loseSaves, mendLine, reachServer } from '../../testing/line';
import { desk, open, signIn, walkFrom } from '../../testing/screens';

test('a survey that somebody else has rejected meanwhile stays in the list, with the reason', async () => {
  await signIn('51000001', '61000001');
  const [waiting] = (await desk().demo('records?kind=homeSurvey&userCode=61000001')).filter(
    ({ approvedLevelId, isDiarrhoeaCamp }: Record<string, unknown>) =>
      approvedLevelId === 1 && !isDiarrhoeaCamp,
  );
  open('KorvelHomeSurveyListScreen', { memberId: waiting.memberId, approval: true });
  await screen.findByText(waiting.bnfName, { exact: false });

  const user = acting().user!;
  const other = desk();
  other.keep(String(user.jwt));
  const body = { id: waiting.id, modeId: homeSurveyMode.modeId, aprStatusId: 5, aprRemarks: 'Wrong day' };
  expect(await other.call('user.sendFormApproval', { body })).toMatchObject({ status: 'OK' });
  const survey = (await listRecords(homeSurvey)).find(({ id }) => id === waiting.id)!;
  expect(await decide(homeSurvey, survey, { choice: 'approve', reason: '' })).toMatchObject({
    state: 'refused',
    message: 'Already decided.',
  });
  await screen.findByText('Rejected: Wrong day');
});

test('the hub marks what its supervisor has corrected herself, and a late answer closes the form', async () => {
  await signIn('51000002', '61000003');
  const family = kinds.find(({ mode }) => mode?.key === 'family')!;
  const formData = (await pendingRecords(
    fromKind(family),
    family.mode!,
    { userCode: '61000003' },
    5,
  )) as AnyRecord[];
  const [record] = formData as [AnyRecord & { rowKey: number }];
  const offline = jest.spyOn(network, 'state').mockResolvedValue({ connected: false });
  await saveRecord(family, { ...record, name: 'Half Sent' }, record);
  offline.mockResolvedValue({ connected: true });
  walkFrom('FamilyFormsListPage', { approval: true, formData });
  await screen.findByText('Not sent yet');
  // She decides on what the server has.
  fireEvent.press(screen.getByText(String(record.name)));
  await screen.findByText('Submit');
  act(() => publish('DECIDED_LATER', { modeId: family.mode!.modeId, id: record.id }));
  await waitFor(() => expect(screen.queryByText('Submit')).toBeNull());
  await discardRecord(family, record.rowKey, '51000002');
});

test('a household on which she has decided is marked in her list, where she has left its form before the answer', async () => {
  await signIn('51000001', '61000001');
  const family = kinds.find(({ mode }) => mode?.key === 'family')!;
  const formData = await pendingRecords(fromKind(family), family.mode!, { userCode: '61000001' }, 5);
  const [record] = formData as [AnyRecord];
  walkFrom('FamilyFormsListPage', { formId: 1, approval: true, formData });
  await press(String(record.name));
  await press('Approve');
  const { held, come } = holdAnswers(/sendFormApproval/);
  await tick(200);
  const pressed = press('Submit');
  await until(() => held[0], 'the decision');
  act(() => navigationRef.goBack());
  come();
  await pressed;
  await until(() => screen.queryAllByText(/Approved by Korvel Sathi/).at(0), 'the mark');
});

test('a home visit closes, too, once a late answer tells that it is decided', async () => {
  await signIn('51000001', '61000001');
  const visits: AnyRecord[] = await desk().demo('records?kind=homeVisit&userCode=61000001');
  const visit = visits.find(({ approvedLevelId, isPlanned }) => approvedLevelId === 1 && !isPlanned)!;
  walkFrom('HbncHomeVisitListScreen', { approval: true, formData: [visit] });
  fireEvent.press(await screen.findByText(String(visit.childId), { exact: false }));
  await screen.findByText('Submit');
  act(() => publish('DECIDED_LATER', { modeId: homeVisitMode.modeId, id: visit.id }));
  await waitFor(() => expect(screen.queryByText('Submit')).toBeNull());
});

/** The block opens the tasks of a plan that waits for it. Gives the first of them, and all plans. */
async function openPlan() {
  await signIn('41000001');
  const plans: AnyRecord[] = await desk().demo('records?kind=apr');
  const waits = ({ approvedLevelId }: AnyRecord) => Number(approvedLevelId) === 2;
  const month = plans.find(({ aprTaskList }) => (aprTaskList as AnyRecord[]).every(waits))!;
  open('APRApproveScreen', {});
  await type('Search', String(month.id));
  await press('Open');
  return { plans, day: (month.aprTaskList as AnyRecord[])[0]! };
}

test('so does the sheet of a planned day, and the list behind it is there', async () => {
  const { day } = await openPlan();
  await press('Approve');
  await screen.findByText('Submit');
  act(() => publish('DECIDED_LATER', { modeId: aprMode.modeId, id: day.id }));
  await waitFor(() => expect(screen.queryByText('Submit')).toBeNull());
  expect(screen.queryByText('Approve APR Tasks List')).toBeNull();
  screen.getByText('Approve APR Registrations');
});

test('why a day of a plan comes back stands there again once she has read it, and for no other day', async () => {
  const { plans, day } = await openPlan();
  await press('Reject');
  await type('Enter Remarks', 'A holiday');
  day.workDone = 'Corrected';
  await desk().demo('records', { kind: 'apr', rows: plans });
  await press('Submit');
  expect(await read()).toContain('has been changed since you opened it');

  const remarksOn = async (choice: string, place?: number) => {
    await tick(400);
    await press('Open');
    await press(choice, place);
    const { value } = (await named('Enter Remarks')).props;
    await press('Close', -1);
    return value;
  };
  expect([await remarksOn('Approve', 1), await remarksOn('Reject', 0)]).toEqual(['', 'A holiday']);
});

test('a campaign visit that its supervisor has entered, and that waits, is not there to be decided on', async () => {
  await signIn('51000001', '61000001');
  const surveys: AnyRecord[] = await desk().demo('records?kind=homeSurvey&userCode=61000001');
  const formData = surveys.filter(
    ({ approvedLevelId, isDiarrhoeaCamp }) => isDiarrhoeaCamp && approvedLevelId === 1,
  );
  loseSaves();
  const visit = {
    ...startOfCampaign(undefined, {
      familyId: 6100000101069,
      familyMbrId: 6100000101069,
      id: 1070,
      name: 'Birju',
    } as Member),
    diarrheaCampaignList: [{ ...newChild(), name: 'Munna', age: 3, genderId: 1 }],
  };
  expect(await saveRecord(campaignVisit, visit)).toMatchObject({ state: 'kept' });
  mendLine();
  walkFrom('ORSDiarrheaModuleListScreen', { approval: true, formData });
  await screen.findByText(String(formData[0]!.bnfName));
  await tick(500);
  expect(screen.queryByText('Birju')).toBeNull();
});

test('an approved meeting that the anaemia register only shows opens without a question about a change', async () => {
  await signIn('61000001');
  const meetings = await desk().demo('records?kind=maa&userCode=61000001');
  const approved = meetings.find(({ approvedLevelId }: Record<string, unknown>) => approvedLevelId === 8);
  walkFrom('AMBEditListFormPage', { formData: [approved] });
  fireEvent.press(await screen.findByRole('button', { name: 'Edit' }));
  await tick(500);
  expect(shownAlert.get()).toBeUndefined();
  expect(navigationRef.getCurrentRoute()).toMatchObject({ name: 'AMBScreenEdit' });
});

test('a deworming day that came back opens again only once it has come anew after her correction', async () => {
  await signIn('61000001');
  walkFrom('NDDListFormPage');
  await named('Edit NDD');
  let come = () => {};
  globalThis.fetch = async (address, options) => {
    if (String(address).includes('getNDDList?')) await new Promise<void>((resolve) => (come = resolve));
    return reachServer(address, options);
  };
  act(() => publish('SERVER_CHANGED', undefined));
  await press('Edit NDD');
  await tick(1000);
  expect(navigationRef.getCurrentRoute()).toMatchObject({ name: 'NDDListFormPage' });
  mendLine();
  come();
  await waitFor(() => expect(navigationRef.getCurrentRoute()).toMatchObject({ name: 'NDDRegistrationPage' }));
});

test('a list that did not come anew after her correction lets the next save undo nothing', async () => {
  await signIn('61000001');
  walkFrom('GrievenceFormListScreen');
  await press('Resolved');
  await press('Drug kit');
  await type('Description', 'Two boxes are missing');
  globalThis.fetch = (address, options) =>
    String(address).includes('GrievanceHistory') ? gaveUp() : reachServer(address, options);
  expect(await save()).toBe('Record saved successfully');
  act(() => navigationRef.goBack());
  await named('Try again');
  await press('Drug kit');
  expect((await named('Description')).props.value).not.toBe('Two boxes are missing');
  expect(await save()).toBe('Record saved successfully');
  mendLine();
  const kept = await desk().demo('records?kind=grievance&userCode=61000001');
  expect(kept.map(({ description }: { description: string }) => description)).toContain(
    'Two boxes are missing',
  );
});

/** Opens a plan that waits for the block's decision, over another list. */
async function openPlanOverList() {
  await signIn('41000001', '51000002');
  const plans: AnyRecord[] = await desk().demo('records?kind=apr&userCode=51000002');
  const formData = plans.find(({ approvedLevelId }) => approvedLevelId === 1);
  walkFrom('GrievenceFormListScreen');
  await named('Grievance History');
  act(() => openScreen('APRScreen', { formData: formData as never, approval: true }));
}

test('a decision that is answered after she has left the plan closes nothing that she has opened since', async () => {
  await openPlanOverList();
  const { held, come } = holdAnswers(/sendFormApproval/);
  await press('Approve');
  await until(() => held[0], 'the decision');
  act(() => navigationRef.goBack());
  come();
  expect(await read()).toMatch('approved');
  expect(navigationRef.getCurrentRoute()).toMatchObject({ name: 'GrievenceFormListScreen' });
});

test('a list that was asked for before her correction, and came after it, opens no row from before it', async () => {
  await signIn('61000001');
  walkFrom('GrievenceFormListScreen');
  await press('Resolved');
  await press('Drug kit');
  await named('Description');
  let isSlow = true;
  let come: (() => void)[] = [];
  globalThis.fetch = async (address, options) => {
    const reply = await reachServer(address, options);
    const waits = isSlow && String(address).includes('GrievanceHistory');
    if (waits) await new Promise<void>((resolve) => come.push(resolve));
    return reply;
  };
  act(() => navigationRef.goBack());
  await until(() => come[0], 'The list is asked for');
  await press('Drug kit');
  await type('Description', 'Two boxes are missing');
  isSlow = false;
  expect(await save()).toBe('Record saved successfully');
  come.forEach((now) => now());
  await tick(500);

  [isSlow, come] = [true, []];
  act(() => navigationRef.goBack());
  await until(() => come[0], 'The list is asked for');
  await press('Drug kit');
  await tick(500);
  expect(navigationRef.getCurrentRoute()).toMatchObject({ name: 'GrievenceFormListScreen' });
  come.forEach((now) => now());
  expect((await named('Description')).props.value).toBe('Two boxes are missing');
});

test('a plan that she finds again under another screen closes once she has read that it is decided', async () => {
  await openPlanOverList();
  await press('Approve');
  act(() => openScreen('NDDListFormPage', {}));
  expect(await read()).toMatch('approved');
  expect(navigationRef.getCurrentRoute()).toMatchObject({ name: 'NDDListFormPage' });
  act(() => navigationRef.goBack());
  await waitFor(() =>
    expect(navigationRef.getCurrentRoute()).toMatchObject({ name: 'ApprovalManagementPage' }),
  );
});

test('a row waits for the newest list also where something else is saved meanwhile', async () => {
  mendLine();
  await signIn('61000001');
  walkFrom('GrievenceFormListScreen');
  await press('Resolved');
  await named('Drug kit');
  const { held, come } = holdAnswers(/GrievanceHistory/);
  act(() => publish('SERVER_CHANGED', undefined));
  await press('Drug kit');
  act(() => publish('SERVER_CHANGED', undefined));
  await until(() => held[0], 'the list');
  await tick(500);
  expect(navigationRef.getCurrentRoute()).toMatchObject({ name: 'GrievenceFormListScreen' });
  come();
  await named('Description');
});
