import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { show } from '../kinds';
import { financialYearOf, yearId } from '../lists';
import { recordsOf } from '../records';
import { userOf } from '../rights';
import { list, type Fields } from '../store';

import { thisMonth, thisYear, same, reportPage } from './shared';

export const nddDemo: DemoFeature = {
  kinds: {
    ndd: {
      save: 'saveNDDForms',
      lists: ['getNDDList'],
      once: ['fnYearId', 'monthId'],
      complete({ anganwadiId, nddDetatils, nddDetails, anganWadiId }) {
        // What the phone sends and what it reads are spelled differently.
        const sent = nddDetatils ? list(nddDetatils) : list(nddDetails);
        const rows: Fields[] = sent.map((row) => ({ ...row, ageYears: row.ageYears ?? row.ageyear }));
        return {
          nddDetails: rows,
          nddDetatils: null,
          anganWadiId: anganwadiId ?? anganWadiId,
          totalchild: rows.length,
          childwithwormmed: rows.filter((row) => row.dmMdGiven === true || row.dmMdGiven === 'Yes').length,
        };
      },
    },
  },
  answers: {
    getNDDJasperReport: reportPage('ndd', 'National deworming day'),
    getMasterServiceAvlConfig: ({ id }) => {
      const year = financialYearOf(new Date());
      const last = new Date(thisYear(), thisMonth(), 0).getDate();
      const session = { fnYearId: yearId(year), financialYear: `${year}-${String(year + 1).slice(2)}` };
      const month = day().slice(0, 8);
      const dates = { fromDate: `${month}01`, toDate: `${month}${last}` };
      return [{ modeId: Number(id), isActive: true, ...session, monthId: thisMonth(), ...dates }];
    },
    getNDDDataByFnYearAndMonth: (call) => {
      const fnYearId = call.body.fnYearId ?? yearId(financialYearOf(new Date()));
      const monthId = call.body.monthId ?? thisMonth();
      const records = recordsOf(call.store, 'ndd', userOf(call, call.query.userCode)).filter(
        (one) => same(one.fnYearId, fnYearId) && same(one.monthId, monthId),
      );
      if (records.length > 0) return records.map((one) => show('ndd', one, call));
      // Without a record the answer describes the session itself.
      const session = { id: 0, fnYearId, monthId, totalchild: 0, childwithwormmed: 0 };
      return { ...show('ndd', session, call), approvalState: null, approvalStateHn: null };
    },
  },
  perWorker({ put, lastMonth }) {
    const taken = {
      childName: 'Arav',
      ageyear: 2,
      dmMdGiven: true,
      motherName: 'Kamla',
      fatherName: 'Ramesh',
    };
    put('ndd', { ...lastMonth, nddDetatils: [taken], anganwadiId: 801, isSurveyClosed: false });
  },
};
