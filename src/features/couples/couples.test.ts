import { check } from '@/forms/check';
import { fieldsNamed } from '@/forms/commonFields';
import type { Hand, ValueField } from '@/forms/declaration';
import type { RecordModeKey } from '@/records/chain';
import type { AnyRecord } from '@/records/kinds';
import { store } from '@/state';

import { testPhone } from '../../../testing/testPhone';

import { visitForm } from './ECTrackingScreen';
import { embedDateOfBirth } from './childBirths';
import { birthYears, eligibleCouple, startOfCouple, type Couple } from './couple';
import { coupleForm } from './coupleForm';
import { startOfVisit, womenOf, type Known, type Visit } from './visit';

jest.mock('@/base/log');

const user = { id: 1, userCode: '61000003', name: 'Meena', roleId: 6, locationTypeId: 1, villageId: 601 };
beforeEach(() => store.dispatch({ type: 'DO_LOGIN', payload: user }));

const kamla = (): Couple => ({
  ...startOfCouple(),
  familyMbrId: 2000001,
  hofName: 'Ramesh',
  femaleName: 'Kamla Bai',
  encrAadharNo: '700012345678',
  mobNo: '9876500021',
  dob: '1999-01-02',
  age: 27,
  isFamilyPlanning: false,
});
const twoChildren = { survivingChild: 2, girlCount: 1, boyCount: 1 };
const born = [{ childDob: '2019-02-01' }, { id: 7, childDob: '2022-06-15' }];
const about = { mode: 'new', role: 6, urban: false, given: { families: [], methods: [] } } as const;

test.each<[string, Partial<Couple>, string | undefined]>([
  ['a whole couple', {}, undefined],
  ['no family', { familyMbrId: null }, 'Please Select Family Member ID'],
  [
    'one digit all over, before all else',
    { familyMbrId: null, encrAadharNo: '777777777777' },
    'Aadhaar number cannot contain all the same digits',
  ],
  ['no name', { femaleName: '', hofName: '' }, 'Please Enter Female Name'],
  ['no head', { hofName: '', encrAadharNo: null }, 'Please Enter Head Member in the Family'],
  ['no Aadhaar number', { encrAadharNo: null, dob: '' }, 'Please Enter Aadhaar Number'],
  ['no birthday, before a wrong name', { dob: '', femaleName: 'K9' }, 'Please Enter Date Of Birth'],
  ['children without any year', twoChildren, 'Please Enter Surviving child date of birth details'],
  ['a marriage without its day', { isMarried: true }, 'Please Choose Date of Marriage'],
  ['no husband', { isMarried: true, marriageDate: '2018-05-10' }, 'Please Enter Husband Name'],
  ['a short number', { mobNo: '98765' }, 'Please enter valid mobile number'],
  ['no word on family planning', { isFamilyPlanning: '' }, 'Please choose Your Family Planning Yes (or) No'],
  ['a pregnant woman, who is not asked for it', { isFamilyPlanning: '', isPregnant: true }, undefined],
  ['two children', { ...twoChildren, ecChildBirthDetail: born }, undefined],
  [
    'a child whose year is missing',
    { ...twoChildren, ecChildBirthDetail: born.slice(1) },
    'Please fill missing date of birth of surviving child',
  ],
  [
    'two children, of whom one is a girl',
    { ...twoChildren, boyCount: 0, ecChildBirthDetail: born },
    'Total Surviving Child should be equal to Sum of Girl Child and Boy Child',
  ],
])('the form has something to say of %s', (_, changes, message) => {
  const { complaint, messages } = check(coupleForm, about, { ...kamla(), ...changes });
  expect(complaint?.texts[0] ?? Object.values(messages)[0]).toBe(message);
});

