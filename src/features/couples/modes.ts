import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const eligibleCoupleMode = defineMode({
  key: 'eligibleCouple',
  modeId: 3,
  modeName: 'EC_REG',
  counts: ['ecRecords', 'approvalStatusEC'],
  approval: {
    title: text('Eligible Couple Registration'),
    formId: 201,
    list: 'EligibleCoupleModuleListScreen',
  },
});

export const ecTrackingMode = defineMode({
  key: 'ecTracking',
  modeId: 4,
  modeName: 'ECT',
  counts: ['ectRecords', 'approvalStatusECT'],
  approval: { title: text('EC Tracking'), formId: 301, list: 'ECTrackingFormListScreen' },
});
