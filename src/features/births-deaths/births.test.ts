import { check } from '@/forms/check';
import type { FormMode } from '@/forms/declaration';
import type { Listed } from '@/records/rows';
import { store } from '@/state';

import type { Couple } from '../couples/couple';

import { birthBody, startOfBirth, twinEntries, twinOf, type Birth } from './birth';
import { birthForm } from './birthForm';
import { motherOf } from './mothers';
import { asSent } from './registration';
import { entryOf, filterDataNtype, normalBirth, withIllnesses, withStatuses } from './statuses';
import { twinForm } from './twinForm';

const signIn = (roleId: number) =>
  store.dispatch({
    type: 'DO_LOGIN',
    payload: { id: 9, userCode: '1', roleId, approvedLevelId: 8, stateId: 0 },
  });
beforeEach(() => void signIn(6));

const normal = normalBirth([]);
const [twins, ill] = [
  { id: 2, label: 'Twins' },
  { id: 5, label: 'Ill', labelHindi: 'बीमार' },
];
const [jaundice, fever] = [
  { id: 1, label: 'Jaundice' },
  { id: 2, label: 'Fever' },
];
const illTwins = withIllnesses(withStatuses([], [ill, twins]), [jaundice, fever]);
const twin = { childName2: 'Munni', genderId2: 2, brTime2: '10:45', brWeightGram2: 2100, brWeightKg2: 2.1 };

const filled = (more: Partial<Birth> = {}): Birth => ({
  ...startOfBirth(normal),
  familyMbrId: 2000005,
  ecId: 7,
  motherName: 'Kamla',
  childName: 'Munna',
  genderId: 1,
  religionId: 1,
  dob: '2024-03-01',
  brTime: '10:30',
  brWeightGram: 2800,
  brPlace: 'home',
  tolaName: 'Upar Para',
  anganwadiCenterName: 'Amarpur 1',
  ...more,
});

const given = { language: 'en' as const, families: [], mothers: [], institutes: [], centres: [] };
const verdict = (values: Birth, role = 6, mode: FormMode = 'new') =>
  check(birthForm, { mode, role, urban: false, given }, values);

test.each<[Partial<Birth>, string | undefined, number?]>([
  [{ mobNo: '', brWeightGram: 4 }, undefined],
  [{ birthStatusList: [], childName: '' }, 'Please select birth status'],
  [{ birthStatusList: [entryOf(ill)] }, 'Please select type of illness'],
  [{ birthStatusList: [entryOf(twins)] }, 'Please select birth status'],
  [{ motherAadhaar: '2222 2222 2222' }, 'Aadhaar number cannot contain all the same digits'],
  [{ childName: '' }, 'Please Enter Working Reason Onbehalf Others', 4],
  [{ brPlace: 'Institute', childName: '' }, 'Please Select place of birth'],
  [{ ecId: null, motherName: null, childName: '' }, 'Please Enter Mother name'],
  [{ brWeightGram: 3, dob: null }, 'weight in grams must be in 3 digit'],
  [{ mobNo: '5876501234' }, 'Mobile number should starts with 6,7,8 or 9'],
])('a birth with %j is told: %s', (more, message, role = 6) => {
  const { complaint, messages } = verdict(filled(more), role);
  expect(complaint?.texts[0] ?? Object.values(messages)[0]).toBe(message);
});

test('only a new birth is asked about its date', () => {
  expect(verdict(filled()).questions).toMatchObject([{ agree: 'Continue' }]);
  expect(verdict(filled(), 6, 'edit').questions).toBeUndefined();
});

test.each([
  [{ brTime2: null, genderId2: null }, 'Please Select Time'],
  [{ brWeightGram2: null, genderId2: null }, 'Please Enter Grams'],
  [{ genderId2: null }, 'Please Select Gender'],
  [{ birthStatusList: [] }, 'Please select birth status'],
  [{ birthStatusList: [entryOf(ill)] }, 'Please select type of illness'],
])('a twin with %j is told: %s', (more, message) => {
  const about = { mode: 'new', role: 6, urban: false, given: undefined } as const;
  expect(check(twinForm, about, { ...twin, birthStatusList: [normal], ...more }).complaint?.texts).toEqual([
    message,
  ]);
});

