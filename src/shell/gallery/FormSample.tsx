import { useState } from 'react';
import { Provider } from 'react-redux';

import { currentLanguage } from '@/base/texts';
import { showToast } from '@/base/toast';
import { AppButton } from '@/components/fields/AppButton';
import { Form } from '@/forms/Form';
import { toast } from '@/forms/check';
import type { FormDeclaration, FormMode } from '@/forms/declaration';
import { between } from '@/forms/rules';
import type { Outcome } from '@/records/save';
import { store } from '@/state';

import { sample, villages, type Words } from './samples';

interface Child {
  name: string | null;
  birth: string | null;
}

interface Visit {
  name: string | null;
  mobile: string | null;
  aadhaar: string | null;
  village: number | null;
  district: string | null;
  isMarried: boolean | null;
  husband: string | null;
  visitDate: string | null;
  visitTime: string | null;
  weight: string | null;
  girls: number;
  boys: number;
  children: number;
  births: Child[];
  members: Child[];
  symptoms: { symptomId: number }[];
  methods: { methodId: number; date: string | null }[];
  photo: null;
  note: string | null;
}

const more = {
  married: ['Is she married?', 'क्या वह शादीशुदा है?'],
  husband: ['Name of the husband', 'पति का नाम'],
  weight: ['Weight in kilograms', 'वज़न (किलो में)'],
  girls: ['Girls', 'लड़कियाँ'],
  boys: ['Boys', 'लड़के'],
  children: ['All children', 'कुल बच्चे'],
  births: ['Births of the children', 'बच्चों का जन्म'],
  members: ['Members of the family', 'परिवार के सदस्य'],
  memberName: ['Name', 'नाम'],
  methods: ['Methods with a date', 'तारीख वाले उपाय'],
  rowTitle: ['Person', 'व्यक्ति'],
  tooMany: ['Five children are too many for a sample', 'नमूने के लिए पाँच बच्चे ज़्यादा हैं'],
} as const;

const word = (key: keyof Words | keyof typeof more) => (): string => {
  const language = currentLanguage();
  return key in more
    ? more[key as keyof typeof more][language === 'hi' ? 1 : 0]
    : sample(language)[key as keyof Words];
};
const today = () => new Date();

/** A form that is nothing but its declaration, with every kind of field. */
const visitForm: FormDeclaration<Visit> = {
  name: 'gallery',
  fields: [
    { kind: 'name', name: 'name', label: word('name'), required: word('fillIn') },
    { kind: 'mobile', name: 'mobile', label: word('mobile'), required: word('fillIn') },
    { kind: 'aadhaar', name: 'aadhaar', label: word('aadhaar') },
    {
      kind: 'choice',
      name: 'village',
      label: word('village'),
      items: villages,
      required: word('fillIn'),
      fill: (village) => ({ district: `${village.label} – ${sample(currentLanguage()).districtName}` }),
    },
    {
      kind: 'shown',
      name: 'district',
      label: word('district'),
      show: ({ values }) => values.village !== null,
    },
    { kind: 'yesNo', name: 'isMarried', label: word('married'), required: word('fillIn') },
    {
      kind: 'name',
      name: 'husband',
      label: word('husband'),
      show: ({ values }) => values.isMarried === true,
      required: word('fillIn'),
    },
    { kind: 'date', name: 'visitDate', label: word('visit'), to: today, required: word('fillIn') },
    { kind: 'time', name: 'visitTime', label: word('time') },
    {
      kind: 'digits',
      name: 'weight',
      label: word('weight'),
      maxLength: 3,
      rules: [between(30, 200, '30 – 200')],
    },
    { kind: 'heading', label: word('children') },
    { kind: 'count', name: 'girls', label: word('girls'), max: ({ values }) => 5 - values.boys, half: true },
    { kind: 'count', name: 'boys', label: word('boys'), max: ({ values }) => 5 - values.girls, half: true },
    {
      kind: 'shown',
      name: 'children',
      label: word('children'),
      value: ({ values }) => values.girls + values.boys,
    },
    {
      kind: 'rows',
      name: 'births',
      label: word('births'),
      rowTitle: 'Member',
      show: ({ values }) => values.children > 0,
      count: ({ values }) => values.children,
      newRow: () => ({ name: null, birth: null }),
      fields: [{ kind: 'date', name: 'birth', label: word('birth'), to: today, required: word('fillIn') }],
    },
    {
      kind: 'choices',
      name: 'symptoms',
      label: word('status'),
      button: 'Select Symptoms',
      items: villages,
      idKey: 'symptomId',
      alone: 7,
      required: word('fillIn'),
    },
    {
      kind: 'choices',
      name: 'methods',
      label: word('methods'),
      button: 'Select Instruments',
      picker: 'PickerModalSymptomsContainerEcTrack',
      items: villages,
      idKey: 'methodId',
      dateKey: 'date',
    },
    {
      kind: 'rows',
      name: 'members',
      label: word('members'),
      rowTitle: 'Member',
      newRow: () => ({ name: null, birth: null }),
      most: 3,
      fields: [
        { kind: 'name', name: 'name', label: word('memberName'), required: word('fillIn') },
        { kind: 'date', name: 'birth', label: word('birth'), to: today },
      ],
    },
    { kind: 'photo', name: 'photo', label: word('photo'), button: 'Take a Picture' },
    { kind: 'text', name: 'note', label: word('note'), lines: 3 },
  ],
  checks: [({ values }) => values.children > 4 && toast(word('tooMany')(), 'girls')],
};

const empty: Visit = {
  name: null,
  mobile: null,
  aadhaar: null,
  village: null,
  district: null,
  isMarried: null,
  husband: null,
  visitDate: null,
  visitTime: null,
  weight: null,
  girls: 0,
  boys: 0,
  children: 0,
  births: [],
  members: [],
  symptoms: [],
  methods: [],
  photo: null,
  note: null,
};

const modes: readonly FormMode[] = ['new', 'edit', 'view', 'approve'];

export function FormSample() {
  const [mode, setMode] = useState<FormMode>('new');
  const answer = async (given: object): Promise<Outcome> => {
    await new Promise((done) => setTimeout(done, 1000));
    return { state: 'sent', message: JSON.stringify(given, null, 1) };
  };
  return (
    <Provider store={store}>
      <Form
        form={visitForm}
        start={empty}
        mode={mode}
        given={undefined}
        onSubmit={answer}
        onDecide={answer}
        onDone={({ state }) => showToast(state)}
      >
        <AppButton
          title={mode}
          kind="quiet"
          onPress={() => setMode(modes[(modes.indexOf(mode) + 1) % modes.length]!)}
        />
      </Form>
    </Provider>
  );
}
