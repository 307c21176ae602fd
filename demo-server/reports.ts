import { day, done, Reply, type Answer, type Call } from './calls';
import { periodOf, show } from './kinds';
import { approvalStates, financialYearOf, incentiveRate, months, quarters, yearId } from './lists';
import { reporters } from './people';
import { decideEntry, recordById, recordsOf } from './records';
import { userOf, workersOf } from './rights';
import { list, type Fields, type Row, type Value } from './store';

const thisMonth = () => new Date().getMonth() + 1;
const thisYear = () => new Date().getFullYear();
const same = (one: Value, other: Value) => Number(one) === Number(other);

/** The months of a financial year that have begun, the ones still open for a report of this kind. */
function openMonths(call: Call, key: 'hbnc' | 'hbyc'): Fields[] {
  const { yearId: fnYearId, id } = call.body;
  const taken = recordsOf(call.store, key, userOf(call, call.query.userCode)).filter(
    (report) => same(report.fnYearId, fnYearId) && !same(report.id, id),
  );
  return begun(Number(fnYearId)).filter((month) => !taken.some((report) => same(report.monthId, month.id)));
}

const begun = (fnYearId: number): Fields[] => {
  const current = yearId(financialYearOf(new Date()));
  if (fnYearId > current) return [];
  // Financial years begin in April.
  const place = (month: number) => (month + 8) % 12;
  const year = months.toSorted((one, other) => place(Number(one.id)) - place(Number(other.id)));
  return fnYearId < current ? year : year.slice(0, place(thisMonth()) + 1);
};

const inMonth = (call: Call, key: 'apr' | 'mpr', user: Row): Row[] => {
  const { monthId, year } = call.body;
  return recordsOf(call.store, key, user).filter(
    (record) =>
      (!Number(monthId) || same(record.monthId, monthId)) && (!Number(year) || same(record.year, year)),
  );
};

