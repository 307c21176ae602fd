import { defineMode } from '@/records/chain';

export const aprMode = defineMode({
  key: 'apr',
  modeId: 22,
  modeName: 'APR',
});
