// The requests of a survey's three forms, and of a member.
import { DateHelper, storedDay } from '@/base/dates';
import { without } from '@/base/values';
import { acting } from '@/records/acting';
import { isAlike, isNothing } from '@/records/alike';
import { isUrban } from '@/records/places';

import {
  enteredChildren,
  isCampaign,
  OTHER_DISEASE,
  type Care,
  type FollowUp,
  type Survey,
  type SurveyRow,
} from './record';

export const pick = (record: object, keys: readonly string[]) =>
  Object.fromEntries(
    Object.entries(record).filter(([key, value]) => keys.includes(key) && value !== undefined),
  );

/** A date as the server takes it; a missing one stays as it is. */
export const day = <None>(date: string | None) => (typeof date === 'string' ? storedDay(date) : date);

const placeKeys = [
  ...['stateId', 'districtId', 'blockId', 'blockTypeId', 'locationTypeId', 'clusterId', 'hscHwcId', 'gpId'],
  ...['hierarchyTypeId', 'ulbId', 'uchcId', 'uphcId', 'wardId', 'villageId'],
];

/** The keys that the requests of surveys and of members share. */
export const sharedKeys = [
  ...['id', 'modeId', 'modeName', 'requestTypeId', 'requestLogId', 'familyId', 'familyMbrId', 'isHof'],
  ...['aadharNo', 'mobNo', 'genderId', 'dob', 'isWorkForOther', 'workForUserCode'],
  'workingReasonOnbehalfOthers',
  ...placeKeys,
];

/**
 * The places of a record: those of an opened one, or else the first village or ward of the worker's profile, wherever
 * the family lives. `townVillage` says where somebody who works in wards takes the village from.
 */
export function placeOf(opened: object | undefined, townVillage: 'login' | 'profile' = 'profile') {
  const { user, worker } = acting();
  const first = user?.profileData?.villageList?.[0];
  const hers = (key: 'villageId' | 'wardId') => worker?.villageList?.[0]?.[key] || worker?.[key];
  // Where the phone does not hold a member's family. A block supervisor has none of her own.
  const around = (key: 'clusterId' | 'hscHwcId' | 'gpId') => (opened && worker?.[key]) || user?.[key] || null;
  const urban = isUrban(user);
  const village = urban && townVillage === 'login' ? undefined : first?.villageId;
  return {
    stateId: user?.stateId || null,
    districtId: user?.districtId || null,
    blockId: user?.blockId || null,
    blockTypeId: user?.blockTypeId || null,
    locationTypeId: user?.locationTypeId || null,
    clusterId: around('clusterId'),
    hscHwcId: around('hscHwcId'),
    gpId: around('gpId'),
    hierarchyTypeId: user?.hierarchyTypeId || null,
    ulbId: user?.ulbId,
    uchcId: user?.uchcId,
    uphcId: user?.uphcId,
    wardId: hers('wardId') || (urban && first?.wardId) || user?.wardId || null,
    villageId: hers('villageId') || village || user?.villageId || null,
    ...pick(opened ?? {}, placeKeys),
  };
}

export const reasonOf = (opened?: { workingReasonOnbehalfOthers?: string | null }): string | null =>
  (acting().worker && opened?.workingReasonOnbehalfOthers) || null;

const childKeys = [
  ...['isDiarrhoeaCamp', 'name', 'age', 'genderId'],
  ...['isOrsMethodExp', 'isInfected', 'isReferred', 'motherName'],
];
const diseaseKeys = [
  ...['isServiceRec', 'serviceRecDate', 'serviceRecDtl', 'isFacVisited', 'isCured', 'diseaseId'],
  ...['diseaseType', 'facTypeId', 'facSubtypeId', 'facName', 'remarks', 'isMalariaSlide'],
];

