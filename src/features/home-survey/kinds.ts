import { t, text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { ApprovalLevel, remarkOf, RecordStatus, RoleId } from '@/records/chain';
import { laidOver } from '@/records/corrections';
import { defineKind, insertedOrUpdated, type AnyRecord, type RecordKind } from '@/records/kinds';
import { listFrom } from '@/records/queries';
import { readRecord, sameFields } from '@/records/rows';
import { api, fieldsOf, isOk, isRefused, isUnanswered, listOf, withList, type ApiReply } from '@/server/api';
import { isLongSince } from '@/server/client';
import * as names from '@/store/names';
import { comparedRows, standInKeyOf } from '@/store/road';

import { family } from '../families/family';

import {
  afterNewestFollowUps,
  campaignBody,
  childrenOf,
  followUpBody,
  hasEnteredFollowUp,
  pick,
  sharedKeys,
  surveyBody,
} from './bodies';
import { detailsOf, type Member } from './member';
import { familyMemberMode, homeSurveyMode } from './modes';
import { isCampaign, type Survey } from './record';

/** Only fully approved families are surveyed. */
export const isApprovedFamily = (one: { approvedLevelId?: unknown; statusId?: unknown }): boolean =>
  Number(one.approvedLevelId) === ApprovalLevel.FullyApproved &&
  Number(one.statusId) === RecordStatus.Approved;

declare module '@/server/requests' {
  interface Bodies {
    saveFamilyMemberReg: Partial<Member>;
    saveHomeSurveyReg: Partial<Survey>;
  }
}

/**
 * A member with her details. Where the line breaks at once for hers, they are requested once more: else a large family
 * would hardly ever come whole, and what waits for it would not go.
 */
async function wholeOf(member: Member): ReturnType<typeof detailsOf> {
  const startedAt = Date.now();
  const found = await detailsOf(member);
  const isCut = !!found.failure && isUnanswered(found.failure) && !isLongSince(startedAt);
  return isCut ? detailsOf(member) : found;
}

/**
 * The members of a family. The list tells too little of those whose correction waits: they come whole, or it would wipe
 * out what the phone has not known.
 */
async function membersOf({ userCode }: { userCode: string }, familyMbrId: number): Promise<ApiReply> {
  const reply = withList(await api.user.getFamilyMembersById(familyMbrId));
  if (!isOk(reply)) return reply;
  const rows = await comparedRows(familyMember, userCode);
  const records = rows.map(({ json }) => (readRecord(json) ?? {}) as Partial<Member>);
  // One whose number the phone does not know may be any of them: both her names may have been put right since.
  const isCompared = ({ id }: Member) =>
    records.some((one) => sameId(one.id || id, id) && (!!one.id || sameId(one.familyId, familyMbrId)));
  const found = await Promise.all(
    listOf<Member>(reply).map(async (member): ReturnType<typeof detailsOf> =>
      member.id && isCompared(member) ? wholeOf(member) : { member },
    ),
  );
  // One whom the server refuses is not compared, and must not hold her family back.
  const failed = found.find(({ failure }) => failure && !isRefused(failure));
  const whole = found.filter(({ failure }) => !failure);
  return failed?.failure ?? { ...fieldsOf(reply), data: whole.map(({ member }) => member) };
}

/**
 * A head whom the server lists without a number, as his profile was never saved, is one, though two people have filled
 * it in: what she has left alone is as the other one has it.
 */
async function asOneHead(
  member: Member,
  look: () => Promise<readonly Member[] | undefined>,
  began: Partial<Member> = {},
): Promise<Member> {
  if (member.id || !member.isHof) return member;
  const head = (await look())?.find(
    ({ id, isHof, familyId }) => !!id && isHof && sameId(familyId, member.familyId),
  );
  if (!head) return member;
  const { body } = laidOver(familyMember, { opened: { ...began }, hers: { ...member }, newest: { ...head } });
  return { ...member, ...body, id: head.id };
}

export const familyMember: RecordKind<Member> = defineKind<Member>({
  title: text('Family members Registration'),
  entity: 'FamilyMembersData',
  mode: familyMemberMode,
  form: 'MemberScreen',
  save: api.user.saveFamilyMemberReg,
  list: membersOf,
  each: {
    kind: family,
    item: (one) => (isApprovedFamily(one) ? Number(one.familyMbrId) : undefined),
    column: 'familyId',
  },
  read: (reply, { familyMbrId }) =>
    listOf<Member>(reply).map((member, place) => {
      const familyId = member.familyId ?? Number(familyMbrId);
      return {
        ...member,
        familyId,
        // The server lists a member's name under another field than the one in which it takes it.
        name: member.name ?? member.beneficiaryName ?? null,
        ...(!member.id && { standInKey: standInKeyOf(Number(familyId), place) }),
      };
    }),
  rowColumns: (member) => ({
    ...sameFields('FamilyMembersData')(member as unknown as AnyRecord),
    id: member.standInKey ?? member.id,
    beneficiaryName: member.name,
    memberId: member.memberId ?? member.id,
  }),
  details: ({ id }) => api.user.getMemberDetailsById(Number(id)),
  wholeWhereWaiting: true,
  body: (values) => pick(values, [...sharedKeys, 'name', 'entry_date', 'updateCount']),
  fixed: ['requestLogId', 'entry_date', 'updateCount'],
  amongOthers: asOneHead,
  needs: [{ kind: family, link: 'familyId', takes: { familyId: 'familyMbrId' } }],
  identity: ['familyId', 'name', 'dob'],
  called: ({ name }) => name,
});

export const homeSurvey: RecordKind<Survey> = defineKind<Survey>({
  title: text('Home Survey Registration'),
  entity: 'HomeSurveyForm',
  listName: names.HOME_SURVEY,
  mode: homeSurveyMode,
  form: (survey) => (isCampaign(survey) ? 'ORSDiarrheaRegistrationScreen' : 'HomeSurveyEntryScreen'),
  save: api.user.saveHomeSurveyReg,
  list: api.user.getHomeSurveyListById,
  hersBy: { kind: family, field: 'familyId', as: 'familyMbrId' },
  body: surveyBody,
  fixed: ['requestLogId', 'homeSurveyFollowUpList'],
  echo: childrenOf,
  rows: { homeSurveyDiseaseList: 'id', diarrheaCampaignList: 'id' },
  together: [
    [
      ...['homeSurveyDiseaseList.diseaseTypeId', 'homeSurveyDiseaseList.diseaseId'],
      ...['homeSurveyDiseaseList.diseaseType', 'homeSurveyDiseaseList.diseaseName'],
      'homeSurveyDiseaseList.diseaseNameHn',
    ],
    [
      ...['homeSurveyDiseaseList.isServiceRec', 'homeSurveyDiseaseList.serviceRecDate'],
      'homeSurveyDiseaseList.serviceRecDtl',
    ],
    [
      ...['homeSurveyDiseaseList.isFacVisited', 'homeSurveyDiseaseList.facTypeId'],
      ...['homeSurveyDiseaseList.facSubtypeId', 'homeSurveyDiseaseList.facName'],
    ],
  ],
  // Each save of the survey adds a follow-up to every disease. One that she has entered herself has to arrive.
  workedOut: ['homeSurveyFollowUpList'],
  savedAs: (survey) => (hasEnteredFollowUp(survey) ? followedUp : homeSurvey),
  overNewest: afterNewestFollowUps,
  needs: [
    {
      kind: familyMember,
      link: 'memberId',
      takes: { memberId: 'id', familyMbrId: 'familyMbrId', familyId: 'familyId' },
      copies: { bnfName: 'name', aadharNo: 'aadharNo', mobNo: 'mobNo', genderId: 'genderId', dob: 'dob' },
    },
  ],
  // Whichever came last tells whether she is ill.
  numberedBy: 'memberId',
  identity: ['memberId', 'surveyDate'],
  sortOf: isCampaign,
  parts: ({ homeSurveyDiseaseList }) => homeSurveyDiseaseList?.map(({ diseaseId }) => diseaseId),
  called: ({ bnfName }) => bnfName,
  success: () => t('Record updated successfully'),
  keptMessage: insertedOrUpdated,
  decision: {
    keys: ({ familyMbrId }) => ({ hashCode: null, familyMbrId }),
    // The urban Korvel Sathi's approval is sent with the block supervisor's remark.
    remark: remarkOf(RoleId.KORVEL_SATHI_URBAN, 'BTT Approved'),
    notice: () => null,
  },
});

export const newSurvey = defineKind<Survey>({ ...homeSurvey, success: undefined });
export const followedUp = defineKind<Survey>({
  ...homeSurvey,
  workedOut: undefined,
  body: followUpBody,
  needsNetwork: () => true,
});
export const campaignVisit = defineKind<Survey>({
  ...homeSurvey,
  body: campaignBody,
  needsNetwork: () => true,
});

/** Lists the surveys of one member, and leaves those of the others as they are. */
export const surveysByMember = defineKind<Survey>({
  ...homeSurvey,
  list: (_, memberId) => api.user.getHomeSurveyByMemberId(memberId),
  partial: true,
});

/** A worker's surveys and campaign visits with their follow-ups, as the server has them now. */
export const surveysOnServer = ({ userCode }: { userCode: string }): Promise<Survey[]> =>
  listFrom<Survey>(api.master.getAllMasterFollowupSurvery({ userCode }));
