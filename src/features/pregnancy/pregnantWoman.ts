import { DateUtils } from '@/base/dates';
import { settings } from '@/base/settings';
import { currentLanguage, t, text } from '@/base/texts';
import type { Id } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { defineKind } from '@/records/kinds';
import { newRecord, openedRecord, placesOfWork, villagesOfWork } from '@/records/newRecord';
import { api } from '@/server/api';
import { PREGNANT_WOMEN_REGISTRATION_LIST } from '@/store/names';

import { toCouple, withHusband } from '../couples/couple';
import { ecTracking } from '../couples/visit';
import { toFamily } from '../families/family';

import { pregnantWomanMode } from './modes';

/** A measured value, as it was typed or as the server hands it back. */
export type Measure = number | string | null;

/** What registration, visit and delivery all hold of the woman. */
export interface OfWoman extends ListedRecord {
  ecId?: Id;
  regNo?: Id;
  caseNo?: Id;
  familyMbrId: Id;
  femaleName: string | null;
  aadharNo: string | null;
  /** Her Aadhaar number in the server's cipher; in the clear while her couple is not sent yet. */
  encrAadharNo: string | null;
  eddDate: string | null;
  visitDate: string | null;
  stateId?: number | null;
  districtId?: Id;
  wardId?: Id;
  workingReasonOnbehalfOthers: string | null;
  // No field shows these; the server expects them.
  hashCode?: string | null;
  year?: number | null;
  priority?: string;
  requestTypeId?: number;
  hierarchyTypeId?: number | null;
  entryDate?: string;
}

export interface Measured {
  height: Measure;
  weightKg: Measure;
  weightGrm: Measure;
}

export interface Symptom {
  symptomId: Id;
}

/** The registration of one pregnancy. */
export interface PregnantWoman extends OfWoman, Measured {
  husbandName?: string | null;
  religionId: Id;
  casteId: Id;
  dob: string | null;
  age: number | null;
  /** The day of the visit that found her pregnant. */
  enrollmentDate: string | null;
  prevPregnancyNo: number;
  prevLiveBirthsNo: number;
  lmpDate: string | null;
  pregnancyWeeks: Measure;
  bloodGroupId: Id;
  pwSymptomList: readonly Symptom[];
  pwStatus: string | null;
  ancVisitId?: Id;
  rejectReason?: string | null;
  ulbId?: Id;
  uchcId?: Id;
  uphcId?: Id;
  villageId?: Id;
  villageList?: readonly { villageId?: Id }[] | null;
}

// The server keeps the words themselves, in the language of entry: they must not change with the translation.
const statuses = {
  en: { normal: 'Normal', atRisk: 'High Risk' },
  hi: { normal: 'सामान्य', atRisk: 'भारी जोखिम' },
};

/** Any symptom but "None" puts her at risk. */
export const riskOf = (symptoms: readonly Symptom[], none?: Id): string =>
  statuses[currentLanguage()][
    symptoms.some(({ symptomId }) => !sameId(symptomId, none)) ? 'atRisk' : 'normal'
  ];

export const isAtRisk = ({ pwStatus }: { pwStatus: string | null }): boolean =>
  Object.values(statuses).some(({ atRisk }) => atRisk === pwStatus);

/** The status in the language of the screen, whatever it was entered in. */
export function statusShown({ pwStatus }: { pwStatus: string | null }): string | null {
  const said = (['normal', 'atRisk'] as const).find((status) =>
    Object.values(statuses).some((words) => words[status] === pwStatus),
  );
  return said ? statuses[currentLanguage()][said] : pwStatus;
}

export const statusToSend = (pwStatus?: string | null): string => (pwStatus?.trim() ? pwStatus : riskOf([]));

/** The server lists symptoms with their names, and takes their ids alone. */
export const symptomIds = (symptoms?: readonly Symptom[] | null): Symptom[] =>
  (symptoms ?? []).map(({ symptomId }) => ({ symptomId }));

export const noneAmong = (symptoms: readonly PickItem[]) =>
  symptoms.find(({ label }) => label === 'None')?.id;
export const nameLine = ({ femaleName }: OfWoman): string => `${t('Name: ')}${femaleName ?? ''}`;

const ofHerself = { femaleName: 'femaleName', aadharNo: 'aadharNo', encrAadharNo: 'encrAadharNo' } as const;

/** What visits and deliveries copy of her registration. */
export const ofRegistration = { ...ofHerself, eddDate: 'eddDate', wardId: 'wardId' } as const;

declare module '@/server/requests' {
  interface Bodies {
    savePregnantWomenReg: PregnantWoman;
  }
}

