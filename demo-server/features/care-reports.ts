import type { Call } from '../calls';
import type { DemoFeature } from '../feature';
import { both, financialYears } from '../lists';
import { recordsOf } from '../records';
import { userOf } from '../rights';
import { entering, reportMonth, userByCode, type Put, type Stage } from '../seeding';
import type { Fields } from '../store';

import { same, begun } from './shared';

const hbycQuestions = both(
  'quesName',
  `Children due for a visit | जिन बच्चों की भेंट होनी थी
  Children visited | जिन बच्चों की भेंट हुई
  Children breastfed | माँ का दूध पीने वाले बच्चे
  Children who began other food | ऊपर का खाना शुरू करने वाले बच्चे
  Children with iron syrup | आयरन सिरप पाने वाले बच्चे
  Families with ORS | ओआरएस रखने वाले परिवार
  Children fully immunised for their age | उम्र के सब टीके लगे बच्चे
  Children weighed | जिन बच्चों का वज़न लिया
  Underweight children | कम वज़न वाले बच्चे
  Severely underweight children | बहुत कम वज़न वाले बच्चे
  Children found with delayed development | विकास में देरी वाले मिले बच्चे
  Children referred for delayed development | विकास में देरी पर रेफ़र किए बच्चे
  Korvels who made these visits | ये भेंट करने वाली कोरवेल`,
);

const lists = {
  getHbycHbncFyear: financialYears,
  getAllHbycQuestions: hbycQuestions,
};

/** The begun months of a financial year that have no report of this kind yet. */
function openMonths(call: Call, key: 'hbnc' | 'hbyc'): Fields[] {
  const { yearId: fnYearId, id } = call.body;
  const taken = recordsOf(call.store, key, userOf(call, call.query.userCode)).filter(
    (report) => same(report.fnYearId, fnYearId) && !same(report.id, id),
  );
  return begun(Number(fnYearId))
    .filter((month) => !taken.some((report) => same(report.monthId, month.id)))
    .map(({ id: monthId, monthName, monthNameHn }) => ({ monthId, monthName, monthNameHn }));
}

const problems = {
  newborn: 1,
  lowBirth: 2,
  visibleBrt: 0,
  newbornBfeed: 1,
  sepsis: 0,
  sick: 1,
  pneumonia: 0,
  diarrohea: 0,
};

/** Enters both reports of a month, for somebody with this many workers. */
function putReports(put: Put, month: Fields, workers: number, stage?: Stage): void {
  const births = { stillBirthCount: 0, mdrCount: 0, newbornReported: 4, newbornHvHbnc: 3, sncuDischarge: 1 };
  const deaths = { death_0_42_days: 0, death_43_1_year: 0, death_1_5_year: 0 };
  const found = Object.entries(problems).flatMap(([name, count]) => [
    [`${name}Idfd`, count],
    [`${name}Rfrd`, Math.min(count, 1)],
  ]);
  const visits = { totalKorvel: workers, hvKorvel: workers };
  put('hbnc', { ...month, ...visits, ...births, ...deaths, ...Object.fromEntries(found) }, stage);

  const hbycDetailsList = [4, 3, 3, 2, 2, 3, 2, 3, 1, 0, 1, 1, 0].map((count, place) => {
    const quesId = place + 1;
    // The last question counts workers, not children.
    const mon3 = quesId === 13 ? workers : [3, 4, 8].includes(quesId) ? 0 : count;
    return { quesId, mon3, mon6: count, mon9: count, mon12: count, mon15: count, total: mon3 + 4 * count };
  });
  put('hbyc', { ...month, hbycDetailsList }, stage);
}

export const careReportsDemo: DemoFeature = {
  lists,
  kinds: {
    hbnc: {
      save: 'saveHbncReg',
      lists: ['getHbncListById'],
      needs: ['monthId'],
      once: ['fnYearId', 'monthId'],
    },
    hbyc: {
      save: 'saveHbycReg',
      lists: ['getHbycListById'],
      needs: ['monthId'],
      once: ['fnYearId', 'monthId'],
    },
  },
  answers: {
    getValidMonths: (call) => openMonths(call, 'hbnc'),
    getHbycmonths: (call) => openMonths(call, 'hbyc'),
  },
  perWorker: ({ put, lastMonth }) => putReports(put, lastMonth, 0),
  seed(store) {
    const today = new Date();
    const stages: Stage[] = ['new', 'rejectedByBlock', 'approved'];
    for (const userCode of ['51000001', '51000002', '53000001']) {
      const put = entering(store, userByCode(store, userCode));
      for (const [place, stage] of stages.entries()) {
        const month = new Date(today.getFullYear(), today.getMonth() - place - 1, 1);
        putReports(put, reportMonth(month), 2, stage);
      }
    }
  },
};
