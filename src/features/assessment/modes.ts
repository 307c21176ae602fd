import { defineMode } from '@/records/chain';

export const assessmentMode = defineMode({
  key: 'assessment',
  modeId: 30,
  modeName: 'ASSESSMENT',
});
