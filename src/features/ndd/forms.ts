import { text } from '@/base/texts';
import { sameId, type PickItem } from '@/components/pickers/items';
import { rows } from '@/forms/builders';
import { alertIf, alertIfEmpty, isEmpty } from '@/forms/check';
import type { Check, Field, FormDeclaration } from '@/forms/declaration';
import { villageField, wardField } from '@/forms/homeFields';
import { yesOrNoOptions } from '@/forms/options';

import { ChildTicks } from './ChildTicks';
import { anms, centresIn, sessionYears, type Session } from './lookups';
import { followedUp, hadMedicine, keptChildren, newChild, type Child, type Values } from './record';

/** The places that are only shown, each with the reference list that may name it. */
export const lockedPlaces = [
  { name: 'districtId', label: text('District'), list: 'districtsList' },
  { name: 'blockTypeId', label: text('Block Type'), list: 'blockTypesList' },
  { name: 'blockId', label: text('Block'), list: 'blocksList' },
  { name: 'locationTypeId', label: text('Location Type'), list: 'locationTypesList' },
  { name: 'ulbId', label: text('ULB') },
  { name: 'clusterId', label: text('Cluster'), list: 'clustersList' },
  { name: 'hscHwcId', label: text('HSC/HWC'), list: 'hswsList' },
] as const;

export interface Given {
  families: readonly PickItem[];
  /** The worker's villages or wards. */
  places: readonly PickItem[];
  /** The names of the ids with which the form begins. */
  names: Readonly<Partial<Record<keyof Values, readonly PickItem[]>>>;
}

const none: readonly PickItem[] = [];
const ageList = Array.from({ length: 19 }, (_, place) => ({ id: place + 1, label: String(place + 1) }));

/** The report names its place by the id alone. */
const centreFollows = { clears: ['anganwadiId'], fill: undefined } as const;

const childRows = rows<Values, Child, Given>({
  name: 'nddDetatils',
  label: text('Children'),
  rowTitle: text('Child'),
  addButton: text('Add Family Child'),
  newRow: newChild,
  fields: [
    {
      kind: 'choice',
      name: 'familyMbrId',
      label: text('Family Id'),
      items: ({ given }) => given.families,
      star: true,
    },
    { kind: 'text', name: 'childName', label: text("Child's Name"), star: true },
    { kind: 'text', name: 'fatherName', label: text("Father's Name") },
    { kind: 'text', name: 'motherName', label: text("Mother's Name"), star: true },
    { kind: 'choice', name: 'ageyear', label: text('Age (in completed years)'), items: ageList, star: true },
    {
      kind: 'options',
      name: 'childSchoolAnganWadi',
      label: text('Does the child go to school or anganwadi?'),
      items: yesOrNoOptions,
    },
    {
      kind: 'options',
      name: 'dmMdGiven',
      label: text('Deworming Medicine Given (Yes/No)'),
      items: yesOrNoOptions,
    },
  ],
});

const lacksDetails = (child: Child) =>
  child.childSchoolAnganWadi === 'No' &&
  [child.familyMbrId, child.motherName, child.childName, child.ageyear].some(isEmpty);

type Checks = readonly Check<Values, unknown>[];

const sessionChecks: Checks = [
  alertIfEmpty('fnYearId', text('Please selsct Year')),
  alertIfEmpty('monthId', text('Please selsct Month')),
];
const centreChecks: Checks = [
  alertIfEmpty('anganwadiId', text('Select Anganwadi Center')),
  alertIfEmpty('anmId', text('Please Select ANM / MOIC Name')),
];
const childCheck: Check<Values, unknown> = alertIf(
  'nddDetatils',
  ({ values }) => keptChildren(values.nddDetatils).some(lacksDetails),
  text('Please Enter child details.'),
);

export const recordForm: FormDeclaration<Values, Given> = {
  name: 'nddRecord',
  fields: [
    {
      kind: 'choice',
      name: 'fnYearId',
      label: text('Financial Year'),
      query: () => sessionYears(),
      items: ({ given }) => given.names.fnYearId ?? none,
      lock: ({ values, given }) => !!values.id && !!given.names.fnYearId,
      fill(item) {
        const { monthId, fromDate, toDate } = item as Partial<Session>;
        return monthId ? { monthId, minDate: fromDate ?? null, maxDate: toDate ?? null } : {};
      },
      star: true,
      half: true,
    },
    { kind: 'shown', name: 'monthId', label: text('Month'), items: 'monthsList', star: true, half: true },
    {
      kind: 'date',
      name: 'nddDate',
      label: text('NDD Date'),
      from: ({ values }) => values.minDate,
      to: ({ values }) => values.maxDate,
      star: true,
    },
    ...lockedPlaces.map(({ name, label }): Field<Values, Given> => ({
      kind: 'shown',
      name,
      label,
      items: ({ given }) => given.names[name] ?? none,
      show: ({ values, given }) => !!given.names[name]?.some(({ id }) => sameId(id, values[name])),
      half: true,
    })),
    { ...villageField, ...centreFollows },
    { ...wardField, ...centreFollows },
    {
      kind: 'choice',
      name: 'anganwadiId',
      label: text('Anganwadi Center'),
      query({ values, urban }) {
        const placeId = Number(urban ? values.wardId : values.villageId);
        return placeId && centresIn(placeId);
      },
      items: ({ values, given }) =>
        given.names.anganwadiId?.filter(({ id }) => sameId(id, values.anganwadiId)) ?? none,
      star: true,
    },
    {
      kind: 'choice',
      name: 'anmId',
      label: text('ANM / MOIC Name'),
      query: () => anms(),
      items: ({ given }) => given.names.anmId ?? none,
      star: true,
    },
    childRows,
  ],
  checks: [
    ...sessionChecks,
    alertIfEmpty('nddDate', text('Please select NDD Date')),
    ...centreChecks,
    childCheck,
  ],
};

export const followUpForm: FormDeclaration<Values, { fromDate?: string | null }> = {
  name: 'nddFollowUp',
  fields: [
    { kind: 'own', part: ChildTicks },
    {
      kind: 'date',
      name: 'doseDate',
      label: text('NDD Date'),
      from: ({ given }) => given.fromDate,
      to: () => new Date(),
      lock: ({ values }) => !!values.isNddDateAvailable,
      star: true,
    },
    { kind: 'file', name: 'document', label: text('Document'), button: text('Upload File') },
    { kind: 'yesNo', name: 'isSurveyClosed', label: text('Is survey closed?'), star: true },
  ],
  checks: [
    ...sessionChecks,
    ...centreChecks,
    alertIf(
      'doseDate',
      ({ values }) => followedUp(values).some((child) => hadMedicine(child) && !child.nddDate),
      text('Please select NDD Date.'),
    ),
    childCheck,
  ],
};