test('an ill child has one entry for each illness, which picking anew leaves alone', () => {
  expect(illTwins.map(({ birthStatusId, illnessType }) => [birthStatusId, illnessType])).toEqual([
    [5, 'Jaundice'],
    [5, 'Fever'],
    [2, undefined],
  ]);
  expect(withStatuses(illTwins, [ill])).toEqual(illTwins.slice(0, 2));
  expect(withIllnesses(illTwins, [])).toEqual([entryOf(ill), entryOf(twins)]);
});

test("the request works out the risk, and carries the user's level, which the kept record lacks", () => {
  const kept = birthBody(filled({ brWeightGram: 1999, mobNo: '', villageName: 'Amarpur' }));
  expect(kept).not.toHaveProperty('approvedLevelId');
  const sent = asSent(kept);
  expect(sent).toMatchObject({
    id: 0,
    mode: 8,
    priority: '8',
    statusId: 13,
    approvedLevelId: 8,
    stateId: null,
  });
  expect(sent).toMatchObject({ isHighRisk: true, brWeightKg: 1.999, mobNo: null, tolaName: 'Upar Para' });
  expect(Object.keys(sent).filter((key) => /levelOfUser|villageName/.test(key))).toEqual([]);
  signIn(12);
  expect(birthBody(filled({ brWeightGram: 2000 }))).toMatchObject({ isHighRisk: false, tolaName: null });
});

test('an edit keeps numbers, places, illnesses and the twin, who goes only with her status', () => {
  const twinList = twinEntries(twin, [normal], illTwins);
  const own = { id: 4, regNo: 700004, motherRegNo: 500007, clusterId: 302, dob: '2024-03-01' };
  const stored = { ...filled(), ...own, birthStatusList: illTwins, twinList };
  const values = startOfBirth(normal, stored);
  expect(birthBody(values)).toMatchObject({ ...own, ...twin, birthStatusList: illTwins, twinList });
  expect(twinList).toMatchObject([
    { id: 1, childName: 'Munni', brWeightGram: 2100, birthStatusList: illTwins },
  ]);
  const alone = birthBody({ ...values, birthStatusList: [normal] });
  expect(alone).toMatchObject({ ...twinOf({}), twinList: [] });
  // While the edit without the twin waits on the phone, picking the status again brings her back.
  const reopened = startOfBirth(normal, alone as Birth);
  expect(birthBody({ ...reopened, birthStatusList: illTwins })).toMatchObject({ ...twin, twinList });
});

test('a mother whose couple is not sent goes by its key, with the number that was typed', () => {
  const couple = { id: 0, rowKey: 17e11, femaleName: 'Kamla', aadharNo: null, encrAadharNo: '234567890135' };
  expect(motherOf(couple as Listed<Couple>)).toMatchObject({
    id: 17e11,
    taken: { motherAadhaar: '234567890135', encrAadharNo: '234567890135', fatherName: '' },
  });
});

test('an illness that is unticked leaves the ticked ones, and stays behind them among all', () => {
  const tick = (item: typeof fever, isChecked = true) => ({ ...item, isChecked });
  const first = filterDataNtype([tick(jaundice, false), tick(fever)], { kept: [], combined: [] });
  const both = filterDataNtype([tick(jaundice)], first);
  const last = filterDataNtype([tick(jaundice), tick(fever, false)], both);
  const ids = [both.kept, last.kept, last.combined].map((list) => list.map(({ id }) => id));
  expect(ids).toEqual([[2, 1], [1], [1, 2]]);
});

test("a twin's name that was taken out does not come back from her other entries", () => {
  const twinList = twinEntries(twin, [normal], illTwins);
  expect(twinOf({ twinList })).toEqual(twin);
  const nameless = birthBody({ ...filled(), ...twin, childName2: '', birthStatusList: illTwins, twinList });
  expect([nameless.childName2, nameless.twinList[0]?.childName]).toEqual(['', '']);
});
