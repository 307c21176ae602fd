import { defineMode } from '@/records/chain';

export const mprMode = defineMode({
  key: 'mpr',
  modeId: 23,
  modeName: 'MPR',
});
