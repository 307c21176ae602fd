import type { Id } from '@/base/values';
import { acting } from '@/records/acting';
import { urbanRoles } from '@/records/chain';
import { enteringChain, newRecord, openedRecord, placesOfWork } from '@/records/newRecord';

import { asKept, hiddenBy, type Registration } from './registration';
import { hasStatus, statusesOfTwin, TWINS, type BirthStatusEntry, type TwinEntry } from './statuses';

/** The second child of a twin birth, under the names that the record has for it. */
export interface TwinFields {
  childName2: string | null;
  genderId2: Id;
  brTime2: string | null;
  brWeightGram2: number | null;
  brWeightKg2: number | null;
}

/** The birth of a child. Its `id` is the child's in all later records. */
export interface Birth extends Registration, TwinFields {
  /** The mother's couple. */
  ecId: Id;
  motherRegNo?: Id;
  motherAadhaar: string | null;
  encrAadharNo: string | null;
  mobNo: string | number | null;
  childName: string | null;
  brTime: string | null;
  /** The whole weight, not the part above full kilograms. */
  brWeightGram: number | '' | null;
  brWeightKg: number | null;
  isHighRisk?: boolean;
  brPlace: 'home' | 'Institute' | null;
  /** 1 government, 2 private */
  instTypeId: Id;
  instName: string | null;
  tolaName: string | null;
  anganwadiCenterName: string | null;
  anganwadi_center?: string | null;
  birthStatusList: readonly BirthStatusEntry[];
  twinList: readonly TwinEntry[];
}

const HIGH_RISK_BELOW = 2000;

export const inKilograms = (grams: number | '' | null): number | null => (grams ? grams / 1000 : null);

const noTwin: TwinFields = {
  childName2: '',
  genderId2: null,
  brTime2: null,
  brWeightGram2: null,
  brWeightKg2: null,
};

/** A twin's fields. Some records have them in the entries of `twinList` alone: then none of its own tells anything. */
export function twinOf(record: Partial<Birth>): TwinFields {
  const own = {
    childName2: record.childName2 || '',
    genderId2: record.genderId2 || null,
    brTime2: record.brTime2 || null,
    brWeightGram2: record.brWeightGram2 || null,
    brWeightKg2: record.brWeightKg2 || null,
  };
  const [entry] = record.twinList ?? [];
  if (!entry || Object.values(own).some(Boolean)) return own;
  return {
    childName2: entry.childName || '',
    genderId2: entry.genderId || null,
    brTime2: entry.brTime || null,
    brWeightGram2: entry.brWeightGram || null,
    brWeightKg2: entry.brWeightKg || null,
  };
}

/** One entry for each status of the twin, and in each the first child's statuses. */
export const twinEntries = (
  twin: TwinFields,
  statuses: readonly BirthStatusEntry[],
  birthStatusList: readonly BirthStatusEntry[],
): TwinEntry[] =>
  statuses.map(({ birthStatusId, ...names }) => ({
    childName: twin.childName2,
    genderId: twin.genderId2,
    brTime: twin.brTime2,
    brWeightGram: twin.brWeightGram2,
    brWeightKg: twin.brWeightKg2,
    ...names,
    id: birthStatusId,
    birthStatusList,
  }));

/** The twin, which a record holds twice: in fields of its own, and in `twinList`. */
function twinIn(values: Birth) {
  // An empty list may come as null.
  const [birthStatusList, twinList] = [values.birthStatusList ?? [], values.twinList ?? []];
  const hasTwin = hasStatus(birthStatusList, TWINS);
  const twin = hasTwin ? twinOf(values) : noTwin;
  return {
    ...twin,
    twinList: hasTwin ? twinEntries(twin, statusesOfTwin(twinList), birthStatusList) : [],
  };
}

const followsWeight = ({ brWeightGram }: Pick<Birth, 'brWeightGram'>) => ({
  brWeightKg: inKilograms(brWeightGram),
  isHighRisk: !!brWeightGram && brWeightGram < HIGH_RISK_BELOW,
});

/** A child born at home has no institute. */
export const instituteOf = ({ brPlace }: Pick<Birth, 'brPlace'>): Partial<Birth> =>
  brPlace === 'home' ? { instTypeId: null, instName: '' } : {};

export function birthBody(values: Birth) {
  const twin = twinIn(values);
  return {
    ...asKept(values),
    ...twin,
    ...hiddenBy(twin.twinList.length > 0 ? {} : twin, values),
    ...followsWeight(values),
    tolaName: urbanRoles.includes(Number(acting().user?.roleId)) ? null : values.tolaName,
    mobNo: values.mobNo || null,
  };
}

const fixedValues = () => ({
  ...enteringChain(),
  mode: 8,
  priority: '8',
  hierarchyTypeId: acting().user?.hierarchyTypeId ?? 1,
  isDirect: true,
  isOrphan: false,
});

/** The values with which the form opens. `normal` is the entry of a normal birth, with which a new one begins. */
export function startOfBirth(normal: BirthStatusEntry, opened?: Birth): Birth {
  if (opened) {
    return {
      ...openedRecord(opened),
      ...fixedValues(),
      ...twinOf(opened),
      districtId: opened.districtId || placesOfWork().districtId,
      hashCode: opened.hashCode ?? null,
      encrAadharNo: opened.encrAadharNo ?? null,
      mobNo: opened.mobNo || null,
      birthStatusList: opened.birthStatusList ?? [],
      twinList: opened.twinList ?? [],
      ...opened.hidden,
    };
  }
  const begun = newRecord();
  return {
    ...begun,
    ...fixedValues(),
    regNo: null,
    hashCode: null,
    familyMbrId: '',
    religionId: '',
    casteId: Number(acting().user?.casteId) || null,
    tolaName: '',
    mohalla: '',
    ecId: null,
    motherRegNo: null,
    motherName: '',
    motherAadhaar: '',
    encrAadharNo: null,
    mobNo: null,
    fatherName: '',
    childName: '',
    genderId: '',
    dob: null,
    brTime: '',
    brWeightGram: '',
    brWeightKg: null,
    isHighRisk: false,
    brPlace: null,
    instTypeId: null,
    instName: '',
    anganwadi_center: '',
    anganwadiCenterName: '',
    birthStatusList: [normal],
    twinList: [],
    ...noTwin,
  };
}