/** The children and the diseases among rows, each without the fields of the other. */
const processInputArray = (rows?: readonly SurveyRow[] | null): [SurveyRow[], SurveyRow[]] => [
  (rows ?? []).filter(isCampaign).map((row) => without(row, diseaseKeys)),
  (rows ?? []).filter((row) => !isCampaign(row)).map((row) => without(row, childKeys)),
];

/** The children of a listed survey, as its request has them. */
export const childrenOf = ({ diarrheaCampaignList }: Survey): Partial<Survey> =>
  diarrheaCampaignList
    ? {
        diarrheaCampaignList: diarrheaCampaignList.map((row) => ({
          ...without(row, diseaseKeys),
          isDiarrhoeaCamp: true,
        })),
      }
    : {};

/** What a follow-up says of the care, where it repeats the illness. */
const careIn = (care: Care) => ({
  isCured: care.isCured ?? false,
  isServiceRec: care.isServiceRec,
  serviceRecDate: day(care.serviceRecDate),
  isFacVisited: care.isFacVisited,
  facTypeId: care.facTypeId,
  facSubtypeId: care.facSubtypeId,
  facName: care.facName,
  isMalariaSlide: care.isMalariaSlide ?? false,
});

/** The latest follow-up of an illness: a server may list them in any order. */
export const lastFollowUp = ({ homeSurveyFollowUpList }: SurveyRow): FollowUp | undefined =>
  [...(homeSurveyFollowUpList ?? [])]
    .sort((one, other) => Number(one.followUpNum ?? 0) - Number(other.followUpNum ?? 0))
    .at(-1);

const nextFollowUp = ({ id }: Survey, row: SurveyRow, care: Care, date?: string | null): FollowUp => ({
  id: 0,
  followUpNum: Number(lastFollowUp(row)?.followUpNum ?? 0) + 1,
  homeSurveyDiseaseId: row.id || null,
  homeSurveyId: id || null,
  followupDate: DateHelper.formatToOnlyDate(date || new Date()),
  remarks: null,
  ...careIn(care),
});

const asSent = (earlier: FollowUp): FollowUp => ({
  ...earlier,
  followupDate: earlier.followupDate && DateHelper.formatToOnlyDate(earlier.followupDate),
  serviceRecDate: day(earlier.serviceRecDate),
});

/**
 * The row's earlier follow-ups, and one more that repeats the row. A follow-up that still waits has no id: that of an
 * earlier correction gives way, and one that she entered herself, which alone has details, stays.
 */
function oneMore(survey: Survey, row: SurveyRow): FollowUp[] {
  const all = row.homeSurveyFollowUpList ?? [];
  const earlier = all.filter(({ id }) => id).map(asSent);
  const entered = all.find(isEntered);
  const next = entered
    ? { ...entered, isCured: row.isCured ?? false }
    : nextFollowUp(survey, { ...row, homeSurveyFollowUpList: earlier }, row);
  return [...earlier, next];
}

/** A follow-up that is new, and that she has entered herself: it alone has details. */
const isEntered = ({ id, serviceRecDtl }: FollowUp): boolean => !id && serviceRecDtl !== undefined;

export const hasEnteredFollowUp = ({ homeSurveyDiseaseList }: Survey): boolean =>
  !!homeSurveyDiseaseList?.some((row) => row.homeSurveyFollowUpList?.some(isEntered));

const careOf = (one: FollowUp) => [
  ...[one.isServiceRec, one.serviceRecDate, one.serviceRecDtl, one.isFacVisited, one.facTypeId],
  ...[one.facSubtypeId, one.facName, one.isCured, one.isMalariaSlide],
];

/** The words beside an illness are those of the screen on which it was chosen, unless she has typed them. */
const isSameIllness = (one: SurveyRow, other: SurveyRow): boolean =>
  !isCampaign(one) &&
  isAlike(one.diseaseTypeId, other.diseaseTypeId) &&
  isAlike(one.diseaseId, other.diseaseId) &&
  (Number(one.diseaseId) !== OTHER_DISEASE || isAlike(one.diseaseType, other.diseaseType));

