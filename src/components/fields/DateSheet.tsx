import { useState } from 'react';
import { FlatList, Pressable, ScrollView, StyleSheet, View } from 'react-native';

import { getMonthName } from '@/base/dates';
import { useLanguage, text } from '@/base/texts';

import { Sheet } from '../frames/Sheet';
import { AppText } from '../theme/AppText';
import { Icon } from '../theme/Icon';
import { IconButton } from '../theme/IconButton';
import { radius, space, tone, TOUCH } from '../theme/look';
import { FONT_SIZE } from '../theme/palette';

import { AppButton } from './AppButton';
import { isMonthOffered, isOffered, onDay, sameDay, weeksOf, within, type Bounds } from './calendar';

const MONTHS = Array.from({ length: 12 }, (_, month) => getMonthName(String(month + 1).padStart(2, '0')));
const WEEKDAYS = [text('Sun'), text('Mon'), text('Tue'), text('Wed'), text('Thu'), text('Fri'), text('Sat')];
const OLDEST_AGE = 120;

type Props = {
  title?: string;
  start: Date;
  bounds: Bounds;
  onConfirm: (date: Date) => void;
  onCancel: () => void;
};

/**
 * Picks a day. A date of birth is three taps away: the year and the month open from the line above the
 * days. It speaks the app's language, which the phone's own calendar does not.
 */
export function DateSheet({ title, start, bounds, onConfirm, onCancel }: Props) {
  const { t } = useLanguage();
  const [date, setDate] = useState(() => within(start, bounds));
  const [view, setView] = useState<'days' | 'months' | 'years'>('days');
  const year = date.getFullYear();
  const month = date.getMonth();

  const turn = (months: number) => {
    const first = new Date(year, month + months, 1);
    return onDay(date, first.getFullYear(), first.getMonth(), date.getDate());
  };
  const lastYear = bounds.to?.getFullYear() ?? new Date().getFullYear() + 10;
  const firstYear = bounds.from?.getFullYear() ?? lastYear - OLDEST_AGE;
  const years = Array.from({ length: lastYear - firstYear + 1 }, (_, place) => lastYear - place);
  const monthName = t(MONTHS[month]!);

  return (
    <Sheet ownScroll title={title || t('Choose a date')} onClose={onCancel}>
      <View style={styles.bar}>
        <IconButton
          size={26}
          color={tone.ink}
          icon="chevron-left"
          name={t('Previous month')}
          disabled={view !== 'days' || !isMonthOffered(turn(-1), bounds)}
          onPress={() => setDate(within(turn(-1), bounds))}
        />
        <Tab
          name={monthName}
          open={view === 'months'}
          onPress={() => setView(view === 'months' ? 'days' : 'months')}
        />
        <Tab
          name={String(year)}
          open={view === 'years'}
          onPress={() => setView(view === 'years' ? 'days' : 'years')}
        />
        <IconButton
          size={26}
          color={tone.ink}
          icon="chevron-right"
          name={t('Next month')}
          disabled={view !== 'days' || !isMonthOffered(turn(1), bounds)}
          onPress={() => setDate(within(turn(1), bounds))}
        />
      </View>
      {view === 'days' ? (
        <ScrollView style={styles.body}>
          <MonthDays date={date} chosen={date} bounds={bounds} onPick={setDate} />
        </ScrollView>
      ) : (
        <FlatList
          key={view}
          style={styles.body}
          numColumns={view === 'months' ? 3 : 4}
          data={view === 'months' ? MONTHS.map((_, place) => place) : years}
          keyExtractor={String}
          getItemLayout={(_, row) => ({ length: TOUCH, offset: TOUCH * row, index: row })}
          initialScrollIndex={view === 'months' ? 0 : Math.max(0, Math.floor(years.indexOf(year) / 4) - 2)}
          renderItem={({ item }) =>
            view === 'months' ? (
              <Cell
                text={t(MONTHS[item]!)}
                chosen={item === month}
                disabled={!isMonthOffered(new Date(year, item, 1), bounds)}
                onPress={() => {
                  setDate(within(onDay(date, year, item, date.getDate()), bounds));
                  setView('days');
                }}
              />
            ) : (
              <Cell
                text={String(item)}
                chosen={item === year}
                onPress={() => {
                  setDate(within(onDay(date, item, month, date.getDate()), bounds));
                  setView('months');
                }}
              />
            )
          }
        />
      )}
      <View style={styles.buttons}>
        <AppButton kind="quiet" title={t('Cancel')} onPress={onCancel} style={styles.button} />
        <AppButton
          title={t('OK')}
          disabled={!isOffered(date, bounds)}
          onPress={() => onConfirm(date)}
          style={styles.button}
        />
      </View>
    </Sheet>
  );
}

