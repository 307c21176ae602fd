// Fields that the forms of many kinds have.
import { text } from '@/base/texts';
import { isWorker } from '@/records/chain';

import type { Field } from './declaration';

interface WithAadhaar {
  /** What was typed, until it is sent: then the server's cipher of it. */
  encrAadharNo: string | null;
  aadharNo?: string | null;
}

export const aadhaarNumber: Field<WithAadhaar, unknown> = {
  kind: 'aadhaar',
  name: 'encrAadharNo',
  label: text('Aadhaar Number'),
  required: text('Please Enter Aadhar Number'),
  // The server reads the number anew from what is sent.
  onChange: ({ set }) => set({ aadharNo: null }),
};

/** Asked of a supervisor who enters a record in place of the worker. */
export const reasonOnBehalf: Field<{ workingReasonOnbehalfOthers: string | null }, unknown> = {
  kind: 'text',
  name: 'workingReasonOnbehalfOthers',
  label: text('Reason for Uploading instead of Korvel'),
  show: ({ mode, role }) => (mode === 'new' || mode === 'edit') && !isWorker(role),
  required: text('Please Enter Uploading instead of Korvel'),
};
