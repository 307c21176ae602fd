// The lists that the server makes of the births. The kind of the births names them, so this file must not import it.
import { text } from '@/base/texts';
import { defineKind, type Each, type RecordKind } from '@/records/kinds';
import { sameFields } from '@/records/rows';
import { api, dataOf } from '@/server/api';

import type { Child, ChildDetail } from './children';

export const childList = defineKind<Child>({
  title: text('Children to visit'),
  entity: 'ChildList',
  list: api.user.getChildListById,
  rowColumns: (child) => ({ ...sameFields('ChildList')({ ...child }), id: child.childId }),
  late: 1,
});

export const eachChild: Each = { kind: childList, item: ({ childId }) => Number(childId), column: 'childId' };

export const childDetails = defineKind<ChildDetail>({
  title: text('Visits of each child'),
  entity: 'ChildListDetail',
  list: (query, childId) => api.user.getChildDetailById(query, { childId }),
  each: eachChild,
  requestedAs: 'user',
  read: (reply) => [dataOf<ChildDetail>(reply) ?? []].flat(),
  rowColumns: (child) => ({
    ...sameFields('ChildListDetail')({ ...child }),
    id: child.childId,
    hvDays: JSON.stringify(child.hvDays),
  }),
  late: 2,
});

/** The schedule of the child of one birth, whose id is the child's. */
export const detailsOfNewborn: RecordKind<ChildDetail> = {
  ...childDetails,
  each: { ...eachChild, column: 'id' },
};
