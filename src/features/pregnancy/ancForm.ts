import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import { sameId, type PickItem } from '@/components/pickers/items';
import { alertIfWrong } from '@/forms/check';
import { reasonOnBehalf } from '@/forms/commonFields';
import type { Check, FormDeclaration, Situation } from '@/forms/declaration';
import { Institution, institutions, options } from '@/forms/options';
import { atLeast, atMost } from '@/forms/rules';

import { latestAncDate, nextAncNo, NO_SERVICE, NO_SYMPTOM, type AncVisit } from './anc';
import { following, grams, height, kilograms, status, threeDigits, weightHeading } from './fields';
import { riskOf } from './pregnantWoman';
import { chosenWoman, sameDigits, womanFields, type Pregnancies } from './womanChoice';

/** What the screen hands to the form beside the record. */
export interface AncGiven extends Pregnancies {
  /** The visit as it is stored, where one was opened. */
  opened?: AncVisit;
  /** The opened visit as the server has it. */
  accepted?: AncVisit;
  symptoms: readonly PickItem[];
}
type At = Pick<Situation<AncVisit, AncGiven>, 'values' | 'given'>;

const isRead = ({ mode }: Pick<Situation<AncVisit, AncGiven>, 'mode'>) =>
  mode === 'view' || mode === 'approve';
const goesOn = ({ values }: At) => values.isAborted !== true;
const hadCare = ({ values }: At) => values.isAncDone === true;
const hadCheckUp = (at: At) => goesOn(at) && hadCare(at);
const yesOrNo = text('Please Select Yes (or) No');

/** The place of a new visit among the woman's own. A visit without care is sent as the first. */
export const placeOfVisit = (at: At) => ({
  ancNo: at.values.isAncDone ? nextAncNo(at.values.pwId, at.given.visits) : 1,
  prevAncDate: lastCareBefore(at),
});

/**
 * The number of a stored visit after a correction. Care that she adds gets the next one; care that was there keeps its
 * own, also where the answer was "No" in between.
 */
export function numberOfOpened(at: At) {
  const { isAncDone, pwId } = at.values;
  const { opened, accepted } = at.given;
  if (!opened || isAncDone === opened.isAncDone) return opened && { ancNo: opened.ancNo };
  if (!isAncDone) return { ancNo: 1 };
  const withCare = [opened, accepted].find((visit) => visit && visit.isAncDone !== false && visit.ancNo);
  return { ancNo: withCare?.ancNo ?? nextAncNo(pwId, othersOf(at)) };
}

const othersOf = ({ given: { visits, opened } }: At) =>
  visits.filter(({ rowKey }) => !sameId(rowKey, opened?.rowKey ?? opened?.id));

const sortableDay = DateHelper.formatToDateYYYYMMDD;

/**
 * The day before which the care of a visit cannot lie: that of her last care before it. Visits may be entered in any
 * order, and the one before may have been corrected since.
 */
const lastCareBefore = (at: At): string | null => {
  const { pwId, visitDate } = at.values;
  return latestAncDate(
    pwId,
    othersOf(at).filter((visit) => sortableDay(visit.visitDate) < sortableDay(visitDate)),
  );
};

/**
 * What the answer about an abortion makes of that about care. Care that she has entered with its day stays; a day that
 * she had picked before she answered "No" does not come back with the "Yes".
 */
function careAfter({ isAborted, isAncDone, ancDate }: AncVisit): Partial<AncVisit> {
  if (!isAborted) return { isAncDone: isAncDone === true && !!ancDate };
  return isAncDone ? {} : { isAncDone: true, ancDate: null };
}

const onlyDateMissing: Check<AncVisit, AncGiven> = (at) =>
  Object.keys(at.messages).length === 1 && alertIfWrong<AncVisit, AncGiven>('ancDate')(at);

