import { AppOkAlert } from '@/base/alerts';
import { remove_years } from '@/base/dates';
import { t, text } from '@/base/texts';
import { sameId, type PickItem } from '@/components/pickers/items';
import { alertIf, alertIfWrong } from '@/forms/check';
import { reasonOnBehalf } from '@/forms/commonFields';
import type { FormDeclaration, Situation } from '@/forms/declaration';
import { atLeast } from '@/forms/rules';
import { RoleId } from '@/records/chain';
import { isPhoneKey } from '@/records/needs';

import { withHusband } from '../couples/couple';
import { familyChoice, type FamilyItem } from '../families/familyChoice';

import {
  dueDateShown,
  following,
  grams,
  height,
  herAadhaar,
  kilograms,
  shownDate,
  weightHeading,
  status,
} from './fields';
import { dueDate, riskOf, weeksOf, type PregnantWoman } from './pregnantWoman';
import type { Offered, Taken } from './womenOnOffer';

/** What the screen hands to the form beside the record. */
interface RegistrationGiven {
  families: readonly FamilyItem[];
  women: readonly Offered[];
  /** The id of the symptom that is called "None". */
  noSymptom?: PickItem['id'];
}

/** `ecNumber` names a line of the form: the record has no such value. */
type Values = PregnantWoman & { ecNumber?: never };
type At = Pick<Situation<PregnantWoman, RegistrationGiven>, 'values' | 'given' | 'mode'>;

interface WomanItem extends PickItem {
  woman?: Taken;
}

/** The women of the chosen household. */
export function womenOfFamily({ values: { familyMbrId, ecId, femaleName }, given, mode }: At): WomanItem[] {
  if (mode !== 'new') return [{ id: ecId ?? '', label: femaleName ?? '' }];
  return given.women
    .filter(({ woman }) => sameId(woman.familyMbrId, familyMbrId))
    .map(({ woman, isRegistered }) => ({
      id: woman.ecId ?? '',
      label: [withHusband(woman), isRegistered && t('Registered already')].filter(Boolean).join(' · '),
      woman,
    }));
}

const nobody = {
  ecId: null,
  regNo: null,
  caseNo: 1,
  femaleName: null,
  husbandName: null,
  aadharNo: null,
  encrAadharNo: null,
  dob: null,
  age: null,
  enrollmentDate: null,
} satisfies Partial<Taken>;

const lastYear = { kind: 'date', from: () => remove_years(new Date(), 1), to: () => new Date() } as const;
const isOpened = ({ mode }: At) => mode !== 'new';

export const registrationForm: FormDeclaration<Values, RegistrationGiven> = {
  name: 'pregnantWoman',
  fields: [
    {
      ...familyChoice,
      items: ({ given }) => given.families,
      lock: isOpened,
      required: text('Please Select Family ID'),
      fill(item) {
        const { religionId, casteId } = (item as FamilyItem).taken;
        return { ...nobody, religionId, casteId };
      },
    },
    {
      kind: 'choice',
      name: 'ecId',
      label: text('Name of Female'),
      items: womenOfFamily,
      lock: isOpened,
      required: ({ values }) =>
        values.femaleName ? text('Please Enter EC Regitration ID') : text('Please Select Name of Female'),
      fill: (item) => (item as WomanItem).woman ?? {},
    },
    following<Values, RegistrationGiven>(({ values, given }) => {
      const woman = given.women.find((one) => sameId(one.woman.ecId, values.ecId))?.woman;
      return woman && { aadharNo: woman.aadharNo, encrAadharNo: woman.encrAadharNo };
    }),
    {
      kind: 'shown',
      name: 'ecNumber',
      label: text('EC Registration  ID'),
      reads: ({ values: { ecId } }) => (isPhoneKey(ecId) ? text('Not sent yet') : String(ecId ?? '')),
    },
    herAadhaar,
    {
      kind: 'shown',
      name: 'religionId',
      label: text('Religion'),
      items: 'religionsList',
      required: text('Please Choose Religion'),
    },
    {
      kind: 'shown',
      name: 'casteId',
      label: text('Caste/Category'),
      items: 'castesList',
      required: text('Please Choose Caste'),
    },
    { ...shownDate('dob', text('Date of Birth')), required: text('Please Enter Date of Birth') },
    { kind: 'shown', name: 'age', label: text('Age in years'), required: text('Please Enter Age') },
    {
      kind: 'count',
      name: 'prevPregnancyNo',
      label: text('No of Previous Pregnancy'),
      required: text('Please Enter No of Previous Pregnancy'),
      onChange: ({ values: { prevPregnancyNo, prevLiveBirthsNo }, set }) =>
        set({ prevLiveBirthsNo: Math.min(prevLiveBirthsNo ?? 0, prevPregnancyNo) }),
    },
    {
      kind: 'count',
      name: 'prevLiveBirthsNo',
      label: text('No of Previous Live Birth'),
      max: ({ values }) => values.prevPregnancyNo,
      required: text('Please Enter No of Previous Live Birth'),
    },
    {
      ...lastYear,
      name: 'visitDate',
      label: text('Visit Date'),
      required: text('Please Select Visit Date'),
      onChange: ({ values, set }) => set({ pregnancyWeeks: weeksOf(values) }),
    },
    {
      ...lastYear,
      name: 'lmpDate',
      label: text('Last Menstrual Period (LMP)'),
      required: text('Please Enter Last Menstrual Period Date'),
      onChange({ values, set }) {
        set({ eddDate: dueDate(values.lmpDate), pregnancyWeeks: weeksOf(values) });
        if (!values.visitDate) AppOkAlert(t('Please select visit date'));
      },
    },
    dueDateShown,
    {
      kind: 'shown',
      name: 'pregnancyWeeks',
      label: text('Weeks of Pregnancy'),
      reads: ({ values }) => String(values.pregnancyWeeks ?? 0),
    },
    {
      ...height,
      required: text('Height is Required'),
      rules: [atLeast(1, text('Height must be Atleast 1')), ...height.rules],
    },
    weightHeading,
    { ...kilograms, required: text("Weight in KG's Required") },
    { ...grams, required: text('Weight in Grams Required') },
    {
      kind: 'choice',
      name: 'bloodGroupId',
      label: text('Blood Group'),
      placeholder: text('Please Choose Blood Group'),
      items: 'bloodGroupsList',
      lock: ({ mode, role }) => mode !== 'new' && (role === RoleId.BAF || role === RoleId.UCF),
      required: text('Please Select Blood Group'),
    },
    {
      kind: 'choices',
      name: 'pwSymptomList',
      label: text('Symptoms'),
      button: text('Select Symptoms'),
      items: 'symptomsList',
      picker: 'PickerModalSymptomsContainerNew',
      idKey: 'symptomId',
      alone: ({ given }) => given.noSymptom,
      onChange: ({ values, given, set }) => set({ pwStatus: riskOf(values.pwSymptomList, given.noSymptom) }),
    },
    status,
    {
      ...reasonOnBehalf,
      placeholder: text('Enter Reason'),
      required: ({ role }) =>
        role === RoleId.BAF ? undefined : text('Please Enter Uploading instead of Korvel'),
    },
  ],
  checks: [
    alertIfWrong('familyMbrId', 'ecId', 'weightKg', 'height', 'weightGrm', 'workingReasonOnbehalfOthers'),
    alertIf(
      'lmpDate',
      ({ values }) => (weeksOf(values) ?? 0) < 0,
      text('LMP date cannot be after the visit date'),
    ),
  ],
};
