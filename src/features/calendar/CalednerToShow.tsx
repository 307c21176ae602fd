import { useMemo, useState } from 'react';
import { PanResponder, StyleSheet, View } from 'react-native';

import { getMonthName } from '@/base/dates';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { MonthDays } from '@/components/fields/DateSheet';
import { sameDay } from '@/components/fields/calendar';
import { AppText } from '@/components/theme/AppText';
import { IconButton } from '@/components/theme/IconButton';
import { tone } from '@/components/theme/look';

/** A finger that moves this far sideways presses no day. */
const SLIP = 12;
/** A swipe turns the month once it goes this much further: after a slip the distance is counted anew. */
const SWIPE = 24;

const turned = (months: number) => (shown: Date) =>
  new Date(shown.getFullYear(), shown.getMonth() + months, 1);

/** A button that opens a month. A press on a day picks it and closes the month. */
export function CalednerToShow({ selected, onSelect }: { selected?: Date; onSelect: (day: Date) => void }) {
  const { t } = useLanguage();
  const [showCalendar, setShowCalendar] = useState(false);
  const [shown, setShown] = useState(() => new Date());
  const swipes = useMemo(
    () =>
      PanResponder.create({
        onMoveShouldSetPanResponderCapture: (_, { dx, dy }) =>
          Math.abs(dx) > SLIP && Math.abs(dx) > Math.abs(dy),
        onPanResponderTerminationRequest: () => false,
        onPanResponderRelease(_, { dx }) {
          if (Math.abs(dx) > SWIPE) setShown(turned(dx < 0 ? 1 : -1));
        },
      }),
    [],
  );
  const onDayPress = (day: Date) => {
    if (selected && sameDay(day, selected)) return;
    onSelect(day);
    setShowCalendar(false);
  };
  const month = `${t(getMonthName(String(shown.getMonth() + 1)))} ${shown.getFullYear()}`;
  return (
    <>
      <AppButton
        kind="quiet"
        icon="calendar"
        title={showCalendar ? t('Close Calendar') : t('Open Calender')}
        onPress={() => setShowCalendar(!showCalendar)}
      />
      {showCalendar ? (
        <View {...swipes.panHandlers}>
          <View style={styles.bar}>
            <IconButton
              color={tone.ink}
              icon="chevron-left"
              name={t('Previous month')}
              onPress={() => setShown(turned(-1))}
            />
            <AppText preset="HEADING_B_16" color="text" tx={month} />
            <IconButton
              color={tone.ink}
              icon="chevron-right"
              name={t('Next month')}
              onPress={() => setShown(turned(1))}
            />
          </View>
          <MonthDays date={shown} chosen={selected} onPick={onDayPress} />
        </View>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
});
