// A worker's record of one deworming day: the values of its two forms, and their requests.
import { DateHelper, storedDay } from '@/base/dates';
import { serverFile, type FileValue } from '@/base/fileTypes';
import type { WithState } from '@/lists/chain';
import { acting } from '@/records/acting';
import { isAlike } from '@/records/alike';
import { placesOfRecord } from '@/records/newRecord';
import { onBehalf } from '@/records/request';

type YesNo = 'Yes' | 'No';
type Id = number | null;
type Text = string | null;

interface ChildFields {
  familyMbrId: number | string | null;
  childName: Text;
  fatherName: Text;
  motherName: Text;
  ageyear: number | null;
  dmMdGiven: YesNo | null;
  childSchoolAnganWadi: YesNo | null;
}

export interface Child extends ChildFields {
  id: number;
  nddDate: Text;
  /** The age, as the server lists it. */
  ageYears?: number | null;
  /** In a follow-up: the child had the medicine already. */
  isPrevDmMdGiven?: boolean;
}

export interface Values extends ChildFields, Omit<ReturnType<typeof placesOfRecord>, 'uphcId'> {
  id: number;
  fnYearId: Id;
  monthId: Id;
  nddDate: Text;
  minDate: Text;
  maxDate: Text;
  anganwadiId: Id;
  anmId: Id;
  hierarchyTypeId: Id;
  /** The server takes the children under this name, and lists them as `nddDetails`. */
  nddDetatils: Child[];
  isSurveyClosed: boolean;
  tolaName: Text;
  /** In a follow-up: the day of the doses, which is fixed once a child has had one. */
  doseDate?: Text;
  isNddDateAvailable?: boolean;
  document?: FileValue | null;
}

/** A record as the server lists it, or the session in which there is none yet. */
export interface Stored extends Omit<WithState, 'id'>, Partial<Values> {
  isObjectData?: boolean;
  fromDate?: Text;
  toDate?: Text;
  financialYear?: string | number | null;
  fnYear?: Text;
  monthName?: Text;
  monthNameHn?: Text;
  totalchild?: number | null;
  childwithwormmed?: number | null;
  anganWadiId?: Id;
  anmName?: Text;
  nddDetails?: readonly Child[] | null;
  followUpDate?: Text;
  isFollowUpDone?: boolean | null;
  isApproval?: boolean | null;
  documentPath?: Text;
  fileTypeId?: Id;
}

export const newChild = (): Child => ({
  id: 0,
  familyMbrId: null,
  childName: null,
  fatherName: null,
  motherName: null,
  ageyear: null,
  dmMdGiven: null,
  nddDate: null,
  childSchoolAnganWadi: 'No',
});

export const hadMedicine = ({ dmMdGiven }: Child): boolean => dmMdGiven === 'Yes';

/** The record lists only children who go neither to school nor to the anganwadi. */
export const keptChildren = (children: readonly Child[]): Child[] =>
  children.filter(({ childSchoolAnganWadi }) => childSchoolAnganWadi !== 'Yes');

/** The day that a stored date names, whatever time or zone stands behind it. */
const dayIn = (date?: Text): Text => storedDay(date?.split('T')[0]);

/** A dose without a date of its own was given on the deworming day, and without a dose there is no date. */
const doseDay = (child: Child, nddDate?: Text): Text =>
  hadMedicine(child) ? (dayIn(child.nddDate) ?? dayIn(nddDate)) : null;

/** The date that a follow-up gave to a dose. A dose of the deworming day has none, and follows that day. */
const ownDay = (child: Child, nddDate?: Text): Text => {
  const day = doseDay(child, nddDate);
  return day === dayIn(nddDate) ? null : day;
};

const childFields = (from?: Partial<ChildFields>): ChildFields => ({
  familyMbrId: from?.familyMbrId || null,
  childName: from?.childName || null,
  fatherName: from?.fatherName || null,
  motherName: from?.motherName || null,
  ageyear: from?.ageyear || null,
  dmMdGiven: from?.dmMdGiven || null,
  childSchoolAnganWadi: from?.childSchoolAnganWadi || 'No',
});

function placesIn(record?: Partial<Values>) {
  const { uphcId: _, ...places } = placesOfRecord(record);
  return places;
}

/** `session` is the row of the list from which a new record is begun. */
export function startOfRecord(stored?: Stored, session?: Stored): Values {
  const { user, worker } = acting();
  return {
    id: stored?.id || 0,
    fnYearId: stored?.fnYearId || session?.fnYearId || null,
    monthId: stored?.monthId || session?.monthId || null,
    nddDate: stored?.nddDate || null,
    minDate: stored?.fromDate || session?.fromDate || null,
    maxDate: stored?.toDate || session?.toDate || null,
    anganwadiId: stored?.anganWadiId || Number((worker ?? user)?.anganwadiId) || null,
    anmId: stored?.anmId || null,
    ...placesIn(stored),
    hierarchyTypeId: stored?.hierarchyTypeId || user?.hierarchyTypeId || null,
    nddDetatils: (stored?.nddDetails ?? []).map((child) => ({
      id: child.id,
      ...childFields({ ...child, ageyear: child.ageYears }),
      nddDate: ownDay(child, stored?.nddDate),
    })),
    isSurveyClosed: stored?.isSurveyClosed || false,
    ...childFields(stored),
    tolaName: stored?.tolaName || null,
  };
}

