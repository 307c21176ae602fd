import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const incentiveMode = defineMode({
  key: 'incentive',
  modeId: 29,
  modeName: 'INCENTIVES',
  counts: ['incentiveRecords', 'approvalStatusIncentive'],
  approval: { title: text('Incentives Registration Form'), formId: 1629, list: 'IncentivesModuleListPage' },
});
