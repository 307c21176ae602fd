import { text } from '@/base/texts';
import { supervisorRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api } from '@/server/api';
import * as names from '@/store/names';

export const lockedUsers = defineKind<AnyRecord>({
  title: text('Locked users'),
  entity: 'LockedUsersByUserCode',
  listName: names.LOCKED_USERS_BY_USER_CODE,
  list: api.master.getLockedUsersByUserCode,
  roles: supervisorRoles,
  own: true,
});
