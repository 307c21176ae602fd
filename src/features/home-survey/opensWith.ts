import { listRecords } from '@/records/lists';
import type { OpensWith } from '@/routes';

import { family } from '../families/family';

import { familyMember, homeSurvey, isApprovedFamily } from './kinds';
import { keyOfMember } from './member';
import { isCampaign } from './record';

async function household() {
  const members = (await listRecords(familyMember)).filter(keyOfMember);
  const memberData = members.find(({ isHof }) => isHof);
  const families = (await listRecords(family)).filter(isApprovedFamily);
  const headData = families.find(({ familyMbrId }) => familyMbrId === memberData?.familyId) ?? families[0];
  return { memberData, headData };
}

export const opensWith: OpensWith = {
  KorvelHomeSurveyFormScreen: async () => ({ formData: (await household()).headData }),
  KorvelHomeSurveyListScreen: async () => {
    const { memberData, headData } = await household();
    return { memberId: memberData && keyOfMember(memberData), selectedMember: memberData, headData };
  },
  MemberScreen: async () => ({ headData: (await household()).headData, formType: 1 }),
  HomeSurveyEntryScreen: async () => ({ ...(await household()), formType: 1 }),
  FollowUpEnteryScreen: async () => ({
    memberData: (await listRecords(homeSurvey)).find((survey) => !isCampaign(survey)),
  }),
  ORSDiarrheaRegistrationScreen: async () => {
    const { memberData, headData } = await household();
    return { familyFormData: memberData, formList: headData };
  },
};
