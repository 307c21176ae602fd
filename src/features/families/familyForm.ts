import { useMemo } from 'react';

import { text } from '@/base/texts';
import { sameId, type PickItem } from '@/components/pickers/items';
import { alertIfEmpty, alertIfWrong, toast, toastIf, toastIfEmpty } from '@/forms/check';
import { aadhaarFirstDigit, aadhaarField, aadhaarSameDigits, reasonOnBehalf } from '@/forms/commonFields';
import type { Check, Field, FormDeclaration, FormMode } from '@/forms/declaration';
import { villageField, wardField } from '@/forms/homeFields';
import { letters, mobileNumber } from '@/forms/rules';
import { usePlaces } from '@/records/places';
import { usePickList, type PickListItem } from '@/state/pickLists';

import { onCreateAbha, onVerifyAbha } from './abha';
import { membersOf, NO_STATUS, roomFor, SCHEDULED_TRIBE, type Count, type Family } from './family';

/** What the screen hands to the form beside the record. */
export interface FamilyGiven {
  places: readonly PickItem[];
  disabilities: readonly PickItem[];
}
type FamilyField = Field<Family, FamilyGiven>;
type FamilyCheck = Check<Family, FamilyGiven>;

const isLocked = (mode: FormMode) => mode === 'view' || mode === 'approve';

/** The count of one group of members, hidden when the other groups already make up the total. */
const group = (name: Count, label: string, more?: (family: Family) => Partial<Family>): FamilyField => ({
  kind: 'count',
  name,
  label,
  required: text('Please Enter Number of Members in the family'),
  show: ({ values, mode }) => isLocked(mode) || roomFor(values, name) > 0,
  max: ({ values }) => roomFor(values, name),
  onChange: ({ values, set }) => set({ ...more?.(values), totalMbrCounts: membersOf(values) }),
});

/** The count of one gender in a group, at most the group's total less the other genders. */
function part(
  name: Count,
  label: string,
  required: string,
  whole: Count,
  others: readonly Count[],
): FamilyField {
  const left = (family: Family) => others.reduce((rest, other) => rest - family[other], family[whole]);
  return {
    kind: 'count',
    name,
    label,
    required,
    show: ({ values, mode }) => isLocked(mode) || left(values) > 0 || values[name] > 0,
    max: ({ values }) => left(values),
  };
}

const boy = text('Please Enter Male Child Count');
const girl = text('Please Enter Female Child Count');
const transChild = text('Please Enter Transgender Child Count');
const kishore = text('Please Enter kishore Count');
const kishori = text('Please Enter Kishori Count');
const transKishore = text('Please Enter Transgender kishore Count');

const members: readonly FamilyField[] = [
  group('fcounts', text('No. of Female in the Family')),
  group('mcounts', text('No. of Male in the Family')),
  group('transCount', text('No. of Transgender in the Family')),
  group('childs0to9', text('0-9 years number of child'), () => ({ mchild: 0, fchild: 0, transChild: 0 })),
  part('mchild', text('0-9 years no. of male child'), boy, 'childs0to9', ['fchild', 'transChild']),
  part('fchild', text('0-9 years no. of female child'), girl, 'childs0to9', ['mchild', 'transChild']),
  part('transChild', text('0-9 years no. of Trans child'), transChild, 'childs0to9', ['fchild', 'mchild']),
  group('adolescents', text('No. of Kishore / Kishori'), ({ adolescents }) =>
    adolescents === 0 ? { madolescent: 0, fadolescent: 0, transAdolescent: 0 } : {},
  ),
  part('madolescent', text('No. of Kishore'), kishore, 'adolescents', ['fadolescent', 'transAdolescent']),
  part('fadolescent', text('No. of Kishori'), kishori, 'adolescents', ['madolescent', 'transAdolescent']),
  part('transAdolescent', text('No. of Trans kishore'), transKishore, 'adolescents', [
    'fadolescent',
    'madolescent',
  ]),
];

/** Checks that the parts of a group add up to its total, and names the part that is missing. */
const addsUp =
  (whole: Count, parts: readonly (readonly [Count, string])[], wrong: string): FamilyCheck =>
  ({ values }) => {
    const sum = parts.reduce((all, [name]) => all + values[name], 0);
    if (values[whole] === 0 || sum === values[whole]) return undefined;
    const missing = parts.filter(([name]) => values[name] === 0).map(([, message]) => message);
    return toast([...missing, wrong], whole);
  };

export const childrenAddUp = addsUp(
  'childs0to9',
  [
    ['mchild', boy],
    ['fchild', girl],
    ['transChild', transChild],
  ],
  text('Total count of child is not equal to sum of Male,Female and Transgender Child'),
);
export const adolescentsAddUp = addsUp(
  'adolescents',
  [
    ['madolescent', kishore],
    ['fadolescent', kishori],
    ['transAdolescent', transKishore],
  ],
  text('Total count of kishore/kishori is not equal to sum of Kishore,Kishori and Transgender.'),
);

/** The part of the village or ward in which the family lives. */
const hamlet: readonly Field<Family, unknown>[] = [
  {
    kind: 'text',
    name: 'tolaName',
    label: text('Tola Name'),
    show: ({ urban }) => !urban,
    required: text('Please Enter Tola Name'),
  },
  {
    kind: 'text',
    name: 'mohalla',
    label: text('Mohalla'),
    show: ({ urban }) => urban,
    required: text('Please Enter Mohalla'),
  },
];

