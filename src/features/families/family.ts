import { DateUtils } from '@/base/dates';
import { settings } from '@/base/settings';
import { t, text } from '@/base/texts';
import type { Id } from '@/base/values';
import type { PickItem } from '@/components/pickers/items';
import { villageField, wardField } from '@/forms/homeFields';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { remarkOf, RecordStatus, RoleId } from '@/records/chain';
import { defineKind, numberLine } from '@/records/kinds';
import { newRecord, openedRecord, placesOfWork, withoutPlaceNames } from '@/records/newRecord';
import { isUrban } from '@/records/places';
import { contactAdmin } from '@/records/reason';
import { api, when417 } from '@/server/api';
import { increment, store } from '@/state';
import { currentYear } from '@/state/labels';
import { FAMILY_REGISTRATION_LIST } from '@/store/names';

import { familyMode } from './modes';

const counts = {
  fcounts: 0,
  mcounts: 0,
  transCount: 0,
  childs0to9: 0,
  mchild: 0,
  fchild: 0,
  transChild: 0,
  adolescents: 0,
  madolescent: 0,
  fadolescent: 0,
  transAdolescent: 0,
  totalMbrCounts: 0,
};
export type Count = keyof typeof counts;
type Counts = Readonly<Record<Count, number>>;

/** A household: its head, where it lives, and how many it has of whom. */
export interface Family extends ListedRecord, Record<Count, number> {
  regNo?: Id;
  /** The number that the server gives a family. */
  familyMbrId: Id;
  name: string | null;
  mobNo: string | number | null;
  aadharNo?: string | null;
  /** The Aadhaar number as it was typed, until the family is sent: then the server's cipher of it. */
  encrAadharNo: string | null;
  abhaNumber: string | null;
  villageId: Id;
  villageName?: string | null;
  villageNameHn?: string | null;
  /** Some lists of the server name the village here. */
  villageList?: readonly { villageId: Id }[] | null;
  locationTypeId?: number | null;
  wardId: Id;
  wardName?: string | null;
  wardNameHn?: string | null;
  tolaName: string | null;
  mohalla: string | null;
  religionId: Id;
  casteId: Id;
  /** True for a particularly vulnerable tribal group; asked of scheduled tribes only. */
  pvgts: boolean | '' | null;
  isDisability: boolean;
  disabilityTypeId: Id;
  disabilityType: string | null;
  disabilityTypeHn: string | null;
  familyRegistrationStatus: readonly { familyStatusId: Id }[];
  nextSurveyDate: string | null;
  workingReasonOnbehalfOthers: string | null;
  year?: number | null;
  // Keys that the server expects and no field shows.
  priority?: number;
  stateId?: number | null;
  hierarchyTypeId?: number | null;
  createdBy?: number | null;
  monthId?: number;
  hofId?: Id;
  isHof?: boolean;
  isMigrated?: boolean;
  isIntraStateMigrated?: boolean;
  isInterStateMigrated?: boolean;
  isFamilyHeadChanged?: boolean;
  status?: string | null;
  remarks?: string | null;
  rejectReason?: string | null;
  familyIdLocal?: string | null;
  mobile?: string | null;
  abhaAddress?: string | null;
  chcName?: string | null;
  houseNo?: string | null;
  familyStatusSingle?: string | null;
  familyStatusDivorcee?: string | null;
  familyStatusWidow?: string | null;
  familyStatusOldAge?: string | null;
  familyStatusDisease?: string | null;
  familyStatusNone?: string | null;
}

declare module '@/server/requests' {
  interface Bodies {
    saveFamilyReg: Partial<Family>;
  }
}

export const family = defineKind<Family>({
  title: text('Family Registration'),
  entity: 'FamilyRegistration',
  listName: FAMILY_REGISTRATION_LIST,
  mode: familyMode,
  form: 'FamilyRegistrationScreen',
  save: async (query, body) =>
    when417(await api.user.saveFamilyReg(query, withoutPlaceNames(body)), contactAdmin),
  list: api.user.getFamilyListById,
  keptMessage: (isEdit) => (isEdit ? t('Offline Record Upated successfully') : undefined),
  // The village chosen in the form counts, not the one that a list named beside it.
  body: ({ villageList: _, ...record }) => record,
  rowColumns: ({ id }) => ({ familyId: id }),
  aadhaar: ['encrAadharNo'],
  rows: { familyRegistrationStatus: 'familyStatusId' },
  workedOut: ['totalMbrCounts'],
  together: [
    ['familyRegistrationStatus'],
    Object.keys(counts),
    ['casteId', 'pvgts'],
    ['isDisability', 'disabilityTypeId', 'disabilityType', 'disabilityTypeHn'],
  ],
  identity: ['name', 'mobNo', 'villageId', 'wardId'],
  // Until it has a number, the mobile number tells it from others of that name.
  called: ({ id, name, mobNo }) => [name, !Number(id) && mobNo].filter(Boolean).join(' · '),
  headline: ({ familyMbrId }) => numberLine(t('Family Id:'), familyMbrId),
  also: async () => void (await store.dispatch(increment())),
  decision: {
    // The urban Korvel Sathi's approval is sent with the block supervisor's remark.
    remark: remarkOf(RoleId.KORVEL_SATHI_URBAN, 'BTT Approved'),
    notice: ({ name, familyMbrId }, approved) => ({
      title: approved ? 'Korvel Sathi Approved' : 'Korvel Sathi Rejeted',
      body: `Family details of ${name} \n Family Id ${familyMbrId} \n `,
    }),
  },
});

