import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const familyMode = defineMode({
  key: 'family',
  modeId: 2,
  modeName: 'FAMILY_REG',
  counts: ['familyRecords', 'approvalStatusFamily'],
  approval: { title: text('Family Registration'), formId: 101, list: 'FamilyFormsModuleListScreen' },
});

export const familyDiseasesMode = defineMode({
  key: 'familyDiseases',
  modeId: 26,
  modeName: null,
});
