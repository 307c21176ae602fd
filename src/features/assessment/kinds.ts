import { text } from '@/base/texts';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { dayOf } from '@/records/rows';
import { api } from '@/server/api';
import * as names from '@/store/names';

export const assessment = defineKind<AnyRecord>({
  title: text('Assessment'),
  entity: 'Assessment',
  listName: names.ASSESSMENT_LIST,
  mode: 'assessment',
  save: api.user.saveAssessmentReg,
  called: ({ fromDate }) => dayOf(fromDate),
});