test('an older couple whose husband has no name can be corrected where he is the head of the family', () => {
  const married = { isMarried: true, marriageDate: '2018-05-10', isHofHusband: true, husbandName: '' };
  const { complaint, values } = check(coupleForm, about, startOfCouple({ ...kamla(), ...married }));
  expect([complaint, values.husbandName]).toEqual([undefined, 'Ramesh']);

  // Of a woman who was not married, the server may already have said that the head is her husband.
  const [question] = fieldsNamed(coupleForm, 'isMarried');
  const set = jest.fn();
  const hand = { values: { ...kamla(), ...married }, set } as unknown as Hand<Couple, never>;
  (question as ValueField<Couple, never>).onChange?.(hand);
  expect(set).toHaveBeenCalledWith({ husbandName: 'Ramesh' });
});

test('fewer children take the surplus years along, and the youngest gives the age group', () => {
  const year = new Date().getFullYear();
  const childDob = `${year - 4}-01-01`;
  const saved = (survivingChild: number) => {
    const typed = { ...kamla(), survivingChild, ecChildBirthDetail: [...born, { childDob }] };
    const { values } = check(coupleForm, about, typed);
    return eligibleCouple.body?.(values as unknown as Couple);
  };
  const first = { id: 0, pregnant: false, noOfChild: 1, childDob: '2019-02-01', age: year - 2019 };
  expect(saved(1)).toMatchObject({ ecChildBirthDetail: [{ ...first, age: expect.any(Number) }] });
  expect(saved(3)).toMatchObject({ youngestChildAgeId: 2, childAgeGroup: '<=5' });
  expect(saved(0)).toMatchObject({ ecChildBirthDetail: [], youngestChildAgeId: '', childAgeGroup: '' });
});

test('an edit keeps the stored age group until a birth is changed', () => {
  const stored = { id: 5, youngestChildAgeId: 1, childAgeGroup: '<=1' };
  const ecChildBirthDetailModel = [{ id: 3, childDob: '2005-02-01' }];
  const opened = startOfCouple({ ...kamla(), ...stored, ecChildBirthDetail: [], ecChildBirthDetailModel });
  expect(eligibleCouple.body?.(opened)).toMatchObject(stored);
  const changed = { ...opened, ecChildBirthDetail: [{ id: 3, childDob: '2006-02-01' }] };
  expect(eligibleCouple.body?.(changed)).toMatchObject({ youngestChildAgeId: 5, childAgeGroup: '>10' });
});

test('a couple that has lost a child opens with the number of those who live', () => {
  const ecChildBirthDetailModel = ['2019-02-01', '2021-02-01'].map((childDob, id) => ({ id, childDob }));
  const stored = { id: 5, survivingChild: 1, girlCount: 1, boyCount: 0, ecChildBirthDetailModel };
  expect(startOfCouple({ ...kamla(), ...stored })).toMatchObject({ survivingChild: 1 });
});

test.each([
  ['that somebody has added counts', 1, 1, 2],
  ['that has died, and is listed still, does not count again', 1, 2, 1],
])('a child %s', (_, survivingChild, listed, counts) => {
  const rows = ['2019-02-01', '2021-02-01'].map((childDob, id) => ({ id, childDob })) as never[];
  const [couple, newest] = [rows, rows.slice(0, listed)].map((ecChildBirthDetail) => ({
    ...kamla(),
    survivingChild,
    ecChildBirthDetail,
  }));
  expect(eligibleCouple.overNewest?.(couple!, newest!, [])).toMatchObject({ survivingChild: counts });
});

test('births asked by the day lie between the year 2000 and today', () => {
  const ecChildBirthDetail = ['1999-12-31', '2019-07-09', '2999-01-01'].map((childDob) => ({ childDob }));
  const form = { ...coupleForm, fields: [embedDateOfBirth], checks: [] };
  const { messages } = check(form, about, { ...kamla(), survivingChild: 4, ecChildBirthDetail });
  expect(Object.keys(messages)).toEqual([0, 2, 3].map((child) => `ecChildBirthDetail.${child}.childDob`));
});

