// The places of a town that several features offer. Only the server knows them.
import { api, fieldsOf } from '@/server/api';

import { acting, ofUser } from './acting';
import { asItems, dataFrom, defineQuery, itemsFrom } from './queries';

const own = { own: true };

export type Facility = 'uchc' | 'uphc';

/** The health centres of one kind in a block. */
export const getuchcuphcbyblockid = defineQuery(async (blockId: number | string, facility: Facility) => {
  const reply = await api.user.getuchcuphcbyblockid(ofUser(), blockId);
  const found = await dataFrom<Partial<Record<Facility, object[] | null>>>(reply);
  return asItems((fieldsOf(reply).returnCode === 1 && found?.[facility]) || [], `${facility}Name`);
}, own);

/** The kinds of facilitation centre. */
export const getByBlockTypeULB = defineQuery(
  () =>
    itemsFrom(api.master.getByBlockTypeULB(ofUser(), Number(acting().user?.blockTypeId)), 'hierarchyName'),
  own,
);

/** The wards of the user's block. */
export const getUrbanWards = defineQuery(
  () => itemsFrom(api.user.getUrbanWardsByBlockId(ofUser(), acting().user?.blockId ?? 0), 'wardName'),
  own,
);
