import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { DateHelper, storedDay } from '@/base/dates';
import { text, useLanguage } from '@/base/texts';
import { ChoiceField } from '@/components/fields/ChoiceField';
import { TickBox } from '@/components/fields/TickBox';
import { SmallTable, type SmallColumn } from '@/components/frames/SmallTable';
import { Tooltip } from '@/components/frames/Tooltip';
import { Icon } from '@/components/theme/Icon';
import { space, tone } from '@/components/theme/look';
import { useFormHand } from '@/forms/useFormHand';
import { Awaited } from '@/forms/waiting';
import { useServerQuery } from '@/records/useServerQuery';

import { DateDialog } from './Dialogs';
import { ageOnVaccination, isGiven, marked, rangesOf } from './groups';
import { datePopUps } from './popups';
import { vaccinesDataByChildId } from './queries';
import {
  isAmong,
  isSameVaccine,
  withVaccine,
  type VaccinationRecord,
  type Vaccine,
  type VaccineRow,
} from './vaccination';
import type { Given } from './vaccinationForm';
import { isAdded, nameOfRange, nameOfVaccine } from './wording';

interface ActionProps {
  vaccine: VaccineRow;
  canEdit: boolean;
  canAdd: boolean;
  addName: string;
  onOpen: () => void;
}

/** The last cell of a vaccine: corrects its date, says that it was given, or adds it. */
function VaccineAction({ vaccine, canEdit, canAdd, addName, onOpen }: ActionProps) {
  const { t } = useLanguage();
  const name = nameOfVaccine(vaccine);
  if (canEdit) {
    return (
      <Pressable role="button" aria-label={`${t('Edit vaccine')}: ${name}`} onPress={onOpen}>
        <Tooltip title={t('Edit vaccine')} onPress={onOpen} style={styles.icon}>
          <Icon name="edit" size={26} color={tone.mainDark} />
        </Tooltip>
      </Pressable>
    );
  }
  if (isGiven(vaccine)) {
    return (
      <View role="img" aria-label={`${t('Vaccine done')}: ${name}`}>
        <Tooltip title={t('Vaccine done')} style={styles.icon}>
          <Icon name="check-square" color={tone.mainDark} />
        </Tooltip>
      </View>
    );
  }
  return canAdd ? (
    <Pressable role="button" aria-label={`${addName}: ${name}`} onPress={onOpen}>
      <Tooltip title={addName} onPress={onOpen} style={styles.icon}>
        <Icon name="plus-circle" size={26} color={tone.waiting} />
      </Tooltip>
    </Pressable>
  ) : null;
}

/** The chosen child's vaccines, by age range or all at once. What she adds goes into the form's `vaccinList`. */
export function VaccineTables() {
  const { t } = useLanguage();
  const { values, mode, given, set } = useFormHand<VaccinationRecord, Given>();
  const { childId, vaccinList, vaccinationDate } = values;
  const schedule = useServerQuery(Number(childId) && vaccinesDataByChildId(Number(childId)));
  const isNew = mode === 'new';
  const mayChange = isNew || mode === 'edit';
  // Whoever only reads a record, as to decide on it, is to see each of its vaccines.
  const [viewAll, setViewAll] = useState(!mayChange);
  const [chosenRange, setRange] = useState<string>();
  const [adding, setAdding] = useState<VaccineRow>();
  if (!childId) return null;

  // Where the schedule does not come, she can still correct the vaccines that she has entered.
  const ofEntries = () => vaccinList.map((entry) => ({ ...entry, vaccineRange: '', childId, childName: '' }));
  const known = schedule.answer?.vaccinList ?? (ofEntries() as VaccineRow[]);
  const rows = marked(known, [{ childId, vaccinList }, ...given.entered]);
  const ranges = rangesOf(rows);
  const range = ranges.find(({ title }) => title === chosenRange) ?? ranges[0];
  const popUp = isNew ? datePopUps.newRecord : datePopUps.openedRecord;
  const isAccepted = (row: Vaccine) => isAmong(given.accepted, row);
  const isOpen = (row: Vaccine) =>
    isAmong(vaccinList, row) && (!isAccepted(row) || isAmong(given.redated, row));

  const startDate = (vaccine: VaccineRow) => {
    if (isOpen(vaccine)) return storedDay(vaccine.vaccinationDate);
    return popUp.atOnce ? null : vaccinationDate;
  };
  const add = (vaccine: VaccineRow, date: string) => {
    set({ vaccinList: withVaccine(vaccinList, vaccine, date), vaccinationDate: date });
    AppOkAlert(isAdded(vaccine));
  };
  const takeOut = (vaccine: VaccineRow) => {
    set({ vaccinList: vaccinList.filter((one) => !isSameVaccine(one, vaccine)) });
    setAdding(undefined);
  };

  const columns: SmallColumn<VaccineRow>[] = [
    { title: text('Vaccine Name'), share: 1.6, cell: nameOfVaccine },
    {
      title: text('Vaccination Date'),
      share: 1.7,
      cell: (row) => DateHelper.formatToOnlyDate(row.vaccinationDate),
    },
    {
      title: text('Days since given'),
      share: 1.2,
      cell: (row) => (ageOnVaccination(row) === undefined ? '' : `${ageOnVaccination(row)} ${t('days')}`),
    },
    {
      title: text('Action'),
      cell: (row) => (
        <VaccineAction
          vaccine={row}
          canEdit={mayChange && isOpen(row)}
          canAdd={mayChange && popUp.hasDay(row)}
          addName={isNew ? t('Add Vaccine') : t('Add vaccine')}
          onOpen={() => setAdding(row)}
        />
      ),
    },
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
        </>
      ) : null}
      {rows.length > 0 ? <SmallTable columns={columns} rows={viewAll ? rows : (range?.data ?? [])} /> : null}
      {adding ? (
        <DateDialog
          popUp={isAccepted(adding) ? datePopUps.acceptedDate : popUp}
          vaccine={adding}
          start={{ vaccinationDate: startDate(adding) }}
          opensOn={vaccinationDate}
          onTakeOut={isOpen(adding) && !isAccepted(adding) ? () => takeOut(adding) : undefined}
          // This button only adds the vaccine to the form, which sends the record.
          button={text('Submit_picker')}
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
