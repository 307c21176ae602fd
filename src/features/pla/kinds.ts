import { text } from '@/base/texts';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { dayOf } from '@/records/rows';
import { api } from '@/server/api';
import * as names from '@/store/names';

export const pla = defineKind<AnyRecord>({
  title: text('PLA Registration'),
  entity: 'PLA',
  listName: names.PLA_REGISTRATION_LIST,
  mode: 'pla',
  save: api.user.savePlaReg,
  list: api.user.getPlaListById,
  identity: ['meetingDate', 'villageId', 'wardId'],
  called: ({ meetingDate }) => dayOf(meetingDate),
});
