import { DateUtils } from '@/base/dates';
import { setLanguage } from '@/base/texts';
import { check } from '@/forms/check';
import type { FormDeclaration, FormMode, Hand, ValueField } from '@/forms/declaration';
import type { ListDeclaration, ListedRecord, ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { columnsOf, textsOf } from '@/lists/texts';
import { store } from '@/state';

import { anc, isClosed, startOfAnc, type AncVisit } from './anc';
import { ancForm, numberOfOpened, placeOfVisit, type AncGiven } from './ancForm';
import { delivery, startOfDelivery, type Delivery } from './delivery';
import { deliveryForm } from './deliveryForm';
import { ancCards, deliveryCards } from './lists';
import {
  dueDate,
  pregnantWoman,
  riskOf,
  statusShown,
  startOfRegistration,
  weeksOf,
  type PregnantWoman,
} from './pregnantWoman';
import { registrationForm, womenOfFamily } from './registrationForm';
import { womenOf } from './womanChoice';
import type { Offered } from './womenOnOffer';

const area = { stateId: 10, blockId: 201, clusterId: 301, locationTypeId: 1, blockTypeId: 2 };
beforeEach(async () => {
  const user = { id: 9, userCode: '61000001', roleId: 6, ...area, districtId: 101, villageId: 601, ulbId: 0 };
  store.dispatch({ type: 'DO_LOGIN', payload: user });
  await setLanguage('en');
});

const ago = (days: number) => DateUtils.addDays(new Date(), -days);
const given = { families: [], women: [], visits: [], deliveries: [], couples: [], symptoms: [] };

/** What the form says first: in an alert or toast, or else under a field. */
function said<Values extends object>(
  form: FormDeclaration<Values, never>,
  values: Values,
  role = 6,
  stored?: Values,
) {
  const mode: FormMode = stored ? 'edit' : 'new';
  const { complaint, messages } = check(
    form,
    { mode, role, urban: false, given: given as never },
    values,
    stored,
  );
  return complaint?.texts[0] ?? Object.values(messages)[0];
}

const body = { height: '150', weightKg: '50', weightGrm: '0' };
const reason = 'Please Enter Uploading instead of Korvel';

describe('a registration', () => {
  const kamla = (): PregnantWoman => ({
    ...startOfRegistration(),
    ...body,
    familyMbrId: 5,
    ecId: '7',
    femaleName: 'Kamla',
    religionId: '1',
    casteId: '1',
    dob: '1999-01-02',
    age: 27,
    visitDate: ago(1),
    lmpDate: ago(91),
    bloodGroupId: 3,
  });

  test.each<[Partial<PregnantWoman>, number, string | undefined]>([
    [{}, 6, undefined],
    [{ familyMbrId: null, ecId: null }, 6, 'Please Select Family ID'],
    [{ ecId: null, femaleName: null, weightKg: '' }, 6, 'Please Select Name of Female'],
    [{ ecId: null }, 6, 'Please Enter EC Regitration ID'],
    [{ weightKg: '', height: '' }, 6, "Weight in KG's Required"],
    [{ weightKg: '29' }, 6, 'Weight must be at least 30 kg'],
    [{ height: '0', weightGrm: '' }, 6, 'Height must be Atleast 1'],
    [{ height: '241' }, 6, 'Height must be less than 240'],
    [{ lmpDate: ago(0) }, 6, 'LMP date cannot be after the visit date'],
    [{ lmpDate: ago(400) }, 6, expect.stringContaining('cannot be before')],
    [{ bloodGroupId: '' }, 6, 'Please Select Blood Group'],
    [{}, 4, undefined],
    [{}, 11, reason],
    [{}, 13, reason],
  ])('with %j, by role %d: %s', (changes, role, message) => {
    expect(said(registrationForm, { ...kamla(), ...changes }, role)).toEqual(message);
  });

  test('of long ago can still be corrected', () => {
    const old = { ...kamla(), visitDate: ago(400), lmpDate: ago(490) };
    expect(said(registrationForm, { ...old, height: '151' }, 6, old)).toBeUndefined();
  });

  test('counts whole weeks and 280 days', () => {
    const weeks = ['2024-01-14', '2024-01-15', null].map((visitDate) =>
      weeksOf({ lmpDate: '2024-01-01', visitDate }),
    );
    expect([weeks, dueDate('2024-01-01')]).toEqual([[1, 2, null], '2024-10-07']);
  });

  test('names the risk in the language of entry', async () => {
    const risks = () =>
      [[], [29], [2]].map((ids) =>
        riskOf(
          ids.map((symptomId) => ({ symptomId })),
          29,
        ),
      );
    expect(risks()).toEqual(['Normal', 'Normal', 'High Risk']);
    await setLanguage('hi');
    expect(risks()).toEqual(['सामान्य', 'सामान्य', 'भारी जोखिम']);
    // A list reads in her language, whatever the record was entered in.
    expect(['High Risk', 'सामान्य', null].map((pwStatus) => statusShown({ pwStatus }))).toEqual([
      'भारी जोखिम',
      'सामान्य',
      null,
    ]);
  });

  test('offers both women of one name, and marks her who is registered', () => {
    const women = [
      { woman: { ecId: '1', familyMbrId: 5, femaleName: 'Kamla', husbandName: 'Ram' }, isRegistered: true },
      { woman: { ecId: '2', familyMbrId: 5, femaleName: 'Kamla', husbandName: 'Shyam' } },
      // A visit says so of a woman who is not married.
      { woman: { ecId: '4', familyMbrId: 5, femaleName: 'Sita', husbandName: 'NA' } },
      { woman: { ecId: '3', familyMbrId: 6, femaleName: 'Rani' } },
    ] as Offered[];
    expect(womenOfFamily({ values: kamla(), mode: 'new', given: { families: [], women } })).toMatchObject([
      { id: '1', label: 'Kamla · Ram · Registered already' },
      { id: '2', label: 'Kamla · Shyam' },
      { id: '4', label: 'Sita' },
    ]);
  });
});

describe('an antenatal visit', () => {
  const chosen = () => ({
    ...startOfAnc(),
    pwId: 3,
    pvisitDate: ago(30),
    visitDate: ago(0),
    isAncDone: false,
  });
  const measured = { ...body, systolic: '120', diastolic: '80', diabetic: false, nextVisitDate: ago(-30) };

  test.each<[Partial<AncVisit>, number, string | undefined]>([
    [{ ...measured, isAborted: false, height: '0' }, 6, undefined],
    [{ visitDate: null, pwId: null }, 6, 'Please Select Visit Date'],
    [{ visitDate: ago(31) }, 6, expect.stringContaining('cannot be before')],
    [{ isAborted: false }, 6, 'Please Select Next Visit Date'],
    [{ isAborted: false }, 4, reason],
    [measured, 6, 'Please Select Yes (or) No'],
    [{ ...measured, systolic: '49', diastolic: '' }, 6, 'Systolic must be at least 50'],
    [{ ...measured, diastolic: '201' }, 6, 'Diastolic must be at most 200'],
    [{ isAborted: true }, 6, 'Please Select Date of Abortion'],
    [{ isAborted: true, abortionDate: ago(2), isAncDone: null }, 6, 'Please Select Yes (or) No'],
    [{ ...measured, isAborted: false, isAncDone: true }, 6, 'Please Select ANC Date'],
    [{ ...measured, isAborted: false, isAncDone: true, height: '' }, 6, 'Height is required'],
    [{ ...measured, isAborted: false, isAncDone: true, ancDate: ago(0), eddDate: ago(9) }, 6, undefined],
    [
      { ...measured, isAborted: false, isAncDone: true, ancDate: ago(-1) },
      6,
      expect.stringContaining('after'),
    ],
    [{ isAborted: true, isAncDone: true, abortionDate: ago(2) }, 6, undefined],
    [{ aadharNo: '1111 1111 1111' }, 6, 'Aadhaar number cannot contain all the same digits'],
  ])('with %j, by role %d: %s', (changes, role, message) => {
    expect(said(ancForm, { ...chosen(), ...changes }, role)).toEqual(message);
  });

  test.each([
    [3, 0, true, 3, ago(60)],
    [3, 0, false, 1, ago(60)],
    [3, 75, true, 3, ago(90)],
    [3, 95, true, 3, null],
    [4, 0, true, 1, null],
  ])('of woman %d, %d days ago, with care %s, is number %d after %s', (...row) => {
    const [pwId, days, isAncDone, ancNo, prevAncDate] = row;
    const visits = [
      { rowKey: 1, pwId: 3, ancNo: 1, isAncDone: false, visitDate: ago(30), ancDate: ago(30) },
      { rowKey: 2, pwId: 3, ancNo: 2, visitDate: ago(59), ancDate: ago(-60) },
      { rowKey: 3, pwId: '3', ancNo: 2, visitDate: ago(60), ancDate: ago(60) },
      { rowKey: 4, pwId: 3, ancNo: 1, visitDate: ago(90), ancDate: ago(90) },
      { rowKey: 5, pwId: 5, ancNo: 7, visitDate: ago(1), ancDate: ago(1) },
    ] as AncVisit[];
    const values = { ...chosen(), pwId, isAncDone, visitDate: ago(days) };
    expect(placeOfVisit({ values, given: { ...given, visits } })).toEqual({ ancNo, prevAncDate });
  });

  test.each([
    ['an abortion taken back leaves care with its day', true, [true, false], [true, ago(3)]],
    ['an abortion taken back does not undo that there was no care', false, [true, false], [false, null]],
    ['an abortion means care', null, [true], [true, null]],
  ])('%s', (_, isAncDone, answers, expected) => {
    const field = ancForm.fields.find((one) => 'name' in one && one.name === 'isAborted') as ValueField<
      AncVisit,
      AncGiven
    >;
    let values = { ...chosen(), isAncDone, ancDate: isAncDone === null ? null : ago(3) };
    const set = (changes: object) => void (values = { ...values, ...changes });
    for (const isAborted of answers) {
      set({ isAborted });
      field.onChange?.({ values, set } as unknown as Hand<AncVisit, AncGiven>);
    }
    expect([values.isAncDone, values.ancDate]).toEqual(expected);
  });

  test('whose care was taken back on the phone gets the number back that the server has', () => {
    const accepted = { ...chosen(), rowKey: 9, isAncDone: true, ancNo: 2 };
    const opened = { ...accepted, isAncDone: false, ancNo: 1 };
    const visits = [opened, { ...chosen(), rowKey: 8, ancNo: 3, isAncDone: true }];
    const at = { values: { ...opened, isAncDone: true }, given: { ...given, visits, opened, accepted } };
    expect(numberOfOpened(at)).toEqual({ ancNo: 2 });
  });

  test('is corrected to a day after the visit before it, as that stands by now', () => {
    const visits = [
      { rowKey: 8, pwId: 3, visitDate: ago(20), ancDate: ago(20) },
      { rowKey: 10, pwId: 3, visitDate: ago(1), ancDate: ago(1) },
    ] as AncVisit[];
    const cared = { isAborted: false, isAncDone: true, ancDate: ago(2), prevAncDate: ago(3) };
    const opened = { ...chosen(), ...measured, ...cared, rowKey: 9, visitDate: ago(2) };
    const about = { mode: 'edit', role: 6, urban: false, given: { ...given, visits, opened } } as const;
    const says = (ancDate: string) => check(ancForm, about, { ...opened, ancDate }, opened).messages.ancDate;
    expect([says(ago(10)), says(ago(21))]).toEqual([undefined, expect.stringContaining('cannot be before')]);
  });

  test.each([
    ['with care, opened', { isAncDone: true, ancNo: 1 }, true, 1],
    ['with care, changed to "No"', { isAncDone: true, ancNo: 1 }, false, 1],
    ['without care, changed to "Yes"', { isAncDone: false, ancNo: 1 }, true, 3],
    ['without care, opened', { isAncDone: false, ancNo: 1 }, false, 1],
  ])('stored %s keeps its number or gets the next', (_, stored, isAncDone, ancNo) => {
    const opened = { ...chosen(), ...stored, rowKey: 9 };
    const visits = [opened, { ...chosen(), rowKey: 8, ancNo: 2, isAncDone: true }];
    const at = { values: { ...opened, isAncDone }, given: { ...given, visits, opened } };
    expect(numberOfOpened(at)).toEqual({ ancNo });
    const alone = { ...at, given: { ...at.given, visits: [opened] } };
    expect(numberOfOpened(alone)).toEqual({ ancNo: 1 });
  });

  test.each<[boolean, Partial<AncVisit>]>([
    [false, {}],
    [true, { isAborted: true, statusId: 13, approvedLevelId: 1 }],
    [true, { isDeliveryDone: true, statusId: 14, approvedLevelId: 8 }],
    [false, { isAborted: true, statusId: 5, approvedLevelId: 9 }],
    [false, { isDeliveryDone: true, statusId: 5, approvedLevelId: 10 }],
    [false, { isAborted: true, sync_status: 0 }],
    [false, { isAborted: true, refusal: 'No' }],
  ])('is closed (%s) with %j', (closed, marks) => {
    expect(isClosed({ ...chosen(), sync_status: 1, ...marks })).toBe(closed);
  });

  test('offers women of one name with their husbands, marks deliveries, and leaves out abortions', () => {
    const women = [
      { rowKey: 1, femaleName: 'Kamla', husbandName: 'Ram' },
      { rowKey: 2, femaleName: 'Kamla', ecId: 7 },
      { rowKey: 3, femaleName: 'Rani', husbandName: 'Mohan' },
      { rowKey: 4, femaleName: 'Sita', husbandName: 'Gopal' },
      { rowKey: 5, femaleName: 'Gita', husbandName: 'Mahesh' },
    ];
    const visits = [
      { pwId: 3, isAborted: true },
      { pwId: 4, isAborted: true, statusId: 5 },
      // Corrected after the rejection, and not sent yet.
      { pwId: 5, isAborted: true, statusId: 5, sync_status: 0 },
    ];
    const couples = [{ rowKey: 7, husbandName: 'Shyam' }];
    const all = { ...given, women, visits, couples, deliveries: [{ pwId: 2 }] } as never;
    const labels = (pwId: number | null) =>
      womenOf({ values: { ...chosen(), pwId }, given: all }).map(({ label }) => label);
    const offered = ['Kamla · Ram · 1', 'Kamla · Shyam · 2 · Delivered', 'Sita · Gopal · 4'];
    expect(labels(null)).toEqual(offered);
    expect(labels(3)).toContain('Rani · Mohan · 3');
  });
});

test.each<[Partial<Delivery>, string | undefined]>([
  [{}, undefined],
  [{ pwId: '', visitDate: '' }, 'Please Enter Visit Date'],
  [{ deliveryDate: ago(-1) }, expect.stringContaining('cannot be after')],
  [{ deliveryPlace: '', deliveryTypeId: '' }, 'Please Enter Delivery Type'],
  [{ deliveredOutcomeNo: '' }, 'Please Enter Delivered outcome'],
  [{ deliveredOutcomeNo: 0 }, 'This cannot be less than 1'],
])('a delivery with %j, by a Korvel Sathi without a reason: %s', (changes, message) => {
  const outcome = { deliveryPlace: 'home', deliveryTypeId: 1, delOutcomeId: 1, deliveredOutcomeNo: 1 };
  const values = { ...startOfDelivery(), pwId: 3, visitDate: ago(200), deliveryDate: ago(0), ...outcome };
  expect(said(deliveryForm, { ...values, ...changes }, 5)).toEqual(message);
});

describe('the request', () => {
  const all = (value: unknown, keys: string) =>
    Object.fromEntries(keys.split(' ').map((key) => [key, value]));
  const always = {
    ...area,
    ...all(null, 'ulbId uchcId uphcId workingReasonOnbehalfOthers'),
    requestTypeId: 1,
  };
  const fresh = { id: 0, districtId: 101, villageId: 601, hscHwcId: null, gpId: null };
  const year = new Date().getFullYear();
  const registration = { ...always, year, priority: 'p1', entryDate: ago(0), rejectReason: null };
  const visit = { ...always, priority: '', hierarchyTypeId: 5, entryDate: expect.stringMatching(/Z$/) };
  const birth = { ...always, hierarchyTypeId: null, entryDate: expect.stringMatching(/Z$/) };
  const listed = { id: 5, villageId: 602, aadharNo: '234567890124', encrAadharNo: 'cipher', own: 'kept' };
  const named = [{ id: 1, symptomId: 2, symptomName: 'Fits' }];
  const risk = { pwStatus: 'High Risk' };

  test.each<[string, () => object | undefined, object]>([
    [
      'a new registration',
      () => pregnantWoman.body?.(startOfRegistration()),
      {
        ...registration,
        ...fresh,
        ...all(null, 'hierarchyTypeId regNo visitDate enrollmentDate familyMbrId femaleName ecId aadharNo'),
        ...all(null, 'encrAadharNo religionId casteId dob age pregnancyWeeks ancVisitId height'),
        ...all('', 'lmpDate eddDate weightKg weightGrm bloodGroupId'),
        ...all(0, 'prevPregnancyNo prevLiveBirthsNo ulbId'),
        ...all(undefined, 'uchcId uphcId'),
        caseNo: 1,
        pwStatus: 'Normal',
        pwSymptomList: [],
      },
    ],
    [
      'an edited registration',
      () => {
        const opened = { ...listed, ...risk, pwSymptomList: named, villageList: [{ villageId: 603 }] };
        return pregnantWoman.body?.(startOfRegistration(opened as never));
      },
      {
        ...registration,
        ...listed,
        ...risk,
        villageId: 603,
        villageList: [{ villageId: 603 }],
        pwSymptomList: [{ symptomId: 2 }],
      },
    ],
    [
      'a new visit',
      () => anc.body?.(startOfAnc()),
      {
        ...visit,
        ...fresh,
        ...all(
          null,
          'wardId isAncDone visitDate isAborted ancDate height weightKg weightGrm systolic diabetic',
        ),
        ...all(null, 'nextVisitDate pwId regNo caseNo lmpDate instTypeId instName instId pvisitDate'),
        ...all(
          '',
          'ecId femaleName familyMbrId aadharNo encrAadharNo abortionDate isPmsma ancTypeId govtAnc',
        ),
        ...all('', 'privateInstitution diastolic'),
        ...all([], 'ancSymptomList ancServiceReceivedList'),
        ...all(1, 'fetalMoveId ancNo'),
        ancVisitNo: 5,
        eddDate: ago(0),
        pwStatus: 'Normal',
      },
    ],
    [
      'an edited visit',
      () => anc.body?.(startOfAnc({ ...listed, ...risk, fetalMoveId: 3, ancSymptomList: named } as never)),
      {
        ...visit,
        ...listed,
        ...risk,
        districtId: 101,
        fetalMoveId: 3,
        ancSymptomList: [{ symptomId: 2 }],
        ancServiceReceivedList: [],
      },
    ],
    [
      'a new delivery',
      () => delivery.body?.(startOfDelivery()),
      {
        ...birth,
        ...fresh,
        ...all(null, 'wardId caseNo visitNo encrAadharNo'),
        ...all('', 'visitDate privateInstName familyMbrId femaleName aadharNo pwId eddDate deliveryDate'),
        ...all('', 'deliveryPlace deliveryTypeId govInstId instTypeId delOutcomeId deliveredOutcomeNo'),
      },
    ],
    ['an edited delivery', () => delivery.body?.(startOfDelivery(listed as never)), { ...birth, ...listed }],
  ])('of %s', (_, request, expected) => {
    expect(request()).toEqual(expected);
  });
});

describe('the cards', () => {
  const as = (role: number): ListSituation => ({
    role,
    urban: false,
    language: 'en',
    approval: false,
    statusText: () => 'status',
    levelText: (level) => `level ${level}`,
  });
  const lists = [ancCards(21), deliveryCards] as unknown as ListDeclaration<ListedRecord>[];

  test.each([
    [6, 3, 'DAF', 'BAF'],
    [6, 4, 'DAF', 'DPC'],
    [13, 5, 'DPC', 'DAF'],
    [12, 7, 'ANM/CHO', 'ANM/CHO'],
    [11, 3, undefined, 'BTT'],
    [4, 2, undefined, undefined],
  ])('tell role %d at level %d: %s for a visit, %s for a delivery', (role, approvedLevelId, ...by) => {
    const says = lists.map(({ arrowTaps = [] }) => tapFor(arrowTaps, { approvedLevelId }, as(role))?.say);
    expect(says).toEqual(by.map((who) => who && `Approval already done by ${who}.`));
  });

  test('let the ANM only read', () => {
    const tables = lists.flatMap(({ taps = [], arrowTaps = [] }) => [taps, arrowTaps]);
    const opened = tables.map((taps) => tapFor(taps, { approvedLevelId: 1 }, as(8))?.open);
    expect(opened).toEqual(['view', 'view', 'view', 'view']);
  });

  test.each([
    [10, ['status', 'level 10', 'Wrong date', 'level 10'], ['Wrong date', 'status', 'level 10']],
    [17, ['Yes', 'status', 'Wrong date', 'level 17'], ['Kamla', 'status', 'level 17']],
  ])('show a worker why it came back from level %d', (approvedLevelId, ...ends) => {
    const record = { approvedLevelId, femaleName: 'Kamla', isAborted: true, bttAprRemarks: 'WRONG DATE' };
    const lines = lists.map((list) =>
      textsOf(columnsOf(list, undefined, as(6)), as(6))(record).filter(Boolean),
    );
    expect([lines[0]?.slice(-4), lines[1]?.slice(-3)]).toEqual(ends);
  });
});

test('without a state of her own, a visit and a delivery name that of the build, and a registration none', () => {
  store.dispatch({ type: 'DO_LOGIN', payload: { id: 9, userCode: '61000001', roleId: 6, stateId: 0 } });
  const records = [startOfAnc(), startOfDelivery(), startOfRegistration()];
  const opened = [startOfAnc({ stateId: 0 } as AncVisit), startOfDelivery({ stateId: 4 } as Delivery)];
  expect([...records, ...opened].map(({ stateId }) => stateId)).toEqual([10, 10, null, 10, 4]);
});
