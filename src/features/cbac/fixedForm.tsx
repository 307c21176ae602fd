import { StyleSheet } from 'react-native';

import { t, text, useLanguage } from '@/base/texts';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { ReadLine } from '@/components/fields/ReadLine';
import { TickBox } from '@/components/fields/TickBox';
import type { PickItem } from '@/components/pickers/items';
import type { Field, FormDeclaration } from '@/forms/declaration';
import { genders, yesOrNoOptions } from '@/forms/options';
import { letters, mobileNumber } from '@/forms/rules';
import { useFormHand } from '@/forms/useFormHand';
import { defineQuery } from '@/records/queries';

import { Counselling } from './Summary';
import type { FixedName, FixedRecord } from './fixedRecord';
import { loadAgeGroups, loadTobacco, loadWaists } from './questionnaire';

interface FixedGiven {
  families: readonly PickItem[];
  places: readonly PickItem[];
  online?: boolean;
}

type Fixed = Field<FixedRecord, FixedGiven>;

const heading = (label: string): Fixed => ({ kind: 'heading', label });

const yesNo = (name: FixedName, label: string): Fixed => ({
  kind: 'options',
  name,
  label,
  items: yesOrNoOptions,
  required: text('Please Choose Yes (or) No'),
});

const typed = (name: FixedName, label: string, required: string): Fixed => ({
  kind: 'text',
  name,
  label,
  placeholder: label,
  required,
});

/** A choice that the record keeps as its place in the list, from 1. Until the server answers, `standIns` serve. */
function byPosition(load: () => Promise<readonly PickItem[]>, standIns: readonly string[]) {
  const query = defineQuery(async () => (await load()).map((item, place) => ({ ...item, id: place + 1 })));
  return {
    kind: 'choice',
    query: ({ given }: { given: FixedGiven }) => given.online && query(),
    items: () => standIns.map((label, place) => ({ id: place + 1, label: t(label) })),
  } as const;
}

function boxes(name: 'cooking_fuel' | 'occupational_exposure', title: string, all: readonly string[]): Fixed {
  function Boxes() {
    useLanguage();
    const { values, mode, set } = useFormHand<FixedRecord>();
    const ticked = values[name];
    const locked = mode === 'view' || mode === 'approve';
    if (locked) return <ReadLine title={t(title)} value={ticked.map((box) => t(box)).join(', ')} />;
    return (
      <FieldFrame title={t(title)} containerStyle={styles.boxes}>
        {all.map((box) => (
          <TickBox
            key={box}
            label={t(box)}
            checked={ticked.includes(box)}
            onChange={(isOn) =>
              set({ [name]: all.filter((one) => (one === box ? isOn : ticked.includes(one))) })
            }
          />
        ))}
      </FieldFrame>
    );
  }
  return { kind: 'own', part: Boxes };
}

const guidance = [
  text(
    'In case of individual answers Yes to any one of the above-mentioned symptoms, refer the patient immediately to the nearest facility where a Medical Officer is available',
  ),
  text(
    'If the response is Yes-action suggested: Sputum sample collection and transport to nearest TB testing center',
  ),
  text('If the answer is yes, tracing of all family members to be done by ANM/MPW'),
  text('Every individual needs to be screened irrespective of their scores.'),
  text(
    'NCD Risk Assessment: A score above 4 indicates that the person may be at higher risk of NCDs and needs to be prioritized for attending the weekly screening day.',
  ),
  text('PHQ 2: Anyone with total score greater than 3 should be referred to CHO/ MO (PHC/UPHC)'),
].map((counselling) => ({ counselling }));

const tooShort = text('Mobile Number must  be 10 digit');

