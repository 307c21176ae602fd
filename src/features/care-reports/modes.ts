import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const hbncMode = defineMode({
  key: 'hbnc',
  modeId: 10,
  modeName: 'HBNC',
  counts: ['hbncRecords', 'approvalStatusHBNC'],
  approval: { title: text('HBNC'), formId: 1401, list: 'HbncFormsListPage' },
});

export const hbycMode = defineMode({
  key: 'hbyc',
  modeId: 11,
  modeName: 'HBYC',
  counts: ['hbycRecords', 'approvalStatusHBYC'],
  approval: { title: text('HBYC'), formId: 1301, list: 'HbycFormsListPage' },
});
