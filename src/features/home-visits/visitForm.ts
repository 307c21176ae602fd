// The questionnaire of a visit, new or saved: three switches, and eight sections on four tabs.
import { AppOkAlert, AppOkCancelAlert } from '@/base/alerts';
import { currentLanguage, t, text } from '@/base/texts';
import { labelOf, sameId, type PickItem } from '@/components/pickers/items';
import { alert } from '@/forms/check';
import type { CommonOptions, Field, FormDeclaration } from '@/forms/declaration';
import { childColors } from '@/forms/options';

import {
  answerList,
  dropDownTypeOf,
  firstUnanswered,
  isCalled,
  needsNone,
  savedAnswers,
  warmTypesIn,
  type Questionnaire,
  type WarmType,
} from './answers';
import {
  decimals,
  INFECTION_COUNT,
  infectionCount,
  institutes,
  isAsked,
  isPresumedNo,
  isSectionShown,
  keyOf,
  OTHER_INSTITUTE,
  sectionTitles,
  span,
  WARM_TYPES,
  WEIGHT,
  type VisitQuestion,
} from './questions';
import { isClosing, NOBODY_SUPERVISED, savedVisit, verdictOnNew, verdictOnSaved, type Visit } from './visit';

interface PickLists {
  warmTypes: readonly PickItem[];
  govtInstitutes: readonly PickItem[];
}

type VisitField = Field<Visit, PickLists>;
type Head = CommonOptions<Visit, PickLists>;

export const caseClosed = text('Case is Closed. No Further visit will happen for the Child.');

const shown = (item: PickItem) => labelOf(item, currentLanguage());

const switches = ({ quesFor, isSaved }: Questionnaire): VisitField[] => [
  { kind: 'yesNo', name: 'isMotherLive', label: text('Is the mother alive?') },
  {
    kind: 'yesNo',
    name: 'isChildLive',
    label: text('Is the child alive?'),
    onChange({ values, set, submit }) {
      if (isClosing(values, quesFor))
        AppOkCancelAlert(t(caseClosed), submit, () => set({ isChildLive: true }));
    },
  },
  {
    kind: 'yesNo',
    name: 'isAwcPresent',
    label: text('Is the anganwadi worker present?'),
    onChange({ values, set }) {
      if (!values.isAwcPresent) set({ supervisedById: isSaved ? '' : NOBODY_SUPERVISED, supervisedBy: '' });
    },
  },
  {
    kind: 'choice',
    name: 'supervisedById',
    label: text('Visit supervised by'),
    show: ({ values }) => values.isAwcPresent === true,
    items: 'visitSupervisedRoles',
    fill: (item) => ({ supervisedBy: shown(item) }),
  },
];

const upTo = (most: number, message: string) => (value: unknown) =>
  Number(value) > most ? message : undefined;
const upTo24 = upTo(24, text('Value cannot be less than 0 and greater than 24'));
const oneDecimal = (value: unknown) =>
  /^\d*\.?\d?$/.test(String(value)) ? undefined : text('Only Single decimal allowed');

const limits: Readonly<Partial<Record<number, (value: unknown) => string | undefined>>> = {
  1: upTo(12, text('Value cannot be less than 0 and greater than 12')),
  3: upTo24,
  5: upTo24,
  7: upTo(11, text('Value cannot be less than 0 and greater than 11')),
  9: oneDecimal,
  22: oneDecimal,
  [WEIGHT]: upTo(15000, text('Weight should not be more than 15000 grams')),
};

function numberField(head: Head, { id, quesGrpId }: VisitQuestion, isSaved: boolean): VisitField {
  const isDecimal = decimals.includes(id);
  const length = isSaved && quesGrpId > 5 ? 4 : 2;
  const limit = limits[id];
  return {
    ...head,
    kind: isDecimal ? 'decimal' : 'number',
    maxLength: isDecimal || id === WEIGHT ? 5 : length,
    rules: limit && [limit],
    onChange({ values, set }) {
      const wrong = limit?.(values[head.name] ?? '');
      if (wrong) {
        set({ [head.name]: null });
        AppOkAlert(t(wrong));
      }
      if (id === WEIGHT) set({ weightGram: wrong ? null : (values[head.name] as number | null) });
    },
  };
}

/** The question about keeping the baby warm. Its picker holds the ids of the ways; the answer is made of them. */
const warmTypesField = (head: Head): VisitField => ({
  ...head,
  kind: 'choices',
  name: 'warmTypes',
  button: text('Select Warm Types'),
  idKey: 'id',
  items: ({ given }) => given.warmTypes,
  onChange({ values, given, set }) {
    const chosen = (values.warmTypes as WarmType[]).flatMap(({ id }) =>
      given.warmTypes.filter((item) => sameId(item.id, id)).map((item) => ({ id, answer: shown(item) })),
    );
    set({
      [head.name]: chosen.length > 0 ? JSON.stringify(chosen) : null,
      [`type${head.name}`]: chosen.length > 0 ? dropDownTypeOf(chosen) : null,
    });
  },
});

