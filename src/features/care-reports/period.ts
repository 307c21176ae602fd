// The year and month of a report, and the checks with which both forms begin.
import { text } from '@/base/texts';
import { alert, alertIfWrong, isEmpty } from '@/forms/check';
import type { Check, ChoiceField, CommonOptions } from '@/forms/declaration';
import { workerQuery } from '@/records/acting';
import { monthsThatWait } from '@/records/lists';
import { asItems, defineQuestion } from '@/records/questions';
import { api, dataOf, isOk } from '@/server/api';
import { store } from '@/state';
import { pickList } from '@/state/pickLists';

import { hbnc, hbyc } from './kinds';
import { requiredPlaces, type Report } from './report';

type Method = 'getValidMonths' | 'getHbycmonths';
type Choice = CommonOptions<Report, unknown> & ChoiceField<Report, unknown>;

/** The months that have no report yet, also not one that waits on the phone. Where the server does not tell, all twelve: it refuses a second report. */
export const getValidMonthsByYear = defineQuestion(async (method: Method, yearId: number, id: number) => {
  const monthId = new Date().getMonth() + 1;
  const reply = await api.user[method](workerQuery(), { yearId, monthId, id });
  const open = isOk(reply) && dataOf<object[]>(reply);
  const months = Array.isArray(open)
    ? asItems(open, 'monthName', 'monthId')
    : pickList('monthsList', store.getState().master.monthsList);
  const waiting = await monthsThatWait(method === 'getHbycmonths' ? hbyc : hbnc, yearId);
  return months.filter((month) => ![-1, ...waiting].includes(Number(month.id)));
});

/** The choices of year and month. Without a `method` to ask for the open months, all twelve are offered. */
export const periodFields = (method?: Method, isLocked = false): Choice[] => [
  {
    kind: 'choice',
    name: 'fnYearId',
    label: text('Select Year'),
    placeholder: text('Select Year'),
    items: 'financialYearsListHbyc',
    required: text('Please select year'),
    clears: ['monthId'],
    lock: () => isLocked,
    half: true,
  },
  {
    kind: 'choice',
    name: 'monthId',
    label: text('Select Month'),
    placeholder: text('Select Month'),
    items: 'monthsList',
    asks: ({ values: { fnYearId, id }, mode }) =>
      method &&
      !isLocked &&
      (mode === 'new' || mode === 'edit') &&
      !!fnYearId &&
      getValidMonthsByYear(method, Number(fnYearId), Number(id)),
    required: text('Please select month'),
    lock: () => isLocked,
    half: true,
  },
];

export const placeAndPeriod: readonly Check<Report, unknown>[] = [
  ({ values }) =>
    requiredPlaces.some((name) => isEmpty(values[name])) && alert(text('Unable to submit contact admin')),
  alertIfWrong('fnYearId', 'monthId'),
];
