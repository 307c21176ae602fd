import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { alertIfWrong } from '@/forms/check';
import { reasonOnBehalf } from '@/forms/commonFields';
import type { FormDeclaration, Situation } from '@/forms/declaration';
import { Institution, institutions, options } from '@/forms/options';
import { isKorvelSathi } from '@/records/chain';

import { latestAncDate } from './anc';
import { INSTITUTE, instituteOf, institutionOf, type Delivery } from './delivery';
import { shownDate } from './fields';
import { sameDigits, womanFields, type Pregnancies } from './womanChoice';

/** `latestAncDate` names a line of the form: the record has no such value. */
type Values = Delivery & { latestAncDate?: never };
type At = Situation<Delivery, unknown>;

const inInstitute = ({ values }: At) => values.deliveryPlace === INSTITUTE;
const isIn = (type: number) => (at: At) => inInstitute(at) && sameId(at.values.instTypeId, type);

export const deliveryForm: FormDeclaration<Values, Pregnancies> = {
  name: 'delivery',
  fields: [
    ...womanFields<Values, Pregnancies>(text('Please Select Pregnant Woman Id'), ({ visitDate }) => ({
      visitDate,
    })),
    { ...shownDate('visitDate', text('Visit Date')), required: text('Please Enter Visit Date') },
    {
      kind: 'shown',
      name: 'latestAncDate',
      label: text('Latest ANC Date'),
      reads: ({ values, given }) => DateHelper.formatToOnlyDate(latestAncDate(values.pwId, given.visits)),
    },
    {
      kind: 'date',
      name: 'deliveryDate',
      label: text('Delivery Date'),
      to: () => new Date(),
      required: text('Please Enter Delivery Date'),
    },
    {
      kind: 'options',
      name: 'deliveryPlace',
      label: text('Delivery Place'),
      items: options(['home', text('At home')], [INSTITUTE, text('Institute')]),
      required: text('Please Enter Delivery Place'),
      onChange: ({ values, set }) => set(instituteOf(values)),
    },
    {
      kind: 'options',
      name: 'instTypeId',
      label: text('Type of Institute'),
      items: institutions,
      show: inInstitute,
      onChange: ({ values, set }) => set(institutionOf(values)),
    },
    {
      kind: 'choice',
      name: 'govInstId',
      label: text('Government Institute'),
      items: 'govtInstitutes',
      show: isIn(Institution.Government),
    },
    {
      kind: 'text',
      name: 'privateInstName',
      label: text('Name of Private Hospital'),
      show: isIn(Institution.Private),
    },
    {
      kind: 'options',
      name: 'deliveryTypeId',
      label: text('Delivery Type'),
      items: options([1, text('Normal')], [2, text('Caesarean')], [3, text('Assisted')]),
      required: text('Please Enter Delivery Type'),
    },
    {
      kind: 'options',
      name: 'delOutcomeId',
      label: text('Delivery Outcome'),
      items: options([1, text('Live birth')], [2, text('Still birth')]),
      required: text('Please Enter Delivered outcome Status'),
    },
    {
      kind: 'number',
      name: 'deliveredOutcomeNo',
      label: text('Number of children born'),
      maxLength: 2,
      min: 1,
      required: text('Please Enter Delivered outcome'),
    },
    {
      ...reasonOnBehalf,
      show: ({ mode, role }) => (mode === 'new' || mode === 'edit') && isKorvelSathi(role),
      required: undefined,
    },
  ],
  checks: [sameDigits, alertIfWrong('visitDate', 'pwId', 'deliveryDate', 'deliveryTypeId', 'deliveryPlace')],
};
