import { defineMode } from '@/records/chain';

export const trainingMode = defineMode({
  key: 'training',
  modeId: 52,
  modeName: 'TRAINING',
});
