import { text } from '@/base/texts';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api } from '@/server/api';
import * as names from '@/store/names';

import { toBirth } from '../births-deaths/kinds';

export const mtc = defineKind<AnyRecord>({
  title: text('MTC'),
  entity: 'MTC',
  listName: names.MTC_LIST,
  mode: 'mtc',
  save: api.user.saveMTCReg,
  list: api.user.getMtcListById,
  needs: [toBirth],
  identity: ['childId', 'caseNo'],
  called: ({ childName }) => childName,
});