/** An illness that somebody else has added, too, is one: two would each have follow-ups of their own. */
function illnessesOnce(survey: Survey, [madeFrom]: readonly Survey[]): Survey {
  const rows = survey.homeSurveyDiseaseList ?? [];
  const isNew = ({ id }: SurveyRow) => !!id && !madeFrom?.homeSurveyDiseaseList?.some((one) => one.id === id);
  const theirs = new Map<SurveyRow, SurveyRow>();
  for (const row of rows.filter(({ id }) => !id)) {
    const taken = [...theirs.values()];
    const its = rows.find((one) => isNew(one) && !taken.includes(one) && isSameIllness(row, one));
    if (its) theirs.set(row, its);
  }
  const filledIn = (row: SurveyRow) =>
    Object.fromEntries(Object.entries(row).filter(([, value]) => !isNothing(value)));
  const homeSurveyDiseaseList = rows
    .filter((row) => ![...theirs.values()].includes(row))
    .map((row) => {
      const its = theirs.get(row);
      return its ? { ...its, ...filledIn(row), id: its.id } : row;
    });
  return { ...survey, homeSurveyDiseaseList };
}

/**
 * Puts her follow-ups behind those that the server has by now. One that an `earlier` request has brought there is not
 * added again, unless she has changed it since.
 */
export function afterNewestFollowUps(typed: Survey, newest: Survey, earlier: readonly Survey[]): Survey {
  const survey = illnessesOnce(typed, earlier);
  // Number and day do not tell two follow-ups apart: two people may enter one for the same disease on the same day.
  const isSame = (one: FollowUp, other: FollowUp) =>
    Number(one.followUpNum) === Number(other.followUpNum) &&
    isAlike(one.followupDate, other.followupDate) &&
    isAlike(careOf(one), careOf(other));
  const after = (row: SurveyRow): SurveyRow => {
    // A disease that she has just added had no id yet in its first request.
    const isAsAdded = (one: SurveyRow) =>
      !one.id &&
      (['diseaseTypeId', 'diseaseId', 'name'] as const).every((name) => isAlike(one[name], row[name]));
    const of = ({ homeSurveyDiseaseList: rows = [] }: Survey) =>
      (rows?.find(({ id }) => id === row.id) ?? rows?.find(isAsAdded))?.homeSurveyFollowUpList ?? [];
    // A follow-up that the server has just accepted has no id until its list comes.
    const [own, accepted] = [of(survey), of(newest)];
    if (!row.id) return row;
    const theirs = accepted.filter(({ id }) => id);
    // Each save adds a follow-up, so that of the last one is no news. One that she has entered herself is there once.
    const isSent = (its: FollowUp, request: number) => (request > 0 ? !its.id : isEntered(its));
    const sent = earlier.flatMap((one, request) => of(one).filter((its) => isSent(its, request)));
    const arrived = sent.filter((one) => theirs.some((other) => isSame(one, other)));
    const known = own.filter(({ id }) => id);
    const others = theirs.filter(({ id }) => !known.some((one) => one.id === id)).map(asSent);
    const last = Math.max(...accepted.map(({ followUpNum }) => Number(followUpNum) || 0));
    const added = own
      .filter(({ id }) => !id)
      .flatMap((one): FollowUp[] => {
        // A member who was cured meanwhile stays cured. One that she has not entered says what the illness says by now.
        const next = { ...one, ...(isEntered(one) ? { isCured: row.isCured ?? false } : careIn(row)) };
        if (arrived.some((other) => [one, next].some((mine) => isAlike(careOf(mine), careOf(other)))))
          return [];
        const followUpNum = Math.max(Number(one.followUpNum) || 0, last + 1);
        // Her own has arrived, and she has found the member cured since: only that is to be told.
        const isThere = arrived.some((other) =>
          isAlike(careOf({ ...one, isCured: other.isCured }), careOf(other)),
        );
        return [{ ...(isThere ? without(next, ['serviceRecDtl']) : next), followUpNum }];
      });
    // A follow-up that was entered by itself goes without the earlier ones.
    const isAlone = known.length === 0 && (own.length === 0 || own.some(isEntered));
    return { ...row, homeSurveyFollowUpList: isAlone ? added : [...known, ...others, ...added] };
  };
  return { ...survey, homeSurveyDiseaseList: (survey.homeSurveyDiseaseList ?? []).map(after) };
}

