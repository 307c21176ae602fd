import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { DateHelper } from '@/base/dates';
import { text, useLanguage } from '@/base/texts';
import { ChoiceField } from '@/components/fields/ChoiceField';
import { TickBox } from '@/components/fields/TickBox';
import { SmallTable, type SmallColumn } from '@/components/frames/SmallTable';
import { Tooltip } from '@/components/frames/Tooltip';
import { Icon } from '@/components/theme/Icon';
import { space, tone } from '@/components/theme/look';
import { useFormHand } from '@/forms/useFormHand';
import { Awaited } from '@/forms/waiting';
import { useAnswer } from '@/records/asking';

import { DateDialog } from './Dialogs';
import { ageOnVaccination, isGiven, marked, rangesOf, type Entered } from './groups';
import { datePopUps } from './popups';
import { vaccinesDataByChildId } from './questions';
import { withVaccine, type VaccinationRecord, type VaccineRow } from './vaccination';
import { isAdded, nameOfRange, nameOfVaccine } from './wording';

/** The chosen child's vaccines, by age range or all at once. What she adds goes into the form's `vaccinList`. */
export function VaccineTables() {
  const { t } = useLanguage();
  const { values, mode, given, set } = useFormHand<VaccinationRecord, { entered: readonly Entered[] }>();
  const { childId, vaccinList, vaccinationDate } = values;
  const schedule = useAnswer(Number(childId) && vaccinesDataByChildId(Number(childId)));
  const [viewAll, setViewAll] = useState(false);
  const [chosenRange, setRange] = useState<string>();
  const [adding, setAdding] = useState<VaccineRow>();
  if (!childId) return null;

  const rows = marked(schedule.answer?.vaccinList ?? [], [{ childId, vaccinList }, ...given.entered]);
  const ranges = rangesOf(rows);
  const range = ranges.find(({ title }) => title === chosenRange) ?? ranges[0];
  const isNew = mode === 'new';
  const addName = isNew ? t('Add Vaccine') : t('Add vaccine');

  const add = (vaccine: VaccineRow, date: string) => {
    set({ vaccinList: withVaccine(vaccinList, vaccine, date), vaccinationDate: date });
    AppOkAlert(isAdded(vaccine));
  };

  const action = (row: VaccineRow) => {
    if (isGiven(row)) {
      return (
        <View role="img" aria-label={`${t('Vaccine done')}: ${nameOfVaccine(row)}`}>
          <Tooltip title={t('Vaccine done')} style={styles.icon}>
            <Icon name="check-square" color={tone.mainDark} />
          </Tooltip>
        </View>
      );
    }
    const open = () => setAdding(row);
    return isNew || mode === 'edit' ? (
      <Pressable role="button" aria-label={`${addName}: ${nameOfVaccine(row)}`} onPress={open}>
        <Tooltip title={addName} onPress={open} style={styles.icon}>
          <Icon name="plus-circle" size={26} color={tone.waiting} />
        </Tooltip>
      </Pressable>
    ) : null;
  };

  const columns: SmallColumn<VaccineRow>[] = [
    { title: text('Vaccine Name'), share: 1.6, cell: nameOfVaccine },
    {
      title: text('Vaccination Date'),
      share: 1.5,
      cell: (row) => DateHelper.formatToOnlyDate(row.vaccinationDate),
    },
    {
      title: text('Days since given'),
      share: 1.2,
      cell: (row) => (ageOnVaccination(row) === undefined ? '' : `${ageOnVaccination(row)} ${t('days')}`),
    },
    { title: text('Action'), cell: action },
  ];

  return (
    <View style={styles.part}>
      <Awaited {...schedule} />
      {schedule.answer ? (
        <>
          <TickBox label={t('View All Vaccines')} checked={viewAll} onChange={setViewAll} />
          {viewAll ? null : (
            <ChoiceField
              title={t('Vaccine Range')}
              items={ranges.map(({ title }) => ({ id: title, label: nameOfRange(title) }))}
              value={range?.title}
              onChange={setRange}
            />
          )}
          <SmallTable columns={columns} rows={viewAll ? rows : (range?.data ?? [])} />
        </>
      ) : null}
      {adding ? (
        <DateDialog
          popUp={isNew ? datePopUps.newRecord : datePopUps.openedRecord}
          vaccine={adding}
          start={{ vaccinationDate }}
          onPicked={(date) => add(adding, date)}
          onSubmit={(date) => add(adding, date)}
          onClose={() => setAdding(undefined)}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { width: '100%', marginTop: space.s },
  icon: { alignItems: 'center' },
});
