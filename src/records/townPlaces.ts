// The places of a town that several features offer. Only the server knows them.
import { api, fieldsOf } from '@/server/api';

import { acting, userQuery } from './acting';
import { asItems, dataFrom, defineQuestion, itemsFrom } from './questions';

const own = { own: true };

export type Facility = 'uchc' | 'uphc';

/** The health centres of one kind in a block. */
export const getuchcuphcbyblockid = defineQuestion(async (blockId: number | string, facility: Facility) => {
  const reply = await api.user.getuchcuphcbyblockid(userQuery(), blockId);
  const found = await dataFrom<Partial<Record<Facility, object[] | null>>>(reply);
  return asItems((fieldsOf(reply).returnCode === 1 && found?.[facility]) || [], `${facility}Name`);
}, own);

/** The kinds of facilitation centre. */
export const getByBlockTypeULB = defineQuestion(
  () =>
    itemsFrom(api.master.getByBlockTypeULB(userQuery(), Number(acting().user?.blockTypeId)), 'hierarchyName'),
  own,
);

/** The wards of the user's block. */
export const getUrbanWards = defineQuestion(
  () => itemsFrom(api.user.getUrbanWardsByBlockId(userQuery(), acting().user?.blockId ?? 0), 'wardName'),
  own,
);
