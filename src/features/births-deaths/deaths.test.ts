import { sameId, type PickItem } from '@/components/pickers/items';
import { check } from '@/forms/check';
import { store } from '@/state';

import { deathBody, startOfDeath, type Death } from './death';
import { deathForm } from './deathForm';
import { ageOf, CDR, GENERAL, MDR, refusalOf, typeByAge, typeByGender } from './deathType';
import { asSent } from './registration';

const area = { stateId: 10, districtId: 101, blockId: 201, clusterId: 301, hscHwcId: 401, villageId: 601 };
const user = {
  id: 9,
  userCode: '1',
  roleId: 6,
  approvedLevelId: 8,
  locationTypeId: 1,
  blockTypeId: 1,
  ...area,
};
beforeEach(() => void store.dispatch({ type: 'DO_LOGIN', payload: user }));

test.each([
  ['', 2, [], 'Date of Birth'],
  [0, 1, [CDR], '0 to 5'],
  [5, 2, [CDR], '0 to 5'],
  [6, 2, [MDR, CDR, GENERAL], undefined],
  [19, 2, [MDR], '19 to 45'],
  [45, 2, [MDR], '19 to 45'],
  [46, 2, [GENERAL], 'more than 49'],
  [30, 3, [GENERAL], 'for males'],
])('at the age of %p, gender %i can have the types %j', (age, genderId, taken, why) => {
  const refusals = [MDR, CDR, GENERAL].map((type) => [type, refusalOf(type, { age, genderId })] as const);
  expect(refusals.filter(([, refusal]) => !refusal).map(([type]) => type)).toEqual(taken);
  for (const [, refusal] of refusals) if (refusal) expect(refusal).toContain(why);
});

test('the age is that on the day of the death, and sets the type', () => {
  const age = ageOf({ dob: '2015-06-10', deathDate: '2021-06-09' });
  expect([age, ageOf({ dob: '2015-06-10', deathDate: '2021-06-10' })]).toEqual([5, 6]);
  expect(typeByAge({ age, genderId: 1 })).toEqual({ deathTypeId: CDR });
  expect(typeByAge({ age: 16, genderId: 2 })).toEqual({ deathTypeId: GENERAL });
  expect(typeByGender({ age: 16, genderId: 2 })).toEqual({});
  expect(typeByGender({ age: 30, genderId: 2 })).toEqual({ deathTypeId: MDR, deathReasonId: 1 });
  expect(typeByAge({ age: 31, genderId: 2, deathReasonId: 3 })).toMatchObject({ deathReasonId: 3 });
  expect(typeByGender({ age: '', genderId: 2 })).toEqual({ deathTypeId: CDR });
});

test.each([
  [MDR, '2026-12-01', '16', { age: 15 }],
  [MDR, '2026-12-01', '19', { age: 15, deathTypeId: GENERAL }],
  [CDR, '2016-12-01', '16', { age: 5, deathTypeId: CDR }],
])("the type %i of a girl's death, after its day", (deathTypeId, deathDate, age, changes) => {
  const field = deathForm.fields.find((one) => 'name' in one && one.name === 'deathDate') as unknown as {
    onChange(hand: object): void;
  };
  const set = jest.fn();
  field.onChange({ values: { dob: '2010-12-10', genderId: 2, deathTypeId, deathDate, age }, set });
  expect(set).toHaveBeenCalledWith(changes);
});

const filled = (more: Partial<Death> = {}): Death => ({
  ...startOfDeath(),
  familyMbrId: 2000005,
  deceasedName: 'Budhram',
  motherName: 'Janki',
  fatherName: 'Somaru',
  dob: '1950-01-01',
  familyMob: '9876501234',
  deathDate: '2024-03-01',
  deathTime: '04:30',
  deathPlaceId: 1,
  placeDetails: 'At home',
  deathCauseId: 3,
  deathTypeId: GENERAL,
  ctolaName: 'Upar Para',
  ...more,
});

const given = { online: true, known: {}, districts: [], families: [], places: [], causes: [], anms: [] };

