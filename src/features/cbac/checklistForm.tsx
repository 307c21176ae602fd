// The checklist on the screen, tab by tab.
import { currentLanguage, inLanguage, t, text, useLanguage } from '@/base/texts';
import { labelOf, type PickItem } from '@/components/pickers/items';
import type { Field, FormDeclaration, Hand } from '@/forms/declaration';
import { genders } from '@/forms/options';
import { useFormHand } from '@/forms/useFormHand';
import { defineQuery, financialYears, itemsFrom } from '@/records/queries';
import { api } from '@/server/api';

import { MultiDropDown } from './MultiDropDown';
import { Counselling, ScoreSummary } from './Summary';
import type { AnswerRow } from './answerRows';
import type { Control } from './answers';
import { asksAsWoman, partScore, totalScore } from './checklist';
import type { AnswerName, Checklist, ChecklistValues, Line, Part } from './checklist';
import { ageOf, financialYearIn, monthOf } from './profile';
import { missing, type Variant } from './variants';

export interface Periods {
  years: readonly PickItem[];
  months: readonly PickItem[];
}

type Fields = Field<ChecklistValues, Periods>[];

const allMonths = defineQuery(() => itemsFrom(api.master.getAllMonths({}), 'monthName'));

function periodFields({ period }: Variant): Fields {
  const year = { name: 'fnYearId', label: text('Financial Year'), items: 'financialYearsList' } as const;
  const month = { name: 'monthId', label: text('Month'), items: 'monthsList' } as const;
  if (period === 'asked') {
    return [
      { ...year, kind: 'choice', query: () => financialYears(), required: missing.fnYearId },
      { ...month, kind: 'choice', query: () => allMonths(), required: missing.monthId },
    ];
  }
  if (period === 'picked') {
    return [
      { ...year, kind: 'choice' },
      { ...month, kind: 'choice' },
    ];
  }
  return [
    {
      ...year,
      kind: 'shown',
      half: true,
      value: (at) => financialYearIn(at.values.visitDate, at.given.years),
    },
    { ...month, kind: 'shown', half: true, value: (at) => monthOf(at.values.visitDate, at.given.months) },
  ];
}

/** An Aadhaar number that the server has encrypted is right as it is. */
const twelveDigits = (value: unknown) =>
  /^\d+$/.test(String(value)) && String(value).length !== 12
    ? text('Aadhar Number Must be 12 Digits')
    : undefined;

function profileFields({ variant, saved }: Checklist): Fields {
  const { isPlain, isNextVisit = false } = variant;
  return [
    {
      kind: 'shown',
      name: 'beneficiaryName',
      // The plain page is opened for a family, so this is the name of its head.
      label: isPlain && !saved ? text('Head Member') : text('Beneficiary Name'),
    },
    {
      kind: 'date',
      name: 'visitDate',
      label: text('Visit Date'),
      to: () => new Date(),
      required: variant.period === 'ofVisit' ? missing.visitDate : undefined,
      onChange({ values: { visitDate }, given, set }) {
        if (!visitDate) return;
        set({ fnYearId: financialYearIn(visitDate, given.years), monthId: monthOf(visitDate, given.months) });
      },
    },
    ...periodFields(variant),
    {
      kind: 'date',
      name: 'followupDate',
      label: text('Follow-Up Date'),
      show: () => isNextVisit || !!saved?.followupDate,
      required: isNextVisit ? missing.followupDate : undefined,
    },
    { kind: 'yesNo', name: 'beneficiaryHead', label: text('Is Beneficiary is the Head of the Family?') },
    {
      kind: 'aadhaar',
      name: 'aadharNo',
      label: text('Aadhaar Number'),
      required: missing.aadharNo,
      rules: [twelveDigits],
    },
    { kind: 'digits', name: 'contactNumber', label: text('Contact Number'), maxLength: 10, isPhone: true },
    {
      kind: 'date',
      name: 'dob',
      label: text('Date of Birth'),
      to: () => new Date(),
      onChange: ({ values, set }) => set(ageOf(values)),
    },
    { kind: 'shown', name: 'age', label: text('Age') },
    { kind: 'choice', name: 'gender', label: text('Gender'), items: genders },
    {
      kind: 'yesNo',
      name: 'isStateHltInsScheme',
      label: text('State Health Insurance Schemes'),
      clears: isPlain ? [] : ['scheme'],
    },
    {
      kind: 'text',
      name: 'scheme',
      label: text('Name of the scheme'),
      show: ({ values }) => values.isStateHltInsScheme === true,
      required: isPlain ? undefined : missing.scheme,
    },
    {
      kind: 'yesNo',
      name: 'isDisability',
      label: text('Does this person have a disability?'),
      clears: isPlain ? [] : ['disability'],
    },
    {
      kind: 'text',
      name: 'disability',
      label: text('Disability details'),
      show: ({ values }) => values.isDisability === true,
      required: isPlain ? undefined : missing.disability,
    },
  ];
}

