import { problemWith, type AnySituation, type AnyValueField } from '@/forms/check';

import { profileRules, profileStart, type ProfileGiven } from './rules';

type Field = keyof typeof profileRules;

const worker: ProfileGiven = { whose: 'own', profileRole: 6 };

const message = (
  field: Field,
  value: unknown,
  {
    role = 6,
    given = worker,
    ...values
  }: { role?: number; given?: ProfileGiven } & Record<string, unknown> = {},
) => {
  const at = { values: { ...values, [field]: value }, role, given, mode: 'edit', index: -1 };
  return problemWith({ name: field, ...profileRules[field] } as unknown as AnyValueField, at as AnySituation);
};

test.each<[Field, unknown, string | undefined]>([
  ['abha', '1'.repeat(13), 'Abha Id Must be 14 characters'],
  ['abha', '1'.repeat(14), undefined],
  ['abha', '1'.repeat(15), 'Abha Id Must be 14 characters'],
  ['abha', '12-3456-7890-1', 'Please enter alphanumeric only'],
  ['abha', '', 'Please Enter your ABHA Id'],
  ['pmjjBy', undefined, undefined],
  ['pmjjBy', '', undefined],
  ['pmjjBy', 'P'.repeat(21), 'PMJJBY Id Must be 20 characters'],
  ['mobile', 5876543210, 'Mobile number should starts with 6,7,8 or 9'],
  ['mobile', '987654321', 'Please enter valid mobile number'],
  ['mobile', '98765432101', 'too long'],
  ['mobile', 9876543210, undefined],
  ['familyMob', null, undefined],
  ['name', 'सुनीता देवी', undefined],
  ['name', 'S. K', undefined],
  ['name', 'S', 'Name contains only character'],
  ['fatherName', 'Ram 2', 'name contains only character'],
  ['tolaName', 'St. Tola', 'name contains only character'],
  ['aadharNo', 999941057058, undefined],
  ['aadharNo', 99994105705, 'Aadhar Number Must be 12 Digits'],
  ['plaTrYear', null, undefined],
  ['plaTrYear', '', 'Please Enter PLA Training'],
  ['plaTrYear', undefined, 'Please Enter PLA Training'],
  ['ashaEnrNo', null, undefined],
  ['ashaEnrNo', '12', 'Asha Enrollment Number Must be 12 Digits'],
])('%s %p: %p', (field, value, expected) => {
  expect(message(field, value)).toBe(expected);
});

test('what is asked depends on who asks and on earlier answers', () => {
  expect([4, 5].map((role) => message('cycle', '', { role }))).toEqual([
    undefined,
    'Please Choose Cycle Yes (or) No',
  ]);
  expect([4, 5, 13].map((role) => !!message('korvelBandi', null, { role }))).toEqual([false, true, true]);
  expect(message('korvelBadgeId', null)).toBeUndefined();
  const opened = { whose: 'supervised', profileRole: 6 } as const;
  expect(message('korvelBandi', null, { given: opened })).toBe('Select Korvel Bandi');
  expect(message('korvelBadgeId', null, { given: opened })).toBe('Please Select Korvel Badge');
  expect(message('korvelBadgeId', null, { given: { ...opened, profileRole: 5 } })).toBeUndefined();
  expect(message('disabilityTypeId', null, { isDisability: true })).toBe('Please select disability type');
  expect(message('disabilityTypeId', null, { isDisability: false })).toBeUndefined();
  expect(message('isDisability', false)).toBeUndefined();
});

test('a new profile starts with every question open, an opened one with its answers, "None" among them', () => {
  expect(profileStart(undefined, 'Purana Tola')).toMatchObject({
    tolaName: 'Purana Tola',
    plaTrYear: '',
    name: '',
  });
  expect(
    profileStart({ id: 7, name: 'Rita', plaTrYear: null, tolaName: 'Nai Tola' }, 'Purana Tola'),
  ).toMatchObject({
    id: 7,
    name: 'Rita',
    plaTrYear: null,
    hbncTrYear: '',
    tolaName: 'Nai Tola',
  });
});
