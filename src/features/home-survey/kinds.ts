import { text } from '@/base/texts';
import { ApprovalLevel, RecordStatus } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { sameFields } from '@/records/rows';
import { api, listOf } from '@/server/api';
import * as names from '@/store/names';

import { family } from '../families/family';

export const familyMember = defineKind<AnyRecord>({
  title: text('Family members Registration'),
  entity: 'FamilyMembersData',
  mode: 'familyMember',
  save: api.user.saveFamilyMemberReg,
  list: (_, familyMbrId) => api.user.getFamilyMembersById(familyMbrId),
  each: {
    kind: family,
    item: ({ approvedLevelId, statusId, familyMbrId }) =>
      Number(approvedLevelId) === ApprovalLevel.FullyApproved && Number(statusId) === RecordStatus.Approved
        ? Number(familyMbrId)
        : undefined,
    column: 'familyId',
  },
  // The server lists a member's name under another field than the one in which it takes it.
  read: (reply) =>
    listOf<AnyRecord>(reply).map((member) => ({ ...member, name: member.name ?? member.beneficiaryName })),
  columns: (member) => ({
    ...sameFields('FamilyMembersData')(member),
    beneficiaryName: member.name,
    memberId: member.memberId ?? member.id,
  }),
  needs: [{ kind: family, link: 'familyId', takes: { familyId: 'familyMbrId' } }],
  identity: ['familyId', 'name', 'dob'],
  called: ({ name }) => name,
});

export const homeSurvey = defineKind<AnyRecord>({
  title: text('Home Survey Registration'),
  entity: 'HomeSurveyForm',
  listName: names.HOME_SURVEY,
  mode: 'homeSurvey',
  save: api.user.saveHomeSurveyReg,
  list: api.user.getHomeSurveyListById,
  needs: [{ kind: familyMember, link: 'memberId', takes: { memberId: 'id' } }],
  identity: ['memberId', 'surveyDate'],
  called: ({ bnfName }) => bnfName,
});
