import { DateUtils } from '@/base/dates';
import { RecordStatus } from '@/records/chain';

import { readDate, type Answer, type Call } from '../calls';
import { kinds, show } from '../kinds';
import { both, financialYearOf, months, yearId } from '../lists';
import { recordById, recordsOf } from '../records';
import { findUser, maySee, userOf, workersOf } from '../rights';
import { reportMonth, type Stage } from '../seeding';
import type { Fields, Row, Store, Value } from '../store';

// What the answers of more than one feature need.

export const ageInDays = (birth: Fields) =>
  DateUtils.getDaysDiff(readDate(birth.dob) ?? new Date(), new Date());

export const childrenOf = (call: Call): Row[] => {
  const user = userOf(call, call.query.userCode);
  return workersOf(call.store, user).flatMap((worker) => recordsOf(call.store, 'birth', worker));
};

const dayOf = (value: Value) => readDate(value)?.toDateString();
const nameIn = (value: Value) =>
  String(value ?? '')
    .trim()
    .toLowerCase();

/** Whether a death can be that of a child. No field of it names the child. */
const mayBeOf = (death: Row, child: Row) =>
  String(death.familyMbrId) === String(child.familyMbrId) &&
  same(death.genderId, child.genderId) &&
  dayOf(death.dob) === dayOf(child.dob) &&
  nameIn(death.deceasedName) === nameIn(child.childName);

/** Whether a child's death was registered. Where it can be that of two, neither is taken for dead; nor after a "no". */
export const hasDied = (store: Store, child: Row): boolean =>
  store
    .all('death')
    .filter((death) => death.statusId !== RecordStatus.Rejected && mayBeOf(death, child))
    .some((death) => store.all('birth').filter((one) => mayBeOf(death, one)).length === 1);

export const years = (dob: Value) => (dob ? DateUtils.getAge(readDate(dob)) : null);

/** A family member with the results of her latest survey. */
export function member(call: Call, one: Row): Fields {
  const { store } = call;
  const family = store.all('family').find((row) => String(row.familyMbrId) === String(one.familyId));
  const survey = store.all('homeSurvey').findLast((row) => Number(row.memberId) === one.id);
  const disease = survey
    ? (kinds.homeSurvey?.show?.(survey, store).homeSurveyDiseaseList as Fields[])[0]
    : undefined;
  return {
    ...show('familyMember', one, call),
    memberId: one.id,
    beneficiaryName: one.name,
    familyHeadName: family?.name,
    age: years(one.dob),
    totalMbrCounts: family?.totalMbrCounts,
    homeSurveyId: survey?.id ?? null,
    surveyDate: survey?.surveyDate ?? null,
    isCured: disease?.isCured ?? null,
    diseaseName: disease?.diseaseName ?? null,
    diseaseNameHn: disease?.diseaseNameHn ?? null,
    visitDate: survey?.surveyDate ?? null,
    genderId: one.genderId,
  };
}

export const membersOf = (call: Call, family: Value): Fields[] =>
  call.store
    .all('familyMember')
    .filter((one) => String(one.familyId) === String(family) && isVisible(call, one))
    .map((one) => member(call, one));

export const isVisible = (call: Call, record: Row) => {
  const owner = findUser(call.store, record.userCode);
  return owner !== undefined && maySee(call.user, owner);
};

export const thisMonth = () => new Date().getMonth() + 1;
export const thisYear = () => new Date().getFullYear();
export const same = (one: Value, other: Value) => Number(one) === Number(other);

export const begun = (fnYearId: number): Fields[] => {
  const current = yearId(financialYearOf(new Date()));
  if (fnYearId > current) return [];
  // Financial years begin in April.
  const place = (month: number) => (month + 8) % 12;
  const year = months.toSorted((one, other) => place(Number(one.id)) - place(Number(other.id)));
  return fnYearId < current ? year : year.slice(0, place(thisMonth()) + 1);
};

/** Makes a report into a page that the phone's browser can open. */
const page = (call: Call, title: string, record: Fields): Fields => {
  const escape = (value: Value) => String(value).replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`);
  const rows = Object.entries(record)
    .filter(([, value]) => value !== null && value !== undefined && typeof value !== 'object')
    .map(([field, value]) => `<tr><th>${escape(field)}</th><td>${escape(value)}</td></tr>`);
  const html = `<!doctype html><meta charset="utf-8"><title>${title}</title><h1>${title}</h1><table>${rows.join('')}</table>`;
  return { downloadPath: call.origin + call.saveFile(Buffer.from(html), 'html') };
};
export const reportPage =
  (key: 'apr' | 'mpr' | 'ndd', title: string): Answer =>
  (call) =>
    page(call, title, show(key, recordById(call, key, call.id), call));

export const topics = both(
  'topicName',
  'Care of the newborn | नवजात की देखभाल\nHigh-risk pregnancy | जोखिम वाली गर्भावस्था\nSugar and blood pressure | शुगर और बीपी',
);

export const rowNamed = (items: Fields[], id: Value) => items.find((one) => one.id === Number(id)) ?? {};

/** Records of the last months, the newest first: at the first approver, beyond her, sent back and approved. */
export const pastMonths = (): { stage: Stage; month: Fields; date: Date }[] =>
  (['new', 'first', 'rejected', 'approved'] as const).map((stage, place) => {
    const date = new Date(thisYear(), thisMonth() - 2 - place, 10, 11);
    return { stage, month: reportMonth(date), date };
  });

export const quarterOf = (date: Date) => Math.floor(((date.getMonth() + 9) % 12) / 3) + 1;
