import { text, type Language } from '@/base/texts';
import { eachOnce, maskDigitsUpdated, type Id } from '@/base/values';
import { labelOf, sameId, type PickItem } from '@/components/pickers/items';
import { alertIf, alertIfWrong, askFirst, toastIfEmpty } from '@/forms/check';
import { reasonOnBehalf, toastIfSameDigits } from '@/forms/commonFields';
import type { FormDeclaration, Situation } from '@/forms/declaration';
import { genders, Institution, institutions, options } from '@/forms/options';
import { between, mobileNumber } from '@/forms/rules';
import { isRejected } from '@/records/chain';

import { BirthStatuses } from './BirthStatuses';
import { inKilograms, instituteOf, type Birth } from './birth';
import { placeAndGroup, type Household } from './fields';
import { MotherNumbers, type Mother } from './mothers';
import { hasStatus, TWINS } from './statuses';
import { statusChecks } from './twinForm';

/** What the screen hands to the form beside the record. */
interface BirthGiven {
  opened?: Birth;
  language: Language;
  families: readonly Household[];
  mothers: readonly Mother[];
  institutes: readonly PickItem[];
  centres: readonly (PickItem & { villageId?: unknown })[];
}
type At = Situation<Birth, BirthGiven>;

const mothersOfFamily = ({ values: { familyMbrId }, given }: At) =>
  given.mothers.filter((mother) => sameId(mother.familyMbrId, familyMbrId));

/** An older birth may name its mother without her couple. */
const isNamedOnly = ({ values }: At) => !values.ecId && !!values.motherName;

const isInstitute =
  (type: Id) =>
  ({ values }: At) =>
    values.brPlace === 'Institute' && sameId(values.instTypeId, type);

/** Vaccines and visits follow from the birthday that was sent. A birth that was rejected may have come back for it. */
const hasFixedBirthday = (opened?: Birth) =>
  !!opened?.id && !!opened.dob && !isRejected(opened) && !opened.isReturned;

/** Items for a field that keeps a name, not an id. The name that it holds is among them, in whichever language. */
function byName(items: readonly PickItem[], held: string | null, language: Language): PickItem[] {
  const named = items.map((item) => ({
    ...item,
    id: held && [item.label, item.labelHindi].includes(held) ? held : labelOf(item, language),
  }));
  const all = held
    ? [...named, ...(named.some(({ id }) => id === held) ? [] : [{ id: held, label: held }])]
    : named;
  return eachOnce(all);
}

/** The centres of the family's own village come first. */
function centresFor({ values: { villageId, anganwadiCenterName }, given }: At) {
  const own = given.centres.filter((centre) => sameId(centre.villageId, villageId));
  return byName([...own, ...given.centres], anganwadiCenterName, given.language);
}

const centreMissing = text('Please Enter Associated Anganwadi center Name');

