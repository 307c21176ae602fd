// A survey of one member on one day. A visit of the diarrhoea campaign is one, too, with children in place of diseases.
import { isBlank, type Id } from '@/base/values';
import type { ListedRecord } from '@/lists/declaration';

/** The number of the home survey's tile. */
export const HOME_SURVEY = 23;
/** Any other disease: its name is typed. */
export const OTHER_DISEASE = 8;
export const DIARRHOEA = 9;

/** What was done about a disease: asked in the survey, and again in each follow-up. */
export interface Care {
  isServiceRec?: boolean | null;
  serviceRecDate?: string | null;
  /** The day on which the calendar for a new follow-up's service date opens. */
  lastServiceDate?: string | null;
  serviceRecDtl?: string | null;
  isFacVisited?: boolean | null;
  facTypeId?: number | null;
  facSubtypeId?: Id;
  facName?: string | null;
  isCured?: boolean | null;
  isMalariaSlide?: boolean | null;
}

export interface FollowUp extends Care {
  id?: number;
  followUpNum?: number;
  homeSurveyDiseaseId?: number | null;
  homeSurveyId?: Id;
  followupDate?: string | null;
  remarks?: string | null;
}

/** A follow-up while it is typed. */
export interface FollowUpDraft extends Care {
  followupDate: string | null;
}

/** A disease, activity or programme that was found; or with `isDiarrhoeaCamp` a child of the campaign. */
export interface SurveyRow extends Care {
  id?: number;
  homeSurveyId?: number;
  diseaseTypeId?: number | null;
  diseaseId?: number | null;
  diseaseType?: string | null;
  diseaseName?: string | null;
  diseaseNameHn?: string | null;
  remarks?: string | null;
  isDiarrhoeaCamp?: boolean | null;
  name?: string | null;
  age?: number | string | null;
  genderId?: Id;
  isOrsMethodExp?: boolean;
  isInfected?: boolean;
  isReferred?: boolean;
  motherName?: string | null;
  isEditable?: boolean;
  isSelected?: boolean;
  isKnowMore?: boolean;
  homeSurveyFollowUpList?: readonly FollowUp[] | null;
  /** The follow-up that is being added, or none. It is never sent under this key. */
  editFollowUpData?: readonly FollowUpDraft[];
}

export interface Survey extends ListedRecord {
  surveyDate: string | null;
  /** The number of the member, which for a head is that of the family. */
  familyMbrId: Id;
  familyId?: Id;
  memberId: Id;
  bnfName: string | null;
  aadharNo: string | null;
  isHof: boolean;
  genderId: Id;
  dob: string | null;
  mobNo: string | number | null;
  requestTypeId?: number;
  requestLogId?: number;
  workingReasonOnbehalfOthers: string | null;
  homeSurveyDiseaseList: readonly SurveyRow[] | null;
  diarrheaCampaignList?: readonly SurveyRow[] | null;
  // Keys that no field shows. They go back as they came.
  facTypeId?: Id;
  facSubTypeId?: Id;
  facName?: string | null;
  isServiceRec?: boolean | null;
  serviceRecDate?: string | null;
  remarks?: string | null;
  // Keys that only the server's lists have.
  genderType?: string | null;
  genderTypeHn?: string | null;
  approvalState?: string | null;
  approvalStateHn?: string | null;
  name?: string | null;
  regNo?: Id;
  villageName?: string | null;
}

/** A survey that was opened at one of its diseases. */
export type OpenedDisease = Survey & { filteredDisease?: SurveyRow };

export const isCampaign = ({ isDiarrhoeaCamp }: { isDiarrhoeaCamp?: boolean | null }): boolean =>
  isDiarrhoeaCamp === true;

export const newRow = (): SurveyRow => ({
  id: 0,
  homeSurveyId: 0,
  diseaseTypeId: null,
  diseaseId: null,
  diseaseType: null,
  isServiceRec: false,
  serviceRecDate: null,
  serviceRecDtl: '',
  isFacVisited: false,
  facTypeId: null,
  facSubtypeId: null,
  facName: null,
  isCured: false,
  remarks: null,
  isMalariaSlide: false,
  isDiarrhoeaCamp: false,
  name: null,
  age: null,
  genderId: null,
  isOrsMethodExp: false,
  isInfected: false,
  isReferred: false,
  motherName: null,
  isEditable: false,
});

export const newChild = (): SurveyRow => ({ ...newRow(), isDiarrhoeaCamp: true });

export const isComplete = ({ name, age, genderId }: SurveyRow): boolean =>
  ![name, age, genderId].some(isBlank);

/** The children of whom something was entered. A mother's name that a child took over from a row does not count. */
export function enteredChildren(rows: readonly SurveyRow[], more: readonly SurveyRow[] = []): SurveyRow[] {
  const hasOwn = ({ name, age, genderId, isOrsMethodExp, isInfected, isReferred }: SurveyRow) =>
    ![name, age, genderId].every(isBlank) || isOrsMethodExp || isInfected || isReferred;
  const hasMother = ({ motherName }: SurveyRow) => !isBlank(motherName);
  const isTakenOver = (child: SurveyRow) => rows.some(({ motherName }) => motherName === child.motherName);
  return [
    ...rows.filter((child) => hasOwn(child) || hasMother(child)),
    ...more.filter((child) => hasOwn(child) || (hasMother(child) && !isTakenOver(child))),
  ];
}
