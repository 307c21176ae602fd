import type { Call } from '../calls';
import type { DemoFeature } from '../feature';
import { recordsOf } from '../records';
import { userOf } from '../rights';
import type { Fields } from '../store';

import { same, begun } from './shared';

/** The months of a financial year that have begun, the ones still open for a report of this kind. */
function openMonths(call: Call, key: 'hbnc' | 'hbyc'): Fields[] {
  const { yearId: fnYearId, id } = call.body;
  const taken = recordsOf(call.store, key, userOf(call, call.query.userCode)).filter(
    (report) => same(report.fnYearId, fnYearId) && !same(report.id, id),
  );
  return begun(Number(fnYearId)).filter((month) => !taken.some((report) => same(report.monthId, month.id)));
}

export const careReportsDemo: DemoFeature = {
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
  perWorker({ put, lastMonth }) {
    const births = { stillBirthCount: 0, mdrCount: 0, newbornReported: 2, newbornHvHbnc: 1 };
    put('hbnc', { ...lastMonth, totalKorvel: 1, hvKorvel: 1, ...births });
    const ages = { mon3: 1, mon6: 1, mon9: 0, mon12: 1, mon15: 0, total: 3 };
    const hbycDetailsList = Array.from({ length: 13 }, (_, index) => ({ quesId: index + 1, ...ages }));
    put('hbyc', { ...lastMonth, hbycDetailsList });
  },
};