export const birthForm: FormDeclaration<Birth, BirthGiven> = {
  name: 'birth',
  fields: [
    {
      kind: 'choice',
      name: 'familyMbrId',
      label: text('Family ID'),
      items: ({ given }) => given.families,
      required: text('Please Enter Family ID'),
      fill: (item: Household) => ({
        ...placeAndGroup(item),
        tolaName: item.home.tolaName,
        mohalla: item.home.mohalla,
      }),
      clears: ['ecId', 'motherName', 'fatherName', 'motherAadhaar', 'encrAadharNo', 'motherRegNo', 'mobNo'],
    },
    {
      kind: 'heading',
      label: text('This family has no eligible couple yet. Please register the couple first.'),
      show: (at) => !!at.values.familyMbrId && !at.values.motherName && mothersOfFamily(at).length === 0,
    },
    { kind: 'shown', name: 'motherName', label: text('Mother Name'), show: isNamedOnly },
    {
      kind: 'choice',
      name: 'ecId',
      label: text('Mother Name'),
      items: mothersOfFamily,
      show: (at) => !isNamedOnly(at) || at.mode === 'edit',
      required: (at) => (isNamedOnly(at) ? undefined : text('Please Enter Mother name')),
      fill: (item: Mother) => item.taken,
    },
    { kind: 'own', part: MotherNumbers },
    {
      kind: 'shown',
      name: 'motherAadhaar',
      label: text("Mother's Aadhaar Number"),
      reads: ({ values }) => maskDigitsUpdated(String(values.motherAadhaar ?? '')),
    },
    {
      kind: 'mobile',
      name: 'mobNo',
      label: text('Mobile Number'),
      rules: [mobileNumber(undefined, text('too long'))],
    },
    { kind: 'text', name: 'fatherName', label: text('Father Name') },
    { kind: 'text', name: 'childName', label: text('Child Name'), required: text('Please Enter Child Name') },
    {
      kind: 'date',
      name: 'dob',
      label: text('Date of Birth'),
      to: () => new Date(),
      lock: ({ given: { opened } }) => hasFixedBirthday(opened),
      required: text('Please Select Date'),
    },
    { kind: 'time', name: 'brTime', label: text('Time of Birth'), required: text('Please Select Time') },
    {
      kind: 'number',
      name: 'brWeightGram',
      label: text('Weight in Grams'),
      maxLength: 4,
      required: text('Please Enter Weight in Grams'),
      rules: [between(4, Infinity, text('weight in grams must be in 3 digit'))],
      half: true,
    },
    {
      kind: 'shown',
      name: 'brWeightKg',
      label: text('Weight in Kg'),
      value: ({ values }) => inKilograms(values.brWeightGram),
      half: true,
    },
    {
      kind: 'choice',
      name: 'religionId',
      label: text('Religion'),
      items: 'religionsList',
      required: text('Please Select Religion'),
      half: true,
    },
    { kind: 'choice', name: 'casteId', label: text('Caste'), items: 'castesList', half: true },
    { kind: 'text', name: 'tolaName', label: text('Name of Tola'), show: ({ urban }) => !urban },
    { kind: 'text', name: 'mohalla', label: text('Mohalla'), show: ({ urban }) => urban },
    {
      kind: 'options',
      name: 'genderId',
      label: text('Gender'),
      items: genders,
      required: text('Please Select Gender'),
    },
    {
      kind: 'options',
      name: 'brPlace',
      label: text('Place of Birth'),
      items: options(['home', text('Home')], ['Institute', text('Institute')]),
      required: text('Please Enter Place of institute'),
      onChange: ({ values, set }) => set(instituteOf(values)),
    },
    {
      kind: 'options',
      name: 'instTypeId',
      label: text('Institution Type'),
      star: true,
      items: institutions,
      show: ({ values }) => values.brPlace === 'Institute',
      clears: ['instName'],
    },
    {
      kind: 'choice',
      name: 'instName',
      label: text('Select Institute'),
      placeholder: text('Select Institute'),
      items: ({ values, given }) => byName(given.institutes, values.instName, given.language),
      show: isInstitute(Institution.Government),
    },
    {
      kind: 'text',
      name: 'instName',
      label: text('Name of Private Institute'),
      placeholder: text('Name of Private Institute'),
      show: isInstitute(Institution.Private),
    },
    { kind: 'own', part: BirthStatuses },
    {
      kind: 'choice',
      name: 'anganwadiCenterName',
      label: text('Name of Anganwadi Center'),
      placeholder: text('Select Associated Anganwadi Centre'),
      items: centresFor,
      show: ({ given }) => given.centres.length > 0,
      required: centreMissing,
    },
    {
      kind: 'text',
      name: 'anganwadiCenterName',
      label: text('Associated Anganwadi Centre'),
      placeholder: text('Associated Anganwadi Centre'),
      maxLength: 100,
      show: ({ given }) => given.centres.length === 0,
      required: centreMissing,
    },
    reasonOnBehalf,
  ],
  checks: [
    ...statusChecks,
    alertIf(
      'birthStatusList',
      ({ values }) => hasStatus(values.birthStatusList, TWINS) && values.twinList.length === 0,
      text('Please select birth status'),
    ),
    toastIfSameDigits<Birth>('motherAadhaar'),
    toastIfEmpty('workingReasonOnbehalfOthers', text('Please Enter Working Reason Onbehalf Others')),
    toastIfEmpty('instTypeId', text('Please Select place of birth')),
    alertIfWrong(
      'familyMbrId',
      'ecId',
      'childName',
      'brWeightGram',
      'brTime',
      'genderId',
      'religionId',
      'dob',
    ),
    alertIfWrong('anganwadiCenterName', 'brPlace', 'mobNo'),
    ({ mode }) =>
      mode === 'new' &&
      askFirst(
        text('please re-check the dob,after submitting date of birth can’t be updated'),
        text('Continue'),
      ),
  ],
};