export function startOfFollowUp(stored?: Stored): Values {
  // What a follow-up that still waits has ticked and dated can be corrected.
  const isWaiting = stored?.sync_status === 0;
  const children = (stored ? (stored.nddDetails ?? []) : [newChild()]).map((child): Child => ({
    ...child,
    dmMdGiven: child.dmMdGiven || 'No',
    nddDate: doseDay(child, stored?.nddDate),
    isPrevDmMdGiven: hadMedicine(child) && !(isWaiting && child.isPrevDmMdGiven === false),
    childSchoolAnganWadi: child.childSchoolAnganWadi ?? 'No',
    ageyear: child.ageYears ?? null,
  }));
  const dated = children.filter((child) => hadMedicine(child) && child.nddDate);
  const first = dated.find(({ isPrevDmMdGiven }) => isPrevDmMdGiven);
  return {
    ...startOfRecord(stored),
    minDate: null,
    maxDate: null,
    nddDetatils: children,
    doseDate: (first ?? dated[0])?.nddDate ?? null,
    isNddDateAvailable: !!first,
    document: serverFile(stored?.documentPath, stored?.fileTypeId),
  };
}

/** Gives the day to the children who are ticked now. Whoever had her dose before keeps its date. */
const withDoseDate = (children: readonly Child[], nddDate: Text | undefined): Child[] =>
  children.map((child) =>
    hadMedicine(child) && !(child.isPrevDmMdGiven && child.nddDate)
      ? { ...child, nddDate: nddDate ?? null }
      : child,
  );

export const followedUp = ({ nddDetatils, doseDate }: Values): Child[] =>
  (doseDate ? withDoseDate(nddDetatils, doseDate) : nddDetatils).map((child) =>
    hadMedicine(child) ? child : { ...child, nddDate: null },
  );

const bodyWith = (values: Values, children: readonly Child[]) => ({
  id: values.id,
  modeId: 47,
  modeName: 'NATIONAL_DEWORMING_DAY',
  fnYearId: values.fnYearId,
  monthId: values.monthId,
  nddDate: values.nddDate,
  minDate: values.minDate,
  maxDate: values.maxDate,
  anganwadiId: values.anganwadiId,
  anmId: values.anmId,
  ...placesIn(values),
  hierarchyTypeId: values.hierarchyTypeId,
  nddDetatils: keptChildren(children),
  isSurveyClosed: values.isSurveyClosed,
  ...childFields(values),
  tolaName: values.tolaName,
  ...onBehalf(values),
});

export const recordBody = (values: Values) =>
  bodyWith(
    values,
    values.nddDetatils.map((child) => ({ ...child, nddDate: doseDay(child, values.nddDate) })),
  );

/** A listed record as its request has it. One that waits on the phone is a request already. */
export const listedRecord = (listed: Stored, unsaid: YesNo | null = null): Partial<Values> => ({
  ...('anganWadiId' in listed && { anganwadiId: listed.anganWadiId }),
  ...(listed.nddDetails && {
    nddDetatils: listed.nddDetails.map(({ ageYears, ...child }) => ({
      ...child,
      ageyear: ageYears ?? null,
      nddDate: doseDay(child, listed.nddDate),
      dmMdGiven: child.dmMdGiven || unsaid,
      childSchoolAnganWadi: child.childSchoolAnganWadi || 'No',
    })),
  }),
});

/**
 * The doses where two people's children have come together. One that somebody else has given stays given: a child who
 * is not ticked says nothing against it. Doses of the deworming day follow that day as it is by now.
 */
export function withDoses(
  record: Values,
  newest: Stored,
  earlier: readonly (Stored & Partial<Values>)[],
): Values {
  const days = [newest, earlier[0] ?? {}].map(({ nddDate }) => dayIn(nddDate));
  // A request of hers has the children under another key than the list.
  const childrenIn = ({ nddDetails, nddDetatils }: Stored & Partial<Values>) =>
    nddDetails ?? nddDetatils ?? [];
  const nddDetatils = record.nddDetatils.map((child) => {
    const now = childrenIn(newest).find(({ id }) => !!id && id === child.id);
    // What has arrived without an answer had no number yet.
    const isSent = ({ id, childName, familyMbrId }: Child) =>
      id ? id === child.id : isAlike([childName, familyMbrId], [now?.childName, now?.familyMbrId]);
    const known = earlier.flatMap((one) => childrenIn(one).filter(isSent));
    const isNews = now && hadMedicine(now) && !known.some(hadMedicine);
    const { dmMdGiven, nddDate } = isNews && !hadMedicine(child) ? now : child;
    const day = dayIn(nddDate);
    return {
      ...child,
      ...('ageYears' in child && { ageYears: child.ageyear }),
      dmMdGiven,
      nddDate: dmMdGiven === 'Yes' && days.includes(day) ? dayIn(record.nddDate) : day,
    };
  });
  return { ...record, nddDetatils };
}

export const followUpBody = (values: Values) => ({
  ...bodyWith(values, followedUp(values)),
  followUpDate: DateHelper.formatToOnlyDate(new Date()),
  isFollowUpDone: true,
});
