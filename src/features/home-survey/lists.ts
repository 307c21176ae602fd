import { DateHelper } from '@/base/dates';
import { t, text, type Language } from '@/base/texts';
import {
  action,
  alreadyApproved,
  approvalStatus,
  approvedLevel,
  askToChange,
  isAt,
  levelOrRemark,
  partlyApproved,
  rejectedInChain,
  rejectionMark,
  rejectReason,
  workersAndSathis,
} from '@/lists/chain';
import type { Column, ListDeclaration, Tab, Tap } from '@/lists/declaration';
import { ApprovalLevel, isPendingFor, isRejected, isWorker, RoleId } from '@/records/chain';
import { placeName } from '@/records/places';
import { byKey } from '@/store/road';

import type { Family } from '../families/family';

import { diseaseOf, genderOf } from './labels';
import { keyOfMember, nameOfMember, type Member } from './member';
import { isCampaign, type Survey, type SurveyRow } from './record';

const button = (icon: 'edit' | 'eye' | 'plus-circle', tooltip: string, title = action.title) => ({
  ...action,
  title,
  icon: () => icon,
  tooltip,
  show: undefined,
});
const followUp = text('Follow-up');

export const homeOf = (family: Family, language: Language): string =>
  placeName(family, Number(family.locationTypeId) === 2 ? 'ward' : 'village', language);

const headMember: Column<Family> = { title: text('Head Member'), value: 'name', width: 0.3 };

const familyTable = (
  title: string,
  places: readonly Column<Family>[],
  tooltip: string,
): ListDeclaration<Family> => ({
  title,
  look: 'table',
  columns: [
    headMember,
    { title: text('Family ID'), value: 'familyMbrId', width: 0.24 },
    ...places,
    { title: text('Total Members'), value: 'totalMbrCounts', width: 0.25 },
    { ...levelOrRemark, show: undefined, width: 0.3 },
    button('edit', tooltip),
  ],
  taps: [{ open: 'edit' }],
});

const namedFamilies = familyTable(
  text('Home Survey'),
  [text('Village Name'), text('Ward')].map((title, place) => ({
    title,
    value: (family, { language }) =>
      homeOf(family, language) || (Number(family.locationTypeId) === 2 ? t('NA') : ''),
    show: ({ urban }) => urban === (place === 1),
    width: 0.26,
  })),
  text('Update Member'),
);

const namelessFamilies: ListDeclaration<Family> = {
  ...namedFamilies,
  columns: namedFamilies.columns.map((one) => (one === headMember ? { ...one, value: () => '' } : one)),
};

/** Opened under the number of some other tiles, the table leaves the head's name out. */
export const surveyFamilies = (formId?: number): ListDeclaration<Family> =>
  [5, 6, 12, 33].includes(Number(formId)) ? namelessFamilies : namedFamilies;

export const campaignFamilies = familyTable(
  text('ORS Diarrhea'),
  [
    {
      title: text('Ward/Village'),
      value: (family, { language }) => homeOf(family, language) || t('NA'),
      width: 0.28,
    },
  ],
  followUp,
);

const surveyDate: Column<{ surveyDate?: string | null }> = {
  title: text('Survey Date'),
  value: (record) => DateHelper.formatToOnlyDate(record.surveyDate) || t('NA'),
  width: 0.27,
};
const topic = text('Survey/Program');
const cured = text('Cured/Completed');

const name: Column<Survey> = { title: text('Name'), value: 'bnfName', width: 0.25, stays: true };

/** Members have a `familyMbrId` of their own: only the head's is that of the family. */
const familyOf = ({ familyId, familyMbrId }: Survey) => familyId || familyMbrId;

const person: readonly Column<Survey>[] = [
  {
    title: text('Gender'),
    value: ({ genderType, genderTypeHn }, { language }) =>
      (language === 'hi' && genderTypeHn) || genderType || t('NA'),
    width: 0.18,
  },
  { title: text('Head'), value: ({ isHof }) => !!isHof, width: 0.15 },
  // One person may have several surveys.
  { ...surveyDate, stays: true },
  { title: text('Family ID'), value: (survey) => familyOf(survey) || t('NA') },
];

const stateOf = ({ approvalState, approvalStateHn }: Survey, { language }: { language: Language }) =>
  language === 'hi' ? approvalStateHn : approvalState;

/** A survey, listed once for each of its disease rows. */
export type FollowUpRow = Survey & { filteredDisease: SurveyRow };

