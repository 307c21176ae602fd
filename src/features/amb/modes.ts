import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const ambMode = defineMode({
  key: 'amb',
  modeId: 51,
  modeName: 'IFA',
  counts: ['ifaRecords', 'approvalStatusIfa'],
  approval: { title: text('AMB(Anaemia Mukt Bharat)'), formId: 1629, list: 'AMBYearListFormPage' },
});
