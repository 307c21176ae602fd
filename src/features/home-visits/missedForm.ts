import { text } from '@/base/texts';
import { alertIfEmpty } from '@/forms/check';
import type { FormDeclaration } from '@/forms/declaration';

import type { Missed } from './visit';

const isOtherReason = ({ hvReasonId }: Missed) => Number(hvReasonId) === 4;

export const missedForm: FormDeclaration<Missed> = {
  name: 'missedVisit',
  fields: [
    {
      kind: 'choice',
      name: 'hvReasonId',
      label: text('Please Select Missed Reason'),
      placeholder: text('Please Select Missed Reason'),
      star: true,
      items: 'missedReasonsList',
      onChange: ({ values, set }) => !isOtherReason(values) && set({ reasonRemarks: null }),
    },
    {
      kind: 'text',
      name: 'reasonRemarks',
      label: text('Please Enter Not Visited Reason'),
      placeholder: text('Please Enter Not Visited Reason'),
      show: ({ values }) => isOtherReason(values),
    },
  ],
  checks: [alertIfEmpty('hvReasonId', text('Please select reason'))],
};
