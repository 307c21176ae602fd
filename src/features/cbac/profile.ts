// The first tab of the checklist: who is screened, and when.
import { financialYearOf, getMonthName, storedDay, toDate, type DateInput } from '@/base/dates';
import type { Id } from '@/base/values';
import type { PickItem } from '@/components/pickers/items';
import { genders } from '@/forms/options';
import { isAadhaarNumber } from '@/server/aadhaar';

import { isYes } from './answerRows';
import type { CbacRecord, Person } from './cbac';

export interface Profile {
  beneficiaryName: string | null;
  visitDate: string | null;
  followupDate: string | null;
  fnYearId: Id;
  monthId: Id;
  beneficiaryHead: boolean;
  aadharNo: Id;
  contactNumber: Id;
  dob: string | null;
  age: Id;
  gender: number | null;
  isStateHltInsScheme: boolean | null;
  scheme: string | null;
  isDisability: boolean | null;
  disability: string | null;
}

export const MALE = 1;
export const FEMALE = 2;

export const genderOf = ({ genderId, genderType }: Person): number | null =>
  Number(genderId) || (genders.find(({ label }) => label === genderType)?.id ?? null);

/** Completed years. Who was born on 29 February is a year older on 1 March. */
export function forAgeCalculateREt(birth: DateInput, today = new Date()): number {
  const born = toDate(birth);
  if (!born) return NaN;
  const isAhead = (today.getMonth() - born.getMonth() || today.getDate() - born.getDate()) < 0;
  return today.getFullYear() - born.getFullYear() - (isAhead ? 1 : 0);
}

/** What a checklist says of her age. */
export const ageOf = ({ dob }: Pick<Person, 'dob'>) => ({ age: forAgeCalculateREt(dob) });

/** No caller in the app. */
export function forAgeCalculate(birth: DateInput, setAge: (age: number) => void): number {
  const age = forAgeCalculateREt(birth);
  setAge(age);
  return age;
}

/** `flag` is what the questions on insurance and disability begin with. */
export function newProfile(person: Person, flag: false | null): Profile {
  const dob = storedDay(person.dob);
  return {
    beneficiaryName: person.beneficiaryName || person.name || null,
    visitDate: null,
    followupDate: null,
    fnYearId: null,
    monthId: null,
    beneficiaryHead: isYes(person.isHof),
    aadharNo: isAadhaarNumber(person.aadharNo) ? String(person.aadharNo) : null,
    contactNumber: person.mobNo || null,
    dob,
    age: person.age ?? (dob && forAgeCalculateREt(dob)),
    gender: genderOf(person),
    isStateHltInsScheme: flag,
    scheme: null,
    isDisability: flag,
    disability: null,
  };
}

export const profileOf = (record: CbacRecord): Profile => ({
  beneficiaryName: record.bnfName || null,
  visitDate: record.visitDate || null,
  followupDate: record.followupDate || null,
  fnYearId: record.fnYearId || null,
  monthId: record.monthId || null,
  beneficiaryHead: isYes(record.isHof),
  aadharNo: record.aadharNo || null,
  contactNumber: record.mobNo || null,
  dob: record.dob || null,
  age: record.age || null,
  gender: genderOf(record),
  isStateHltInsScheme: isYes(record.isStateHltInsScheme),
  scheme: record.schemeName || null,
  isDisability: isYes(record.isDisability),
  disability: record.disability || null,
});

/** A follow-up is a visit of today, for which the next day is still to be agreed on. */
export function profileOfNextVisit(last: CbacRecord): Profile {
  const profile = profileOf(last);
  return {
    ...profile,
    visitDate: storedDay(new Date()),
    followupDate: null,
    fnYearId: null,
    monthId: null,
    age: profile.dob ? forAgeCalculateREt(profile.dob) : profile.age,
  };
}

/** The financial year in which a day lies, as "2024-25" by its id; none where the list lacks it. */
export function financialYearIn(day: DateInput, years: readonly PickItem[]): Id {
  const date = toDate(day);
  const begun = date && financialYearOf(date);
  return years.find(({ label }) => parseInt(label, 10) === begun)?.id ?? null;
}

export function monthOf(day: DateInput, months: readonly PickItem[]): Id {
  const date = toDate(day);
  const name =
    date &&
    getMonthName(String(date.getMonth() + 1))
      .slice(0, 3)
      .toUpperCase();
  return months.find(({ label }) => label.slice(0, 3).toUpperCase() === name)?.id ?? null;
}
