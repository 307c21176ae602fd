import { RecordStatus, RoleId } from '@/records/chain';

import { day, readDate } from '../calls';
import type { DemoFeature } from '../feature';
import { show } from '../kinds';
import { financialYearOf, yearId } from '../lists';
import { anganwadis } from '../places';
import { recordsOf } from '../records';
import { userOf } from '../rights';
import type { Stage } from '../seeding';
import { list, type Fields } from '../store';
import { attach } from '../uploads';

import { pastMonths, thisMonth, same, reportPage } from './shared';

export const nddDemo: DemoFeature = {
  kinds: {
    ndd: {
      save: 'saveNDDForms',
      lists: ['getNDDList'],
      once: ['fnYearId', 'monthId'],
      complete({ anganwadiId, nddDetatils, nddDetails, anganWadiId, followUpDate }) {
        // The phone sends the children under a misspelt name, and reads them under the right one.
        const sent = nddDetatils ? list(nddDetatils) : list(nddDetails);
        const rows: Fields[] = sent.map(({ ageyear, isPrevDmMdGiven: _, ...row }) => ({
          ...row,
          ageYears: ageyear ?? row.ageYears,
        }));
        const followedUp = readDate(followUpDate);
        return {
          nddDetails: rows,
          nddDetatils: null,
          anganWadiId: anganwadiId ?? anganWadiId ?? null,
          followUpDate: followedUp ? `${day(0, followedUp.toISOString())}T00:00:00` : null,
          totalchild: rows.length,
          childwithwormmed: rows.filter((row) => row.dmMdGiven === 'Yes').length,
        };
      },
      show: ({ anmId, statusId }, store) => ({
        anmName: store.get('users', anmId)?.name,
        isApproval: statusId === RecordStatus.InChain,
      }),
    },
  },
  answers: {
    postNDDFilesUpload: attach,
    getNDDJasperReport: reportPage('ndd', 'National deworming day'),
    // The open session, and those that have ended.
    getMasterServiceAvlConfig: ({ id }) =>
      [new Date(), ...pastMonths().map(({ date }) => date)].map((date, place) => {
        const year = financialYearOf(date);
        const month = day(0, date.toISOString()).slice(0, 8);
        const last = new Date(date.getFullYear(), date.getMonth() + 1, 0).getDate();
        return {
          modeId: Number(id),
          isActive: place === 0,
          fnYearId: yearId(year),
          financialYear: `${year}-${String(year + 1).slice(2)}`,
          monthId: date.getMonth() + 1,
          fromDate: `${month}01`,
          toDate: `${month}${last}`,
        };
      }),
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
  perWorker({ store, worker, put, thisMonth: open, headOfFamily: { familyMbrId } }) {
    const anms = store.all('users').filter(({ roleId }) => roleId === RoleId.ANM);
    const anm = anms.find(({ clusterId }) => clusterId === worker.clusterId);
    const centre = anganwadis.find((one) =>
      same(one.villageId ?? one.wardId, worker.villageId || worker.wardId),
    );
    const parents = { familyMbrId, motherName: 'Kamla', fatherName: 'Ramesh', childSchoolAnganWadi: 'No' };
    const enter = (month: Fields, nddDate: string, stage: Stage) => {
      const nddDetatils = [
        { ...parents, childName: 'Sonu', ageyear: 7, dmMdGiven: 'Yes', nddDate },
        { ...parents, childName: 'Munni', ageyear: 12, dmMdGiven: 'No', nddDate: null },
      ];
      const where = { anganwadiId: centre?.id, anmId: anm?.id };
      put('ndd', { ...month, ...where, nddDate, nddDetatils, isSurveyClosed: false }, stage);
    };
    for (const { stage, month, date } of pastMonths().reverse())
      enter(month, day(0, date.toISOString()), stage);
    // The first worker has the open session still before her.
    if (worker.userCode !== '61000001') enter(open, `${day().slice(0, 8)}01`, 'new');
  },
};
