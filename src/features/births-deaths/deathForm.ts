import { remove_years } from '@/base/dates';
import { text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import { alertIf, alertIfEmpty, alertIfWrong, isEmpty } from '@/forms/check';
import { reasonOnBehalf } from '@/forms/commonFields';
import type { Field, FormDeclaration, Hand, Situation } from '@/forms/declaration';
import { genders } from '@/forms/options';
import { mobileDigits } from '@/forms/rules';

import { SameAddress, TypeOfDeath } from './DeathParts';
import { currentPlaces, permanentPlaces, type PlacesGiven } from './addresses';
import type { Death } from './death';
import { ageOf, CDR, MDR, typeByAge, typeByGender } from './deathType';
import { itemOf, placeAndGroup, type Household } from './fields';

/** What the screen hands to the form beside the record. */
interface DeathGiven extends PlacesGiven {
  families: readonly Household[];
  places: readonly PickItem[];
  causes: readonly PickItem[];
  /** The ANMs whom she can choose, by their user ids. */
  anms: readonly PickItem[];
}
type At = Situation<Death, DeathGiven>;

const isOfType =
  (...types: number[]) =>
  ({ values }: At) =>
    types.includes(Number(values.deathTypeId));

function countAge({ values, set }: Hand<Death, DeathGiven>) {
  const age = ageOf(values);
  set({ age, ...typeByAge({ ...values, age }) });
}

const nameField = (
  name: 'deceasedName' | 'motherName' | 'fatherName',
  label: string,
): Field<Death, DeathGiven> => ({
  kind: 'text',
  name,
  label,
  placeholder: label,
  required: text('Only characters and dot Allowed'),
});

function contactNumber(value: unknown): string | undefined {
  if (String(value).length < 10) return text('Family Contact Number should be 10 digit');
  return mobileDigits(text('Phone number is not valid (must start with 6,7,8,9)'))(value);
}

/** The ANM of an opened record keeps her name, also without network. Where that is only read, she needs no id. */
function anmsWithHers({ mode, given, values: { anmId: id, anmName: label } }: At): readonly PickItem[] {
  const { anms } = given;
  if (label && (mode === 'view' || mode === 'approve')) return [{ id: id ?? '', label }];
  return !id || !label || itemOf(anms, id) ? anms : [{ id, label }, ...anms];
}

const isOtherAddress = ({ values }: At) => !values.isCrPr;
const isInTown = ({ values }: At) => Number(values.plocationTypeId) === 2;

export const deathForm: FormDeclaration<Death, DeathGiven> = {
  name: 'death',
  fields: [
    {
      kind: 'choice',
      name: 'familyMbrId',
      label: text('Family ID'),
      placeholder: text('Select Family Id'),
      items: ({ given }) => given.families,
      required: text('Please Select Family id'),
      fill: (item: Household) => ({ ...placeAndGroup(item), familyMbrId: Number(item.id) }),
    },
    { kind: 'own', part: TypeOfDeath },
    { kind: 'heading', label: text('Details of the Deceased') },
    nameField('deceasedName', text('Name of the Deceased')),
    nameField('motherName', text('Mother Name')),
    nameField('fatherName', text('Father Name')),
    { kind: 'text', name: 'husbandName', label: text('Husband Name'), show: (at) => !isOfType(CDR)(at) },
    {
      kind: 'date',
      name: 'dob',
      label: text('Date of Birth'),
      from: '1920-01-01',
      to: () => new Date(),
      opensOn: () => remove_years(new Date(), 18),
      required: text('Please Select Date'),
      onChange: countAge,
    },
    { kind: 'shown', name: 'age', label: text('Age') },
    {
      kind: 'options',
      name: 'genderId',
      label: text('Gender'),
      star: true,
      items: genders,
      onChange: ({ values, set }) => set(typeByGender(values)),
    },
    {
      kind: 'mobile',
      name: 'familyMob',
      label: text('Family Contact Number'),
      required: text('Please Enter Family Contact Number'),
      rules: [contactNumber],
    },
    {
      kind: 'date',
      name: 'deathDate',
      label: text('Date of Death'),
      from: ({ values }) => values.dob,
      to: () => new Date(),
      required: text('Please Select Date'),
      onChange(hand) {
        const { values, set } = hand;
        const age = ageOf(values);
        if (!values.dob || String(age) === String(values.age)) return;
        // The type that she has chosen for a girl stays, unless another age asks for another.
        const [before, now] = [values.age, age].map((one) => typeByAge({ ...values, age: one }).deathTypeId);
        if (before === now) set({ age });
        else countAge(hand);
      },
    },
    { kind: 'time', name: 'deathTime', label: text('Time of Death'), required: text('Please Select Time') },
    {
      kind: 'choice',
      name: 'deathPlaceId',
      label: text('Place of Death'),
      items: ({ given }) => given.places,
      required: text('Please Enter Place Of Death'),
    },
    {
      kind: 'text',
      name: 'placeDetails',
      label: text('Place Details'),
      required: text('Please Enter Place Details'),
    },
    {
      kind: 'choice',
      name: 'deathCauseId',
      label: text('Cause of Death'),
      items: ({ given }) => given.causes,
      required: text('Please Select Death Cause'),
    },

    { kind: 'heading', label: text('Current Address') },
    {
      kind: 'heading',
      label: text('Other places can be chosen only with network.'),
      show: ({ given, mode }) => !given.online && (mode === 'new' || mode === 'edit'),
    },
    ...currentPlaces,
    {
      kind: 'text',
      name: 'cmohalla',
      label: text('Mohalla'),
      placeholder: text('Please Enter Mohalla'),
      star: true,
      maxLength: 200,
      show: ({ urban }) => urban,
    },
    {
      kind: 'text',
      name: 'ctolaName',
      label: text('Name of Tola'),
      placeholder: text('Name of Tola'),
      star: true,
      show: ({ urban }) => !urban,
    },
    {
      kind: 'text',
      name: 'clandmark',
      label: text('Details Landmark'),
      placeholder: text('Details Landmark'),
      star: true,
    },
    { kind: 'number', name: 'pincode', label: text('Pincode'), star: true, maxLength: 6 },
    { kind: 'yesNo', name: 'isPrTv', label: text('Is the Deceased is a permanent Resident of Tarvessa') },

    { kind: 'heading', label: text('Permanent Address') },
    { kind: 'own', part: SameAddress },
    ...permanentPlaces,
    {
      kind: 'text',
      name: 'pmohalla',
      label: text('Mohalla (permanent address)'),
      maxLength: 200,
      show: (at) => isOtherAddress(at) && isInTown(at),
    },
    {
      kind: 'text',
      name: 'ptolaName',
      label: text('Tola (permanent address)'),
      show: (at) => isOtherAddress(at) && !isInTown(at),
    },
    { kind: 'text', name: 'plandmark', label: text('Landmark (permanent address)'), show: isOtherAddress },

    { kind: 'heading', label: text('MDR'), show: isOfType(MDR) },
    { kind: 'heading', label: text('CDR'), show: isOfType(CDR) },
    {
      kind: 'digits',
      name: 'rchNo',
      label: text('RCH Number'),
      placeholder: text('RCH Number'),
      star: true,
      maxLength: 12,
      show: isOfType(MDR, CDR),
    },
    {
      kind: 'choice',
      name: 'deathReasonId',
      label: text('When did she die'),
      placeholder: text('When did she die'),
      items: 'deathReasonsList',
      show: isOfType(MDR),
    },
    {
      kind: 'choice',
      name: 'anmId',
      label: text('Anm Name'),
      // The worker's profile may name an ANM without an id. That name is sent, and so it is shown.
      placeholder: ({ values }) => values.anmName || text('Select Anm Name'),
      star: true,
      items: anmsWithHers,
      show: (at) => anmsWithHers(at).length > 0,
      fill: ({ label }) => ({ anmName: label }),
    },
    { ...reasonOnBehalf, placeholder: text('Enter Reason') },
  ],
  checks: [
    alertIfEmpty('deceasedName', text('please enter all mandatory fields')),
    // A mother's name that was never begun gets its own message below.
    alertIf(
      'motherName',
      ({ values: { motherName } }) => motherName !== null && isEmpty(motherName),
      text('please enter all mandatory fields'),
    ),
    alertIfWrong('motherName', 'fatherName', 'dob', 'familyMob', 'placeDetails'),
    alertIfEmpty('rchNo', text('Please Enter RCH NO')),
    alertIfWrong('workingReasonOnbehalfOthers'),
    alertIfEmpty('cmohalla', text('Please Enter Mohalla')),
    alertIfEmpty('ctolaName', text('Please Enter Name Of Tola')),
  ],
};