/** The surveys in the server's order, the rows of each last first. `queueOf` keeps what waits for that role. */
export const followUpRows = (surveys: readonly Survey[], queueOf?: number): FollowUpRow[] =>
  surveys
    .filter(({ isDiarrhoeaCamp }) => isDiarrhoeaCamp === false || isDiarrhoeaCamp === null)
    .filter((survey) => queueOf === undefined || isPendingFor(queueOf, 'homeSurvey', survey))
    .flatMap((survey) =>
      (survey.homeSurveyDiseaseList ?? [])
        .map((filteredDisease) => ({ ...survey, filteredDisease }))
        .reverse(),
    )
    // The rows of one survey share its id, so their place serves as the key.
    .map((row, place) => ({ ...row, rowKey: place }));

/** A follow-up cannot correct what its survey says of the disease. */
export const whereToCorrect = text(
  'To correct the survey itself, open the family under "Home Survey Family List" and press the name of the member.',
);

export const followUps: ListDeclaration<FollowUpRow> = {
  title: text('Home Survey'),
  look: 'table',
  columns: [
    {
      ...name,
      // The disease's own column lies out of sight on a phone, where the rows of one survey would look alike.
      value({ bnfName, filteredDisease }, { language }) {
        const disease = diseaseOf(filteredDisease, language);
        return [bnfName, disease && `(${disease})`].filter(Boolean).join('\n');
      },
      mark(survey, at) {
        const rejection = rejectionMark(survey, at);
        return rejection && `${rejection}\n${t(whereToCorrect)}`;
      },
      width: 0.3,
    },
    ...person,
    {
      title: topic,
      value: ({ filteredDisease }, at) => diseaseOf(filteredDisease, at.language) ?? t('NA'),
      width: 0.35,
    },
    { title: cured, value: ({ filteredDisease }) => filteredDisease.isCured === true, width: 0.38 },
    {
      title: approvalStatus.title,
      value: ({ approvedLevelId }, { levelText }) => (approvedLevelId ? levelText(approvedLevelId) : t('NA')),
    },
    button('plus-circle', followUp, followUp),
  ],
  tabs: [text('Activity'), text('Program'), text('Disease')].map((title, place) => ({
    title,
    keep: ({ filteredDisease }) => Number(filteredDisease.diseaseTypeId) === place + 1,
  })),
  taps: [
    alreadyApproved,
    {
      roles: workersAndSathis,
      levels: partlyApproved,
      say: (survey, at) => stateOf(survey, at) || at.levelText(survey.approvedLevelId),
    },
    { open: 'edit' },
  ],
};

// The question for each level from 2 on. Other lists name levels 3 to 5 in another order.
const givenBy = [
  text('Approval has already been given by Korvel Sathi. do you want to view the record?'),
  text('Approval has already been given by BAF. Do you want to view the record?'),
  text('Approval has already been given by DPC. Do you want to view the record?'),
  text('Approval has already been given by DAF. Do you want to view the record?'),
  text('Approval has already been given by STATE. Do you want to view the record?'),
  text('Approval has already been given by ANM/CHO. Do you want to view the record?'),
];

/** The taps on campaign visits. A member's list has other surveys, too: these open at any level. */
const campaignTaps: readonly Tap<Survey>[] = [
  {
    when: isCampaign,
    levels: [ApprovalLevel.FullyApproved],
    ask: text('Already Approved. Do you want to view the record?'),
    open: 'view',
  },
  ...givenBy.map((ask, place): Tap<Survey> => ({
    when: isCampaign,
    roles: workersAndSathis,
    levels: [place + 2],
    ask,
    open: 'view',
  })),
  askToChange,
  { open: 'edit' },
];

const isApproved = (survey: Survey) => isAt([ApprovalLevel.FullyApproved], survey);
const campaignTabs: readonly Tab<Survey>[] = [
  { title: text('Approved'), keep: isApproved, closed: true },
  { title: text('Pending'), keep: (visit) => !isApproved(visit), forApproval: true },
];

export const campaignVisits: ListDeclaration<Survey> = {
  title: text('ORS Diarrhea'),
  look: 'table',
  columns: [
    name,
    ...person,
    { title: topic, value: () => t('STOP Diarrhea Campaign'), width: 0.35 },
    { title: approvalStatus.title, value: (visit, at) => stateOf(visit, at) || '-', width: 0.3 },
    button('eye', followUp),
  ],
  tabs: campaignTabs,
  taps: campaignTaps,
};

