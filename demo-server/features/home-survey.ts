import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { listOf, nameOf, show } from '../kinds';
import { list } from '../store';

import { member, membersOf, isVisible } from './shared';

export const homeSurveyDemo: DemoFeature = {
  kinds: {
    familyMember: {
      save: 'saveFamilyMemberReg',
      needs: ['familyId'],
      refers: { familyId: ['family', 'familyMbrId'] },
      complete: ({ id }) => ({ familyMbrId: 200000000 + id }),
      reply: () => null,
    },
    homeSurvey: {
      save: 'saveHomeSurveyReg',
      lists: ['getHomeSurveyListById', 'getAllMasterFollowupSurvery'],
      refers: { memberId: ['familyMember'] },
      show(record) {
        const diseases = listOf('getAllDiseasesTypes');
        return {
          homeSurveyDiseaseList: list(record.homeSurveyDiseaseList).map((row) => {
            const { diseaseType, diseaseTypeHn } = nameOf(
              diseases,
              row.diseaseId,
              'diseaseType',
              'diseaseTypeHn',
            );
            const named =
              row.diseaseId === 8 ? {} : { diseaseName: diseaseType, diseaseNameHn: diseaseTypeHn };
            return { ...row, ...named, homeSurveyId: record.id };
          }),
          isCured: list(record.homeSurveyDiseaseList).every((row) => row.isCured === true),
        };
      },
    },
  },
  answers: {
    getFamilyMembersById: (call) => membersOf(call, call.id),
    getMemberDetailsById: (call) => {
      const one = call.store.get('familyMember', call.id);
      return one && isVisible(call, one) ? [member(call, one)] : [];
    },
    getHomeSurveyByMemberId: (call) =>
      call.store
        .all('homeSurvey')
        .filter((survey) => Number(survey.memberId) === Number(call.id) && isVisible(call, survey))
        .map((survey) => show('homeSurvey', survey, call)),
  },
  perWorker({ put, headOfFamily: person, headId }) {
    const illness = {
      diseaseTypeId: 3,
      diseaseId: 1,
      isCured: false,
      isServiceRec: true,
      serviceRecDate: day(-8),
    };
    const survey = { ...person, memberId: headId, surveyDate: day(-8) };
    put('homeSurvey', { ...survey, isDiarrhoeaCamp: false, homeSurveyDiseaseList: [illness] });
    const child = { name: 'Arav', age: 2, genderId: 1, isDiarrhoeaCamp: true };
    const diarrheaCampaignList = [{ ...child, isOrsMethodExp: true, isInfected: true, isReferred: false }];
    put('homeSurvey', { ...survey, isDiarrhoeaCamp: true, homeSurveyDiseaseList: [], diarrheaCampaignList });
  },
};