export const ancForm: FormDeclaration<AncVisit, AncGiven> = {
  name: 'anc',
  fields: [
    ...womanFields<AncVisit, AncGiven>(text('Please Select PW Id'), ({ visitDate, lmpDate }) => ({
      pvisitDate: visitDate,
      lmpDate,
    })),
    following<AncVisit, AncGiven>(placeOfVisit),
    // What she has answered stays, also where she corrects the woman at the end.
    following<AncVisit, AncGiven>(({ values: { pwId, isAncDone } }) =>
      pwId && isAncDone === null ? { isAncDone: false } : undefined,
    ),
    { ...following<AncVisit, AncGiven>(numberOfOpened), show: ({ mode }) => mode === 'edit' },
    {
      kind: 'date',
      name: 'visitDate',
      label: text('Visit Date'),
      from: (at) => at.values.pvisitDate || chosenWoman(at)?.visitDate,
      to: () => new Date(),
      required: text('Please Select Visit Date'),
    },
    {
      kind: 'yesNo',
      name: 'isAborted',
      label: text('Has Woman Aborted?'),
      required: yesOrNo,
      onChange: ({ values, set }) => set(careAfter(values)),
    },
    {
      kind: 'date',
      name: 'abortionDate',
      label: text('Date of Abortion'),
      show: (at) => !goesOn(at),
      to: () => new Date(),
      required: text('Please Select Date of Abortion'),
    },
    {
      kind: 'yesNo',
      name: 'isAncDone',
      label: text('Is Antenatal Care done?'),
      required: yesOrNo,
    },
    { kind: 'shown', name: 'ancNo', label: text('Antenatal Care (ANC) No'), show: hadCheckUp },
    {
      kind: 'date',
      name: 'ancDate',
      label: text('ANC Date'),
      show: (at) => hadCare(at) && typeof at.values.isAborted === 'boolean',
      from: lastCareBefore,
      to: () => new Date(),
      // "Yes" to an abortion sets "Yes" to care, too. She need not invent a day for care that she has not named.
      required: (at) => (goesOn(at) ? text('Please Select ANC Date') : undefined),
    },
    { kind: 'yesNo', name: 'isPmsma', label: text('Is PMSMA'), show: hadCheckUp },
    { kind: 'options', name: 'instTypeId', label: text('ANC Facility Center'), items: institutions },
    {
      kind: 'choice',
      name: 'instId',
      label: text('Place of ANC'),
      placeholder: text('Place of ANC'),
      items: 'placeofAncList',
      show: ({ values }) => sameId(values.instTypeId, Institution.Government),
    },
    {
      kind: 'text',
      name: 'instName',
      label: text('Name of Private Hospital'),
      show: ({ values }) => sameId(values.instTypeId, Institution.Private),
    },
    { ...height, show: goesOn, required: text('Height is required') },
    { ...weightHeading, show: goesOn },
    { ...kilograms, label: text('Kilo'), show: goesOn, required: text("Weight in Kg's is required") },
    {
      ...grams,
      show: goesOn,
      required: text('Weight in Grams is required'),
      rules: [
        (value) => (Number.isNaN(Number(value)) ? text('Weight must be a number') : undefined),
        ...grams.rules,
      ],
    },
    {
      ...threeDigits,
      name: 'systolic',
      label: text('BP (Systolic)'),
      show: goesOn,
      required: text('Systolic is required'),
      rules: [
        atLeast(50, text('Systolic must be at least 50')),
        atMost(200, text('Systolic must be at most 200')),
      ],
    },
    {
      ...threeDigits,
      name: 'diastolic',
      label: text('BP (Diastolic)'),
      show: goesOn,
      required: text('Diastolic is required'),
      rules: [
        atLeast(50, text('Diastolic must be at least 50')),
        atMost(200, text('Diastolic must be at most 200')),
      ],
    },
    {
      kind: 'choices',
      name: 'ancServiceReceivedList',
      label: text('Services Received'),
      button: text('Select Services Received'),
      pickerTitle: text('Select Services'),
      items: 'servicesReceivedList',
      picker: 'PickerModalSymptomsContainerNewAnc',
      show: (at) => hadCare(at) || (at.mode === 'approve' && at.values.ancServiceReceivedList.length > 0),
      idKey: 'serviceReceivedId',
      alone: NO_SERVICE,
    },
    {
      kind: 'yesNo',
      name: 'diabetic',
      label: text('Diabetic'),
      show: goesOn,
      required: text('Please select diabetic or not'),
    },
    {
      kind: 'choice',
      name: 'fetalMoveId',
      label: text('Fetal Movement'),
      placeholder: text('Please Choose Fetal Movement'),
      items: options(
        [1, text('Normal')],
        [2, text('Increased')],
        [3, text('Decreased')],
        [4, text('Absent')],
      ),
      show: hadCheckUp,
      required: text('Please Select FetalMovement'),
    },
    {
      kind: 'choices',
      name: 'ancSymptomList',
      label: text('Signs and Symptoms'),
      button: text('Select Symptoms'),
      items: ({ given }) => given.symptoms,
      picker: 'PickerModalSymptomsContainerNewAnc',
      // The symptoms of a stored visit can be read after an abortion, too.
      show: (at) => goesOn(at) || (at.mode !== 'new' && at.values.ancSymptomList.length > 0),
      lock: (at) => !goesOn(at),
      idKey: 'symptomId',
      alone: NO_SYMPTOM,
      onChange: ({ values, set }) => set({ pwStatus: riskOf(values.ancSymptomList, NO_SYMPTOM) }),
    },
    { ...status, show: (at) => goesOn(at) && isRead(at) },
    {
      kind: 'text',
      name: 'pwStatus',
      label: text('Pregnant Woman Status'),
      placeholder: text('Pregnant Woman Status'),
      show: (at) => goesOn(at) && !isRead(at),
    },
    {
      kind: 'date',
      name: 'nextVisitDate',
      label: text('Next Visit Date'),
      show: goesOn,
      from: '2023-01-01',
      required: text('Please Select Next Visit Date'),
    },
    reasonOnBehalf,
  ],
  checks: [
    sameDigits,
    alertIfWrong('visitDate', 'pwId', 'workingReasonOnbehalfOthers', 'nextVisitDate'),
    alertIfWrong('weightKg', 'height', 'weightGrm', 'systolic', 'diastolic', 'diabetic'),
    onlyDateMissing,
  ],
};