const wordingOf = ({ question = '', questionHn }: AnswerRow) =>
  inLanguage(currentLanguage(), question, questionHn);

function noteAnswered({ values, set }: Hand<ChecklistValues, Periods>, name: AnswerName) {
  if (!values.answered.includes(name)) set({ answered: [...values.answered, name] });
}

function severalOf({ name, row }: Line, { options, placeholder }: Extract<Control, { kind: 'many' }>) {
  return function Several() {
    const { language } = useLanguage();
    const hand = useFormHand<ChecklistValues, Periods>();
    const chosen = hand.values[name];
    return (
      <MultiDropDown
        label={wordingOf(row)}
        items={options.map((option) => ({ id: option.id, name: labelOf(option, language) }))}
        uniqueKey="id"
        displayKey="name"
        selectText={t(placeholder)}
        selectedItems={Array.isArray(chosen) ? chosen : []}
        onSelectedItemsChange={(ids) => {
          hand.set({ [name]: ids as number[] });
          noteAnswered(hand, name);
        }}
        disabled={hand.mode === 'view' || hand.mode === 'approve'}
      />
    );
  };
}

const questions = (lines: readonly Line[]): Fields =>
  lines.flatMap((line): Fields => {
    const { name, row, control } = line;
    if (!control) return [];
    if (control.kind === 'many') return [{ kind: 'own', part: severalOf(line, control) }];
    const label = () => wordingOf(row);
    const onChange = (hand: Hand<ChecklistValues, Periods>) => noteAnswered(hand, name);
    return control.kind === 'yesNo'
      ? [{ kind: 'yesNo', name, label, onChange }]
      : [{ kind: 'choice', name, label, onChange, items: control.options, placeholder: control.placeholder }];
  });

/** She submits on the last tab only, so that no checklist goes out before its questions were seen. */
const page = { kind: 'page', withoutButton: true } as const;

export function checklistForm(checklist: Checklist): FormDeclaration<ChecklistValues, Periods> {
  const { variant, lines, options } = checklist;
  const score = (part: Part, label: string): Fields[number] => ({
    kind: 'shown',
    name: `part${part}Score`,
    label,
    star: part === 'A' ? undefined : true,
    value: ({ values }) => partScore(checklist, values, part),
  });
  return {
    name: variant.name,
    tabsInOneLine: true,
    fields: [
      { ...page, label: text('Profile Details') },
      ...profileFields(checklist),

      { ...page, label: text('RISK ASSESSMENT') },
      ...questions(lines.A),
      score('A', text('Part A Score')),

      {
        ...page,
        label({ values }) {
          if (!variant.namesPartB) return text('B1 : Women and Men');
          if (asksAsWoman(values)) return text('Early Detection B1 : Women and Men');
          return `${t('Early Detection')}\n${t('B1 : Women and Men')}`;
        },
      },
      ...questions(lines.B1),

      { ...page, label: text('B2 : Women only'), show: ({ values }) => asksAsWoman(values) },
      ...questions(lines.B2),

      { ...page, label: text('B3 Elderly Specific (60 years and above)') },
      ...questions(lines.B3),
      score('B', text('Part B Score')),

      { ...page, label: text('Risk factors for COPD') },
      ...questions(lines.C),
      score('C', text('Part C Score')),

      { ...page, label: text('PHQ 2') },
      ...questions(lines.D),
      score('D', text('Part D Score')),

      { kind: 'page', label: text('Counselling') },
      { kind: 'own', part: () => <Counselling lines={options.counselling} /> },
      variant.isPlain
        ? {
            kind: 'shown',
            name: 'totalScore',
            label: text('Total Score (Part A + Part B + Part C + Part D)'),
            star: true,
            value: ({ values }) => totalScore(checklist, values),
          }
        : { kind: 'own', part: () => <ScoreSummary checklist={checklist} /> },
    ],
    checks: variant.checks,
  };
}
