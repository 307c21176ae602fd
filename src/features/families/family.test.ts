import { check } from '@/forms/check';
import type { Hand, ValueField } from '@/forms/declaration';
import { actFor, endActing } from '@/records/acting';
import { store, type LoginData } from '@/state';

import { family, startOfFamily, type Family } from './family';
import { familyForm } from './familyForm';

const places = [
  { id: 601, label: 'Amarpur', labelHindi: 'अमरपुर' },
  { id: 602, label: 'Tilauli', labelHindi: 'तिलौली' },
];
const worker = { id: 1, userCode: '61000001', name: 'Sunita', roleId: 6, locationTypeId: 1, villageId: 601 };
const signIn = (user: LoginData) => store.dispatch({ type: 'DO_LOGIN', payload: user });
beforeEach(() => {
  signIn(worker);
  endActing();
});

const filled = (): Family => ({
  ...startOfFamily(undefined, places),
  tolaName: 'Upar Para',
  name: 'Ganga Bai',
  mobNo: '9876500021',
  encrAadharNo: '700012345678',
  religionId: 1,
  casteId: 4,
  abhaNumber: '91000000001234',
  fcounts: 1,
  mcounts: 1,
  totalMbrCounts: 2,
  familyRegistrationStatus: [{ familyStatusId: 7 }],
});
const about = { mode: 'new', role: 6, urban: false, given: { places, disabilities: [] } } as const;
const said = (changes: Partial<Family>, more?: object) =>
  check(familyForm, { ...about, ...more }, { ...filled(), ...changes }).complaint?.texts;
const sum = 'Total count of child is not equal to sum of Male,Female and Transgender Child';

test.each<[string, Partial<Family>, string[] | undefined, object?]>([
  ['a whole family', {}, undefined],
  ['no village', { villageId: null }, ['Please Select Village']],
  ['no ward', { mohalla: 'Shiv Chowk' }, ['Please Select Ward'], { urban: true }],
  ['one letter for a name', { name: 'अ' }, ['name contains only character']],
  ['no mobile number', { mobNo: 0 }, ['Mobile No must  be 10 digit']],
  ['a name with a joiner in it', { name: 'लक्\u200dष्मी' }, undefined],
  ['a landline', { mobNo: '5876500021' }, ['Mobile number should starts with 6,7,8 or 9']],
  ['thirteen digits only under the field', { encrAadharNo: '7000123456789' }, undefined],
  [
    'one digit all over',
    { encrAadharNo: '777777777777' },
    ['Aadhaar number cannot contain all the same digits'],
  ],
  ['a number that the server encrypted', { encrAadharNo: '5f6086f436b96daad464601efb198370' }, undefined],
  ['a disability without its kind', { isDisability: true }, ['Please select disability type']],
  ['nobody in it', { totalMbrCounts: 0 }, ['Please Enter Total Members in The Family']],
  [
    'children that nobody told apart',
    { childs0to9: 3, mchild: 2 },
    ['Please Enter Female Child Count', 'Please Enter Transgender Child Count', sum],
  ],
  ['children of two genders', { childs0to9: 2, mchild: 1, fchild: 1 }, undefined],
  ['no status', { familyRegistrationStatus: [] }, ['Please Select Family Status']],
  ['no reason of a supervisor', {}, ['Please Enter Uploading instead of Korvel'], { role: 5 }],
])('the form has something to say of %s', (...[, changes, texts, more]) => {
  expect(said(changes, more)).toEqual(texts);
});

test('an empty form complains in its own order, as toast or alert', () => {
  let values: Family = { ...startOfFamily(undefined, []), villageId: 0, encrAadharNo: '111111111111' };
  const steps: [string, Partial<Family>][] = [
    ['toast villageId: Please Select Village', { villageId: 601 }],
    ['toast encrAadharNo: Aadhaar number cannot contain all the same digits', { encrAadharNo: '' }],
    ['alert name: Please Enter HeadMember in The Family', { name: 'Ganga' }],
    ['toast tolaName: Please Enter Tola Name', { tolaName: 'Para' }],
    ['alert mobNo: Mobile No must  be 10 digit', { mobNo: '9876500021' }],
    ['alert casteId: Please Select Caste', { casteId: 4 }],
    ['toast encrAadharNo: Please Enter Aadhar Number', { encrAadharNo: '100012345678' }],
    ['alert encrAadharNo: Aadhar Number should not start with 0 and 1', { encrAadharNo: '700012345678' }],
    ['toast religionId: Please Choose ReligionID', { religionId: 1 }],
    ['toast fcounts: Please Enter Total Members in The Family', { fcounts: 1, totalMbrCounts: 1 }],
    ['toast familyRegistrationStatus: Please Select Family Status', {}],
  ];
  for (const [expected, mend] of steps) {
    const { how, field, texts } = check(familyForm, about, values).complaint!;
    expect(`${how} ${field}: ${texts}`).toBe(expected);
    values = { ...values, ...mend };
  }
});

