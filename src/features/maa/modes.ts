import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const maaMode = defineMode({
  key: 'maa',
  modeId: 50,
  modeName: null,
  counts: ['maaPrgrmRecords', 'approvalStatusMaaPrgrm'],
  approval: { title: text('MAA Program'), formId: 444, list: 'MAAApprovalListFormPage' },
});
