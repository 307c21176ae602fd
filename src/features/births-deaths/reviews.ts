// The reviews of a mother's and of a child's death. They stay on the phone: nothing lists, counts or sends them.
import { t, text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import type { FormDeclaration, ValueField } from '@/forms/declaration';
import { genderNames, worded } from '@/forms/options';
import type { Outcome } from '@/records/save';
import { CHILD_DEATH_REVIEW_LIST, MATERNAL_DEATH_REVIEW_LIST } from '@/store/names';
import { ChildDeathReviewTable, MaternalDeathReviewTable } from '@/store/olderTables';

/** Every answer is a text. */
export type Answers = Record<string, string>;

/** A stored review: the id of its row, and its answers. */
export interface StoredReview {
  id?: number;
  value?: Answers;
}

interface Given {
  families: readonly PickItem[];
}
type Question = ValueField<Answers, Given>;

export interface Review {
  title: string;
  Table: typeof ChildDeathReviewTable;
  listName: string;
  /** The form's fields stand in the order of the stored keys. */
  form: FormDeclaration<Answers, Given> & { fields: readonly Question[] };
}

const typed = (name: string, label: string, required?: string): Question => ({
  kind: 'text',
  name,
  label,
  required,
});

const digits = (name: string, label: string, maxLength?: number, required?: string): Question => ({
  kind: 'digits',
  name,
  label,
  maxLength,
  required,
});

const day = (name: string, label: string, required?: string): Question => ({
  kind: 'date',
  name,
  label,
  to: () => new Date(),
  required,
});

/** A question whose answer is kept as the option's English text; behind a blank, if `afterBlank` has the text. */
const oneOf = (
  name: string,
  label: string,
  wordings: readonly string[],
  afterBlank: readonly string[] = [],
): Question => ({
  kind: 'choice',
  name,
  label,
  items: wordings.map((one) => worded(afterBlank.includes(one) ? ` ${one}` : one, one)),
});

const causesAfterBlank = [text('Accidental'), text('Natural'), text('Medical Cause')];

export const maternalReview: Review = {
  title: text('Maternity Death Registration Form'),
  Table: MaternalDeathReviewTable,
  listName: MATERNAL_DEATH_REVIEW_LIST,
  form: {
    name: 'maternalDeathReview',
    fields: [
      {
        kind: 'choice',
        name: 'family_id',
        label: text('Family ID'),
        placeholder: text('Family ID'),
        items: ({ given }) => given.families,
        show: ({ given }) => given.families.length > 0,
      },
      typed('name_of_chc', text('Name of CHC'), text('Please Enter Name of CHC')),
      typed('name_of_district', text('District'), text('Please Enter District')),
      typed('name_of_hsc_hwc', text('Name of HSC/HWC'), text('Please Enter Name of HSC/HWC')),
      typed('landmark', text('Landmark'), text('Please Enter LandMark')),
      typed('name_of_tola', text('Name of Tola')),
      typed('name_of_village', text('Village')),
      typed('name_of_state', text('State')),
      typed('p_district', text('District (permanent address)')),
      typed('p_name_of_chc', text('CHC (permanent address)')),
      typed('p_name_of_hsc_hwc', text('HSC/HWC (permanent address)')),
      typed('p_name_of_village', text('Village (permanent address)')),
      typed('p_name_of_tola', text('Tola (permanent address)')),
      typed('p_landmark', text('Landmark (permanent address)')),
      digits('pin_code', text('Pincode'), 6),
      typed('name_of_deceased', text('Name of the Deceased')),
      typed('mother_name', text('Mother Name')),
      typed('father_name', text('Father Name')),
      typed('husband_name', text('Husband Name')),
      digits('age_of_women', text('Age'), 3),
      day('fromDate', text('Date')),
      oneOf('gender', text('Gender'), genderNames),
      oneOf('religion', text('Religion'), [
        text('Hindu'),
        text('Muslim'),
        text('Sikh'),
        text('Christian'),
        text('Other'),
      ]),
      oneOf('caste', text('Caste'), [text('ST'), text('SC'), text('OBC'), text('General')]),
      digits('family_mobile_number', text('Family Contact Number'), 10),
      digits('mobile_number', text('Mobile Number'), 10),
      day('date_of_death', text('Date of Death')),
      { kind: 'time', name: 'time_of_death', label: text('Time of Death') },
      oneOf('palce_of_death', text('Place of Death'), [
        text('Home'),
        text('Health Centre'),
        text('On the way'),
        text('Other'),
      ]),
      oneOf(
        'cause_of_death',
        text('Cause of Death'),
        [text('Maternal Cause'), ...causesAfterBlank, text('Animal Bite'), text('Other')],
        causesAfterBlank,
      ),
      typed('type_of_death', text('Type of Death')),
      typed('cdr_mdr', text('CDR or MDR')),
      digits('rch_no', text('RCH Number'), 12),
      typed('if_mdr', text('Details, if MDR')),
      typed('name_of_korvel_who_reporte', text('Korvel who reported the death')),
      digits('mcts_number', text('MCTS Number')),
      typed('Details_of_place', text('Place Details')),
      typed('anm_approval', text('Approval of the ANM')),
    ],
  },
};

export const childReview: Review = {
  title: text('Child Death Registration Form'),
  Table: ChildDeathReviewTable,
  listName: CHILD_DEATH_REVIEW_LIST,
  form: {
    name: 'childDeathReview',
    fields: [
      {
        ...digits('Mcts_Number', text('MCTS Number'), undefined, text('Please Enter Mcts Number')),
        rules: [(value) => (Number.isNaN(Number(value)) ? text('Please enter a number') : undefined)],
      },
      typed('Child_name', text('Child Name'), text('Please Enter child name')),
      typed('Age', text('Age'), text('Please Enter Age')),
      { ...oneOf('Gender', text('Gender'), genderNames), required: text('Please Select gender') },
      typed('mothers_Name', text('Mother Name'), text('Please Enter Mother name')),
      typed('Fathers_Name', text('Father Name'), text('Please Enter Father name')),
      typed('Villag_name', text('Village'), text('Please Enter Village Name')),
      typed('Mohalla_Tola', text('Mohalla or Tola'), text('Please Enter Mohalla Tola')),
      typed('Panchayat', text('Panchayat'), text('Please Enter Panchayat')),
      typed('Block', text('Block'), text('Please Enter Block')),
      typed('Colony', text('Colony'), text('Please Enter Colony')),
      typed('District', text('District'), text('Please Enter District')),
      typed('State', text('State'), text('Please Enter State')),
      digits('PinCode', text('Pincode'), 6, text('Please Enter PinCode')),
      typed('LandMark', text('Landmark'), text('Please Enter LandMark')),
      digits('family_Mobile_num', text('Family Contact Number'), 10, text('Please Enter family Mobile num')),
      digits('Phone_No', text('Phone Number'), undefined, text('Please Enter Phone Num')),
      digits('Mobile_No', text('Mobile Number'), 10, text('Please Enter  Mobile Num')),
      day('fromDate', text('Date of Death'), text('Please Select Date')),
      typed('Place_of_Death', text('Place of Death'), text('Please Enter Place of Death')),
      typed('Name_of_the_Hospital', text('Name of the Hospital'), text('Please Enter place of Hospital')),
    ],
  },
};

const answersOf = ({ form }: Review, answer: (name: string) => unknown): Answers =>
  Object.fromEntries(
    (form.fields as readonly Question[]).flatMap(({ name }) =>
      answer(name) === undefined ? [] : [[name, String(answer(name) ?? '')]],
    ),
  );

/** A new review has every answer empty; a stored one has only those that it was saved with. */
export const startOfReview = (review: Review, stored?: Answers): Answers =>
  answersOf(review, (name) => (stored ? stored[name] : ''));

export async function saveReview(review: Review, values: Answers, stored?: StoredReview): Promise<Outcome> {
  const table = new review.Table();
  const json = JSON.stringify(answersOf(review, (name) => values[name]));
  const row = { name: review.listName, json, updatedOn: Date.now() };
  const written = stored?.value
    ? await table.updateById({}, { ...row, id: stored.id, sync_status: undefined })
    : await table.insert({}, { ...row, sync_status: 0 });
  return written === 1
    ? { state: 'kept', message: t('Record inserted successfully') }
    : { state: 'refused', message: t('The review could not be saved on this phone. Please try again.') };
}
