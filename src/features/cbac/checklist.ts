// One person's checklist: its starting values, its scores and its request.
import { withOnly, type Id } from '@/base/values';
import type { LoginData } from '@/state';

import { hasUnearnedPoints, type AnswerRow } from './answerRows';
import { controlOf, updateQut, valueOf, withAnswer } from './answers';
import type { AnswerValue, Control } from './answers';
import { placeKeys, type CbacRecord, type Person } from './cbac';
import { cbacMode } from './modes';
import { FEMALE, genderOf, MALE, newProfile, profileOf, profileOfNextVisit, type Profile } from './profile';
import { bySection, sections, type Options, type Questionnaire, type Section } from './questionnaire';
import type { Variant } from './variants';

export type AnswerName = `${Section}_${string}`;
export type Part = 'A' | 'B' | 'C' | 'D';

export interface ChecklistValues extends Profile {
  /** The server's number of a record that was sent while its form was open. */
  id?: Id;
  [answer: AnswerName]: AnswerValue;
  /** The questions that she has answered now. The rows of the others are sent as they were loaded or saved. */
  answered: readonly AnswerName[];
  /** The scores on the screen. The request works them out anew. */
  [score: `${string}Score`]: AnswerValue;
}

export interface Line {
  name: AnswerName;
  row: AnswerRow;
  control?: Control;
  /** The question's row without an answer. */
  blank: AnswerRow;
  /** The saved record counts points for this question that its answer does not give. */
  wasOvercounted: boolean;
}

export interface Checklist {
  variant: Variant;
  person: Person;
  /** The record with whose answers the checklist begins. */
  saved?: CbacRecord;
  options: Options;
  lines: Record<Section, readonly Line[]>;
}

export function checklistOf(
  variant: Variant,
  { questions, options }: Questionnaire,
  person: Person,
  saved?: CbacRecord,
): Checklist {
  const all = sections.flatMap((section) => questions[section]);
  const lines = bySection((section) => {
    const fresh = questions[section].map((question) => variant.rowOf(question, section));
    return updateQut(fresh, saved?.cbacDetailsList ?? [], all).map((row, place): Line => {
      const control = controlOf(section, row, options);
      const isUnearned = hasUnearnedPoints(row, control?.kind === 'yesNo');
      return {
        name: `${section}_${row.queNo}`,
        row: isUnearned ? { ...row, score: 0 } : row,
        blank: { ...row, ...withOnly(fresh[place] ?? {}, ['answer', 'selectedID']), score: 0 },
        control,
        wasOvercounted: isUnearned && 'cbacId' in row,
      };
    });
  });
  return { variant, person, saved, options, lines };
}

export function startOfChecklist({ variant, person, saved, lines }: Checklist): ChecklistValues {
  const profileOfSaved = variant.isNextVisit ? profileOfNextVisit : profileOf;
  const profile = saved ? profileOfSaved(saved) : newProfile(person, variant.isPlain ? null : false);
  const answers = sections.flatMap((section) =>
    lines[section].flatMap(({ name, row, control }) =>
      control ? [[name, valueOf(section, row, control)]] : [],
    ),
  );
  return { ...profile, ...Object.fromEntries(answers), answered: [] };
}

type Values = Readonly<ChecklistValues>;

/** A corrected gender brings the women's questions, or takes them away. */
export const asksAsWoman = ({ gender }: Values): boolean => gender === FEMALE;

/** Answers to the women's questions do not count once the gender is corrected to a man's. */
const isDropped = (section: Section, { saved, person }: Checklist, { gender }: Values) =>
  section === 'B2' && gender === MALE && genderOf(saved ?? person) !== MALE;

function rowsOf(checklist: Checklist, values: Values, section: Section): AnswerRow[] {
  if (isDropped(section, checklist, values)) return checklist.lines[section].map(({ blank }) => blank);
  const isAsked = section !== 'B2' || asksAsWoman(values);
  return checklist.lines[section].map(({ name, row, control }) => {
    if (!isAsked || !control || !values.answered.includes(name)) return row;
    const answered = withAnswer(row, control, values[name]);
    if (checklist.variant.isPlain && section === 'C') delete answered.selectedID;
    return answered;
  });
}

/** Whether the scores with which the record was opened no longer hold for these sections. */
const isRecounted = (checklist: Checklist, values: Values, among: readonly Section[]) =>
  among.some((section) =>
    checklist.lines[section].some(
      ({ name, row, wasOvercounted }) =>
        wasOvercounted ||
        values.answered.includes(name) ||
        (isDropped(section, checklist, values) && !!row.score),
    ),
  );

/** A part keeps the score with which it was opened until one of its questions is answered. */
export function partScore(checklist: Checklist, values: Values, part: Part): number {
  const own = sections.filter((section) => section.startsWith(part));
  if (!isRecounted(checklist, values, own)) return Number(checklist.saved?.[`part${part}Score`]) || 0;
  const rows = own.flatMap((section) => rowsOf(checklist, values, section));
  return rows.reduce((sum, { score }) => sum + (score ?? 0), 0);
}

export function totalScore(checklist: Checklist, values: Values): number {
  const { saved } = checklist;
  if (saved?.totalScore && !isRecounted(checklist, values, sections)) return Number(saved.totalScore);
  return (['A', 'B', 'C', 'D'] as const).reduce((sum, part) => sum + partScore(checklist, values, part), 0);
}

/** From this total on, the person is at risk. */
export const AT_RISK = 5;

const DEFAULT_STATE = 10;

export function checklistBody(checklist: Checklist, values: Values, login: Partial<LoginData> = {}) {
  const { variant, person, saved = {} } = checklist;
  const kept = variant.keepsOwner ? saved : {};
  // A place that the server's list does not hand back is taken from the user.
  const place = (key: (typeof placeKeys)[number]) =>
    (kept[key] === undefined ? login[key] : kept[key]) || null;
  const flag = (value: boolean | null) => (variant.isPlain && value !== null ? String(value) : value);
  return {
    cbacNo: 0,
    partAScore: partScore(checklist, values, 'A'),
    partBScore: partScore(checklist, values, 'B'),
    partCScore: partScore(checklist, values, 'C'),
    partDScore: partScore(checklist, values, 'D'),
    id: 0,
    visitDate: values.visitDate,
    anmId: null,
    isHof: String(values.beneficiaryHead),
    familyId: person.familyId,
    korvelId: kept.korvelId || login.id,
    familyMbrId: person.familyMbrId,
    schemeName: values.scheme,
    aadharNo: values.aadharNo,
    mobNo: values.contactNumber,
    dob: values.dob,
    age: values.age,
    genderId: values.gender,
    isStateHltInsScheme: flag(values.isStateHltInsScheme),
    isDisability: flag(values.isDisability),
    disability: values.disability,
    requestTypeId: login.requestTypeId || null,
    stateId: place('stateId') ?? DEFAULT_STATE,
    blockId: place('blockId'),
    clusterId: place('clusterId'),
    hierarchyTypeId: place('hierarchyTypeId'),
    modeId: cbacMode.modeId,
    modeName: cbacMode.modeName,
    districtId: place('districtId'),
    locationTypeId: place('locationTypeId'),
    blockTypeId: place('blockTypeId'),
    hscHwcId: place('hscHwcId'),
    gpId: place('gpId'),
    villageId: place('villageId'),
    uphcId: place('uphcId'),
    wardId: place('wardId'),
    fnYearId: values.fnYearId,
    monthId: values.monthId,
    ...variant.series(saved, values),
    ...(values.id && { id: values.id }),
    cbacDetailsList: sections.flatMap((section) => rowsOf(checklist, values, section)),
  };
}
