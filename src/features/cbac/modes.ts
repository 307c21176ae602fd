import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const cbacMode = defineMode({
  key: 'cbac',
  modeId: 48,
  modeName: 'CBAC',
  counts: ['cbacRecords', 'approvalStatusCbac'],
  approval: { title: text('CBAC Form'), formId: 1629, list: 'CBACFormFamilyListScreen' },
});
