import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { log } from '@/base/log';
import { useLanguage } from '@/base/texts';

import { labelOf, type PickItem } from '../pickers/items';
import { raisedCard, space } from '../theme/look';
import { rfv } from '../theme/sizing';

import { AppButton } from './AppButton';
import { ChoiceField } from './ChoiceField';

type Id = PickItem['id'];

type Props = {
  allFinancialYear: readonly PickItem[];
  /** The months of the chosen year. */
  allFinancialMonths: readonly PickItem[];
  masterQuarter: readonly PickItem[];
  /** The report is of a quarter, not of a month. */
  isQuater: boolean;
  setIsQuater: (isQuarter: boolean) => void;
  setFinYearIds: (ids: Id[]) => void;
  setMonIds: (ids: Id[]) => void;
  /** Loads the months of a year into `allFinancialMonths`. */
  getMonthsByYear: (yearId: Id) => unknown;
  fetchFilteredData: () => unknown;
  /** Further choices under the period that narrow the report. */
  children?: ReactNode;
};

/** The financial year runs from April to March. */
const monthsOfQuarter: Record<string, number[]> = {
  1: [4, 5, 6],
  2: [7, 8, 9],
  3: [10, 11, 12],
  4: [1, 2, 3],
};

/** The report's period. The host keeps what was chosen, loads the months and runs the query. */
export function ReportFilter({
  allFinancialYear,
  allFinancialMonths,
  masterQuarter,
  isQuater,
  setIsQuater,
  setFinYearIds,
  setMonIds,
  getMonthsByYear,
  fetchFilteredData,
  children,
}: Props) {
  const { language, t } = useLanguage();
  const [year, setYear] = useState<Id | null>(null);
  const [quarter, setQuarter] = useState<Id | null>(null);
  const [month, setMonth] = useState<Id | null>(null);

  const column = (
    title: string,
    items: readonly PickItem[],
    value: Id | null,
    onChange: (id: Id) => void,
  ) => (
    <ChoiceField
      title={title}
      mandatory="*"
      items={items.map((item) => ({ id: item.id, label: labelOf(item, language) }))}
      value={value}
      onChange={onChange}
      containerStyle={styles.column}
      titleStyle={styles.title}
    />
  );

  const chooseYear = (id: Id) => {
    setYear(id);
    setQuarter(null);
    setMonth(null);
    attempt(
      () => setIsQuater(false),
      () => getMonthsByYear(id),
      () => setFinYearIds([id]),
      // Months that were chosen for another year would be queried with the new one.
      () => setMonIds([]),
    );
  };
  const chooseQuarter = (id: Id) => {
    setQuarter(id);
    setMonth(null);
    attempt(
      () => setIsQuater(true),
      () => setMonIds(monthsOfQuarter[id] ?? []),
    );
  };
  const chooseMonth = (id: Id) => {
    setMonth(id);
    attempt(() => setMonIds([id]));
  };

  return (
    <View style={styles.cards}>
      <View style={styles.card}>
        {column(t('Financial Year'), allFinancialYear, year, chooseYear)}
        {column(t('Quarter'), masterQuarter, quarter, chooseQuarter)}
        {isQuater ? null : column(t('Month'), allFinancialMonths, month, chooseMonth)}
        {children ? <View style={styles.more}>{children}</View> : null}
      </View>
      <AppButton
        title={t('Submit', { context: 'report' })}
        onPress={() => attempt(fetchFilteredData)}
        style={styles.submit}
      />
    </View>
  );
}

/** Runs the screen's callbacks; one that throws does not break the filter. */
function attempt(...steps: (() => unknown)[]): void {
  for (const step of steps) {
    void (async () => step())().catch(() => log('the report filter: a step of the screen failed'));
  }
}

const styles = StyleSheet.create({
  cards: { gap: space.s, margin: space.s },
  card: {
    ...raisedCard,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-end',
    justifyContent: 'center',
    columnGap: space.m,
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    elevation: 2,
  },
  // Side by side where there is room; a column is never too narrow for "2024-2025".
  column: { flexGrow: 1, flexBasis: '22%', minWidth: rfv(130) },
  more: { width: '100%', gap: space.s },
  title: { fontSize: rfv(16) },
  submit: { alignSelf: 'center', width: '50%', backgroundColor: '#189C46', borderRadius: 5 },
});
