import { check } from '@/forms/check';
import type { ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import type { AnyRecord } from '@/records/kinds';

import { breakLine, mendLine } from '../../../testing/line';
import { testPhone } from '../../../testing/testPhone';

import { cbacChecklist } from './cbac';
import { fixedForm } from './fixedForm';
import { CBACFormInitialValues } from './fixedRecord';
import { familyCards, recordTable, screenedOf } from './lists';
import { toggleItemSelection } from './statusSelection';
import { edit, plainPage, registration } from './variants';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./cbac')>('./cbac'));

const messagesOf = (typed: object) =>
  check(
    fixedForm,
    { mode: 'new', role: 6, urban: false, given: { families: [], places: [] } },
    { ...CBACFormInitialValues(), ...typed },
  ).messages;

test('the fixed form has one control for each value, and requires all but three', () => {
  const names = fixedForm.fields.flatMap((field) => ('name' in field ? field.name : []));
  const { id: _, cooking_fuel: _fuel, occupational_exposure: _work, ...values } = CBACFormInitialValues();
  expect([...names].sort()).toEqual(Object.keys(values).sort());
  const messages = messagesOf({});
  expect(names.filter((name) => !messages[name])).toEqual(['specification', 'total_score', 'total_score1']);
});

test.each([
  ['name', '', 'name contains only character'],
  ['name', 'सीता बाई', undefined],
  ['contact_number', '', 'Mobile Number must  be 10 digit'],
  ['contact_number', '98765012345', 'too long'],
  ['contact_number', '5876501234', 'Mobile number should starts with 6,7,8 or 9'],
  ['aadharNo', '12345678901', 'Aadhar Number Must be 12 Digits'],
  ['aadharNo', '123456789012', undefined],
])('%s "%s": %s', (name, value, message) => {
  expect(messagesOf({ [name]: value })[name]).toBe(message);
});

test('a fixed form that was filled without network is sent once, after its family, and stays out of the list', async () => {
  await one.signIn('61000001');
  const { saveRecord, listRecords } = one.app.road;
  const listed = await one.onServer('cbac');
  await one.offline(() => saveRecord(one.kind('family'), { id: 0, name: 'Mangal Ram', mobNo: '9876500000' }));
  const familyMbrId = (await listRecords(one.kind('family')))[0].rowKey;
  const values = {
    ...CBACFormInitialValues(),
    name: 'Sita',
    specification: 'Blind',
    familyMbrId,
    cooking_fuel: ['LPG'],
  };
  const send = jest.spyOn(one.app.api.user, 'saveCbacFamilyReg');
  const kind = one.kind('CBACForm');
  expect(await one.offline(() => saveRecord(kind, values))).toMatchObject({ state: 'kept' });
  expect(await one.upload()).toMatchObject({ sent: 2, left: [] });
  expect(await one.upload()).toMatchObject({ sent: 0, left: [] });
  const home = (await one.onServer('family')).find(({ name }) => name === 'Mangal Ram');
  expect(send.mock.calls.map(([, , body]) => body)).toEqual([
    { ...values, familyMbrId: home?.familyMbrId, modeId: 48, modeName: 'CBAC' },
  ]);
  expect(await one.onServer('cbac')).toEqual(listed);
});

test('a checklist with a "Yes" is found in the list, where its answer was lost', async () => {
  await one.signIn('61000001');
  const [{ familyMbrId, dob, genderId }] = (await one.onServer('familyMember')) as [AnyRecord];
  const drinks = { id: 0, questionId: 3, answerType: 'boolean', answer: 'true', selectedID: null, score: 1 };
  const record = { id: 0, familyMbrId, dob, genderId, visitDate: '2026-01-05', cbacDetailsList: [drinks] };
  await one.app.road.refreshList(one.kind('cbac'));
  breakLine();
  await one.app.road.saveRecord(one.kind('cbac'), record);
  mendLine();
  one.later();
  expect(await one.upload()).toMatchObject({ left: [] });
});

test('a checklist without an answer says whose it is, and the request does not', async () => {
  await one.signIn('61000001');
  const send = jest.spyOn(one.app.api.user, 'saveCbacFamilyReg');
  const kind = one.kind('cbac');
  await one.goesWrong('saveCbacFamilyReg', 'cut');
  await one.goesWrong('getAllCBACByVillage', 'cut');
  const visit = { id: 0, familyMbrId: 5, dob: '1980-02-03', genderId: 2, visitDate: '2026-02-03' };
  expect(await one.app.road.saveRecord(kind, { ...visit, bnfName: 'Sita' })).toMatchObject({ state: 'kept' });
  const [waiting] = await one.app.road.listRecords(kind);
  expect(kind.called?.(waiting)).toBe('Sita · 03-02-2026');
  expect(send.mock.calls.map(([, , body]) => 'bnfName' in (body as object))).toEqual([false]);
});

test.each([
  [plainPage, 11, 'BTT Approved', 'Record approved successfully'],
  [registration, 11, 'UCF approved', 'Record approved successfully'],
  [registration, 13, 'Korvel Sathi Approved', 'Record approved successfully'],
  [edit, 4, 'BTT Approved', expect.stringMatching(/ 3\n/)],
])('decision %# has five keys', async (variant, roleId, aprRemarks, message) => {
  one.app.state.store.dispatch({ type: 'DO_LOGIN', payload: { userCode: 'U', roleId } });
  const send = jest
    .spyOn(one.app.api.user, 'sendFormApproval')
    .mockResolvedValue({ status: 'OK', data: { id: 3 } });
  const approve = { choice: 'approve', reason: '' } as const;
  const outcome = await one.app.road.decide(
    cbacChecklist,
    { id: 3, familyMbrId: 8 },
    approve,
    variant.decision,
  );
  const request = { id: 3, modeId: 48, aprRemarks, aprStatusId: 14, approverRoleId: roleId };
  expect(send.mock.calls).toEqual([[{}, { userCode: 'U' }, request]]);
  expect(outcome.message).toEqual(message);
});

test.each([
  ['EXPECTATION_FAILED', true, ['back', 'back', 'hub']],
  ['EXPECTATION_FAILED', false, [undefined, undefined, 'back']],
  [417, true, [undefined, undefined, 'back']],
  [417, false, [undefined, undefined, undefined]],
  ['NO_INTERNET', true, [undefined, undefined, undefined]],
])('a decision that is refused with %s (approved: %s) leads to %j', (status, approved, ways) => {
  const variants = [plainPage, registration, edit];
  expect(variants.map((variant) => variant.leavesFor({ status }, approved))).toEqual(ways);
});

test.each([
  [recordTable.taps, 12, 2, 'स्तर'],
  [recordTable.taps, 4, 2, undefined],
  [recordTable.taps, 6, 9, undefined],
  [recordTable.taps, 11, 8, 'Already Approved'],
  [familyCards.taps, 5, 4, 'Approved by BAF'],
  [familyCards.taps, 12, 4, undefined],
  [familyCards.arrowTaps ?? [], 5, 4, 'Approval already done by BAF.'],
])('tap %#', (taps, role, approvedLevelId, said) => {
  const at = { role, language: 'hi', levelText: () => 'APPROVED BY BAF' } as unknown as ListSituation;
  const record = { approvedLevelId, approvalStateHn: 'स्तर' };
  const { say, open } = tapFor(taps, record, at) ?? {};
  expect([typeof say === 'function' ? say(record, at) : say, open]).toEqual([
    said,
    said ? undefined : 'edit',
  ]);
});

test('a member who was screened already gets a further visit, where the list tells that it is hers', async () => {
  await one.signIn('61000001');
  const { adultsOf, lastVisitTo } = one.own;
  const [{ id, familyMbrId }] = (await one.onServer('cbac')) as [AnyRecord];
  const family = await adultsOf(Number(familyMbrId)).load();
  const screened = family.find(({ approvedLevelId }) => approvedLevelId)!;
  const other = family.find(({ approvedLevelId }) => !approvedLevelId)!;
  expect(await lastVisitTo(screened, family)).toMatchObject({ id });
  expect(await lastVisitTo(other, family)).toBeUndefined();
  const namesake = { ...other, beneficiaryName: screened.beneficiaryName };
  expect(await lastVisitTo(screened, [screened, namesake])).toBeUndefined();
});

test('who was followed up counts once among those of a family who have a checklist', () => {
  const visits = [
    { id: 1, familyMbrId: 7 },
    { id: 2, familyMbrId: 7, isFollowup: true },
    { id: 3, familyMbrId: 8 },
  ];
  expect(screenedOf(visits, { familyMbrIdInt: 7 })).toBe(1);
});

test('a status is ticked and unticked, and "none" only turns its flag', () => {
  const statuses = [1, 7].map((id) => ({ id, label: '', isChecked: false }));
  const ticked = toggleItemSelection({ items: statuses, isNone: false, selectedIds: [], ticked: [] }, 1);
  expect(toggleItemSelection(ticked, 7)).toMatchObject({
    isNone: true,
    selectedIds: [1, 7],
    ticked: [{ id: 1 }],
  });
  expect(toggleItemSelection(ticked, 1).ticked).toEqual([]);
});

test('a fixed form whose "OK" tells no number is corrected, not sent anew', async () => {
  await one.signIn('61000001');
  const { saveRecord, listRecords } = one.app.road;
  const kind = one.kind('CBACForm');
  const body = { status: 'OK', message: 'Record saved' };
  const { saveCbacFamilyReg } = one.app.api.user;
  const save = jest.spyOn(one.app.api.user, 'saveCbacFamilyReg').mockImplementation(async (...given) => {
    await saveCbacFamilyReg(...given);
    return body;
  });
  const sita = { ...CBACFormInitialValues(), name: 'Sita', dob: '1980-01-02', visitDate: '2026-12-03' };
  expect(await saveRecord(kind, { ...sita, familyMbrId: 61 })).toMatchObject({ state: 'sent' });
  const [held] = await listRecords(kind);
  expect(await saveRecord(kind, { ...held, address: 'Upper' }, held)).toMatchObject({ state: 'sent' });
  const ids = save.mock.calls.map(([, , sent]) => (sent as { id: number }).id);
  expect(ids).toEqual([0, expect.any(Number)]);
  expect(ids[1]).toBeGreaterThan(0);
});