export const pregnantWoman = defineKind<PregnantWoman>({
  title: text('PW Registration'),
  entity: 'PWRegistration',
  listName: PREGNANT_WOMEN_REGISTRATION_LIST,
  mode: pregnantWomanMode,
  form: 'PregnantWomenDetailsScreen',
  save: api.user.savePregnantWomenReg,
  list: api.user.getPwListById,
  anyStatus: true,
  body: (woman) => ({
    ...woman,
    year: woman.year ?? undefined,
    pwStatus: statusToSend(woman.pwStatus),
    pwSymptomList: symptomIds(woman.pwSymptomList),
  }),
  rowColumns: ({ regNo, caseNo }) => ({ regNo: regNo ?? 0, visitNo: 0, caseNo: caseNo ?? 0 }),
  aadhaar: ['encrAadharNo'],
  needs: [
    {
      ...toCouple,
      copies: { ...ofHerself, husbandName: 'husbandName', dob: 'dob' },
    },
    { ...toFamily, copies: { religionId: 'religionId', casteId: 'casteId' } },
  ],
  // Her age is that of the day of entry, unless her day of birth is corrected before the record goes.
  fromCopied: ({ id, dob }) => (id ? {} : { age: DateUtils.getAge(dob) }),
  echo: ({ pwSymptomList }) => (pwSymptomList ? { pwSymptomList: symptomIds(pwSymptomList) } : {}),
  rows: { pwSymptomList: 'symptomId' },
  dueTo: ({ id, ecId }) =>
    id ? [] : [{ kind: ecTracking, when: (visit) => sameId(visit.ecId, ecId) && !!visit.isPregnant }],
  workedOut: ['eddDate', 'pregnancyWeeks', 'pwStatus'],
  together: [
    ['lmpDate', 'eddDate', 'visitDate', 'pregnancyWeeks'],
    ['prevPregnancyNo', 'prevLiveBirthsNo'],
    ['pwSymptomList', 'pwStatus'],
  ],
  identity: ['ecId', 'lmpDate'],
  called: withHusband,
  headline: nameLine,
  keptMessage: (isEdit) => (isEdit ? undefined : t('Offline Record Inserted successfully')),
  decision: { notice: () => ({ body: 'PW Notification Sent Successfully ' }) },
});

/** Ties a visit or a delivery to the registration of her pregnancy. */
export const toPregnancy = {
  kind: pregnantWoman,
  link: 'pwId',
  takes: { pwId: 'id', ecId: 'ecId', familyMbrId: 'familyMbrId', regNo: 'regNo', caseNo: 'caseNo' },
  takesAll: true,
} as const;

/** Her Aadhaar number is changed in none of these forms: it goes back as the cipher that came. */
export function reopened<Rec extends OfWoman>(opened: Rec): Rec {
  const record = openedRecord(opened);
  return { ...record, encrAadharNo: opened.encrAadharNo || record.encrAadharNo };
}

/** The state of a visit or a delivery, which must have one: at the least that for which the app was built. */
export const stateOf = (opened?: OfWoman): number =>
  opened?.stateId || placesOfWork().stateId || settings.STATE_ID;

const DAYS_OF_PREGNANCY = 280;

export const dueDate = (lmpDate: string | null): string => DateUtils.addDays(lmpDate, DAYS_OF_PREGNANCY);

/** Whole weeks from her last period to the visit; none while a date is missing. */
export const weeksOf = ({ lmpDate, visitDate }: Pick<PregnantWoman, 'lmpDate' | 'visitDate'>) =>
  lmpDate && visitDate ? DateUtils.calculateWeeks(lmpDate, visitDate) : null;

/** What the form of a new registration begins with, or how it shows one that was opened. */
export function startOfRegistration(opened?: PregnantWoman): PregnantWoman {
  const { user, worker } = acting();
  const owner = worker ?? user;
  const [home] = villagesOfWork();
  const fresh = newRecord();
  const fixed = {
    year: fresh.year,
    priority: 'p1',
    requestTypeId: 1,
    entryDate: DateUtils.getTodayDateNew(),
    rejectReason: null,
  } satisfies Partial<PregnantWoman>;
  if (opened) {
    return {
      ...reopened(opened),
      ...fixed,
      hierarchyTypeId: opened.hierarchyTypeId,
      villageId: opened.villageList?.[0]?.villageId ?? opened.villageId,
      wardId: opened.wardId || home?.wardId,
      pwSymptomList: opened.pwSymptomList ?? [],
    };
  }
  return {
    ...fresh,
    ...fixed,
    hierarchyTypeId: user?.hierarchyTypeId || null,
    wardId: home?.wardId,
    ulbId: owner?.ulbId,
    uchcId: owner?.uchcId,
    uphcId: owner?.uphcId,
    regNo: null,
    caseNo: 1,
    visitDate: null,
    enrollmentDate: null,
    familyMbrId: null,
    femaleName: null,
    ecId: null,
    aadharNo: null,
    encrAadharNo: null,
    religionId: null,
    casteId: null,
    dob: null,
    age: null,
    prevPregnancyNo: 0,
    prevLiveBirthsNo: 0,
    lmpDate: '',
    eddDate: '',
    pregnancyWeeks: null,
    ancVisitId: null,
    height: null,
    weightKg: '',
    weightGrm: '',
    bloodGroupId: '',
    pwStatus: null,
    pwSymptomList: [],
  };
}
