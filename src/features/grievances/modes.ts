import { defineMode } from '@/records/chain';

export const grievanceMode = defineMode({
  key: 'grievance',
  modeId: 55,
  modeName: 'GRIEVANCE',
});
