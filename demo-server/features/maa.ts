import type { DemoFeature } from '../feature';
import { listOf, monthOf, nameOf, show } from '../kinds';
import { recordsOf } from '../records';
import { userOf } from '../rights';

import { pastMonths, quarterOf, same } from './shared';

export const maaDemo: DemoFeature = {
  kinds: {
    maa: {
      save: 'saveMAAReg',
      lists: ['getMaaListById'],
      one: 'getMaaItemById',
      show(record) {
        return {
          ...nameOf(listOf('getMasterQuarterAll'), record.quarterId, 'quarterName', 'duration'),
          ...nameOf(listOf('getMasterSubjectsAll'), record.subjectId, 'subject', 'subjectHn'),
          programPlace: nameOf(listOf('getAllMaaMeetingPlaces'), record.meetingPlaceId, 'placeName')
            .placeName,
          meetingMonth: monthOf(record).monthName,
        };
      },
    },
  },
  answers: {
    getMaaDataByFnYearAndQuarter: (call) =>
      recordsOf(call.store, 'maa', userOf(call, call.query.userCode))
        .filter((one) => same(one.fnYearId, call.body.fnYearId) && same(one.quarterId, call.body.quarterId))
        .map((one) => show('maa', one, call)),
    getPregWomanCount: (call) => ({
      count: recordsOf(call.store, 'pregnantWoman', userOf(call, call.query.userCode)).length,
    }),
  },
  perWorker({ store, worker, put }) {
    const pwCount = recordsOf(store, 'pregnantWoman', worker).length;
    const [attended, lactating] = [Math.min(pwCount, 2), Math.min(pwCount, 1)];
    for (const [place, { stage, month, date }] of pastMonths().entries()) {
      const meeting = {
        fnYearId: month.fnYearId,
        quarterId: quarterOf(date),
        monthId: month.monthId,
        programDateTime: date.toISOString(),
        meetingPlaceId: place + 1,
        subjectId: place + 1,
        pwCount,
        totalMothersAttended: attended,
        pwLactatingAtt: lactating,
        pwLactatingPerc: attended && (lactating / attended) * 100,
        adlocentsGirls: 2,
        others: 1,
        totalParticipants: attended + 3,
        otherParticipantAttended: 'आंगनवाड़ी सेविका',
        remarks: null,
        isAnaemia: null,
        anaemia: null,
      };
      put('maa', meeting, stage);
    }
  },
};
