// The older layout of the HBYC report: it warns while she types, and checks no count at the save.
import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { showToast } from '@/base/toast';
import type { PickItem } from '@/components/pickers/items';
import { alertIfWrong } from '@/forms/check';
import { reasonOnBehalf } from '@/forms/commonFields';
import type { FormDeclaration, Hand } from '@/forms/declaration';
import { RoleId } from '@/records/chain';

import { ThreeMonthBox } from './ThreeMonthBox';
import { cellsOf, countIn, totalOf, withDetails, type Age, type HbycReport } from './hbyc';
import { asksReason, keepsMonth, questionRow } from './hbycForm';
import { periodFields, placeAndPeriod } from './period';

const says = {
  visited: text('Total no. of young children visited by Korvel in current  month is less than this Value'),
  underweight: text(
    "Value can't be greater than total no. of young children visited by Korvel in current month",
  ),
  severe: text(
    "Value can't be greater than Total no. of young children visited by Korvel in current month &  also No.of young children under weight & severe underweight in current month can't be greater than total no.of young visited by Korvel in current month.",
  ),
  delay: text(
    "Value cannot be greater than Total no. of young children visited by Korvel in current month and value can't be greater than no. of young children identified with any devlopment delay in current month",
  ),
  delayAt15: text(
    "Value cannott be greater than Total no. of young children visited by Korvel in current month and value can't be greater than no. of young children identified with any devlopment delay in current month",
  ),
  workers: text("Value can't be greater than number of korvel"),
};

/** Gives the warning for each count that is typed. It compares with the totals noted at this and earlier entries. */
export function entryWatcher(korvelCount: number) {
  const noted = new Map<number, { age: Age; value: number; total: number }>();
  return (values: HbycReport, age: Age, question: number): string | false => {
    for (const other of [2, 9, 10, 11]) {
      const value = countIn(values, age, other);
      if (value > 0) noted.set(other, { age, value, total: totalOf(values, other) });
    }
    const value = countIn(values, age, question);
    const exceeds = (other: number, count = value) => count > (noted.get(other)?.total ?? Infinity);
    const exceedsWith = (other: number) => {
      const beside = noted.get(other);
      return exceeds(2, value + (beside?.age === age ? beside.value : 0));
    };
    if (question === 9) return exceedsWith(10) && says.underweight;
    if (question === 10) return exceedsWith(9) && says.severe;
    if (question === 12)
      return noted.has(11) && (exceeds(11) || exceeds(2)) && (age === 15 ? says.delayAt15 : says.delay);
    if (question === 13) return totalOf(values, question) > korvelCount && says.workers;
    return question > 2 && exceeds(2) && says.visited;
  };
}

export function olderGridForm(
  questions: readonly PickItem[],
  opened: HbycReport | undefined,
  { korvelCount, isForApproval }: { korvelCount: number; isForApproval: boolean },
): FormDeclaration<HbycReport> {
  const warningOf = entryWatcher(korvelCount);
  const cell = (age: Age, question: number) => ({
    box: age === 3 ? ThreeMonthBox : undefined,
    onChange({ values }: Hand<HbycReport, undefined>) {
      const warning = warningOf(values, age, question);
      if (!warning) return;
      if (age !== 3 || question >= 12) showToast(t(warning));
      AppOkAlert(t(warning));
    },
  });
  return {
    name: 'hbycOlder',
    fields: [
      ...periodFields(undefined, keepsMonth(opened)),
      ...questions.map((item) => questionRow(item, opened, cell)),
      { ...reasonOnBehalf, show: (at) => asksReason(at, isForApproval) },
    ],
    showButton: ({ role, mode }) => role !== RoleId.BAF || mode === 'approve',
    checks: [...placeAndPeriod, alertIfWrong('workingReasonOnbehalfOthers')],
  };
}

/** The older layout's request: its counts travel in the list alone, which leaves out questions that total 0. */
export function olderRequest(
  values: HbycReport,
  questions: readonly number[],
  opened?: HbycReport,
): HbycReport {
  const report = withDetails(values, questions);
  const counted = report.hbycDetailsList.filter(({ total }) => total > 0);
  return { ...report, ...cellsOf(opened), hbycDetailsList: counted.map((detail) => ({ id: 0, ...detail })) };
}