type Lists = Pick<Survey, 'homeSurveyDiseaseList' | 'diarrheaCampaignList' | 'isDiarrhoeaCamp'>;

interface BodyRules {
  /** The keys that only this form sends. */
  keys: readonly string[];
  lists(values: Survey): Lists;
  /** The follow-ups with which a disease row of a stored survey is sent. */
  followUps(survey: Survey, row: SurveyRow): FollowUp[];
}

const bodyOf =
  ({ keys, lists, followUps }: BodyRules) =>
  (values: Survey): object => {
    const { homeSurveyDiseaseList, ...campaign } = lists(values);
    return {
      ...pick(values, [...sharedKeys, 'memberId', 'bnfName', 'remarks', ...keys]),
      surveyDate: day(values.surveyDate),
      ...campaign,
      homeSurveyDiseaseList: (homeSurveyDiseaseList ?? []).map((row) => ({
        ...without(row, ['editFollowUpData']),
        serviceRecDate: day(row.serviceRecDate),
        homeSurveyFollowUpList: Number(values.id) ? followUps(values, row) : null,
      })),
    };
  };

export const facilityKeys = ['facTypeId', 'facSubTypeId', 'facName', 'isServiceRec', 'serviceRecDate'];

/** The survey's request. Its form holds diseases and children in `homeSurveyDiseaseList`, the pop-up's beside it. */
export const surveyBody = bodyOf({
  keys: facilityKeys,
  lists({ id, homeSurveyDiseaseList, diarrheaCampaignList }) {
    if (Number(id)) return { homeSurveyDiseaseList };
    const [campaignRows, diseases] = processInputArray(homeSurveyDiseaseList);
    const [children] = processInputArray(enteredChildren(campaignRows, diarrheaCampaignList ?? []));
    return {
      homeSurveyDiseaseList: diseases,
      diarrheaCampaignList: children,
      isDiarrhoeaCamp: children.length > 0,
    };
  },
  followUps: oneMore,
});

/** The request of a follow-up. The server keeps the earlier ones: only the new one is sent. */
export const followUpBody = bodyOf({
  keys: [],
  lists: ({ homeSurveyDiseaseList, diarrheaCampaignList }) => ({
    // The form has the opened disease on top, the survey has them as they were entered.
    homeSurveyDiseaseList: [...(homeSurveyDiseaseList ?? [])]
      .sort((one, other) => Number(one.id) - Number(other.id))
      .map((row) => {
        const typed = row.editFollowUpData?.at(-1);
        return typed ? { ...row, isCured: typed.isCured } : row;
      }),
    diarrheaCampaignList,
    isDiarrhoeaCamp: false,
  }),
  followUps: (survey, row) =>
    (row.editFollowUpData ?? []).map((typed) => ({
      ...nextFollowUp(survey, row, typed, typed.followupDate),
      serviceRecDtl: typed.serviceRecDtl ?? '',
    })),
});

export const campaignBody = bodyOf({
  keys: [],
  lists: ({ homeSurveyDiseaseList, diarrheaCampaignList }) => ({
    homeSurveyDiseaseList,
    diarrheaCampaignList: processInputArray(enteredChildren(diarrheaCampaignList ?? []))[0],
    isDiarrhoeaCamp: true,
  }),
  followUps: oneMore,
});
