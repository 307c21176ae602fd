import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { both, referenceLists } from '../lists';
import { recordsOf } from '../records';
import type { Fields } from '../store';

const groups = both('assessmentGrp', 'Mother and child | माँ और बच्चा\nCommunity | समुदाय');

export const assessmentDemo: DemoFeature = {
  kinds: {
    assessment: { save: 'saveAssessmentReg' },
  },
  answers: {
    getAllAssessmentGroup: () => groups,
    /** What the user reached in each group, from her own records. */
    getAssessmentPro: (call) => {
      const count = (key: 'homeVisit' | 'childVaccination' | 'delivery' | 'pla' | 'family') =>
        recordsOf(call.store, key, call.user).length;
      const achieved = [
        count('homeVisit'),
        count('childVaccination'),
        count('delivery'),
        count('pla'),
        count('family'),
      ];
      const types = referenceLists.getAllAssessment as Fields[];
      return groups.map((group) => {
        const own = types.filter((type) => type.assessmentGrpId === group.id);
        const entries = own.map((type): [string, Fields] => {
          const reached = achieved[Number(type.id) - 1] ?? 0;
          const score = Math.min(Number(type.maxScore), reached * 2);
          return [
            String(type.assessment),
            { masterAssessmentId: type.id, target: 10, achieved: reached, score },
          ];
        });
        return { groupId: group.id, ...Object.fromEntries(entries) };
      });
    },
  },
  perWorker({ put }) {
    put('assessment', { fromDate: day(-60), toDate: day(-30), totalScore: 24, assessmentDetailsList: [] });
  },
};