/** What a survey was about: its diseases, or the campaign. */
const topicsOf = (survey: Survey, { language }: { language: Language }) =>
  isCampaign(survey)
    ? t('STOP Diarrhea Campaign')
    : (survey.homeSurveyDiseaseList ?? []).flatMap((row) => diseaseOf(row, language) ?? []).join(', ');

/** A line about the approval, left out while the survey is not sent. */
const onceSent = ({ value, ...line }: Column<Survey>): Column<Survey> => ({
  ...line,
  value: (survey, at) =>
    survey.sync_status !== 0 && typeof value === 'function' ? value(survey, at) : undefined,
});

export const surveyCards: ListDeclaration<Survey> = {
  title: text('Home Survey Details'),
  look: 'cards',
  columns: [
    surveyDate,
    { title: topic, value: topicsOf },
    { title: text('Family ID'), value: familyOf },
    // The surveyed person's name has one of two titles: only the head's own card may call her the head.
    { title: text('Head Member'), value: ({ isHof, bnfName }) => (isHof ? bnfName : undefined) },
    { title: text('Name'), value: ({ isHof, bnfName }) => (isHof ? undefined : bnfName) },
    onceSent(approvalStatus),
    {
      title: approvedLevel.title,
      value: (survey, { levelText }) =>
        isAt(rejectedInChain, survey) ? levelText(survey.approvedLevelId) : undefined,
      show: ({ role }) => role === RoleId.KORVEL_URBAN,
      warns: true,
    },
    { ...rejectReason, show: ({ role }) => isWorker(role) },
    onceSent({ ...levelOrRemark, show: undefined }),
  ],
  taps: campaignTaps,
  search: { anyCase: ['name', 'villageName'], asTyped: ['familyId', 'familyMbrId', 'aadharNo', 'regNo'] },
};

/** The surveys of one member, the oldest first: the server's ids rise, and the phone's keys come behind them. */
export const surveysOf = <One extends Survey>(surveys: readonly One[], memberKey?: number): One[] =>
  surveys
    .filter(({ memberId }) => Number(memberId) === memberKey)
    .sort((one, other) => byKey(Number(one.rowKey), Number(other.rowKey)));

type MemberRow = Member &
  Pick<SurveyRow, 'diseaseId'> & {
    /** Her latest survey was a visit of the campaign, which names no disease. */
    isOfCampaign?: boolean;
    /** A survey of hers that came back, to be corrected. */
    rejected?: Survey;
  };

/** A member with the day of her latest survey and its last row; without one, as the server listed her. */
export function withLatest(member: Member, surveys: readonly Survey[]): MemberRow {
  const hers = surveysOf(surveys, keyOfMember(member));
  const latest = hers.at(-1);
  const row = latest?.homeSurveyDiseaseList?.at(-1);
  const { diseaseId, diseaseName, diseaseNameHn, isCured } = row ?? {};
  return {
    ...member,
    ...(latest && { surveyDate: latest.surveyDate, isOfCampaign: isCampaign(latest) }),
    rejected: hers.findLast((survey) => survey.sync_status !== 0 && isRejected(survey)),
    ...(row && { diseaseId, diseaseName, diseaseNameHn, isCured }),
  };
}

export const memberTable = (press: (member: Member) => void): ListDeclaration<MemberRow> => ({
  title: text('Family Members List'),
  look: 'table',
  unnumbered: true,
  columns: [
    {
      title: text('Name'),
      value: (member) => nameOfMember(member) ?? '',
      press,
      mark({ rejected }, at) {
        const rejection = rejected && rejectionMark(rejected, at);
        if (!rejection) return undefined;
        const sort = t(isCampaign(rejected) ? 'STOP Diarrhea Campaign' : 'Home Survey');
        return `${sort} · ${DateHelper.formatToOnlyDate(rejected.surveyDate)}\n${rejection}`;
      },
      width: 0.26,
    },
    {
      title: text('Gender'),
      value: (member, { language }) => genderOf(member, language),
      width: 0.17,
    },
    { ...surveyDate, value: (member) => DateHelper.formatToOnlyDate(member.surveyDate) },
    {
      title: text('Disease'),
      value: (member, { language }) =>
        diseaseOf(member, language) || (member.isOfCampaign ? t('STOP Diarrhea Campaign') : ''),
      width: 0.29,
    },
    { title: cured, value: ({ isCured }) => isCured ?? '', width: 0.38 },
  ],
  taps: [],
});
