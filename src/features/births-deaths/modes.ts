import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const birthMode = defineMode({
  key: 'birth',
  modeId: 8,
  modeName: 'CHILD_REG',
  counts: ['childRegRecords', 'approvalStatusChildReg'],
  approval: {
    title: text('Child Birth Details'),
    formId: 701,
    list: 'ChildBirthRegistrationsModuleListScreen',
  },
});

export const deathMode = defineMode({
  key: 'death',
  modeId: 13,
  modeName: 'DEATH_REG',
  counts: ['deathRecords', 'approvalStatusDeath'],
  approval: { title: text('Death Registration'), formId: 801, list: 'DeathModuleListScreen' },
});
