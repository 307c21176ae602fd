import { ApprovalLevel } from '@/records/chain';

import { day, readDate } from '../calls';
import type { DemoFeature } from '../feature';
import { both, table } from '../lists';
import { recordsOf } from '../records';
import type { Fields, Value } from '../store';

import { isStockEntry } from './stock';

const lists = {
  getAllAssessment: table(
    'assessment maxScore assessmentGrpId',
    `Newborns visited at home | 2 | 1
    Children fully immunised | 2 | 1
    Deliveries in a health centre | 2 | 1
    Meetings held | 2 | 2
    Families surveyed | 2 | 2`,
  ),
};

const groups = both('assessmentGrp', 'Mother and child | माँ और बच्चा\nCommunity | समुदाय');

const TARGET = 10;
/** The kind of record that each question counts, in the order of the questions. */
const counted = ['homeVisit', 'childVaccination', 'delivery', 'pla', 'family'] as const;

const dayOf = (value: Value) => day(0, readDate(value)?.toISOString());

export const assessmentDemo: DemoFeature = {
  lists,
  kinds: {
    assessment: {
      save: 'saveAssessmentReg',
      needs: ['fromDate', 'toDate'],
      // An assessment goes to the Korvel Sathi first, though her approval hub has no row for it.
      complete: () => ({ approvedLevelId: ApprovalLevel.PendingKorvelSathi }),
    },
  },
  answers: {
    getAllAssessmentGroup: () => groups,
    /** What the user reached in each group, from her own records of those days. */
    getAssessmentPro({ store, user, body }) {
      const isInRange = (record: Fields) => {
        const date = dayOf(record.visitDate ?? record.deliveryDate ?? record.meetingDate ?? record.createdOn);
        return date >= dayOf(body.fromDate) && date <= dayOf(body.toDate);
      };
      const figures = counted.map(
        (key) => recordsOf(store, key, user).filter((one) => isInRange(one) && !isStockEntry(one)).length,
      );
      const types = lists.getAllAssessment;
      return groups.map((group) => {
        const own = types.filter((type) => type.assessmentGrpId === group.id);
        const entries = own.map((type): [string, Fields] => {
          const achieved = figures[Number(type.id) - 1] ?? 0;
          const score = achieved === TARGET ? 2 : (achieved * Number(type.maxScore)) / TARGET;
          return [String(type.assessment), { masterAssessmentId: type.id, target: TARGET, achieved, score }];
        });
        return { groupId: group.id, ...Object.fromEntries(entries) };
      });
    },
  },
};
