import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const vhsncMode = defineMode({
  key: 'vhsnc',
  modeId: 24,
  modeName: 'VHSNC_REG',
  counts: null,
  approval: { title: text('VHSNC Profile Management'), formId: 4201, list: 'VhsncScreenList' },
});