/** A choice of institutes. It holds the place in its list, since what she types for "Other" replaces the name. */
const instituteFields = (head: Head): VisitField[] => [
  {
    ...head,
    kind: 'choice',
    name: `index${head.name}`,
    items: ({ given }) => given.govtInstitutes.map((item, id) => ({ ...item, id })),
    fill: (item) => ({ [head.name]: shown(item), [`type${head.name}`]: 'single' }),
  },
  {
    kind: 'text',
    name: head.name,
    label: text('Please enter other value'),
    placeholder: text('Please enter other value'),
    maxLength: 300,
    show: (at) => !!head.show?.(at) && at.values[`index${head.name}`] === OTHER_INSTITUTE,
  },
];

/** A choice whose answer is the label as it was shown: the label serves as the id. */
const dropDownField = (head: Head, { id, quesGrpId }: VisitQuestion): VisitField => ({
  ...head,
  kind: 'choice',
  items({ values, given }) {
    const ofSection = quesGrpId === 4 ? given.govtInstitutes : given.warmTypes;
    const list = id === 73 || id === 76 ? childColors : ofSection;
    const held = String(values[head.name] ?? '');
    const items = list.map((item) => ({ ...item, id: isCalled(item, held) ? held : shown(item) }));
    return !held || items.some((item) => item.id === held) ? items : [...items, { id: held, label: held }];
  },
  fill: () => (quesGrpId <= 5 ? { [`type${head.name}`]: 'single' } : {}),
});

function fieldsOf(question: VisitQuestion, { quesFor, isSaved }: Questionnaire): VisitField | VisitField[] {
  const { id, quesGrpId, fieldType } = question;
  const head: Head = {
    name: keyOf(question),
    label: () => `${quesGrpId <= 5 ? 'Q. ' : '. '}${shown(question)}`,
    star: ({ values }) => (quesGrpId <= 5 && !needsNone(question, values)) || undefined,
    show: ({ values }) => isAsked(question, values, quesFor),
  };
  if (id === WARM_TYPES) return warmTypesField(head);
  if (id === INFECTION_COUNT)
    return { ...head, kind: 'shown', value: ({ values }) => infectionCount(values) };
  if (fieldType === 'Radio Button')
    return { ...head, kind: 'yesNo', presumed: isPresumedNo(question) ? false : undefined };
  if (fieldType !== 'Dropdown') return numberField(head, question, isSaved);
  return institutes.includes(id) ? instituteFields(head) : dropDownField(head, question);
}

/** The field in which a missing answer is given. */
function fieldFor(question: VisitQuestion, values: Visit): string {
  const key = keyOf(question);
  if (question.id === WARM_TYPES) return 'warmTypes';
  return institutes.includes(question.id) && values[`index${key}`] !== OTHER_INSTITUTE ? `index${key}` : key;
}

export function visitForm(asked: Questionnaire): FormDeclaration<Visit, PickLists> {
  const { questions, quesFor } = asked;
  const section = (number: number): VisitField[] => [
    {
      kind: 'heading',
      label: sectionTitles[number]!,
      show: ({ values }) => isSectionShown(number, values, quesFor) && (number !== 2 || quesFor === 'HBNC'),
    },
    ...questions.filter(({ quesGrpId }) => quesGrpId === number).flatMap((one) => fieldsOf(one, asked)),
  ];
  return {
    name: 'homeVisit',
    fields: [
      ...switches(asked),
      { kind: 'page', label: text('Observation & Reporting') },
      ...span(1, 5).flatMap(section),
      ...span(6, 8).flatMap((number): VisitField[] => [
        { kind: 'page', label: sectionTitles[number]! },
        ...section(number),
      ]),
    ],
    checks: [
      ({ values }) => {
        const open = !isClosing(values, quesFor) && firstUnanswered(values, asked);
        return (
          open &&
          alert(
            `${t('Please enter all answers')}-${t(sectionTitles[open.quesGrpId]!)}`,
            fieldFor(open, values),
          )
        );
      },
    ],
  };
}

/** The form's values for a visit that was entered before. A visit that still waits holds them as she left them. */
export function openedVisit(visit: Visit, { questions, isSaved }: Questionnaire, lists: PickLists): Visit {
  const values: Visit = isSaved
    ? { ...savedVisit(visit), ...savedAnswers(visit.homeVisitDetails ?? [], questions, lists.govtInstitutes) }
    : visit;
  const weightGram = (values.mother3_20 as number | null | undefined) ?? values.weightGram;
  return { ...values, weightGram, warmTypes: warmTypesIn(values.mother1_4) };
}

/** The visit as it is saved. `start` are the values with which the form opened. */
export function visitToSave(
  { warmTypes: _picked, ...rest }: Visit,
  start: Visit,
  asked: Questionnaire,
): Visit {
  const values = rest;
  const { quesFor, isSaved, earlierStatus } = asked;
  if (isSaved)
    return {
      ...values,
      ...verdictOnSaved(values, start, quesFor, earlierStatus),
      homeVisitDetails: answerList(values, asked),
    };
  const homeVisitDetails = isClosing(values, quesFor) ? values.homeVisitDetails : answerList(values, asked);
  return { ...values, ...verdictOnNew(values, quesFor), homeVisitDetails };
}
