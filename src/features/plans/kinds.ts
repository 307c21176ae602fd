import { text } from '@/base/texts';
import { supervisorRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { monthOf } from '@/records/rows';
import { api } from '@/server/api';
import * as names from '@/store/names';

export const apr = defineKind<AnyRecord>({
  title: text('APR Registration Form'),
  entity: 'APR',
  listName: names.APR_LIST,
  mode: 'apr',
  save: api.user.saveAprReg,
  list: api.user.getAprListById,
  anyStatus: true,
  identity: ['monthId', 'year'],
  called: monthOf,
  roles: supervisorRoles,
});
