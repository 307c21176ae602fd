import { currentLanguage, t, text } from '@/base/texts';
import { labelOf, type PickItem } from '@/components/pickers/items';
import { total } from '@/forms/builders';
import { alert, askFirst, isEmpty } from '@/forms/check';
import { reasonOnBehalf } from '@/forms/commonFields';
import type {
  Check,
  CommonOptions,
  FormDeclaration,
  GridRow,
  Situation,
  TextField,
} from '@/forms/declaration';
import { isSupervisor, korvelSathiRoles, RoleId } from '@/records/chain';

import {
  ages,
  cellOf,
  countIn,
  questionIds,
  setPlaceHolderValue,
  totalOf,
  type Age,
  type HbycReport,
} from './hbyc';
import { periodFields, placeAndPeriod } from './period';

type At = Situation<HbycReport, undefined>;

const columns: Record<Age, { title: string; tooMany: string }> = {
  3: {
    title: text('3 Month'),
    tooMany: text(
      '3rd month of young children visited by Korvel is less than this Value of Question number:',
    ),
  },
  6: {
    title: text('6 Month'),
    tooMany: text(
      '6th month of young children visited by Korvel is less than this Value of Question number:',
    ),
  },
  9: {
    title: text('9 Month'),
    tooMany: text(
      '9th month of young children visited by Korvel is less than this Value of Question number:',
    ),
  },
  12: {
    title: text('12 Month'),
    tooMany: text(
      '12th month of young children visited by Korvel is less than this Value of Question number:',
    ),
  },
  15: {
    title: text('15 Month'),
    tooMany: text(
      '15th month of young children visited by Korvel is less than this Value of Question number:',
    ),
  },
};

/** A question with its five counts and their total. `more` is what a grid adds to each cell. */
export function questionRow(
  item: PickItem,
  opened: HbycReport | undefined,
  more: (
    age: Age,
    question: number,
  ) => Pick<CommonOptions<HbycReport, undefined>, 'lock' | 'onChange'> & Pick<TextField, 'box'>,
): GridRow<HbycReport, undefined> {
  const question = Number(item.id);
  return {
    kind: 'gridRow',
    label: () => `${question}. ${labelOf(item, currentLanguage())}`,
    cells: [
      ...ages.map((age) => ({
        kind: 'digits' as const,
        name: cellOf(age, question),
        label: columns[age].title,
        maxLength: 4,
        placeholder: setPlaceHolderValue(question, age, opened),
        // The server has no place for the counts of a question that was added later.
        ...(questionIds.includes(question) ? more(age, question) : { lock: () => true }),
      })),
      total<HbycReport, undefined>(
        `sum_${question}`,
        text('Total'),
        ages.map((age) => cellOf(age, question)),
      ),
    ],
  };
}

/** An opened report keeps its month. One that the server refused can get another: the month may be the reason. */
export const keepsMonth = (opened?: HbycReport): boolean => !!opened && !(opened.refusal && !opened.id);

/** Neither a worker is asked for a reason, nor a supervisor who has opened the report for approval. */
export const asksReason = (at: At, isForApproval: boolean): boolean =>
  !!reasonOnBehalf.show?.(at) && !(isForApproval && isSupervisor(at.role));

/** Who enters the counts. Everybody else only reads them. */
export const typists: readonly number[] = [...korvelSathiRoles, RoleId.UCF];
const notAskedAtThreeMonths = [3, 4, 8];

/** The underweight (9) and the severely underweight (10) are among the children who were visited (2). */
const withinVisited: Check<HbycReport, undefined> = ({ values }) => {
  const wrong = ages.find(
    (age) =>
      ![2, 9, 10].some((question) => isEmpty(values[cellOf(age, question)])) &&
      countIn(values, age, 9) + countIn(values, age, 10) > countIn(values, age, 2),
  );
  return wrong && alert(`${t(columns[wrong].tooMany)}9 & 10`, cellOf(wrong, 9));
};

const askIfZero =
  (question: number) =>
  ({ values }: At) =>
    totalOf(values, question) === 0 &&
    askFirst(t('Q. No. {{question}} total is 0. Do you want to Submit?', { question }));

export function hbycForm(
  questions: readonly PickItem[],
  opened?: HbycReport,
  isForApproval = false,
): FormDeclaration<HbycReport> {
  const hasGrid = ({ values }: At) => !!values.monthId && questions.length > 0;
  const cell = (age: Age, question: number) => ({
    lock: ({ role }: At) =>
      !typists.includes(role) || (age === 3 && notAskedAtThreeMonths.includes(question)),
  });
  const weighs = questions.some(({ id }) => [9, 10].includes(Number(id)));
  return {
    name: 'hbyc',
    fields: [
      ...periodFields('getHbycmonths', keepsMonth(opened)),
      ...questions.map((item) => ({
        ...questionRow(item, opened, cell),
        star: true as const,
        show: hasGrid,
      })),
      {
        ...reasonOnBehalf,
        // A missing reason stops no save: most of these reports are the Korvel Sathi's own.
        required: undefined,
        show: (at) => hasGrid(at) && at.role !== RoleId.BAF && asksReason(at, isForApproval),
      },
    ],
    // The block supervisor enters no report, she only decides.
    showButton: (at) => hasGrid(at) && (at.role !== RoleId.BAF || at.mode === 'approve'),
    checks: [...placeAndPeriod, ...(weighs ? [withinVisited] : []), ...questionIds.map(askIfZero)],
  };
}
