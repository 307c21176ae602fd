import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { nameOf, show } from '../kinds';
import { both, table } from '../lists';
import type { Stage } from '../seeding';
import { list, type Fields, type Row } from '../store';

import { member, membersOf, isVisible } from './shared';

const diseases = table(
  'diseaseTypeId diseaseType diseaseTypeHn',
  `3 | Malaria | मलेरिया
  3 | Tuberculosis | टीबी
  3 | Leprosy | कुष्ठ
  3 | High blood pressure | हाई बीपी
  3 | Sugar disease | शुगर की बीमारी
  1 | Mosquito nets handed out | मच्छरदानी बाँटी
  2 | Deworming | कृमि मुक्ति
  3 | Other | अन्य
  3 | Diarrhoea | दस्त`,
);

const lists = {
  getAllDiseasesTypes: diseases,
  getAllMasterDiseasesTypes: both('name', 'Activity | गतिविधि\nProgram | कार्यक्रम\nDisease | बीमारी'),
};

/** A row keeps the follow-ups that it has, whether the body repeats them or not. */
function withEarlier(row: Fields, previous?: Row): Fields {
  const before = row.id ? list(previous?.homeSurveyDiseaseList).find(({ id }) => id === row.id) : undefined;
  const added = list(row.homeSurveyFollowUpList).filter(({ id }) => !id);
  const all = [...list(before?.homeSurveyFollowUpList), ...added];
  return { ...row, homeSurveyFollowUpList: all, isCured: (all.at(-1) ?? row).isCured === true };
}

const daysAgo = (days: number) => day(-days).split('-').reverse().join('-');

export const homeSurveyDemo: DemoFeature = {
  lists,
  kinds: {
    familyMember: {
      save: 'saveFamilyMemberReg',
      needs: ['familyId'],
      refers: { familyId: ['family', 'familyMbrId'] },
      complete: ({ id, isHof, familyId }) => ({ familyMbrId: isHof ? familyId : 200000000 + id }),
      after({ isHof, familyId }, store) {
        const bare = store.all('familyMember').find((one) => one.hasNoProfile && one.familyId === familyId);
        if (isHof && bare) store.remove('familyMember', bare.id);
      },
      reply: () => null,
    },
    homeSurvey: {
      save: 'saveHomeSurveyReg',
      lists: ['getHomeSurveyListById', 'getAllMasterFollowupSurvery'],
      refers: { memberId: ['familyMember'] },
      merge: (body, previous) => ({
        homeSurveyDiseaseList: list(body.homeSurveyDiseaseList).map((row) => withEarlier(row, previous)),
      }),
      complete: (record, store) => ({
        homeSurveyDiseaseList: list(record.homeSurveyDiseaseList).map((row) => ({
          ...row,
          homeSurveyFollowUpList: list(row.homeSurveyFollowUpList).map((followUp) => ({
            ...followUp,
            id: followUp.id || store.nextId(),
            homeSurveyId: record.id,
            homeSurveyDiseaseId: row.id,
          })),
        })),
      }),
      show(record) {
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
    getFamilyMembersById: (call) =>
      membersOf(call, call.id).map((one) => {
        if (!one.hasNoProfile) return one;
        const { familyId, familyHeadName, villageId, wardId } = one;
        return { id: null, familyMbrId: null, isHof: true, familyId, familyHeadName, villageId, wardId };
      }),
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
  perWorker({ store, worker, put }) {
    const [family, bare] = store
      .all('family')
      .filter(({ userCode, approvedLevelId }) => userCode === worker.userCode && approvedLevelId === 8);
    const living = (home?: Row) =>
      store.all('familyMember').filter(({ familyId }) => familyId === home?.familyMbrId);
    const [head, wife] = living(family);
    if (!family || !head || !wife) return;
    const [bareHead] = living(bare);
    if (bareHead) store.put('familyMember', { ...bareHead, hasNoProfile: true });

    const { familyId, mobNo } = head;
    const name = `Rohit ${String(head.name).split(' ')[1]}`;
    const aadharNo = String(Number(head.aadharNo) + 22_000_000);
    const son = put('familyMember', {
      familyId,
      isHof: false,
      name,
      mobNo,
      aadharNo,
      genderId: 1,
      dob: day(-3300),
    });

    const about = (one: Row, days: number) => {
      const { id: memberId, name: bnfName, familyMbrId, isHof, genderId, dob } = one;
      const person = { memberId, bnfName, familyId, familyMbrId, isHof, genderId, dob };
      return { ...person, mobNo, aadharNo: one.aadharNo, surveyDate: day(-days) };
    };
    const noCare = { isServiceRec: false, serviceRecDate: null, isFacVisited: false, isCured: false };
    const care = { ...noCare, isFacVisited: true, facTypeId: 1, facSubtypeId: 2, isMalariaSlide: false };
    const survey = (one: Row, days: number, row: Fields, followUps: number[], stage?: Stage) => {
      const homeSurveyFollowUpList = followUps.map((ago, place) => ({
        ...care,
        followUpNum: place + 1,
        followupDate: daysAgo(ago),
      }));
      const homeSurveyDiseaseList = [{ ...noCare, ...row, homeSurveyFollowUpList }];
      put('homeSurvey', { ...about(one, days), isDiarrhoeaCamp: false, homeSurveyDiseaseList }, stage);
    };
    const treated = { isServiceRec: true, serviceRecDate: day(-40), serviceRecDtl: 'दवा शुरू हुई' };
    survey(head, 60, { diseaseTypeId: 1, diseaseId: 6 }, [50], 'approved');
    survey(wife, 40, { diseaseTypeId: 3, diseaseId: 2, ...treated }, [25, 10]);
    survey(son, 20, { diseaseTypeId: 2, diseaseId: 7 }, [5]);

    const child = { name: 'Arav', age: 2, genderId: 1, motherName: wife.name, isDiarrhoeaCamp: true };
    const diarrheaCampaignList = [{ ...child, isOrsMethodExp: true, isInfected: true, isReferred: false }];
    const visit = { isDiarrhoeaCamp: true, homeSurveyDiseaseList: [], diarrheaCampaignList };
    put('homeSurvey', { ...about(head, 45), ...visit }, 'approved');
    put('homeSurvey', { ...about(head, 30), ...visit }, 'rejected');
    put('homeSurvey', { ...about(head, 8), ...visit });
  },
};
