import { text } from '@/base/texts';
import { isWorker } from '@/records/chain';

import type { Field } from './declaration';

/** Asked of a supervisor who enters a record in place of the worker. */
export const reasonOnBehalf: Field<{ workingReasonOnbehalfOthers: string | null }, unknown> = {
  kind: 'text',
  name: 'workingReasonOnbehalfOthers',
  label: text('Reason for Uploading instead of Korvel'),
  show: ({ mode, role }) => (mode === 'new' || mode === 'edit') && !isWorker(role),
  required: text('Please Enter Uploading instead of Korvel'),
};
