import { text } from '@/base/texts';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { dayOf, sameFields } from '@/records/rows';
import { api, dataOf } from '@/server/api';
import * as names from '@/store/names';

import { toBirth } from '../births-deaths/kinds';

export const homeVisit = defineKind<AnyRecord>({
  title: text('Home Visit Registration'),
  entity: 'HomeVisit',
  listName: names.HOME_VISIT,
  mode: 'homeVisit',
  save: api.user.saveHomeVisit,
  list: api.user.getHomeVisitListById,
  columns: ({ childId }) => ({ childId }),
  needs: [toBirth],
  identity: ['childId', 'visitDays'],
  called: ({ visitDate }) => dayOf(visitDate),
});

export const childList = defineKind<AnyRecord>({
  title: text('Children to visit'),
  entity: 'ChildList',
  list: api.user.getChildListById,
  columns: (child) => ({ ...sameFields('ChildList')(child), id: child.childId }),
  late: 1,
});

export const childDetails = defineKind<AnyRecord>({
  title: text('Visits of each child'),
  entity: 'ChildListDetail',
  list: (query, childId) => api.user.getChildDetailById(query, { childId }),
  each: { kind: childList, item: ({ childId }) => Number(childId), column: 'childId' },
  read: (reply) => [dataOf<AnyRecord>(reply) ?? {}],
  columns: (child) => ({
    ...sameFields('ChildListDetail')(child),
    id: child.childId,
    hvDays: JSON.stringify(child.hvDays),
  }),
  late: 2,
});
