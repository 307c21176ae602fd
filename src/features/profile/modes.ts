import { defineMode } from '@/records/chain';

export const profileMode = defineMode({
  key: 'profile',
  modeId: 1,
  modeName: 'KORVEL_REG',
  counts: ['userRecords', 'approvalStatusUser'],
});

export const korvelSathiProfileMode = defineMode({
  key: 'korvelSathiProfile',
  modeId: 14,
  modeName: 'KORVEL_SATHI_REG',
});

export const bafProfileMode = defineMode({
  key: 'bafProfile',
  modeId: 15,
  modeName: 'BAF_REG',
});

export const anmProfileMode = defineMode({
  key: 'anmProfile',
  modeId: 18,
  modeName: 'ANM_REG',
});
