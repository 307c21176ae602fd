import { text } from '@/base/texts';
import { supervisorRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api, listOf } from '@/server/api';
import * as names from '@/store/names';

export const lockedUsers = defineKind<AnyRecord>({
  title: text('Locked users'),
  entity: 'LockedUsersByUserCode',
  listName: names.LOCKED_USERS_BY_USER_CODE,
  list: api.master.getLockedUsersByUserCode,
  // Stored rows come in the order of their ids: `place` keeps that of the server.
  read: (reply) => listOf(reply).map((user, place) => ({ ...user, place })),
  roles: supervisorRoles,
  own: true,
});
