// Age and gender decide whether a death is reviewed as that of a mother or of a child.
import dayjs from 'dayjs';

import { toDate } from '@/base/dates';
import { text } from '@/base/texts';

import type { Death } from './death';

export const GENERAL = 1;
export const MDR = 2;
export const CDR = 3;

const FEMALE = 2;

type Person = Readonly<Pick<Death, 'age' | 'genderId'> & Partial<Pick<Death, 'deathReasonId'>>>;
type Changes = Partial<Death>;

const isFemale = ({ genderId }: Person) => Number(genderId) === FEMALE;
const isChild = ({ age }: Person) => Number(age) <= 5;
const mayBeMother = (one: Person) => isFemale(one) && Number(one.age) >= 19 && Number(one.age) <= 45;

/** The age in whole years on the day of the death; until that day is entered, today's. */
export function ageOf({ dob, deathDate }: Readonly<Pick<Death, 'dob' | 'deathDate'>>): number | '' {
  const born = toDate(dob);
  return born ? Math.max(0, dayjs(toDate(deathDate) ?? new Date()).diff(born, 'year')) : '';
}

/** The time of a mother's death: the list's first answer, until she gives another. A corrected birthday leaves hers. */
export const reasonOf = ({ deathReasonId }: Readonly<Partial<Death>>): Changes => ({
  deathReasonId: deathReasonId || 1,
});

export function typeByAge(person: Person): Changes {
  if (isChild(person)) return { deathTypeId: CDR };
  return mayBeMother(person) ? { deathTypeId: MDR, ...reasonOf(person) } : { deathTypeId: GENERAL };
}

/** A girl of 6 to 18 can have any type, so the chosen one stays. */
export const typeByGender = (person: Person): Changes =>
  isFemale(person) && !isChild(person) && Number(person.age) <= 18 ? {} : typeByAge(person);

/** Empties the answers that a death of this type has not: they may have been given while another was chosen. */
export function answersOfType({ deathTypeId, husbandName, rchNo, deathReasonId }: Readonly<Death>): Changes {
  const type = Number(deathTypeId);
  return {
    husbandName: type === CDR ? null : husbandName,
    rchNo: type === GENERAL ? null : rchNo || null,
    deathReasonId: type === GENERAL || type === CDR ? null : deathReasonId,
  };
}

/** Why this type cannot be chosen for her or him; nothing where it can. */
export function refusalOf(type: number, person: Person): string | undefined {
  if ((person.age ?? '') === '') return text('Please Choose Date of Birth');
  if (isChild(person)) return type === CDR ? undefined : text("Only 'CDR' can be selected for ages 0 to 5.");
  if (mayBeMother(person)) {
    return type === MDR ? undefined : text("Only 'MDR' can be selected for females aged 19 to 45.");
  }
  if (type === GENERAL) return undefined;
  if (!isFemale(person)) return text("Only 'General' can be selected for males aged 6 and above.");
  return Number(person.age) >= 46
    ? text("Only 'General' can be selected for females aged more than 49.")
    : undefined;
}
