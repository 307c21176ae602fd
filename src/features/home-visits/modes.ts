import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const homeVisitMode = defineMode({
  key: 'homeVisit',
  modeId: 34,
  modeName: 'HOME_VISIT',
  counts: ['homeVisitRecords', 'approvalStatusHomeVisit'],
  approval: { title: text('HBNC Home Visit'), formId: 1601, list: 'HbncHomeVisitListScreen' },
});
