import { text } from '@/base/texts';
import { workerRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { dayOf } from '@/records/rows';
import { api } from '@/server/api';
import * as names from '@/store/names';

export const maa = defineKind<AnyRecord>({
  title: text('MAA Program'),
  entity: 'MAA',
  listName: names.MAA_LIST,
  mode: 'maa',
  save: api.user.saveMAAReg,
  list: api.user.getMaaListById,
  identity: ['programDateTime', 'meetingPlaceId'],
  called: ({ programDateTime }) => dayOf(programDateTime),
  roles: workerRoles,
});