test('a year stands for its 1 February, but never for a day to come; a known day stays', () => {
  const january = new Date(2026, 0, 10);
  const days = (known?: string) => birthYears(known, january).map(({ id }) => id);
  expect(days().slice(0, 2)).toEqual(['2026-01-10', '2025-02-01']);
  expect(days('2025-07-09').slice(0, 2)).toEqual(['2026-01-10', '2025-07-09']);
  // A mother of 49 can have a child of 34.
  expect(days()).toHaveLength(41);
  expect(days('1980-03-04')).toHaveLength(47);
});

test('a pregnancy ends the family planning of the saved record', () => {
  const ecRegConMethodList = [
    { id: 3, conMethodId: 5 },
    { id: 0, conMethodId: 4 },
  ];
  const planning = { isFamilyPlanning: true, ecRegConMethodList };
  const saved = (isPregnant: boolean) => eligibleCouple.body?.({ ...kamla(), ...planning, isPregnant });
  expect(saved(false)).toMatchObject(planning);
  expect(saved(true)).toMatchObject({
    isFamilyPlanning: false,
    ecRegConMethodList: [{ id: 3, conMethodId: 5, isDeleted: true }],
  });
});

test('who is not pregnant after all is still in the register', () => {
  const field = coupleForm.fields.find((one) => 'name' in one && one.name === 'isPregnant');
  const set = jest.fn();
  const values = { ...kamla(), isPregnant: false, enrollmentRemovalDate: '05-01-2026' };
  const hand = { ...about, index: -1, values, set } as unknown as Hand<Couple, never>;
  (field as ValueField<Couple, never>).onChange?.(hand);
  expect(set).toHaveBeenCalledWith({ isPregnant: false, enrollmentRemovalDate: '' });
});

const couple = (rowKey: number, more: object = {}) =>
  ({ rowKey, ...kamla(), enrollmentDate: '2026-01-01', sync_status: 1, ...more }) as Known['couples'][number];
const visit = (rowKey: number, visitNo: number, visitDate: string, more: object = {}) =>
  ({ rowKey, ...startOfVisit(), ecId: 5, visitNo, visitDate, ...more }) as Known['visits'][number];

describe('a visit', () => {
  const known: Known = {
    couples: [couple(5, { visitNo: 1 }), couple(6, { femaleName: 'Rani', isPregnant: true })],
    visits: [visit(9, 2, '2026-03-01', { sync_status: 0 }), visit(8, 1, '2026-02-01')],
  };
  const given = { ...known, families: [] };
  const typed = {
    familyMbrId: 2000001,
    ecId: 5,
    femaleName: 'Kamla Bai',
    husbandName: 'Ramesh',
    isPregnant: false,
  };
  const entered = (changes: Partial<Visit>) =>
    check(visitForm, { ...about, given }, { ...startOfVisit(), ...typed, ...changes });

  test('has the number after the last, sent or not, and a day of its own', () => {
    expect(entered({ visitDate: '2026-04-01' })).toMatchObject({ values: { visitNo: 3 }, messages: {} });
    expect(entered({}).messages).toEqual({ visitDate: 'Please Select Visit Date' });
    expect(entered({ visitDate: '2026-03-01' }).complaint?.texts).toEqual([
      'Same Visit cannot be created again but can be edited on the same day',
    ]);
  });

  test('can be the first one on the day of the enrolment', () => {
    const first = { ecId: 7, visitDate: '2026-01-01' };
    expect(entered(first)).toMatchObject({ values: { visitNo: 1 }, messages: {} });
  });

  test('needs the name of her husband, which is added in her couple', () => {
    const said = (husbandName: string | null) => {
      const couples = [couple(5, { isMarried: true, husbandName })];
      const values = { ...startOfVisit(), ...typed, husbandName: '', visitDate: '2026-04-01' };
      return check(visitForm, { ...about, given: { ...given, couples } }, values);
    };
    expect(said(null).complaint?.texts).toEqual([
      'Please Enter Husband Name',
      'Add it in the registration of the couple first.',
    ]);
    expect(said('Suresh')).toMatchObject({ values: { husbandName: 'Suresh' }, messages: {} });
  });

  test('names the first operation whose day is missing', () => {
    const ecTrackingConMethodList = [{ conMethodId: 6 }, { conMethodId: 5 }, { conMethodId: 2 }];
    expect(entered({ visitDate: '2026-04-01', ecTrackingConMethodList }).complaint?.texts).toEqual([
      'Please enter date for Female Sterilization',
    ]);
  });

  test('is for women who are not pregnant, also as a visit found that waits', () => {
    const women = (visits: Known['visits'], ecId: number | null = null) =>
      womenOf({ values: { ...startOfVisit(), ...typed, ecId }, given: { ...known, visits } }).map(
        ({ label }) => label,
      );
    expect(women(known.visits)).toEqual(['Kamla Bai']);
    const found = [visit(9, 2, '2026-03-01', { sync_status: 0, isPregnant: true })];
    expect(women(found)).toEqual([]);
    expect(women(found, 5)).toEqual(['Kamla Bai']);
  });
});