export const fixedForm: FormDeclaration<FixedRecord, FixedGiven> = {
  name: 'cbacFixed',
  fields: [
    {
      kind: 'date',
      name: 'visitDate',
      label: text('Visit Date'),
      to: () => new Date(),
      required: text('Please Select Visited Date'),
    },
    typed('nameofkorvel', text('Name of Korvel'), text('Please Enter Name of Korvel')),
    typed('nameofmpw', text('Name of MPW/ANM'), text('Please Enter Name of MPW/ANM')),
    {
      kind: 'choice',
      name: 'village',
      label: ({ urban }) => (urban ? text('Ward') : text('Village')),
      items: ({ given }) => given.places,
      required: text('Please Select Village'),
    },
    typed('healthsubcentre', text('Health Sub-Centre'), text('Please Enter Health Sub-Centre')),
    typed('phc_uphc', text('PHC/UPHC'), text('Please Enter PHC/UPHC')),
    {
      kind: 'choice',
      name: 'familyMbrId',
      label: text('Family ID'),
      items: ({ given }) => given.families,
      required: text('Please Select FamilyID'),
    },
    typed('address', text('Address'), text('Please Enter Address')),

    yesNo('is_head_of_family', text('Is Beneficiary is the Head of the Family?')),
    {
      kind: 'name',
      name: 'name',
      label: text('Beneficiary Name'),
      placeholder: text('Beneficiary Name'),
      // The message about wrong letters comes first, also for an empty name.
      required: ({ values }) => letters()(values.name ?? '') ?? text('Please Enter HeadMember in The Family'),
    },
    {
      kind: 'aadhaar',
      name: 'aadharNo',
      label: text('Aadhaar Number'),
      placeholder: text('Aadhaar Number'),
      required: text('Please Enter Aadhar Number'),
      rules: [
        (value) => (/^\d{12}$/.test(String(value)) ? undefined : text('Aadhar Number Must be 12 Digits')),
      ],
    },
    {
      kind: 'digits',
      isPhone: true,
      name: 'contact_number',
      label: text('Contact Number'),
      placeholder: text('Contact Number'),
      required: ({ values }) =>
        values.contact_number === '' ? tooShort : text('Please Enter Mobile Number'),
      rules: [mobileNumber(tooShort, text('too long'))],
    },
    {
      kind: 'date',
      name: 'dob',
      label: text('Date of Birth'),
      to: () => new Date(),
      required: text('Please Enter DAte of Birth'),
    },
    {
      kind: 'digits',
      name: 'age',
      label: text('Age'),
      placeholder: text('Age'),
      required: text('Please Enter Age'),
    },
    {
      kind: 'choice',
      name: 'gender',
      label: text('Gender'),
      items: genders,
      placeholder: text('Please Choose Gender'),
      required: text('Please Select Gender'),
    },
    yesNo('state_health_insurance', text('State Health Insurance Schemes')),
    typed('name_of_scheme', text('Name of the scheme'), text('Please Enter Name of Schema')),
    yesNo(
      'visible_defect',
      text(
        'Does this person have any of the following: visible defect/ known disability/ Bed ridden/ require support for Activities of Daily Living',
      ),
    ),
    {
      kind: 'text',
      name: 'specification',
      label: text('If Yes, Please Specify'),
      lines: 3,
      show: ({ values }) => values.visible_defect === 'Yes',
    },

    heading(text('Part A : RISK ASSESSMENT')),
    {
      ...byPosition(loadAgeGroups, [
        text('0 to 29 years'),
        text('30 to 39 years'),
        text('40 to 49 years'),
        text('50 to 59 years'),
        text('60 years or more'),
      ]),
      name: 'what_your_age',
      label: text('What is your age? ( in complete years )'),
      placeholder: text('Please Choose Age'),
      required: text('Please Select Your Age'),
    },
    {
      ...byPosition(loadTobacco, [text('Never'), text('Sometimes, or in the past'), text('Every day')]),
      name: 'smoke_gutkha',
      label: text('Do you smoke or consume smokeless products such as gutka or khaini ?'),
      placeholder: text('Please Select'),
      required: text('Please Select'),
    },
    yesNo('alcohal', text('Do you consume a alcohol daily')),
    {
      ...byPosition(loadWaists, [
        text('Up to 80 cm (a man: up to 90 cm)'),
        text('81 to 90 cm (a man: 91 to 100 cm)'),
        text('Over 90 cm (a man: over 100 cm)'),
      ]),
      name: 'measurement_of_waist',
      label: text('Measurement of waist (in cm)'),
      placeholder: text('Please Select'),
      required: text('Please Select Your Measurement of waist (in cm)'),
    },
    yesNo(
      'physical_activities',
      text(
        'Do you undertake any physical activities for minimum of 150 minutes in a week? (Daily minimum 30 minutes per day – Five days a week)',
      ),
    ),
    yesNo(
      'family_history',
      text(
        'Do you have a family history (any one of your parents or siblings) of high blood pressure, diabetes and heart disease?',
      ),
    ),
    {
      kind: 'digits',
      name: 'total_score',
      label: text('Total Score'),
      placeholder: text('Total Score'),
      star: true,
    },

    heading(text('Part B : Early Detection : Ask if Patient has any of these Symptoms')),
    heading(text('B1 : Women and Men')),
    yesNo('shortness_of_breath', text('Shortness of breath (difficulty in breathing)')),
    yesNo('coughing_weeks', text('Coughing more than 2 weeks*')),
    yesNo('blood_sputum', text('Blood in sputum*')),
    yesNo('fever_weeks', text('Fever for > 2 weeks*')),
    yesNo('loss_of_weight', text('Loss of weight*')),
    yesNo('night_sweats', text('Night Sweats*')),
    heading(text('Issues related to TB')),
    yesNo('anti_tb_drugs', text('Are you currently taking anti-TB drugs**')),
    yesNo('suffering_from_TB', text('Anyone in family currently suffering from TB**')),
    yesNo('history_of_TB', text('History of TB*')),
    heading(text('Issues related to Palms and/or Soles*')),
    yesNo('palm_or_sole', text('Recurrent ulceration on palm or sole')),
    yesNo('tingling_palm', text('Recurrent tingling on palm(s) or sole (s)')),
    yesNo('numbness_palm', text('Recurrent numbness on palm(s) or sole(s)')),
    heading(text('Issues related to Eyes')),
    yesNo('cloudy_burning', text('Cloudy or blurred vision')),
    yesNo('difficulty_in_reading', text('Difficulty in reading')),
    yesNo('eyes_week', text('Pain in eyes lasting for more than a week')),
    yesNo('red_eyes', text('Redness in eyes lasting for more than a week')),
    yesNo('eyelid', text('Inability to close eyelid')),
    yesNo('difficulty_hearing', text('Difficulty in hearing')),
    yesNo('history_fits', text('History of fits')),
    heading(text('Issues related to Mouth')),
    yesNo('difficulty_mouth', text('Difficulty in opening mouth')),
    yesNo('ulcers_weeks', text('Any ulcers in mouth that has not healed in two weeks')),
    yesNo('growth_mouth', text('Any growth in mouth that has not healed in two weeks.')),
    yesNo('white_red_patch', text('Any white or red patch in mouth that has not healed in two weeks.')),
    yesNo('pain_while_chewing', text('Pain while chewing')),
    yesNo('tone_of_voice', text('Any change in the tone of your voice')),
    yesNo(
      'hypopigmented_patch',
      text('Any hypopigmented patch(es) or discoloured lesion(s) with loss of sensation'),
    ),
    heading(text('Issues related to Skin')),
    yesNo('thickened_skin', text('Any thickened skin')),
    yesNo('nodules_on_skin', text('Any nodules on skin')),
    heading(text('Issues related to Hands and/or Feets')),
    yesNo('clawing_of_fingers', text('Clawing of fingers in hands and/or feet')),
    yesNo('tingling_numbness', text('Tingling and numbness in hands and/or feet')),
    yesNo('hands_fingers', text('Difficulty in holding objects with hands/ fingers')),
    yesNo('Weakness_feet', text('Weakness in feet that cause difficultly in  walking')),

    heading(text('B2 : Women only')),
    heading(text('Issues Related to Breast')),
    yesNo('lump_breast', text('Lump in the breast')),
    yesNo('blood_discharge', text('Blood stained discharge from the nipple')),
    yesNo('shape_size', text('Change in shape and size of breast')),
    yesNo('periods', text('Bleeding between periods')),
    yesNo('menopause', text('Bleeding after menopause')),
    yesNo('intercourse', text('Bleeding after intercourse')),
    yesNo('vaginal_discharge', text('Foul smelling vaginal discharge')),

    heading(text('B3 Elderly Specific (60 years and above)')),
    yesNo('standing_walking', text('Feeling unsteady while standing or walking')),
    yesNo('physical_disability', text('Suffering from and physical disability that restricts movement')),
    yesNo(
      'everyday_activities',
      text(
        'Needing help from others to perform everyday activities such as eating, getting dressed, grooming, bathing, walking, or using the toilet.',
      ),
    ),
    yesNo('own_address', text('Forgetting names of your near ones one your own home address')),

    heading(text('Part C : Risk factors for COPD')),
    boxes('cooking_fuel', text('Type of fuel used for cooking'), [
      text('Firewood'),
      text('Crop Residue'),
      text('Cow dung cake'),
      text('Coal '),
      text('Kerosene '),
      text('LPG'),
    ]),
    boxes('occupational_exposure', text('Occupational exposure'), [
      text('Crop residue burning'),
      text('burning of garbage – leaves'),
      text(
        'working in industries with smoke, gas and dust exposure such as brick kilns and glass factories etc.',
      ),
    ]),

    heading(text('Part D : PHQ 2')),
    heading(text('Over the last two weeks, has any of these troubled you?')),
    yesNo('little_interest', text('Little interest or pleasure in doing things ?')),
    yesNo('feeling_depressed', text('Feeling down, depressed or hopeless?')),
    {
      kind: 'text',
      name: 'total_score1',
      label: text('Total Score'),
      placeholder: text('Total Score'),
      star: true,
    },

    heading(text('Screening and Follow Ups')),
    yesNo('screening_ncd', text('Screening done for NCD?')),
    yesNo('follow_up_ncd', text('Medication and Follow Up done for NCD?')),
    yesNo('screening_communicable', text('Screening done for Communicable Diseases?')),
    yesNo(
      'follow_up_communicable',
      text('Medication and Follow Up has for Communicable Diseases? (TB/ leprosy)?'),
    ),

    heading(text('Counselling')),
    { kind: 'own', part: () => <Counselling lines={guidance} /> },
  ],
};

const styles = StyleSheet.create({ boxes: { width: '100%' } });
