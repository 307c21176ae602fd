import { t, text } from '@/base/texts';
import { nameOrNA, sayState, stateColumn, ownState, buttonTable } from '@/lists/buttonTables';
import type { Tap } from '@/lists/declaration';

import type { Stored } from './record';

export const sessionTable = buttonTable<Stored>(text('NATIONAL DEWORMING DAY'), [
  {
    title: text('Financial Year'),
    value: (one) => one.financialYear || one.fnYear || t('NA'),
    width: 0.2,
    stays: true,
  },
  {
    title: text('Session'),
    value: (one, at) => nameOrNA(at, one.monthName, one.monthNameHn),
    width: 0.26,
    stays: true,
  },
  { title: text('Total Eligible Child'), value: ({ totalchild }) => totalchild || '0', width: 0.18 },
  { title: text('Completed Child'), value: ({ childwithwormmed }) => childwithwormmed || '0', width: 0.24 },
  stateColumn,
]);

export const editTaps: readonly Tap<Stored>[] = [...sayState, { open: 'edit' }];

export const followUpTaps: readonly Tap<Stored>[] = [
  ...sayState,
  { when: ({ isSurveyClosed }) => isSurveyClosed === true, say: text('Survey Cloesd') },
  { open: 'edit' },
];

export const followUpTable = buttonTable<Stored>(text('NDD Follow-UP'), [
  { title: text('ID'), value: ({ id }) => id || t('NA'), width: 0.18 },
  { title: text('Follow-Up Date'), value: ({ followUpDate }) => followUpDate?.split('T')[0] || t('NA') },
  {
    title: text('Follow-Up Done'),
    value: ({ isFollowUpDone }) => (isFollowUpDone ? t('YES') : t('NO')),
    width: 0.22,
  },
  {
    title: text('Month'),
    value: (one, { language }) => (language === 'hi' ? one.monthNameHn : one.monthName),
    width: 0.24,
  },
  { title: text('Year'), value: 'fnYear', width: 0.2 },
  { ...stateColumn, value: ownState },
]);

export const followUpTableTaps: readonly Tap<Stored>[] = [
  {
    when: ({ isApproval }, { approval }) => approval && isApproval !== true,
    say: text("You can't approve and reject this form"),
  },
  ...editTaps,
];
