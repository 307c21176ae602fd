import { text } from '@/base/texts';
import { RoleId, supervisorRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api } from '@/server/api';
import * as names from '@/store/names';

export const vhsnc = defineKind<AnyRecord>({
  title: text('VHSNC Profile Management'),
  entity: 'VhsncRegistration',
  listName: names.VHSNC_PROFILE_MANAGEMENT_LIST,
  mode: 'vhsnc',
  save: api.user.saveVhsncReg,
  list: api.user.getVhsncListById,
  anyStatus: true,
  identity: ['vhsncName'],
  called: ({ vhsncName }) => vhsncName,
  roles: [RoleId.KORVEL_URBAN, ...supervisorRoles],
});
