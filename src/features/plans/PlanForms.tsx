import { t, text } from '@/base/texts';
import { alert, alertIf, alertIfWrong, askFirst } from '@/forms/check';
import type { Check, Field, FormDeclaration, Items } from '@/forms/declaration';
import { store } from '@/state';
import { pickList } from '@/state/pickLists';

import { EditableTasks, FixedTasks, whyNotFor, type PlanGiven } from './PlanTasks';
import {
  calculateNumberOfDaysLeft,
  calculateNumberOfDaysSubmitted,
  LEAST_DAYS,
  lengthOf,
  todayIn,
} from './days';
import { monthsOfYear } from './pickLists';
import type { Plan } from './plan';

const period = (months: Items<Plan, PlanGiven> = ({ given }) => given.months): Field<Plan, PlanGiven>[] => [
  {
    kind: 'choice',
    name: 'year',
    label: text('Year'),
    half: true,
    items: ({ given }) => given.years,
    lock: ({ mode }) => mode !== 'new',
    required: text('Please select year'),
  },
  {
    kind: 'choice',
    name: 'monthId',
    label: text('Month'),
    half: true,
    items: months,
    lock: ({ mode }) => mode !== 'new',
    required: text('Please select month'),
    onChange: ({ values, set }) => set(todayIn(values)),
  },
];

const ofPeriod: Check<Plan, PlanGiven>[] = [
  alertIfWrong('year', 'monthId'),
  ({ values, given }) => {
    const refusal = whyNotFor(values, given);
    return refusal && alert(refusal, 'monthId');
  },
  ({ values }) => {
    const days = calculateNumberOfDaysLeft(lengthOf(values), values.aprTaskList);
    return days > 0 && askFirst(t('{{days}} days tasks left in this month.Do you want to submit', { days }));
  },
];

export const APRContainer: FormDeclaration<Plan, PlanGiven> = {
  name: 'plan',
  fields: [...period(), { kind: 'own', part: EditableTasks }],
  showButton: ({ values }) => values.aprTaskList.length > 0,
  checks: [
    alertIf(
      'aprTaskList',
      ({ values }) => calculateNumberOfDaysSubmitted(values.aprTaskList) < LEAST_DAYS,
      text('Minimum 24 tasks required to Submit'),
    ),
    ...ofPeriod,
  ],
};

/** The plan as it is opened for a decision. */
export const APRContainerNew: FormDeclaration<Plan, PlanGiven> = {
  name: 'planApproval',
  fields: [...period(), { kind: 'own', part: () => <FixedTasks decides /> }],
  checks: ofPeriod,
};

/** Shows a plan, and saves nothing. */
export const APRContainerAdd: FormDeclaration<Plan, PlanGiven> = {
  name: 'planAdd',
  fields: [
    ...period(({ values }) =>
      monthsOfYear(pickList('monthsDetailsList', store.getState().master.monthsDetailsList), values.year),
    ),
    { kind: 'own', part: () => <FixedTasks decides={false} /> },
  ],
  showButton: () => false,
};
