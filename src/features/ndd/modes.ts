import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const nddMode = defineMode({
  key: 'ndd',
  modeId: 47,
  modeName: 'NATIONAL_DEWORMING_DAY',
  counts: ['nddRecrods', 'approvalStatusNdd'],
  approval: { title: text('NDD'), formId: 101, list: 'NDDListFormPage' },
});
