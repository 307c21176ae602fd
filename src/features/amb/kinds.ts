import { text } from '@/base/texts';
import { workerRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api } from '@/server/api';
import * as names from '@/store/names';

export const ambCurrentYear = defineKind<AnyRecord>({
  title: text('Anaemia reports of this year'),
  entity: 'AMBCurrentDataList',
  listName: names.AMB_CURRENT_DATA_LIST,
  list: api.master.getAMBCurrentQuarters,
  roles: workerRoles,
});

export const ambPreviousYear = defineKind<AnyRecord>({
  title: text('Anaemia reports of last year'),
  entity: 'AMBPreviousDataList',
  listName: names.AMB_PREVIOUS_DATA_LIST,
  list: api.master.getAMBPreviousQuarters,
  roles: workerRoles,
});
