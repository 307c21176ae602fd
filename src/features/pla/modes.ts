import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const plaMode = defineMode({
  key: 'pla',
  modeId: 25,
  modeName: 'PLA_MEETING',
  counts: ['plaRecords', 'approvalStatusPLA'],
  approval: { title: text('PLA Registration'), formId: 1001, list: 'PLAListPage' },
});