/** A report as a page that the phone's browser can open. */
const page = (call: Call, title: string, record: Fields): Fields => {
  const escape = (value: Value) => String(value).replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`);
  const rows = Object.entries(record)
    .filter(([, value]) => value !== null && value !== undefined && typeof value !== 'object')
    .map(([field, value]) => `<tr><th>${escape(field)}</th><td>${escape(value)}</td></tr>`);
  const html = `<!doctype html><meta charset="utf-8"><title>${title}</title><h1>${title}</h1><table>${rows.join('')}</table>`;
  return { downloadPath: call.origin + call.saveFile(Buffer.from(html), 'html') };
};
const reportPage =
  (key: 'apr' | 'mpr' | 'ndd', title: string): Answer =>
  (call) =>
    page(call, title, show(key, recordById(call, key, call.id), call));

/** The months of a financial year with the state of the user's anaemia report in each. */
const ambMonths =
  (yearsBack: number): Answer =>
  (call) => {
    const user = userOf(call, call.query.userCode);
    const year = financialYearOf(new Date()) - yearsBack;
    const reports = recordsOf(call.store, 'amb', user).filter((report) =>
      same(report.fnYearId, yearId(year)),
    );
    return quarters(year).flatMap((quarter, index) =>
      months.slice(((index + 1) % 4) * 3, ((index + 1) % 4) * 3 + 3).map((month) => {
        const calendarYear = Number(month.id) < 4 ? year + 1 : year;
        const report = reports.find((one) => same(one.monthId, month.id));
        const state = approvalStates.find((one) => report && one.id === report.approvedLevelId);
        const two = String(month.id).padStart(2, '0');
        return {
          ...quarter,
          // The phone keeps the months of several users in one table.
          id: user.id * 10_000 + yearId(year) * 100 + Number(month.id),
          monthId: month.id,
          monthName: month.monthName,
          monthNameHn: month.monthNameHn,
          year: calendarYear,
          startDate: `${calendarYear}-${two}-01`,
          endDate: `${calendarYear}-${two}-${new Date(calendarYear, Number(month.id), 0).getDate()}`,
          type: yearsBack === 0 ? 'current' : 'previous',
          isActive: calendarYear === thisYear() && same(month.id, thisMonth()),
          ifaId: report?.id ?? null,
          statusId: report?.statusId ?? null,
          approvedLevelId: report?.approvedLevelId ?? null,
          approvalLevel: state?.approvalState ?? null,
          approvalState: state?.approvalState ?? null,
          approvalStateHn: state?.approvalStateHn ?? null,
        };
      }),
    );
  };

/** Claims with the amounts per incentive; registrations of single incentives are the other shape of this kind. */
const claimsOf = (call: Call, user: Row): Row[] =>
  recordsOf(call.store, 'incentive', user).filter((record) => {
    const { fnYearId, monthId } = call.body;
    return (
      list(record.incentiveDetails).length > 0 &&
      (!fnYearId || same(record.fnYearId, fnYearId)) &&
      (!monthId || same(record.monthId, monthId))
    );
  });

export const reportAnswers: Record<string, Answer> = {
  getMonthsByYear: ({ body }) => begun(Number(body.fnYearId)),
  getValidMonths: (call) => openMonths(call, 'hbnc'),
  getHbycmonths: (call) => openMonths(call, 'hbyc'),

  // Monthly reports and work plans
  getMonthsByUserCode: (call) => {
    const year = Number(call.id) > 1000 ? Number(call.id) : Number(call.id) + 2020;
    const reports = recordsOf(call.store, 'mpr', userOf(call, call.query.userCode));
    return months.filter((month) =>
      reports.some((one) => same(one.year, year) && same(one.monthId, month.id)),
    );
  },
  getMprDataBymonthyear: (call) =>
    inMonth(call, 'mpr', userOf(call, call.query.userCode)).map((one) => show('mpr', one, call)),
  getAprListByIdMonth: (call) => {
    const data = inMonth(call, 'apr', userOf(call, call.query.userCode)).map((one) => show('apr', one, call));
    return new Reply({ status: 'OK', message: 'Success', data, count: data.length });
  },
  getAprMonthData: (call) => {
    const plans = recordsOf(call.store, 'apr', userOf(call, call.query.userCode));
    const next = [thisMonth(), (thisMonth() % 12) + 1];
    return months.filter((month) => {
      const year = thisYear() + (thisMonth() === 12 && month.id === 1 ? 1 : 0);
      const isPlanned = plans.some((plan) => same(plan.monthId, month.id) && same(plan.year, year));
      return next.includes(Number(month.id)) && !isPlanned;
    });
  },
  getUserListApr: (call) =>
    reporters(call)
      .filter((user) => !call.body.roleId || same(user.roleId, call.body.roleId))
      .filter((user) => inMonth(call, 'apr', user).length > 0)
      .map(({ id, name, userCode }) => ({ id, name, userCode })),
  getSupportTeamAprData: (call) => {
    const wanted = Array.isArray(call.body.userIds) ? call.body.userIds.map(Number) : [];
    return reporters(call)
      .filter((user) => wanted.includes(user.id))
      .flatMap((user) => inMonth(call, 'apr', user))
      .map((plan) => show('apr', plan, call));
  },
  getKorvelListByLocation: (call) => {
    const modes = Array.isArray(call.body.modes) ? call.body.modes.map(Number) : [];
    const all = (key: 'apr' | 'mpr') =>
      workersOf(call.store, call.user)
        .flatMap((worker) => recordsOf(call.store, key, worker))
        .map((one) => show(key, one, call));
    return {
      ...(modes.includes(23) ? { MPR: all('mpr') } : {}),
      ...(modes.includes(22) ? { APR: all('apr') } : {}),
    };
  },
  getMprReportData: reportPage('mpr', 'Monthly progress report'),
  getAprReportData: reportPage('apr', 'Advance work plan'),
  getNDDJasperReport: reportPage('ndd', 'National deworming day'),

  /** Decides many entries at once; answers with those that changed. */
  sendBulkApproval: (call) => {
    const data = list(call.body.serviceDeatilsList).flatMap((item) => decideOpen(call, item.id, item));
    return done('Records updated successfully', 'रिकॉर्ड पर फ़ैसला दर्ज हुआ', data);
  },
  saveMprAdditionalWork: (call) => {
    const ids = Array.isArray(call.body.ids) ? call.body.ids : [];
    return done(
      'Records updated successfully',
      'रिकॉर्ड पर फ़ैसला दर्ज हुआ',
      ids.flatMap((id) => decideOpen(call, id, call.body)),
    );
  },

  // Incentive claims
  getAllIncentiveList: (call) =>
    claimsOf(call, userOf(call, call.query.userCode)).map((claim) => show('incentive', claim, call)),
  getIncentivaData: (call) =>
    claimsOf(call, userOf(call, call.query.userCode)).map((claim) => show('incentive', claim, call)),
  getIncentiveProjection: (call) => {
    const user = userOf(call, call.query.userCode);
    const count = (key: 'pregnantWoman' | 'delivery' | 'homeVisit' | 'childVaccination') =>
      recordsOf(call.store, key, user).filter((record) => {
        const period = periodOf(record);
        return same(period.fnYearId, call.body.fnYearId) && same(period.monthId, call.body.monthId);
      }).length;
    return [count('pregnantWoman'), count('delivery'), count('homeVisit'), count('childVaccination')].map(
      (sysCount, index) => {
        return { masterIncentivesId: index + 1, sysCount, sysAmount: sysCount * incentiveRate(index + 1) };
      },
    );
  },

  // Reports of single programmes
  getAMBCurrentQuarters: ambMonths(0),
  getAMBPreviousQuarters: ambMonths(1),
  getMaaDataByFnYearAndQuarter: (call) =>
    recordsOf(call.store, 'maa', userOf(call, call.query.userCode))
      .filter((one) => same(one.fnYearId, call.body.fnYearId) && same(one.quarterId, call.body.quarterId))
      .map((one) => show('maa', one, call)),
  getPregWomanCount: (call) => ({
    count: recordsOf(call.store, 'pregnantWoman', userOf(call, call.query.userCode)).length,
  }),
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
};

/** Decides an entry wherever it stands; one that is decided already is passed over. */
function decideOpen(call: Call, id: Value, request: Fields): Fields[] {
  const plan = decideEntry(call, 'apr', id, request);
  const report = plan ? undefined : decideEntry(call, 'mpr', id, request);
  return [...(plan ? [show('apr', plan, call)] : []), ...(report ? [show('mpr', report, call)] : [])];
}
