import type { DemoFeature } from '../feature';
import { monthOf, nameOf, show } from '../kinds';
import { both, financialYearOf, months, quarterNames, quarters } from '../lists';
import { recordsOf } from '../records';
import { userOf } from '../rights';
import type { Fields } from '../store';
import { attach } from '../uploads';

import { pastMonths, quarterOf, same } from './shared';

const monthsOfQuarter = (quarter: number): Fields[] => {
  const from = Number(quarterNames[quarter - 1]?.from ?? 1);
  return months.slice(from - 1, from + 2);
};

const lists = {
  getMasterQuarterAll: quarterNames,
  getCurrentQuarters: () => quarters(financialYearOf(new Date())),
  getPreviousQuarters: () => quarters(financialYearOf(new Date()) - 1),
  getMasterSubjectsAll: both(
    'subject',
    `Breastfeeding | स्तनपान
    Food during pregnancy | गर्भावस्था में खानपान
    Anaemia | खून की कमी
    Family planning | परिवार नियोजन`,
  ),
  getAllMaaMeetingPlaces: both(
    'placeName',
    `Anganwadi centre | आंगनवाड़ी केंद्र
    Health and wellness centre | हेल्थ एंड वेलनेस सेंटर
    Panchayat building | पंचायत भवन
    School | स्कूल
    Other | अन्य`,
  ),
};

export const maaDemo: DemoFeature = {
  listsByValue: {
    getMonthsByQuarterId: monthsOfQuarter,
  },
  lists,
  kinds: {
    maa: {
      save: 'saveMAAReg',
      lists: ['getMaaListById'],
      one: 'getMaaItemById',
      show(record) {
        return {
          ...nameOf(lists.getMasterQuarterAll, record.quarterId, 'quarterName', 'duration'),
          ...nameOf(lists.getMasterSubjectsAll, record.subjectId, 'subject', 'subjectHn'),
          programPlace: nameOf(lists.getAllMaaMeetingPlaces, record.meetingPlaceId, 'placeName').placeName,
          meetingMonth: monthOf(record).monthName,
        };
      },
    },
  },
  answers: {
    postMaaFilesUpload: attach,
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