type DaysProps = { date: Date; chosen?: Date; bounds?: Bounds; onPick: (day: Date) => void };

/** The days of the month in which `date` lies, week by week. */
export function MonthDays({ date, chosen, bounds = {}, onPick }: DaysProps) {
  const { t } = useLanguage();
  const year = date.getFullYear();
  const month = date.getMonth();
  const monthName = t(MONTHS[month]!);
  return (
    <>
      <View style={styles.week}>
        {WEEKDAYS.map((name) => (
          <AppText key={name} preset="PARAGRAPH_2M_12" color="gray" style={styles.weekday} tx={t(name)} />
        ))}
      </View>
      {weeksOf(year, month).map((week, place) => (
        <View key={place} style={styles.week}>
          {week.map((day, weekday) => {
            if (day === null) return <View key={weekday} style={styles.gap} />;
            const shown = onDay(date, year, month, day);
            return (
              <Cell
                key={weekday}
                text={String(day)}
                name={`${day} ${monthName} ${year}`}
                chosen={!!chosen && sameDay(shown, chosen)}
                marked={sameDay(shown, new Date())}
                disabled={!isOffered(shown, bounds)}
                onPress={() => onPick(shown)}
              />
            );
          })}
        </View>
      ))}
    </>
  );
}

/** Opens the months or the years. */
function Tab({ name, open, onPress }: { name: string; open: boolean; onPress: () => void }) {
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      aria-expanded={open}
      style={[styles.tab, open && styles.openTab]}
    >
      <AppText preset="HEADING_B_14" color="text" tx={name} />
      <Icon name={open ? 'chevron-up' : 'chevron-down'} size={18} />
    </Pressable>
  );
}

type CellProps = {
  text: string;
  /** What a screen reader says, where the text alone is too short. */
  name?: string;
  chosen: boolean;
  /** Marks the cell of today. */
  marked?: boolean;
  disabled?: boolean;
  onPress: () => void;
};

/** One day, month, year, hour or minute to tap on. */
export function Cell({
  text: content,
  name = content,
  chosen,
  marked = false,
  disabled = false,
  onPress,
}: CellProps) {
  return (
    <Pressable
      onPress={onPress}
      disabled={disabled}
      accessibilityRole="button"
      accessibilityLabel={name}
      accessibilityState={{ selected: chosen, disabled }}
      // A browser reads no state from the line above.
      aria-pressed={chosen}
      style={[styles.cell, marked && styles.marked, chosen && styles.chosen, disabled && styles.faint]}
    >
      <AppText
        preset={chosen ? 'HEADING_B_14' : 'PARAGRAPH_2R_14'}
        color={chosen ? 'white' : 'text'}
        style={styles.cellText}
        tx={content}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', paddingHorizontal: space.s },
  tab: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingHorizontal: space.m,
    borderRadius: radius.m,
  },
  openTab: { backgroundColor: tone.mainSoft },
  // Room for six weeks: the buttons stay where they are when the month changes.
  body: { height: TOUCH * 6 + 28, flexGrow: 0, flexShrink: 1, paddingHorizontal: space.s },
  week: { flexDirection: 'row' },
  weekday: { flex: 1, textAlign: 'center', lineHeight: 28, color: tone.inkSoft },
  gap: { flex: 1 },
  cell: {
    flex: 1,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: 'transparent',
  },
  marked: { borderColor: tone.main },
  chosen: { backgroundColor: tone.main },
  faint: { opacity: 0.3 },
  cellText: { fontSize: FONT_SIZE.medium, textAlign: 'center' },
  buttons: { flexDirection: 'row', gap: space.m, paddingHorizontal: space.l, paddingTop: space.s },
  button: { flex: 1 },
});
