import { alert, alertIfWrong, check, checkForm, toast, type Surroundings } from './check';
import type { FormDeclaration, FormMode } from './declaration';
import { between } from './rules';

interface Couple {
  name: string | null;
  mobile: string | number | null;
  aadhaar: string | null;
  isMarried: boolean | null;
  husband: string | null;
  girls: number;
  boys: number;
  total: number;
  weight: string | null;
  births: { date: string | null }[];
  members: { id?: number; name: string | null; isDeleted?: boolean }[];
}

const form: FormDeclaration<Couple, { most: number }> = {
  name: 'test',
  fields: [
    { kind: 'name', name: 'name', label: 'Name', required: 'name?' },
    { kind: 'mobile', name: 'mobile', label: 'Mobile', required: 'mobile?' },
    { kind: 'aadhaar', name: 'aadhaar', label: 'Aadhaar' },
    { kind: 'yesNo', name: 'isMarried', label: 'Married', required: 'married?' },
    {
      kind: 'name',
      name: 'husband',
      label: 'Husband',
      show: ({ values }) => values.isMarried === true,
      required: ({ mode }) => (mode === 'new' ? 'husband?' : undefined),
    },
    { kind: 'digits', name: 'weight', label: 'Weight', rules: [between(30, 200, 'weight!')] },
    { kind: 'shown', name: 'total', label: 'Total', value: ({ values }) => values.girls + values.boys },
    {
      kind: 'rows',
      name: 'births',
      label: 'Births',
      rowTitle: 'Child',
      count: ({ values }) => values.total,
      newRow: () => ({ date: null }),
      fields: [{ kind: 'date', name: 'date', label: 'Date', required: ({ index }) => `date ${index}?` }],
    },
    {
      kind: 'rows',
      name: 'members',
      label: 'Members',
      rowTitle: 'Member',
      removedKey: 'isDeleted',
      fields: [{ kind: 'name', name: 'name', label: 'Name', required: 'member?' }],
    },
  ],
  checks: [
    ({ values, given }) => values.total > given.most && toast('too many children', 'girls'),
    ({ messages }) => messages.mobile && alert(messages.mobile, 'mobile'),
  ],
};

const right: Couple = {
  name: 'सीता देवी',
  mobile: '9876543210',
  aadhaar: 'x9Yz+encrypted/by=the server',
  isMarried: false,
  husband: null,
  girls: 0,
  boys: 0,
  total: 0,
  weight: '48',
  births: [],
  members: [],
};
const about = (mode: FormMode = 'new'): Surroundings<{ most: number }> => ({
  mode,
  role: 6,
  urban: false,
  given: { most: 2 },
});
const verdict = (changes: Partial<Couple>, mode?: FormMode) =>
  check(form, about(mode), { ...right, ...changes });

test.each<[string, Partial<Couple>, Record<string, string>]>([
  ['a form that is right', {}, {}],
  ['blanks are no name', { name: '  ' }, { name: 'name?' }],
  ['a name with digits', { name: 'Sita 2' }, { name: 'name contains only character' }],
  ['no answer is not "No"', { isMarried: null }, { isMarried: 'married?' }],
  ['a married woman without a husband', { isMarried: true }, { husband: 'husband?' }],
  ['the field of an unmarried woman is not asked', { husband: '7' }, {}],
  ['a mobile number kept as a number', { mobile: 9876543210 }, {}],
  ['nine digits', { mobile: '987654321' }, { mobile: 'Please enter valid mobile number' }],
  ['a first digit', { mobile: '5876543210' }, { mobile: 'Mobile number should starts with 6,7,8 or 9' }],
  ['eleven digits', { aadhaar: '23456789012' }, { aadhaar: 'Aadhar Number Must be 12 Digits' }],
  ['one digit', { aadhaar: '2'.repeat(12) }, { aadhaar: 'Aadhar number cannot have all same digits' }],
  ['a first 1', { aadhaar: '123456789012' }, { aadhaar: 'Aadhar Number should not start with 0 and 1' }],
  ['an optional value out of bounds', { weight: '12' }, { weight: 'weight!' }],
  ['an optional value left out', { weight: '' }, {}],
  ['a fraction', { weight: '48.5' }, { weight: expect.stringContaining('पूरी संख्या') }],
])('says what is wrong: %s', (_, changes, messages) => {
  expect(verdict(changes).messages).toEqual(messages);
});

test('works out what nobody types, and rows that follow from it', () => {
  const { values, messages } = verdict({ girls: 1, boys: 1, births: [{ date: '2020-02-01' }] });
  expect(values).toMatchObject({ total: 2, births: [{ date: '2020-02-01' }, { date: null }] });
  expect(messages).toEqual({ 'births.1.date': 'date 1?' });
});

test('asks nothing of a row that was taken out, which still goes to the server', () => {
  const members = [{ id: 5, name: null, isDeleted: true }, { name: null }];
  const { values, messages } = verdict({ members });
  expect(messages).toEqual({ 'members.1.name': 'member?' });
  expect(values.members).toEqual(members);
});

test('the first check that complains is the one that speaks', () => {
  expect(verdict({ girls: 3, mobile: null }).complaint).toEqual({
    how: 'toast',
    texts: ['too many children'],
    field: 'girls',
  });
  expect(verdict({ mobile: null }).complaint).toMatchObject({ how: 'alert', texts: ['mobile?'] });
  expect(verdict({}).complaint).toBeUndefined();
});

test('of changes alone, only what she changed is checked', () => {
  const form = {
    name: 'profile',
    fields: [
      { kind: 'text', name: 'abha', label: 'ABHA', required: 'abha?' },
      { kind: 'text', name: 'aadhaar', label: 'Aadhaar', required: 'aadhaar?' },
    ],
    checks: [alertIfWrong<Record<string, string>, unknown>('abha', 'aadhaar')],
  } as const;
  const typed = { abha: '', aadhaar: '' };
  const verdictOf = (stored: object) =>
    checkForm(form as never, about('edit') as never, typed, { ...typed, ...stored }, 'changes');
  expect(verdictOf({ aadhaar: '1' })).toMatchObject({
    messages: { aadhaar: 'aadhaar?' },
    complaint: { texts: ['aadhaar?'] },
  });
  expect(verdictOf({})).toEqual({ values: typed, messages: {} });
});

test('a rule may depend on how the form was opened', () => {
  expect(verdict({ isMarried: true }, 'edit').messages).toEqual({});
});

test('a file that was picked for a field which is hidden now is not saved', () => {
  const profile: FormDeclaration<{ isDisabled: boolean; certificate: object | null }, unknown> = {
    name: 'profile',
    fields: [
      {
        kind: 'file',
        name: 'certificate',
        label: 'Certificate',
        button: 'Upload',
        show: ({ values }) => values.isDisabled,
      },
    ],
  };
  const saved = (isDisabled: boolean, certificate: object) =>
    check(profile, about(), { isDisabled, certificate }).values.certificate;
  const picked = { uri: 'kept/1.pdf', type: 'application/pdf' };
  expect(saved(true, picked)).toEqual(picked);
  expect(saved(false, picked)).toBeNull();
  expect(saved(false, { ...picked, held: true, waits: true })).toBeNull();
  expect(saved(false, { ...picked, held: true })).toMatchObject({ held: true });
});
