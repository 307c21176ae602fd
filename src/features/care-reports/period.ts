// The year and month of a report, and the checks with which both forms begin.
import { monthsBegun, placeInYear } from '@/base/dates';
import { text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import { alert, alertIfWrong, isEmpty } from '@/forms/check';
import type { Check, ChoiceField, CommonOptions } from '@/forms/declaration';
import { ofWorker } from '@/records/acting';
import type { RecordKind } from '@/records/kinds';
import { listRecords } from '@/records/lists';
import { asItems, defineQuery } from '@/records/queries';
import { yearOf } from '@/records/rows';
import { api, dataOf, isOk } from '@/server/api';
import { store } from '@/state';
import { pickList } from '@/state/pickLists';
import { keysOfRecord } from '@/store/road';

import { hbnc, hbyc } from './kinds';
import { requiredPlaces, type Report } from './report';

type Method = 'getValidMonths' | 'getHbycmonths';
type Choice = CommonOptions<Report, unknown> & ChoiceField<Report, unknown>;

/**
 * The months that have no report yet, also not one that waits on the phone. The open report's own stays, by the `key`
 * of its row. Where the server does not tell, those that have begun and have none on the phone.
 */
export const getValidMonthsByYear = defineQuery(
  async (method: Method, yearId: number, id: number, key?: number) => {
    const monthId = new Date().getMonth() + 1;
    const reply = await api.user[method](ofWorker(), { yearId, monthId, id });
    const open = isOk(reply) && dataOf<object[]>(reply);
    const all = pickList('monthsList', store.getState().master.monthsList);
    const begun = monthsBegun(yearOf({ fnYearId: yearId }, 'financialYearsListHbyc'));
    const months = Array.isArray(open)
      ? asItems(open, 'monthName', 'monthId')
      : all.filter((month) => placeInYear(month.id) < begun);

    const kind: RecordKind = method === 'getHbycmonths' ? hbyc : hbnc;
    const keys = key ? await keysOfRecord(kind, key) : [];
    const held = (await listRecords<Report>(kind)).filter(({ fnYearId }) => Number(fnYearId) === yearId);
    const own = held.find(({ rowKey }) => keys.includes(Number(rowKey)));
    const taken = held
      .filter((report) => report !== own && (!Array.isArray(open) || report.sync_status === 0))
      .map((report) => Number(report.monthId));
    const isOwn = (month: PickItem) => !!own && Number(month.id) === Number(own.monthId);
    const isOpen = (month: PickItem) => ![-1, ...taken].includes(Number(month.id));
    const offered = months.filter((month) => isOwn(month) || isOpen(month));
    return offered.some(isOwn) ? offered : [...all.filter(isOwn), ...offered];
  },
);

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
    query: ({ values: { fnYearId, id, rowKey }, mode }) =>
      method &&
      !isLocked &&
      (mode === 'new' || mode === 'edit') &&
      !!fnYearId &&
      getValidMonthsByYear(method, Number(fnYearId), Number(id), Number(rowKey ?? id)),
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
