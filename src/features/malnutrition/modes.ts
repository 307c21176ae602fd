import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const mtcMode = defineMode({
  key: 'mtc',
  modeId: 49,
  modeName: 'MTC',
  counts: ['mtcRecords', 'approvalStatusMtc'],
  approval: { title: text('MTC'), formId: 444, list: 'MTCApprovalListFormPage' },
});