test.each<[Partial<Death>, string | undefined, number]>([
  [{}, undefined, 6],
  [{ deceasedName: ' ', dob: '' }, 'please enter all mandatory fields', 6],
  [{ fatherName: null, dob: '' }, 'Only characters and dot Allowed', 6],
  [{ familyMob: '98765' }, 'Family Contact Number should be 10 digit', 6],
  [{ familyMob: '5876501234' }, 'Phone number is not valid (must start with 6,7,8,9)', 6],
  [{ deathTypeId: MDR, placeDetails: '' }, 'Please Enter Place Details', 6],
  [{ deathTypeId: CDR, rchNo: '' }, 'Please Enter RCH NO', 6],
  [{ ctolaName: '' }, 'Please Enter Uploading instead of Korvel', 4],
  [{ ctolaName: '', deathCauseId: null }, 'Please Enter Name Of Tola', 6],
  [{ ctolaName: '' }, 'Please Enter Mohalla', 12],
  [{ deathDate: '1949-12-31' }, expect.stringContaining('01-01-1950'), 6],
])('a death with %j is told: %s', (more, message, role) => {
  const { complaint, messages } = check(
    deathForm,
    { mode: 'new', role, urban: role === 12, given },
    filled(more),
  );
  expect(complaint?.texts[0] ?? Object.values(messages)[0]).toEqual(message);
});

test.each([
  [GENERAL, { husbandName: 'Ram', rchNo: null, deathReasonId: null }],
  [MDR, { husbandName: 'Ram', rchNo: '12', deathReasonId: 2 }],
  [CDR, { husbandName: null, rchNo: '12', deathReasonId: null }],
])('a death of type %i goes out with the answers that it asks', (deathTypeId, answers) => {
  const given = { husbandName: 'Ram', rchNo: '12', deathReasonId: 2 };
  expect(deathBody(filled({ ...given, deathTypeId }))).toMatchObject(answers);
});

test('an ANM whom the record names without an id is read by that name', () => {
  const values = startOfDeath({ ...filled(), anmId: null, anmName: 'Rosy' });
  const field = deathForm.fields.find((one) => 'name' in one && one.name === 'anmId') as unknown as {
    items(at: object): readonly PickItem[];
  };
  const anms = [{ id: 8, label: 'Usha' }];
  const read = field.items({ mode: 'view', values, given: { ...given, anms } });
  expect(read.find(({ id }) => sameId(id, values.anmId))?.label).toBe('Rosy');
});

test('a new death has the fixed values, and a permanent address that follows the current one', () => {
  const sent = asSent(deathBody(filled({ isCrPr: true, cvillageId: 602, pvillageId: 601, rchNo: '' })));
  expect(sent).toMatchObject({
    id: 0,
    mode: 13,
    priority: '13',
    korvelId: 9,
    approvedLevelId: 8,
    rchNo: null,
  });
  expect(sent).toMatchObject({ pdistrictId: 101, phscHwcId: 401, pvillageId: 602, ptolaName: 'Upar Para' });
  expect(sent).not.toHaveProperty('year');
  expect(deathBody(filled())).toMatchObject({ cdistrictId: 101, pdistrictId: null });
});

test("an edit keeps its number and its places, and takes none of the worker's into another district", () => {
  const own = { id: 4, regNo: 800004, clusterId: 302, cdistrictId: 102, cblockId: null, deceasedName: '' };
  const opened = { ...own, genderId: null, statusId: 5 } as unknown as Death;
  expect(startOfDeath(opened)).toMatchObject({ ...own, cvillageId: null, genderId: 1, statusId: 13 });
  const elsewhere = { ...opened, pdistrictId: 102, ptolaName: 'Upar Para' };
  expect(startOfDeath(elsewhere)).toMatchObject({ pdistrictId: 102, ptolaName: 'Upar Para' });
  expect(startOfDeath({ ...elsewhere, isCrPr: true })).toMatchObject({ pdistrictId: null, ptolaName: null });
});

test('what an answer hides comes back from the phone when she takes that answer back, and is never sent', () => {
  const own = {
    pdistrictId: 102,
    pblockId: 205,
    pvillageId: 641,
    ptolaName: 'Upar Para',
    plocationTypeId: 2,
  };
  const stored = filled({ ...own, id: 4, deathTypeId: MDR, rchNo: '12', deathReasonId: 2 });
  const waiting = deathBody({ ...stored, isCrPr: true, deathTypeId: GENERAL }) as Death;
  expect(waiting).toMatchObject({ pdistrictId: 101, pvillageId: 601, plocationTypeId: 1, rchNo: null });
  expect(asSent(waiting)).not.toHaveProperty('hidden');
  const savedAgain = deathBody(startOfDeath(waiting)) as Death;
  const back = deathBody({ ...startOfDeath(savedAgain), isCrPr: false, deathTypeId: MDR });
  expect(back).toMatchObject({ ...own, rchNo: '12', deathReasonId: 2, hidden: {} });
});
