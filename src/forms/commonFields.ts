// Fields that the forms of many kinds have.
import { text } from '@/base/texts';
import { isWorker } from '@/records/chain';

import { alertIf, toastIf } from './check';
import type { Check, CommonOptions, Field, FormDeclaration, TextField } from './declaration';
import { hasSameDigits } from './rules';

/** Some fields of another form, in the order in which they are named. */
export const fieldsNamed = <Values extends object, Given>(
  { fields }: FormDeclaration<Values, Given>,
  ...names: NoInfer<keyof Values & string>[]
): Field<Values, Given>[] =>
  names.flatMap((name) => fields.filter((one) => 'name' in one && one.name === name));

interface WithAadhaar {
  /** The number as it was typed, until it is sent: then the server's cipher of it. */
  encrAadharNo: string | null;
  aadharNo?: string | null;
}

export const aadhaarField: Field<WithAadhaar, unknown> = {
  kind: 'aadhaar',
  name: 'encrAadharNo',
  label: text('Aadhaar Number'),
  required: text('Please Enter Aadhar Number'),
  // The server reads the number anew from what is sent.
  onChange: ({ set }) => set({ aadharNo: null }),
};

const typedAadhaar = ({ encrAadharNo }: WithAadhaar) => String(encrAadharNo ?? '').replace(/\s/g, '');

/** Complains of an Aadhaar number that is one digit repeated, under whatever name the form holds it. */
export const toastIfSameDigits = <Values>(
  name: keyof Values & string,
  numberOf = (values: Readonly<Values>): unknown => values[name],
): Check<Values, unknown> =>
  toastIf<Values, unknown>(
    name,
    ({ values }) => hasSameDigits(numberOf(values)),
    text('Aadhaar number cannot contain all the same digits'),
  );

/** Two checks for `aadhaarField`. Each form puts them where they belong among its own. */
export const aadhaarSameDigits = toastIfSameDigits<WithAadhaar>('encrAadharNo');
export const aadhaarFirstDigit: Check<WithAadhaar, unknown> = alertIf(
  'encrAadharNo',
  ({ values }) => /^[01]\d{11}$/.test(typedAadhaar(values)),
  text('Aadhar Number should not start with 0 and 1'),
);

/** The reason that a supervisor gives when she enters a record in place of the worker. */
export const reasonOnBehalf: CommonOptions<{ workingReasonOnbehalfOthers: string | null }, unknown> &
  TextField = {
  kind: 'text',
  name: 'workingReasonOnbehalfOthers',
  label: text('Reason for Uploading instead of Korvel'),
  placeholder: text('Reason for Uploading instead of Korvel'),
  show: ({ mode, role }) => (mode === 'new' || mode === 'edit') && !isWorker(role),
  required: text('Please Enter Uploading instead of Korvel'),
};
