// Fields that the forms of many kinds have.
import { text } from '@/base/texts';
import { isWorker } from '@/records/chain';

import { alertIf, toastIf } from './check';
import type { Check, Common, Field, FormDeclaration, TextField } from './declaration';

/** Some fields of another form, in the order in which they are named. */
export const fieldsOf = <Values extends object, Given>(
  { fields }: FormDeclaration<Values, Given>,
  ...names: NoInfer<keyof Values & string>[]
): Field<Values, Given>[] =>
  names.flatMap((name) => fields.filter((one) => 'name' in one && one.name === name));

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

const typedAadhaar = ({ encrAadharNo }: WithAadhaar) => String(encrAadharNo ?? '').replace(/\s/g, '');

/** Two checks of that number, for the places that they have among a form's own. */
export const aadhaarSameDigits: Check<WithAadhaar, unknown> = toastIf(
  'encrAadharNo',
  ({ values }) => /^(\d)\1+$/.test(typedAadhaar(values)),
  text('Aadhaar number cannot contain all the same digits'),
);
export const aadhaarFirstDigit: Check<WithAadhaar, unknown> = alertIf(
  'encrAadharNo',
  ({ values }) => /^[01]\d{11}$/.test(typedAadhaar(values)),
  text('Aadhar Number should not start with 0 and 1'),
);

/** Asked of a supervisor who enters a record in place of the worker. */
export const reasonOnBehalf: Common<{ workingReasonOnbehalfOthers: string | null }, unknown> & TextField = {
  kind: 'text',
  name: 'workingReasonOnbehalfOthers',
  label: text('Reason for Uploading instead of Korvel'),
  show: ({ mode, role }) => (mode === 'new' || mode === 'edit') && !isWorker(role),
  required: text('Please Enter Uploading instead of Korvel'),
};
