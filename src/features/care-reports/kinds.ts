import { text } from '@/base/texts';
import { korvelSathiRoles, workerRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { monthOf } from '@/records/rows';
import { api } from '@/server/api';
import * as names from '@/store/names';

export const hbnc = defineKind<AnyRecord>({
  title: text('HBNC Registration'),
  entity: 'HBNC',
  listName: names.HOME_BASED_LIST,
  mode: 'hbnc',
  save: api.user.saveHbncReg,
  list: api.user.getHbncListById,
  identity: ['monthId', 'fnYearId'],
  called: monthOf,
  countedFor: korvelSathiRoles,
  roles: workerRoles,
});

export const hbyc = defineKind<AnyRecord>({
  title: text('HBYC Registration'),
  entity: 'HBYC',
  listName: names.Home_Based_Child_List,
  mode: 'hbyc',
  save: api.user.saveHbycReg,
  list: api.user.getHbycListById,
  columns: ({ monthId, fnYearId }) => ({ monthId: monthId ?? 0, fnYearId: fnYearId ?? 0 }),
  identity: ['monthId', 'fnYearId'],
  called: monthOf,
  countedFor: korvelSathiRoles,
});
