import { day, readDate } from '../calls';
import type { DemoFeature } from '../feature';
import { listOf, nameOf, show } from '../kinds';
import { months } from '../lists';
import { recordsOf } from '../records';
import { userOf } from '../rights';

import { same } from './shared';

export const maaDemo: DemoFeature = {
  kinds: {
    maa: {
      save: 'saveMAAReg',
      lists: ['getMaaListById'],
      one: 'getMaaItemById',
      show(record) {
        const held = readDate(record.programDateTime);
        const place = nameOf(listOf('getAllMaaMeetingPlaces'), record.meetingPlaceId, 'placeName');
        return {
          ...nameOf(listOf('getMasterQuarterAll'), record.quarterId, 'quarterName', 'duration'),
          programPlace: record.meetingPlaceId === 5 ? record.otherMeetingPlace : place.placeName,
          meetingMonth: record.meetingMonth ?? (held && months[held.getMonth()]?.monthName),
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
  perWorker({ put, thisMonth }) {
    const today = new Date();
    const quarterId = Math.floor(((today.getMonth() + 9) % 12) / 3) + 1;
    const mothers = {
      totalMothersAttended: 6,
      pwLactatingAtt: 3,
      pwLactatingPerc: 50,
      adlocentsGirls: 2,
      others: 1,
    };
    const topic = { subject: 'Breastfeeding', subjectHn: 'स्तनपान', meetingPlaceId: 1, isAnaemia: false };
    const held = {
      programDateTime: new Date(`${day(-5)}T05:30:00Z`).toISOString(),
      totalParticipants: 9,
      pwCount: 8,
    };
    put('maa', { fnYearId: thisMonth.fnYearId, quarterId, ...topic, ...mothers, ...held });
  },
};