describe('on the way to the server', () => {
  const one = testPhone();
  const { kind, offline, onServer, upload, goesWrong } = one;
  beforeEach(() => one.signIn('61000004'));

  const save: typeof one.app.road.saveRecord = (...given) => one.app.road.saveRecord(...given);
  const list = (name: RecordModeKey) => one.app.road.listRecords<AnyRecord>(kind(name));
  const visits = async () =>
    (await onServer('ecTracking')).map(({ visitNo, visitDate }) => [visitNo, visitDate]);

  test('visits keep their order, whichever was corrected last and however they are sent', async () => {
    await offline(async () => {
      await save(kind('family'), { id: 0, name: 'Ramesh', villageId: 4 });
      const [home] = await list('family');
      await save(kind('eligibleCouple'), { ...kamla(), familyMbrId: home!.rowKey });
      const ecId = (await list('eligibleCouple'))[0]!.rowKey;
      for (const visitDate of ['2026-02-01', '2026-03-01']) {
        await save(kind('ecTracking'), { ...startOfVisit(), ecId, visitDate });
      }
      const first = (await list('ecTracking'))[1]!;
      await save(kind('ecTracking'), { ...first, remarks: 'corrected' }, first);
    });
    await goesWrong('saveEligibleCoupleTrackingReg', 'fail');
    await upload();
    expect(await visits()).toEqual([]);

    // The couple has its number by now, and its visits still wait: the next one is counted with them all the same.
    const [there] = await list('eligibleCouple');
    expect((await list('ecTracking')).map(({ ecId }) => ecId)).toEqual([there!.id, there!.id]);
    await save(kind('ecTracking'), { ...startOfVisit(), ecId: there!.id, visitDate: '2026-04-01' });
    expect(await visits()).toEqual([
      [1, '2026-02-01'],
      [2, '2026-03-01'],
      [3, '2026-04-01'],
    ]);
  });

  test('a correction that takes a pregnancy back lets her be visited again', async () => {
    await offline(async () => {
      await save(kind('family'), { id: 0, name: 'Ramesh', villageId: 4 });
      await save(kind('eligibleCouple'), { ...kamla(), familyMbrId: (await list('family'))[0]!.rowKey });
      const ecId = (await list('eligibleCouple'))[0]!.rowKey;
      await save(kind('ecTracking'), { ...startOfVisit(), ecId, visitDate: '2026-02-01', isPregnant: true });
    });
    await upload();
    expect(await list('eligibleCouple')).toMatchObject([{ isPregnant: true }]);
    const [visit] = await list('ecTracking');
    await offline(() => save(kind('ecTracking'), { ...visit!, isPregnant: false }, visit));
    await upload();
    expect(await list('eligibleCouple')).toMatchObject([{ isPregnant: false }]);
  });
});