/** Presses a stepper or makes a choice, as the form does. */
function change(values: Family, name: keyof Family, value: unknown): Family {
  const next = { ...values, [name]: value } as Family;
  const field = familyForm.fields.find((one) => 'name' in one && one.name === name) as ValueField<
    Family,
    unknown
  >;
  const set = (changes: Partial<Family>) => Object.assign(next, changes);
  field.onChange?.({ ...about, index: -1, values: next, set } as Hand<Family, unknown>);
  return next;
}
const shownCounts = (values: Family) =>
  familyForm.fields.flatMap((field) =>
    field.kind === 'count' && field.show?.({ ...about, index: -1, values })
      ? `${field.name} ${typeof field.max === 'function' && field.max({ ...about, index: -1, values })}`
      : [],
  );

test('a family has 25 members at most, and its groups no more than their parts allow', () => {
  const two = { ...filled(), fcounts: 10, mcounts: 10 };
  const full = change(two, 'childs0to9', 5);
  expect(full.totalMbrCounts).toBe(25);
  expect(shownCounts(full)).toEqual([
    'fcounts 10',
    'mcounts 10',
    'childs0to9 5',
    'mchild 5',
    'fchild 5',
    'transChild 5',
  ]);
  const told = { ...full, mchild: 5 };
  expect(shownCounts(told)).not.toContain('fchild 5');
  expect(change(told, 'childs0to9', 4)).toMatchObject({ mchild: 0, totalMbrCounts: 24 });

  const young = { ...filled(), madolescent: 2, fadolescent: 1 };
  expect(change(young, 'adolescents', 2)).toMatchObject({ madolescent: 2, fadolescent: 1 });
  expect(change(young, 'adolescents', 0)).toMatchObject({ madolescent: 0, fadolescent: 0 });
});

test('an answer that no longer stands takes what followed from it along', () => {
  const disabled = { isDisability: true, disabilityTypeId: 2, disabilityType: 'Low vision' };
  expect(change({ ...filled(), ...disabled }, 'isDisability', false)).toMatchObject({
    disabilityTypeId: null,
    disabilityType: null,
    disabilityTypeHn: '',
  });
  expect(change({ ...filled(), pvgts: true }, 'casteId', 4).pvgts).toBe('');
  expect(change(filled(), 'casteId', 1).pvgts).toBe(false);
  expect(change({ ...filled(), aadharNo: '700055000100' }, 'encrAadharNo', '7').aadharNo).toBeNull();
});

test('a new family belongs to the places of the worker whose it is', () => {
  expect(startOfFamily(undefined, places)).toMatchObject({ id: 0, stateId: 10, villageName: 'Amarpur' });
  signIn({ ...worker, id: 7, userCode: '51000001', roleId: 5, blockId: 9, clusterId: 9, villageId: null });
  actFor({ userCode: '61000002', clusterId: 301, blockId: 0, villageId: 602 });
  expect(startOfFamily(undefined, places)).toMatchObject({
    blockId: null,
    clusterId: 301,
    villageId: 602,
    villageNameHn: 'तिलौली',
    createdBy: 7,
  });
});

test('in a town she chooses among her wards', () => {
  signIn({ ...worker, locationTypeId: 2, villageId: null, wardId: 602 });
  expect(startOfFamily(undefined, places).wardId).toBeNull();
  expect(startOfFamily(undefined, places.slice(1)).wardId).toBe(602);
});

test('an opened family keeps what the form does not show, and its own places', () => {
  const opened = { ...filled(), id: 5, blockId: 77, houseNo: '4', villageList: [{ villageId: 602 }] };
  const shown = startOfFamily({ ...opened, aadharNo: '700055000100', mchild: undefined as never }, places);
  expect(shown).toMatchObject({ id: 5, blockId: 77, houseNo: '4', villageId: 602, mchild: 0 });
  expect(shown.encrAadharNo).toBe('700055000100');
  expect(family.body?.(shown)).not.toHaveProperty('villageList');
});

test('decisions and notices bear the words that the programme knows', () => {
  const { remark, notice } = family.decision!;
  expect([5, 13, 4, 11].map((role) => remark?.(true, '', role))).toEqual([
    'Korvel Sathi Approved',
    'BTT Approved',
    'BTT Approved',
    'UCF Approved',
  ]);
  expect(remark?.(false, 'wrong village', 5)).toBe('wrong village');
  expect(notice?.({ ...filled(), familyMbrId: 2001 }, false)).toEqual({
    title: 'Korvel Sathi Rejeted',
    body: 'Family details of Ganga Bai \n Family Id 2001 \n ',
  });
});
