import { StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { DateField } from '@/components/fields/AppDateTimePicker';
import { space } from '@/components/theme/look';

import { wholeYear, type Period } from './periods';

interface Props {
  period: Period;
  onChange: (period: Period) => void;
  onSubmit: () => void;
  /** The financial year of an overview: the days begin within it, and end today at the latest. */
  year?: number;
}

/** From, To, and the button that asks for exactly these days. */
export function PeriodFields({ period, onChange, onSubmit, year }: Props) {
  const { t } = useLanguage();
  const { fromDate, toDate } = period;
  const bounds = year === undefined ? undefined : wholeYear(year);
  return (
    <>
      <View style={pair.row}>
        <View style={pair.half}>
          <DateField
            title={t('From Date')}
            mandatory="*"
            value={fromDate}
            from={bounds?.fromDate}
            to={bounds?.toDate}
            onChange={(date) => onChange({ fromDate: date, toDate })}
          />
        </View>
        <View style={pair.half}>
          <DateField
            title={t('To Date')}
            mandatory="*"
            value={toDate}
            from={fromDate}
            to={bounds && new Date()}
            onChange={(date) => onChange({ fromDate, toDate: date })}
          />
        </View>
      </View>
      <AppButton
        title={t('Submit', { context: 'filter' })}
        onPress={() => (fromDate > toDate ? AppOkAlert(t('From Date cannot be after To Date')) : onSubmit())}
        style={pair.button}
      />
    </>
  );
}

export const pair = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.s },
  half: { flex: 1 },
  button: { marginVertical: space.s },
  inset: { paddingHorizontal: space.s },
});
