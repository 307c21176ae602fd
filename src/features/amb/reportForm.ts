import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { rows, total } from '@/forms/builders';
import { alert, alertIf, isEmpty } from '@/forms/check';
import type { Check, Field, FormDeclaration, ValueField } from '@/forms/declaration';
import { ofWorker } from '@/records/acting';
import { dataFrom, defineQuery } from '@/records/queries';
import { api } from '@/server/api';

import {
  BATCH_SLOTS,
  countNames,
  emptyBatch,
  indicators,
  isFilled,
  isWomenOnly,
  type Batch,
  type Indicator,
  type Report,
} from './report';

interface ChildCounts {
  Male: number | null;
  Female: number | null;
  Total: number | null;
}

export const childCounts = defineQuery(async () => {
  const counts = await dataFrom<ChildCounts>(api.master.getAllChildCountByUserCode(ofWorker()));
  if (!counts) throw new Error(text('Something went wrong'));
  return counts;
});

/** The children in the form's first row: counted by the server for a new report, else as the report has them. */
export type Given = Partial<ChildCounts>;

const [children, withDoses, outOfSchool, withPinkTablets] = indicators;
const bounding = new Map<Indicator, Indicator>([
  [withDoses, children],
  [withPinkTablets, outOfSchool],
]);

type Sex = 'male' | 'female';
const labels = { male: text('Male'), female: text('Female'), total: text('Total') };

function aboveBound(row: Indicator, sex: Sex, values: Report): string | undefined {
  const above = bounding.get(row);
  // The server's count of the children may still be on its way. The report is not saved without it.
  if (above === children && isEmpty(values[children[sex]])) return undefined;
  const bound = above && (Number(values[above[sex]]) || 0);
  if (bound === undefined || Number(values[row[sex]]) <= bound) return undefined;
  return `"${t(row.description)}" (${t(labels[sex])}) ${t('cannot be greater than')} ${bound}).`;
}

const typed = (row: Indicator, sex: Sex): ValueField<Report, Given> => ({
  kind: 'number',
  name: row[sex],
  label: labels[sex],
  maxLength: 3,
  onChange({ values, set }) {
    const refusal = aboveBound(row, sex, values);
    if (refusal || values[row[sex]] === null) set({ [row[sex]]: 0 });
    if (refusal) AppOkAlert(refusal);
  },
});

const counted = (column: Sex | 'total', key: keyof ChildCounts): ValueField<Report, Given> => ({
  kind: 'shown',
  name: children[column],
  label: labels[column],
  value: ({ given }) => given[key] ?? null,
});

function cellsOf(row: Indicator): (ValueField<Report, Given> | null)[] {
  if (row === children)
    return [counted('male', 'Male'), counted('female', 'Female'), counted('total', 'Total')];
  return isWomenOnly(row)
    ? [null, typed(row, 'female'), total<Report, Given>(row.total, labels.total, [row.female])]
    : [
        typed(row, 'male'),
        typed(row, 'female'),
        total<Report, Given>(row.total, labels.total, [row.male, row.female]),
      ];
}

const firstGap: Check<Report, Given> = ({ values }) => {
  for (const row of indicators) {
    const gap = (isWomenOnly(row) ? [row.female] : [row.male, row.female]).find((name) =>
      isEmpty(values[name]),
    );
    const asked = isWomenOnly(row)
      ? t('Please enter Female count in')
      : t('Please enter Male and Female count in');
    if (gap) return alert(`${asked} "${t(row.description)}"`, gap);
  }
  return undefined;
};

const withinBounds = [...bounding.keys()].flatMap((row) =>
  (['male', 'female'] as const).map((sex): Check<Report, Given> => ({ values }) => {
    const refusal = aboveBound(row, sex, values);
    return refusal && alert(refusal, row[sex]);
  }),
);

export const reportForm: FormDeclaration<Report, Given> = {
  name: 'ambReport',
  fields: [
    ...indicators.map((row, place): Field<Report, Given> => ({
      kind: 'gridRow',
      label: () => `${place + 1}. ${t(row.description)}`,
      cells: cellsOf(row),
    })),
    rows<Report, Batch, Given>({
      name: 'batchNumbers',
      label: '',
      count: ({ values }) => Math.max(BATCH_SLOTS, values.batchNumbers.length),
      newRow: emptyBatch,
      fields: [
        {
          kind: 'text',
          name: 'batchNum',
          placeholder: text('Batch Number'),
          label: ({ index }) => `${t('Batch Number')} ${index + 1}`,
        },
      ],
    }),
  ],
  checks: [
    ({ values }) =>
      !(values.fnYearId && values.monthId) && alert(text('A report without a month cannot be saved.')),
    alertIf(
      'batchNumbers',
      ({ mode, values }) => mode === 'new' && !values.batchNumbers.some(isFilled),
      text('Please enter at least one batch number.'),
    ),
    firstGap,
    ...withinBounds,
    ({ values }) =>
      countNames.every((name) => !Number(values[name])) && alert(text('Please Enter All Mandatory Fields')),
  ],
};
