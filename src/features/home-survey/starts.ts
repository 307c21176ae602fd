// What the three forms of a survey begin with.
import { DateUtils } from '@/base/dates';

import type { Family } from '../families/family';

import { day, facilityKeys, lastFollowUp, pick, placeOf, reasonOf } from './bodies';
import { keyOfMember, type Member } from './member';
import { newChild, type FollowUpDraft, type OpenedDisease, type Survey, type SurveyRow } from './record';

const today = () => DateUtils.getTodayDateNew();

function common(opened: Survey | undefined, member: Member | undefined, townVillage?: 'login'): Survey {
  const person = opened ?? member;
  return {
    id: opened?.id ?? 0,
    surveyDate: opened ? day(opened.surveyDate) : today(),
    familyId: person?.familyId,
    familyMbrId: person?.familyMbrId ?? null,
    memberId: (opened ? opened.memberId : member && keyOfMember(member)) ?? null,
    bnfName: (opened ? opened.bnfName : (member?.name ?? member?.beneficiaryName)) ?? null,
    aadharNo: person?.aadharNo ?? null,
    isHof: person?.isHof ?? false,
    genderId: person?.genderId ?? null,
    dob: person?.dob ?? null,
    mobNo: person?.mobNo ?? '',
    requestTypeId: 1,
    requestLogId: 0,
    ...placeOf(opened, townVillage),
    workingReasonOnbehalfOthers: reasonOf(opened),
    remarks: opened?.remarks,
    homeSurveyDiseaseList: opened?.homeSurveyDiseaseList ?? [],
  };
}

const carriedOver = [...facilityKeys, 'remarks'];
const withoutFamily = {
  facTypeId: null,
  facSubTypeId: null,
  facName: null,
  isServiceRec: true,
  serviceRecDate: null,
  remarks: null,
};

export function startOfSurvey(opened?: Survey, member?: Member, family?: Family): Survey {
  const start = common(opened, member, opened ? undefined : 'login');
  if (opened) {
    return {
      ...start,
      ...pick(family ?? {}, carriedOver),
      ...pick(opened, carriedOver),
      familyId: opened.familyId ?? family?.familyMbrId,
      genderId: member?.genderId ?? start.genderId,
    };
  }
  return {
    ...start,
    ...(family ? pick(family, carriedOver) : withoutFamily),
    familyId: family?.familyMbrId ?? member?.familyId,
    homeSurveyDiseaseList: member?.homeSurveyDiseaseList ?? [],
    diarrheaCampaignList: [],
    isDiarrhoeaCamp: false,
  };
}

/** A follow-up that goes on from the row's last one, or from the row itself, which knows whether she is cured. */
export function seededFollowUp(row: SurveyRow): FollowUpDraft {
  const seed = lastFollowUp(row) ?? row;
  const { isServiceRec, isFacVisited, facTypeId, facSubtypeId, facName, isMalariaSlide } = seed;
  return {
    followupDate: today(),
    isServiceRec,
    serviceRecDate: null,
    serviceRecDtl: null,
    isFacVisited,
    facTypeId,
    facSubtypeId,
    facName,
    isMalariaSlide,
    isCured: row.isCured,
  };
}

/** The follow-up that a row opens with: blank but for the cure, unless the row never had a list of them. */
function firstDraft(row: SurveyRow): FollowUpDraft {
  if (!row.homeSurveyFollowUpList) return { ...seededFollowUp(row), serviceRecDtl: row.serviceRecDtl };
  const last = lastFollowUp(row);
  return {
    followupDate: today(),
    isServiceRec: false,
    serviceRecDate: null,
    lastServiceDate: last?.serviceRecDate,
    serviceRecDtl: '',
    isFacVisited: false,
    facTypeId: null,
    facSubtypeId: null,
    facName: '',
    isMalariaSlide: last?.isMalariaSlide ?? false,
    isCured: row.isCured ?? false,
  };
}

/** The disease that she opened stands on top, and it alone begins with a follow-up. She adds those of the others. */
export function startOfFollowUp(opened?: OpenedDisease): Survey {
  const diseases = opened?.homeSurveyDiseaseList ?? [];
  const chosen = opened?.filteredDisease ?? (diseases.length === 1 ? diseases[0] : undefined);
  const isChosen = ({ id }: SurveyRow) => id === chosen?.id;
  return {
    ...common(opened, undefined),
    homeSurveyDiseaseList: [...diseases.filter(isChosen), ...diseases.filter((row) => !isChosen(row))].map(
      (row) => ({
        ...row,
        isSelected: false,
        isKnowMore: false,
        homeSurveyFollowUpList: row.homeSurveyFollowUpList ?? [],
        editFollowUpData: isChosen(row) ? [firstDraft(row)] : [],
      }),
    ),
    diarrheaCampaignList: opened?.diarrheaCampaignList,
    isDiarrhoeaCamp: false,
  };
}

/** A new campaign visit is made out to the head of the family. */
export const startOfCampaign = (opened?: Survey, head?: Member): Survey => ({
  ...common(opened, head),
  diarrheaCampaignList: opened
    ? (opened.diarrheaCampaignList ?? []).map((child) => ({ ...child, isDiarrhoeaCamp: true }))
    : [newChild()],
  isDiarrhoeaCamp: true,
});