const placeOfFamily = {
  villageId: 'villageId',
  villageName: 'villageName',
  villageNameHn: 'villageNameHn',
  wardId: 'wardId',
  wardName: 'wardName',
  wardNameHn: 'wardNameHn',
} as const;
export const placeNames = Object.values(placeOfFamily);

/** What a record copies of the family to which it belongs. */
export const homeOfFamily = { casteId: 'casteId', religionId: 'religionId', ...placeOfFamily } as const;

/** Ties a record to its family. */
export const toFamily = {
  kind: family,
  link: 'familyMbrId',
  takes: { familyMbrId: 'familyMbrId' },
  copies: homeOfFamily,
} as const;

/** The family status "None", which never stands with another. */
export const NO_STATUS = 7;
export const SCHEDULED_TRIBE = 1;

const MOST_MEMBERS = 25;
const groups = ['fcounts', 'mcounts', 'transCount', 'childs0to9', 'adolescents'] as const;
export const membersOf = (family: Counts): number =>
  groups.reduce((sum, name) => sum + (Number(family[name]) || 0), 0);

/** How many a group can have at most beside the others. */
export const roomFor = (family: Counts, group: Count): number =>
  MOST_MEMBERS - (membersOf(family) - family[group]);

const homeIn = (place: PickItem, urban: boolean): Partial<Family> =>
  urban
    ? { wardId: place.id, ...wardField.fill(place) }
    : { villageId: place.id, ...villageField.fill(place) };

/** Values that every request carries, whatever the server's list has handed back. */
function fixedValues() {
  const { user } = acting();
  return {
    priority: 2,
    isHof: true,
    rejectReason: null,
    hierarchyTypeId: user?.hierarchyTypeId ?? 5,
    createdBy: user?.id ?? null,
  } satisfies Partial<Family>;
}

/** The values with which the form opens, for a new family or an opened one. */
export function startOfFamily(opened: Family | undefined, places: readonly PickItem[]): Family {
  if (opened) {
    const { familyMbrId, villageList, familyRegistrationStatus, casteId, pvgts } = opened;
    const counted = Object.keys(counts).map((count) => [count, Number(opened[count as Count] ?? 0)]);
    return {
      ...openedRecord(opened),
      ...Object.fromEntries(counted),
      ...fixedValues(),
      stateId: opened.stateId || placesOfWork().stateId || settings.STATE_ID,
      isIntraStateMigrated: opened.isIntraStateMigrated ?? false,
      isInterStateMigrated: opened.isInterStateMigrated ?? false,
      isFamilyHeadChanged: opened.isFamilyHeadChanged ?? false,
      familyIdLocal: familyMbrId,
      // It stays that of its month.
      year: currentYear(opened.year),
      pvgts: Number(casteId) === SCHEDULED_TRIBE ? pvgts === true : pvgts,
      villageId: villageList?.[0]?.villageId ?? opened.villageId,
      familyRegistrationStatus: familyRegistrationStatus ?? [],
    };
  }

  const common = newRecord();
  const urban = isUrban(acting().user);
  // A worker of several wards chooses the one of this family.
  const own = urban ? undefined : common.villageId;
  const home = places.length === 1 ? places[0] : places.find(({ id }) => id === own);
  return {
    ...common,
    wardId: null,
    ...(home && homeIn(home, urban)),
    ...counts,
    ...fixedValues(),
    stateId: common.stateId ?? settings.STATE_ID,
    statusId: RecordStatus.InChain,
    monthId: new Date().getMonth() + 1,
    status: '',
    remarks: null,
    familyMbrId: null,
    familyIdLocal: '',
    hofId: null,
    name: null,
    mobNo: 0,
    mobile: null,
    aadharNo: null,
    encrAadharNo: null,
    abhaNumber: null,
    abhaAddress: null,
    religionId: '',
    casteId: '',
    pvgts: '',
    chcName: '',
    tolaName: '',
    mohalla: '',
    houseNo: null,
    isDisability: false,
    disabilityType: null,
    disabilityTypeHn: '',
    disabilityTypeId: null,
    isMigrated: false,
    isIntraStateMigrated: false,
    isInterStateMigrated: false,
    isFamilyHeadChanged: false,
    familyRegistrationStatus: [],
    familyStatusSingle: '',
    familyStatusDivorcee: '',
    familyStatusWidow: '',
    familyStatusOldAge: '',
    familyStatusDisease: '',
    familyStatusNone: '',
    nextSurveyDate: DateUtils.formatToOnlyDateNext6monthsISO(new Date()),
  };
}