export const familyForm: FormDeclaration<Family, FamilyGiven> = {
  name: 'family',
  fields: [
    { ...villageField, label: text('Village Name'), required: text('Please Select Village') },
    { ...wardField, required: text('Please Select Ward') },
    ...hamlet,
    {
      kind: 'name',
      name: 'name',
      label: text('Head Member in The Family'),
      required: text('Please Enter HeadMember in The Family'),
      rules: [letters()],
    },
    {
      kind: 'mobile',
      name: 'mobNo',
      label: text('Mobile Number'),
      required: text('Please Enter Mobile Number'),
      rules: [mobileNumber(text('Mobile No must  be 10 digit'), text('too long'))],
    },
    aadhaarField,
    {
      kind: 'choice',
      name: 'religionId',
      label: text('Religion'),
      items: 'religionsList',
      required: text('Please Select Religion'),
    },
    {
      kind: 'choice',
      name: 'casteId',
      label: text('Caste'),
      items: 'castesList',
      required: text('Please Select Caste'),
      onChange: ({ values, set }) => set({ pvgts: sameId(values.casteId, SCHEDULED_TRIBE) ? false : '' }),
    },
    {
      kind: 'yesNo',
      name: 'pvgts',
      label: text('PVTG'),
      show: ({ values }) => sameId(values.casteId, SCHEDULED_TRIBE),
      required: text('Please choose Yes or No'),
    },
    {
      kind: 'abha',
      name: 'abhaNumber',
      label: text('ABHA Number'),
      required: text('Please enter ABHA Id'),
      button: ({ values: { abhaNumber } }) =>
        abhaNumber
          ? { text: text('Verify'), press: onVerifyAbha }
          : { text: text('Create'), press: onCreateAbha, creates: true },
    },
    ...members,
    {
      kind: 'shown',
      name: 'totalMbrCounts',
      label: text('Total Members in the family'),
      required: text('Please Enter Number of Members in the family'),
    },
    {
      kind: 'yesNo',
      name: 'isDisability',
      label: text('Disability'),
      required: text('Please Choose Disability Yes (or) No'),
      onChange: ({ values, set }) => {
        if (!values.isDisability) set({ disabilityTypeId: null, disabilityType: null, disabilityTypeHn: '' });
      },
    },
    {
      kind: 'choice',
      name: 'disabilityTypeId',
      label: text('Type of Disability'),
      items: ({ given }) => given.disabilities,
      show: ({ values }) => values.isDisability === true,
      required: text('Please select disability type'),
      fill: ({ label, labelHindi }) => ({ disabilityType: label, disabilityTypeHn: labelHindi ?? label }),
    },
    {
      kind: 'choices',
      name: 'familyRegistrationStatus',
      label: text('Family Status'),
      button: text('Select Family Status'),
      items: 'familysStatusList',
      idKey: 'familyStatusId',
      asTicked: true,
      alone: NO_STATUS,
      required: text('Please Select Family Status'),
    },
    {
      kind: 'date',
      name: 'nextSurveyDate',
      label: text('Next Survey Date'),
      from: () => new Date(),
      required: text('Please Enter Next Survey Date'),
    },
    reasonOnBehalf,
  ],
  checks: [
    alertIfEmpty('wardId', text('Please Select Ward')),
    toastIfEmpty('villageId', text('Please Select Village')),
    aadhaarSameDigits,
    alertIfWrong('name'),
    alertIfEmpty('mohalla', text('Please Enter Mohalla')),
    toastIfEmpty('tolaName', text('Please Enter Tola Name')),
    alertIfWrong('totalMbrCounts', 'mobNo', 'casteId', 'isDisability', 'disabilityTypeId'),
    toastIfEmpty('name', text('Please Enter Head Member in The Family')),
    toastIfEmpty('mobNo', text('Please Enter Mobile Number')),
    toastIfEmpty('encrAadharNo', text('Please Enter Aadhar Number')),
    aadhaarFirstDigit,
    toastIfEmpty('religionId', text('Please Choose ReligionID')),
    toastIfEmpty('casteId', text('Please Choose CasteID')),
    toastIf(
      'fcounts',
      ({ values }) => !values.totalMbrCounts,
      text('Please Enter Total Members in The Family'),
    ),
    childrenAddUp,
    adolescentsAddUp,
    toastIfEmpty('familyRegistrationStatus', text('Please Select Family Status')),
    alertIfWrong('workingReasonOnbehalfOthers'),
  ],
};

/** The kinds of disability in the order of their English names, whatever language they are shown in. */
const byName = (items: readonly PickListItem[]): PickListItem[] =>
  items
    .map((item) => ({ ...item, label: item.label || 'Unknown', labelHindi: item.labelHindi || 'Unknown' }))
    .sort((one, other) => one.label.localeCompare(other.label));

/** The lists that the form chooses from. */
export function useFamilyGiven(opened?: Family): FamilyGiven {
  const places = usePlaces(opened);
  const list = usePickList('disabilitiesList');
  return { places, disabilities: useMemo(() => byName(list), [list]) };
}
