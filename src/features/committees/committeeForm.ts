import { useMemo } from 'react';

import { text } from '@/base/texts';
import { eachOnce } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import { toastIfEmpty } from '@/forms/check';
import type { Field, FormDeclaration } from '@/forms/declaration';
import { villageField } from '@/forms/homeFields';
import { letters, mobileNumber } from '@/forms/rules';
import { asItems } from '@/records/queries';
import { usePickList } from '@/state/pickLists';

import { Members } from './Members';
import type { Committee } from './committee';

/** What the screen hands to the form beside the record. */
interface CommitteeGiven {
  opened?: Committee;
  places: readonly PickItem[];
  designations: readonly PickItem[];
}

type Part = Field<Committee, CommitteeGiven>;

const FIRST_YEAR = 2014;

/** Items that are kept as their text. A stored text that is not among them stays on offer. */
function withStored(items: readonly PickItem[], stored?: string | null): readonly PickItem[] {
  return !stored || items.some(({ id }) => sameId(id, stored))
    ? items
    : [{ id: stored, label: stored }, ...items];
}

const years = () =>
  Array.from({ length: new Date().getFullYear() - FIRST_YEAR + 1 }, (_, place) =>
    String(FIRST_YEAR + place),
  ).map((year) => ({ id: year, label: year }));

const year = (name: 'vhsncCons' | 'vhsncRecos', label: string, required: string): Part => ({
  kind: 'choice',
  name,
  label,
  required,
  items: ({ given }) => withStored(years(), given.opened?.[name]),
});

const nameRules = [letters(text('Name contains only character'))];

const bearer = (
  office: 'pres' | 'sec' | 'treas',
  heading: string,
  [name, noName]: string[],
  [mobile, noMobile]: string[],
  gender: string,
): Part[] => [
  { kind: 'heading', label: heading },
  { kind: 'name', name: `${office}Name`, label: name!, required: noName, rules: nameRules },
  {
    kind: 'mobile',
    name: `${office}Mob`,
    label: mobile!,
    required: noMobile,
    rules: [mobileNumber(undefined, text('too long'))],
  },
  {
    kind: 'choice',
    name: `${office}GenderId`,
    label: gender,
    items: 'gendersList',
    required: text('Please Select Gender'),
  },
];

const missing = {
  vhsncName: text('Please Enter VHSNC Name'),
  villageId: text('Please Select Village'),
  vhsncCons: text('Please Select VHSNC Constituited Date'),
  vhsncRecos: text('Please Select VHSNC Recostituited Date'),
  presName: text('Please Enter President Name'),
  presMob: text('Please Enter President Mobile Number'),
  secName: text('Please Enter Secretary Name'),
  secMob: text('Please Enter Secretary Mobile Number'),
  treasName: text('Please Enter Tresurer Name'),
  treasMob: text('Please Enter Tresurer Mobile Number'),
};

export const committeeForm: FormDeclaration<Committee, CommitteeGiven> = {
  name: 'committee',
  fields: [
    {
      kind: 'name',
      name: 'vhsncName',
      label: text('VHSNC Name'),
      required: text('Please Enter Name of VHSNC'),
      rules: nameRules,
    },
    // A town's committee has its ward in this field.
    {
      ...villageField,
      label: ({ urban }) => (urban ? text('Ward') : text('Village')),
      show: undefined,
      required: ({ urban }) => (urban ? text('Please Select Ward') : text('Please Select village')),
    },
    year('vhsncCons', text('Year of constitution'), missing.vhsncCons),
    year('vhsncRecos', text('Year of reconstitution'), missing.vhsncRecos),
    ...bearer(
      'pres',
      text('President'),
      [text('President Name'), missing.presName],
      [text('President Mobile Number'), missing.presMob],
      text('President Gender'),
    ),
    ...bearer(
      'sec',
      text('Secretary'),
      [text('Secretary Name'), missing.secName],
      [text('Secretary Mobile Number'), missing.secMob],
      text('Secretary Gender'),
    ),
    {
      kind: 'choice',
      name: 'desigId',
      label: text('Secretary Designation'),
      items: ({ given }) => given.designations,
      fill: ({ label }) => ({ secretryDesignation: label }),
    },
    ...bearer(
      'treas',
      text('Treasurer'),
      [text('Treasurer Name'), missing.treasName],
      [text('Treasurer Mobile Number'), missing.treasMob],
      text('Treasurer Gender'),
    ),
    {
      kind: 'choice',
      name: 'treasurerDesignation',
      label: text('Treasurer Designation'),
      items: ({ given }) =>
        withStored(
          given.designations.map((item) => ({ ...item, id: item.label })),
          given.opened?.treasurerDesignation,
        ),
    },
    { kind: 'heading', label: text('Members') },
    { kind: 'own', part: Members },
  ],
  checks: Object.entries(missing).map(([name, message]) =>
    toastIfEmpty(name as keyof typeof missing, message),
  ),
};

const OF_COMMITTEES = 4;

/**
 * The lists that the form chooses from. The village of an opened committee is always among them; the phone's list,
 * which has each once for every anganwadi centre, knows its Hindi name.
 */
export function useCommitteeGiven(opened?: Committee): CommitteeGiven {
  const villages = usePickList('villagesList');
  const designations = usePickList('designationsList');
  return useMemo(
    () => ({
      opened,
      places: eachOnce([
        ...(opened?.villageId ? asItems([opened], 'villageName', 'villageId') : []),
        ...villages,
      ]),
      designations: asItems(
        designations.filter(({ desigTypeId }) => desigTypeId === OF_COMMITTEES),
        'desigName',
      ),
    }),
    [opened, villages, designations],
  );
}
